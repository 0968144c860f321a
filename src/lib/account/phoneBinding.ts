import type { Href } from 'expo-router';

const ownTokens = new Set<string>();

/**
 * Where a sign-in of this app goes on that still needs a phone. Only tokens that pass through here count: an address
 * from elsewhere could bind the person's phone to a stranger's account.
 */
export function phoneBindingAddress(temporaryToken: string): Href {
  ownTokens.add(temporaryToken);
  return { pathname: '/(auth)/bind-phone', params: { temp_token: temporaryToken } };
}

export const isOwnToken = (token: string | undefined): token is string =>
  token !== undefined && ownTokens.has(token);
