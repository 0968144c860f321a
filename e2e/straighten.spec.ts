import { texts } from '../src/i18n/texts';
import { cornerError, drawPage, drawPageless, pageless, troubles } from '../src/lib/doc-correct/drawn-photo';
import { findPage } from '../src/lib/doc-correct/find-page';
import { distance, type Picture, type Point } from '../src/lib/doc-correct/geometry';
import { expect, test, type Page } from './fixture';
import { personAt } from './person';

const { chat, dom_comp: straightening } = texts;

/** The mark by which a camera says that its picture is to be turned a quarter to the right. */
const turned = Buffer.from('ffe100224578696600004d4d002a00000008000101120003000000010006000000000000', 'hex');

/** A photograph as phones store it: on its side, with that mark. */
async function takePhoto(page: Page, { width, height, data }: Picture) {
  const pixels = Buffer.from(data).toString('base64');
  const file = await page.evaluate(
    async ([width, height, pixels]) => {
      const bytes = Uint8ClampedArray.from(atob(pixels), (character) => character.charCodeAt(0));
      const canvas = new OffscreenCanvas(height, width);
      const context = canvas.getContext('2d')!;
      context.setTransform(0, -1, 1, 0, 0, width);
      context.drawImage(await createImageBitmap(new ImageData(bytes, width, height)), 0, 0);
      const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 });
      return [...new Uint8Array(await jpeg.arrayBuffer())];
    },
    [width, height, pixels] as const,
  );
  return Buffer.concat([Buffer.from(file.slice(0, 2)), turned, Buffer.from(file.slice(2))]);
}

async function choosePhoto(page: Page, picture: Picture) {
  const { enter, button } = personAt(page);
  await enter();
  await page.goto('/chat/new');
  const buffer = await takePhoto(page, picture);
  await button(chat.attach_file).click();
  await button(chat.take_photo).click();
  await expect(page.getByRole('heading', { name: chat.take_photo[0] })).toBeVisible();
  const choosing = page.waitForEvent('filechooser');
  await button(chat.choose_gallery).click();
  await (await choosing).setFiles({ name: 'page.jpg', mimeType: 'image/jpeg', buffer });
  await expect(page.getByText(straightening.doc_editor_hint[0])).toBeVisible();
  await expect(button(straightening.doc_apply)).toBeEnabled();
  return button;
}

/** The editor is still moving when it appears, so this waits until the handles lie at the corners. */
const expectHandles = (page: Page, picture: Picture, corners: readonly Point[], within: number) =>
  expect
    .poll(async () => {
      const handles = await readHandles(page, picture);
      return Math.max(...corners.map((corner, index) => distance(handles[index]!, corner)));
    })
    .toBeLessThan(within);

async function readHandles(page: Page, { width, height }: Picture): Promise<Point[]> {
  const photo = (await page.locator('img[src^="blob:"]').last().boundingBox())!;
  const handles = await page.getByRole('button', { name: /^Adjust corners \d$/ }).all();
  const boxes = await Promise.all(handles.map(async (handle) => (await handle.boundingBox())!));
  return boxes.map((box) => [
    ((box.x + box.width / 2 - photo.x) / photo.width) * width,
    ((box.y + box.height / 2 - photo.y) / photo.height) * height,
  ]);
}

test('a photographed page is found and straightened', async ({ page }) => {
  const { picture, corners } = drawPage(4, { shadows: true }, 1000);
  const button = await choosePhoto(page, picture);
  await expectHandles(page, picture, corners, 15);

  await button(straightening.doc_apply).click();
  await expect(page.getByText(straightening.doc_straightened[0])).toBeVisible();
  await button(chat.use_photo).click();
  await expect(page.getByText('page.jpg')).toBeVisible();
});

test('without a page, the corners are those of the photo', async ({ page }) => {
  const picture = drawPageless('things on a desk', 1);
  await choosePhoto(page, picture);
  const { width, height } = picture;
  await expectHandles(
    page,
    picture,
    [
      [0, 0],
      [width, 0],
      [width, height],
      [0, height],
    ],
    8,
  );
});

/* Without a browser, but not among the unit tests: what those compile for phones takes fifty times as long here. */

const seeds = Array.from({ length: 20 }, (_, seed) => 1000 + seed);

for (const [name, trouble] of Object.entries(troubles)) {
  test(`finds nine in ten pages, every corner within 1.5 % of the long side: ${name}`, () => {
    const missed = seeds.filter((seed) => {
      const photo = drawPage(seed, trouble, 600);
      const found = findPage(photo.picture);
      return !found || cornerError(found.points, photo) > 0.015;
    });
    expect(missed.length, `Missed: ${missed.join(', ')}`).toBeLessThanOrEqual(seeds.length / 10);
  });
}

for (const kind of Object.keys(pageless) as (keyof typeof pageless)[]) {
  test(`finds no page in ${kind}`, () => {
    expect(seeds.filter((seed) => findPage(drawPageless(kind, seed, 600)))).toEqual([]);
  });
}

test('finds no page in a picture too small for one', () => {
  for (const [width, height] of [
    [1, 1],
    [3, 900],
    [40, 30],
  ] as const) {
    expect(findPage({ width, height, data: new Uint8ClampedArray(4 * width * height) })).toBeNull();
  }
});
