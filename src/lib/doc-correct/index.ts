import { readBase64, writeCacheFile } from '@/platform/files';

import type { Quad } from './geometry';
import { askPage, hasPage } from './page';

export type { Point, Quad } from './geometry';

/** The page in a photograph. */
export interface DocQuad {
  /** In pixels of the upright picture, however the camera has stored it. */
  points: Quad;
  /** The share of the picture that the page covers. */
  coverage: number;
  /** The picture's size. */
  width?: number;
  height?: number;
}

/** Whether photographs can be straightened: as long as a `DocCorrectHost` is on screen. */
export const docCorrectAvailable = hasPage;

/** Gives null where nothing looks like a page, or the picture can't be read. */
export async function detectDocQuad(uri: string): Promise<DocQuad | null> {
  if (!hasPage()) return null;
  return readBase64(uri)
    .then((picture) => askPage('detectQuad', picture))
    .catch(() => null);
}

/** Makes a new picture of what the corners enclose, upright, and gives its address. */
export async function warpDocImage(uri: string, corners: Quad): Promise<string> {
  if (!hasPage()) throw new Error('doc-correct module unavailable');
  const straightened = await askPage('warpToQuad', await readBase64(uri), corners);
  if (!straightened) throw new Error('doc-correct warp returned nothing');
  return keepPicture(straightened);
}

/** Copies a picture that another app only lends, so that it stays readable. */
export async function prepareDocUri(uri: string): Promise<string> {
  if (!hasPage() || !uri.startsWith('content://')) return uri;
  return readBase64(uri)
    .then(keepPicture)
    .catch(() => uri);
}

/** The size of the upright picture, or null where it can't be read. */
export async function probeDocSize(uri: string): Promise<{ width: number; height: number } | null> {
  if (!hasPage()) return null;
  return readBase64(uri)
    .then((picture) => askPage('probeSize', picture))
    .then(([width, height]) => ({ width, height }))
    .catch(() => null);
}

/** Each picture has an address of its own, as views remember what they showed under one. */
function keepPicture(base64: string): Promise<string> {
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
  return writeCacheFile(`pages/${Date.now()}-${++kept}.jpg`, bytes);
}
let kept = 0;
