import { shareAsync } from 'expo-sharing';

/** Hands a file of this device to the app that the person chooses. */
export const shareFile = (uri: string, _name: string): Promise<void> => shareAsync(uri);
