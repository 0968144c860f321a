import { Link, type Href } from 'expo-router';

import { fontWeight, useTheme } from './theme';

/** A link inside running text. */
export function TextLink({ href, children }: { href: Href; children: string }) {
  const { colors } = useTheme();
  return (
    <Link href={href} style={{ color: colors.primary, fontWeight: fontWeight.semibold }}>
      {children}
    </Link>
  );
}
