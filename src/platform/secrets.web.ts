/** Browsers have no secure store. They need none: the server's cookie, which no script can read, holds the session. */
export const readSecret = async (_key: string): Promise<string | null> => null;
export const writeSecret = async (_key: string, _value: string): Promise<void> => undefined;
export const removeSecret = async (_key: string): Promise<void> => undefined;
