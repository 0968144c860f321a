import AsyncStorage from '@react-native-async-storage/async-storage';
import * as SecureStore from 'expo-secure-store';

/** Texts that no one but the app may read, kept in the device's secure store. */
export async function readSecret(key: string): Promise<string | null> {
  return (await SecureStore.getItemAsync(key)) ?? (await takeOverPlainEntry(key));
}

export async function writeSecret(key: string, value: string): Promise<void> {
  await SecureStore.setItemAsync(key, value);
}

export async function removeSecret(key: string): Promise<void> {
  await Promise.all([SecureStore.deleteItemAsync(key), AsyncStorage.removeItem(key)]);
}

/** Earlier versions kept secrets among the plain preferences. */
async function takeOverPlainEntry(key: string): Promise<string | null> {
  const plain = await AsyncStorage.getItem(key);
  if (!plain) return null;
  await SecureStore.setItemAsync(key, plain);
  await AsyncStorage.removeItem(key);
  return plain;
}
