import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';

/** Hands a file of this device to the app that the person chooses. */
export const shareFile = (uri: string, _name: string): Promise<void> => shareAsync(uri);

/** Hands a text over in the same way. */
export async function shareText(message: string): Promise<'shared' | 'copied'> {
  await Share.share({ message });
  return 'shared';
}
