/** Asked of the browser itself: the library also works out formats of numbers, which delays the start. */
export const deviceLanguage = () => navigator.language;

/** Browsers choose Chinese letter forms, and screen readers their voice, by the language of the document. */
export function tellLanguage(language: string) {
  document.documentElement.lang = language;
}
