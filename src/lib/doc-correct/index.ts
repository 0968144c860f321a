export type Point = [x: number, y: number];

/** Corners in the order top left, top right, bottom right, bottom left, in pixels of the upright picture. */
export type Quad = [Point, Point, Point, Point];

export interface DocQuad {
  points: Quad;
  coverage: number;
  /** The size of the picture that the corners lie in. */
  width?: number;
  height?: number;
}

/* No page is found or straightened yet: callers then keep the photo as it is. */

export const docCorrectAvailable = (): boolean => false;
export const detectDocQuad = async (_uri: string): Promise<DocQuad | null> => null;
export const prepareDocUri = async (uri: string): Promise<string> => uri;
export const probeDocSize = async (_uri: string): Promise<{ width: number; height: number } | null> => null;

export async function warpDocImage(_uri: string, _corners: Quad): Promise<string> {
  throw new Error('doc-correct module unavailable');
}
