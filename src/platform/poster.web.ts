import { saveImage } from './gallery';

/** Downloads a picture. Where its server lets no page read it, it opens in a tab of its own, and this gives false. */
export async function savePicture(url: string): Promise<boolean> {
  const answer = await fetch(url).catch(() => null);
  if (!answer) {
    // Also fails where the line is down: a tab would show nothing then.
    await fetch(url, { mode: 'no-cors' });
    window.open(url, '_blank', 'noopener');
    return false;
  }
  if (!answer.ok) throw new Error(`The picture is missing (${answer.status})`);
  const picture = URL.createObjectURL(await answer.blob());
  await saveImage(picture);
  setTimeout(() => URL.revokeObjectURL(picture), 10_000);
  return true;
}
