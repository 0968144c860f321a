import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { detectDocQuad, docCorrectAvailable, probeDocSize, warpDocImage, type Quad } from '@/lib/doc-correct';
import { explainPermissionPurpose, saveImageToGallery } from '@/lib/permission';
import { createStore } from '@/lib/store';

import type { CapturedPhoto } from './useIntake';

export interface Review {
  /** As it was taken or chosen. Straightening always begins with it. */
  source: CapturedPhoto;
  /** What would be used now: the source, or what straightening made of it. */
  shown: CapturedPhoto;
  /** Where the page lies in the source. */
  corners: Quad | null;
  /** What runs. Its answer counts only as long as it stands here. */
  work: { kind: 'finding' | 'straightening' | 'using' } | null;
  isEditing: boolean;
}

/** Uses a confirmed photo. Where that takes a while, `isWanted` tells whether the person has closed the camera since. */
export type TakePhoto = (photo: CapturedPhoto, isWanted: () => boolean) => unknown;

/** A photo between the shutter and its use: its page is looked for at once, and can be straightened. */
export function createPhotoReview() {
  const review = createStore<Review | null>(null);

  function change(changes: Partial<Review>) {
    const current = review.get();
    if (current) review.set({ ...current, ...changes });
  }

  async function begin(photo: CapturedPhoto, straightens: boolean) {
    const work = straightens && docCorrectAvailable() ? ({ kind: 'finding' } as const) : null;
    review.set({ source: photo, shown: photo, corners: null, work, isEditing: work !== null });
    if (!work) return;
    const page = await detectDocQuad(photo.uri);
    if (review.get()?.work !== work) return;
    if (!page) return change({ work: null });
    // The camera may have told the size of the picture as it lay in its memory, on its side.
    const { points: corners, width = photo.width, height = photo.height } = page;
    const source = { ...photo, width, height };
    change({ source, shown: source, corners, work: null });
  }

  async function straighten(corners: Quad) {
    const source = review.get()?.source;
    if (!source) return;
    const work = { kind: 'straightening' } as const;
    change({ work, isEditing: false });
    try {
      const uri = await warpDocImage(source.uri, corners);
      const { width, height } = (await probeDocSize(uri)) ?? source;
      if (review.get()?.work !== work) return;
      change({ shown: { uri, width, height, fileName: source.fileName }, corners, work: null });
    } catch {
      if (review.get()?.work !== work) return;
      change({ work: null });
      await dialog.alert(t('dom_comp.doc_failed'));
    }
  }

  /** Hands the photo over, and keeps one that was taken in the device's library as it was, if asked to. */
  async function confirm(onPick: TakePhoto, saves: boolean) {
    const current = review.get();
    // The search for corners may go on in vain, but a straightened photo is waited for.
    if (!current || current.work?.kind === 'straightening' || current.work?.kind === 'using') return;
    const { shown, source } = current;
    const work = { kind: 'using' } as const;
    const isWanted = () => review.get()?.work === work;
    change({ work });
    try {
      await onPick({ ...shown, fileName: shown.fileName || `photo_${Date.now()}.jpg` }, isWanted);
      if (!isWanted()) return;
    } finally {
      review.set(null);
    }
    // Only photos from the library have a name yet.
    const isTaken = !source.fileName;
    if (saves && isTaken && (await explainPermissionPurpose('photo_write_hw')))
      await saveImageToGallery(source.uri);
  }

  return {
    useReview: review.useValue,
    begin,
    straighten,
    confirm,
    undo() {
      const current = review.get();
      if (current && current.work?.kind !== 'using') change({ shown: current.source, work: null });
    },
    edit: (isEditing: boolean) => change({ isEditing }),
    clear: () => review.set(null),
  };
}
