import { copyText } from './clipboard';

/** Browsers save the file under its name. */
export async function shareFile(uri: string, name: string): Promise<void> {
  const link = document.createElement('a');
  link.href = uri;
  link.download = name;
  link.click();
}

/** Where the browser has nothing to share with, the text can be pasted. */
export async function shareText(message: string): Promise<'shared' | 'copied'> {
  if ('share' in navigator) {
    await navigator.share({ text: message });
    return 'shared';
  }
  await copyText(message);
  return 'copied';
}
