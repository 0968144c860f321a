/**
 * The fonts of HTML pages: those that React Native takes in browsers. No Chinese one is named, since it would set
 * the apostrophe in "can't" as wide as a character. The browser finds one by the language of the page.
 */
export const FONTS = "-apple-system, BlinkMacSystemFont, 'Segoe UI', Roboto, Helvetica, Arial, sans-serif";
