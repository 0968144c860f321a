import { Text, type TextProps } from 'react-native';

/** What phones call the balanced strategy. */
const inBrowsers: object = { textWrap: 'balance' };

/** A short text for a narrow place. Its lines are of even length, so that no word is left alone on the last. */
export function BalancedText({ style, ...props }: TextProps) {
  return <Text textBreakStrategy="balanced" {...props} style={[inBrowsers, style]} />;
}
