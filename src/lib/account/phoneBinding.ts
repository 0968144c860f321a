import type { Href } from 'expo-router';

import { ownKey } from '@/lib/ownKey';

/**
 * Where a sign-in of this app goes on that still needs a phone. An address from elsewhere could bind the person's phone
 * to a stranger's account.
 */
export const phoneBindingAddress = (temporaryToken: string): Href => ({
  pathname: '/(auth)/bind-phone',
  params: { temp_token: temporaryToken, own: ownKey },
});
