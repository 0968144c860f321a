// An unseen page that finds and straightens photographed pages: phones have a canvas and a compiler only here.
import { findPage } from '@/lib/doc-correct/find-page';
import type { Picture, Point, Quad } from '@/lib/doc-correct/geometry';
import type { DocCorrectAnswer, DocCorrectPage, DocCorrectTasks } from '@/lib/doc-correct/page';
import { proportionOf, straighten } from '@/lib/doc-correct/straighten';
import { post, servePage } from '@/pages/kit/script/bridge';

/** The long side up to which a picture's own pixels are used. */
const longSide = 2048;

type Tasks = { [Name in keyof DocCorrectTasks]: (image: HTMLImageElement, corners: Quad) => unknown };

const tasks: Tasks = {
  probeSize: ({ naturalWidth, naturalHeight }) => [naturalWidth, naturalHeight],

  detectQuad(image) {
    const { naturalWidth: width, naturalHeight: height } = image;
    const { picture, scale } = readPixels(image, { left: 0, top: 0, width, height });
    const page = findPage(picture);
    const points = page?.points.map(([x, y]): Point => [x / scale, y / scale]);
    return page && { ...page, points, width, height };
  },

  warpToQuad(image, corners) {
    const [xs, ys] = [corners.map(([x]) => x), corners.map(([, y]) => y)];
    const [left, top] = [Math.min(...xs), Math.min(...ys)];
    const area = { left, top, width: Math.max(...xs) - left, height: Math.max(...ys) - top };
    const { picture, scale } = readPixels(image, area);
    const moved = corners.map(([x, y]): Point => [(x - left) * scale, (y - top) * scale]) as Quad;
    const size = { width: image.naturalWidth, height: image.naturalHeight };
    return encode(straighten(picture, moved, proportionOf(corners, size)));
  },
};

async function ask(request: number, task: keyof DocCorrectTasks, [picture, corners]: [string, Quad]) {
  const answer = (result: Pick<DocCorrectAnswer, 'result' | 'error'>) =>
    post({ type: 'doc_answer', request, ...result } satisfies DocCorrectAnswer);
  try {
    answer({ result: tasks[task](await load(picture), corners) });
  } catch (error) {
    answer({ error: String(error) });
  }
}

function load(picture: string) {
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error('The picture cannot be read'));
    // Browsers tell the format by the content.
    image.src = `data:image/jpeg;base64,${picture}`;
  });
}

/** The pixels of a part of a picture, upright, on white where the part goes beyond it. */
function readPixels(
  image: HTMLImageElement,
  area: { left: number; top: number; width: number; height: number },
) {
  const scale = Math.min(1, longSide / Math.max(area.width, area.height));
  const context = createCanvas(Math.ceil(area.width * scale), Math.ceil(area.height * scale));
  const { width, height } = context.canvas;
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  context.imageSmoothingQuality = 'high';
  context.setTransform(scale, 0, 0, scale, -area.left * scale, -area.top * scale);
  context.drawImage(image, 0, 0);
  return { picture: context.getImageData(0, 0, width, height) as Picture, scale };
}

function encode({ width, height, data }: Picture) {
  const context = createCanvas(width, height);
  context.putImageData(new ImageData(data, width, height), 0, 0);
  return context.canvas.toDataURL('image/jpeg', 0.9).replace(/^.*,/, '');
}

function createCanvas(width: number, height: number) {
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [width, height];
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('There is no room for the picture');
  return context;
}

servePage({ ask } satisfies Record<keyof DocCorrectPage, unknown>);
