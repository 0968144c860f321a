/** Whether the system has already allowed this; it is never asked here. */
export async function isGranted(permission: 'camera' | 'photo_read'): Promise<boolean> {
  const picker = await import('expo-image-picker');
  const status =
    permission === 'camera'
      ? await picker.getCameraPermissionsAsync()
      : await picker.getMediaLibraryPermissionsAsync();
  return status.granted;
}
