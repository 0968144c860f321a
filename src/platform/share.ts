import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';

/** Hands a file of this device to the app that the person chooses. */
export const shareFile = (uri: string, _name: string): Promise<void> => shareAsync(uri);

/** Hands a text over in the same way. */
export const shareText = async (message: string): Promise<void> => void (await Share.share({ message }));
