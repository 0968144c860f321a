import { File, Paths } from 'expo-file-system';
import { printAsync, printToFileAsync } from 'expo-print';
import { shareAsync } from 'expo-sharing';

/** The print service loads nothing, so a document brings these styles along. */
export const readTypesetterStyles = (): Promise<string> =>
  new File(Paths.bundle, 'vendor/katex.min.css').text();

/** Opens the system's print dialog. */
export const printDocument = (html: string): Promise<void> => printAsync({ html });

/** In points. The print service would take the paper that is usual in America. */
const a4 = { width: 595, height: 842 };

/** Hands the document to the app that the person chooses. */
export async function sharePdf(html: string, name: string): Promise<void> {
  const { uri } = await printToFileAsync({ html, ...a4 });
  await shareAsync(named(uri, name), { mimeType: 'application/pdf', dialogTitle: name });
}

/** The print service gives its file a name that tells nothing. */
function named(uri: string, name: string): string {
  try {
    const copy = new File(Paths.cache, name);
    if (copy.exists) copy.delete();
    new File(uri).copySync(copy);
    return copy.uri;
  } catch {
    return uri;
  }
}
