/** Asked of the browser itself: the library also works out formats of numbers, which delays the start. */
export const deviceLanguage = () => navigator.language;
