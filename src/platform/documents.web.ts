/** A browser lends its files for as long as the page is open. */
export const keepDocument = async (uri: string, _name: string): Promise<string> => uri;
