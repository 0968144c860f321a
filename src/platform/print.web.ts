export async function readTypesetterStyles(): Promise<string> {
  const answer = await fetch('/vendor/katex.min.css');
  if (!answer.ok) throw new Error(`The styles are missing (${answer.status})`);
  return answer.text();
}

/** Opens the browser's print dialog with this document alone. Nothing in it can run. */
export async function printDocument(html: string): Promise<void> {
  const frame = document.createElement('iframe');
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals');
  frame.style.cssText = 'position: fixed; width: 210mm; height: 0; border: 0; visibility: hidden';
  const loaded = new Promise((resolve) => (frame.onload = resolve));
  frame.srcdoc = html;
  document.body.append(frame);
  await loaded;
  await frame.contentDocument?.fonts.ready;
  frame.contentWindow?.print();
  // Some browsers print only after this function has ended, and without scripts the page can't tell when.
  setTimeout(() => frame.remove(), 60_000);
}

/** The dialog also saves it as a PDF. */
export const sharePdf = (html: string, _name: string): Promise<void> => printDocument(html);
