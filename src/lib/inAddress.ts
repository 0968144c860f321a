/** A text that people wrote, as a parameter of an address: the router decodes those once too often. */
export const inAddress = (text: string) => text.replaceAll('%', '%25');
