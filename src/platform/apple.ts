/** Sign in with Apple, where the device offers it. */
export async function isAppleOffered(): Promise<boolean> {
  const { isAvailableAsync } = await import('expo-apple-authentication');
  return isAvailableAsync();
}

/** The identity token for the server; `cancelled` when the person closed Apple's sheet. */
export async function requestAppleToken(): Promise<string | null | 'cancelled'> {
  const { AppleAuthenticationScope, signInAsync } = await import('expo-apple-authentication');
  try {
    const { identityToken } = await signInAsync({
      requestedScopes: [AppleAuthenticationScope.FULL_NAME, AppleAuthenticationScope.EMAIL],
    });
    return identityToken;
  } catch (error) {
    const code = error instanceof Error && 'code' in error ? error.code : undefined;
    return code === 'ERR_REQUEST_CANCELED' ? 'cancelled' : null;
  }
}
