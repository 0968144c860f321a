import { useRouter, type Href } from 'expo-router';
import type { ComponentProps } from 'react';

import { MenuRow } from '@/components/ui/Menu';

/** A menu row that opens an address. */
export function MenuLink({ href, ...row }: Omit<ComponentProps<typeof MenuRow>, 'onPress'> & { href: Href }) {
  const router = useRouter();
  return <MenuRow {...row} onPress={() => router.navigate(href)} />;
}
