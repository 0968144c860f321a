export const isAppleOffered = async (): Promise<boolean> => false;
export const requestAppleToken = async (): Promise<string | null | 'cancelled'> => null;
