/** Browsers save the file under its name. */
export async function shareFile(uri: string, name: string): Promise<void> {
  const link = document.createElement('a');
  link.href = uri;
  link.download = name;
  link.click();
}
