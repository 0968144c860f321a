/** Stands in the place of a drawing or film that can't be shown. */
export function errorNote(text: string): HTMLElement {
  const note = document.createElement('p');
  note.className = 'drawing-error';
  note.textContent = text;
  return note;
}

export const reasonOf = (error: unknown) => (error instanceof Error ? error.message : String(error));
