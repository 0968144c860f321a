/** Browsers save a picture by downloading it. */
export async function saveImage(uri: string): Promise<void> {
  const link = document.createElement('a');
  link.href = uri;
  link.download = uri.startsWith('blob:') ? 'image.png' : (uri.split('/').pop() ?? '');
  link.click();
}
