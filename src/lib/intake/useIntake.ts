import { useState } from 'react';

import { dialog } from '@/lib/dialog';
import { createStore } from '@/lib/store';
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

  /** What may go beside the files that are held. The person is told of the rest. */
  async function pickWith(pick: () => Promise<PickedFile[]>, beside: () => readonly PickedFile[]) {
    try {
      const { admitted, refusals } = await admit(await pick(), beside(), rules);
      if (refusals.length) onRefused(refusals.join('\n'));
      return admitted;
    } catch (error) {
      onRefused(error instanceof Error ? error.message : String(error));
      return [];
    }
  }

  async function add(pick: () => Promise<PickedFile[]>) {
    const admitted = await pickWith(pick, held.get);
    held.set([...held.get(), ...admitted]);
  }

  return {
    files: held.useValue(),
    addPhoto: (photo: CapturedPhoto) => add(async () => [await photoFile(photo, 'photo')]),
    addFromGallery: () =>
      add(async () => {
        const photo = await chooseFromGallery();
        return photo ? [await photoFile(photo, 'image')] : [];
      }),
    addDocuments: (options?: DocumentPickerOptions) => add(() => chooseDocuments(options)),
    /** A photo that goes out by itself at once. Nothing, where it can't. */
    preparePhoto: async (photo: CapturedPhoto): Promise<PickedFile | undefined> => {
      const [prepared] = await pickWith(
        async () => [await photoFile(photo, 'photo')],
        () => [],
      );
      return prepared;
    },
    /** Takes out what was sent, or is no longer wanted. What was added since stays. */
    remove: (...files: readonly PickedFile[]) => held.set(held.get().filter((file) => !files.includes(file))),
  };
}

async function photoFile(photo: CapturedPhoto, kind: 'photo' | 'image'): Promise<PickedFile> {
  const { uri, mimeType, base64, fileSize: size = 0 } = await compressPickedPhoto(photo);
  return { uri, name: photo.fileName || `${kind}_${Date.now()}.jpg`, mimeType, size, base64 };
}

async function chooseDocuments(options?: DocumentPickerOptions): Promise<PickedFile[]> {
  const { assets } = await pickDocuments({ multiple: true, copyToCacheDirectory: true, ...options });
  const files = (assets ?? []).map(async ({ uri, name, mimeType, size }) => ({
    uri,
    name: name || 'file',
    mimeType: mimeType || 'application/octet-stream',
    // Some pickers don't tell. It must be known before the file is read.
    size: size ?? (await fileSize(uri).catch(() => null)) ?? 0,
  }));
  return Promise.all(files);
}
