import { Link, type Href } from 'expo-router';

import { fontWeight, useTheme } from './theme';

interface TextLinkProps {
  href: Href;
  /** It stands outside running text, so there is room for a full touch target. */
  alone?: boolean;
  children: string;
}

/** A link that is text. */
export function TextLink({ href, alone = false, children }: TextLinkProps) {
  const { colors } = useTheme();
  return (
    <Link
      href={href}
      style={[{ color: colors.primary, fontWeight: fontWeight.semibold }, alone && { paddingVertical: 14 }]}
    >
      {children}
    </Link>
  );
}
