import { useState } from 'react';

import { dialog } from '@/lib/dialog';
import { createStore } from '@/lib/store';
import { MAX_UPLOAD_FILE_BYTES, safeFileName } from '@/lib/upload';
import { keepDocument } from '@/platform/documents';
import type { DocumentPickerOptions } from '@/platform/pickers';
import { fileSize } from '@/platform/upload';

import { pickDocuments } from './documents';
import { admit, forMessages, type IntakeRules, type PickedFile } from './intake';
import { chooseFromGallery, compressPickedPhoto, type RawPhoto } from './photo';

/** A photo as the camera sheet hands it over. */
export interface CapturedPhoto extends RawPhoto {
  fileName?: string | null;
}

interface IntakeOptions {
  /** `forMessages`, unless told. */
  rules?: IntakeRules;
  /** Hears why something was not added. Without it, a dialog tells the person. */
  onRefused?: (reason: string) => void;
}

/** The photos and documents that wait to be sent or uploaded, and all ways to add to them. */
export function useIntake({
  rules = forMessages,
  onRefused = (reason) => void dialog.alert(reason),
}: IntakeOptions = {}) {
  // Outside React, since the list may change while a picker is open.
  const [held] = useState(() => createStore<readonly PickedFile[]>([]));
  const [coming] = useState(() => createStore(0));

  /** Gives what was added. The person is told of the rest, unless they don't want any of it by then. */
  async function add(
    choose: () => Promise<Promise<PickedFile>[]>,
    isWanted = () => true,
  ): Promise<PickedFile[]> {
    let chosen: Promise<PickedFile>[] = [];
    try {
      chosen = await choose();
      coming.set(coming.get() + chosen.length);
      const { admitted, refusals } = await admit(await Promise.all(chosen), held.get(), rules);
      if (!isWanted()) return [];
      held.set([...held.get(), ...admitted]);
      if (refusals.length) onRefused(refusals.join('\n'));
      return admitted;
    } catch (error) {
      onRefused(error instanceof Error ? error.message : String(error));
      return [];
    } finally {
      coming.set(coming.get() - chosen.length);
    }
  }

  return {
    files: held.useValue(),
    /** Something was chosen that is still being read or made smaller, which takes cheap phones a while. */
    isReading: coming.useValue() > 0,
    addPhoto: (photo: CapturedPhoto, isWanted?: () => boolean) =>
      add(async () => [photoFile(photo, 'photo')], isWanted),
    addFromGallery: () =>
      add(async () => {
        const photo = await chooseFromGallery();
        return photo ? [photoFile(photo, 'image')] : [];
      }),
    addDocuments: (options?: DocumentPickerOptions) => add(() => chooseDocuments(options)),
    /** Takes out what was sent, or is no longer wanted. What was added since stays. */
    remove: (...files: readonly PickedFile[]) => held.set(held.get().filter((file) => !files.includes(file))),
  };
}

async function photoFile(photo: CapturedPhoto, kind: 'photo' | 'image'): Promise<PickedFile> {
  const { uri, mimeType, base64, fileSize: size = 0 } = await compressPickedPhoto(photo);
  const name = photo.fileName || `${kind}_${Date.now()}.jpg`;
  const isNew = uri !== photo.uri;
  return { uri, name: isNew ? jpegName(name) : name, mimeType, size, base64 };
}

/** Servers go by the name, and refuse "page.heic" although a JPEG was made of it. */
const jpegName = (name: string) => (/\.jpe?g$/i.test(name) ? name : `${name.replace(/\.[^.]*$/, '')}.jpg`);

async function chooseDocuments(options?: DocumentPickerOptions): Promise<Promise<PickedFile>[]> {
  const { assets } = await pickDocuments({ multiple: true, ...options });
  return (assets ?? []).map(async ({ uri: lent, name, mimeType, size = 0 }) => {
    // What is too large for everything needs no copy.
    const isTooLarge = size > MAX_UPLOAD_FILE_BYTES;
    const uri = isTooLarge ? lent : await keepDocument(lent, safeFileName(name)).catch(() => '');
    return {
      uri,
      name: name || 'file',
      mimeType: mimeType || 'application/octet-stream',
      // Some pickers don't tell, or say 0. It must be known before the file is read.
      size: size || (await fileSize(uri).catch(() => null)) || 0,
    };
  });
}
