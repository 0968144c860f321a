/*
 * Draws the sign of a path and lists the emoji on offer for it, each with an icon. The glyph looks
 * its icon up in `EMOJI_ICON_MAP`, not in that list, so changing an icon in the list does not
 * change what is drawn here.
 */
import { EMOJI_ICON_MAP } from '@/components/ui/emojiIcons';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { useTheme, type ColorName } from '@/components/ui/theme';

/** The emoji a path can carry, with the icons that stand for them. */
export const TOPIC_AVATARS = [
  { value: '📚', icon: 'bookOpen' },
  { value: '🎓', icon: 'graduationCap' },
  { value: '🧪', icon: 'flask' },
  { value: '📐', icon: 'ruler' },
  { value: '💻', icon: 'fileCode' },
  { value: '🎵', icon: 'music' },
  { value: '🌍', icon: 'globe' },
  { value: '💡', icon: 'lightbulb' },
  { value: '🔬', icon: 'microscope' },
  { value: '🚀', icon: 'rocket' },
  { value: '⚙️', icon: 'settings' },
  { value: '📊', icon: 'barChart' },
  { value: '🎨', icon: 'palette' },
  { value: '✏️', icon: 'pencil' },
  { value: '📝', icon: 'fileEdit' },
] as const satisfies { value: string; icon: IconName }[];

interface TopicGlyphProps {
  emoji: string;
  size?: number;
  color?: ColorName;
}

/** A path's emoji, drawn as an icon where there is one for it. */
export function TopicGlyph({ emoji, size = 22, color = 'text' }: TopicGlyphProps) {
  const { colors } = useTheme();
  // A path with an empty emoji gets the graduation cap. An emoji that the map lacks gives
  // undefined and is drawn as text.
  const icon = emoji ? EMOJI_ICON_MAP.get(emoji) : 'graduationCap';
  // The text form below is barred from growing with the system's font size, so it keeps the given
  // size as the icon does.
  if (icon) return <Icon name={icon} size={size} color={colors[color]} />;
  return (
    <Text aria-hidden size={size} maxFontSizeMultiplier={1}>
      {emoji}
    </Text>
  );
}
