import { requireOptionalNativeModule } from 'expo';
import type { ImageRef } from 'expo-image-manipulator';

/** Small things that the libraries leave undone. Its Kotlin also watches the keyboard and the network by itself. */
interface DeviceModule {
  /** Copies a document that another app lends. The copy has this name, and its address is given. */
  copyDocument(address: string, name: string): Promise<string>;
  /**
   * Saves a picture that is transparent in places as a JPEG on white, and gives its address; null where nothing is
   * transparent. The quality goes from 0 to 100.
   */
  saveOnWhite(picture: ImageRef, quality: number): Promise<string | null>;
}

/** Missing in builds without the module. */
export const Device = requireOptionalNativeModule<DeviceModule>('Device');
