/** Loads the page again: code of a screen that did not arrive is not asked for twice otherwise. */
export const recover = () => window.location.reload();
