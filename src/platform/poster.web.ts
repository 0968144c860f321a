import { saveImage } from './gallery';

/** Downloads a picture. Where its server lets no page read it, it opens in a tab of its own. */
export async function savePicture(url: string): Promise<void> {
  const answer = await fetch(url).catch(() => null);
  if (!answer) return void window.open(url, '_blank', 'noopener');
  if (!answer.ok) throw new Error(`The picture is missing (${answer.status})`);
  const picture = URL.createObjectURL(await answer.blob());
  await saveImage(picture);
  setTimeout(() => URL.revokeObjectURL(picture), 10_000);
}
