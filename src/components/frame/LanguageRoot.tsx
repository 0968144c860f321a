import { useEffect, useState, type ReactNode } from 'react';
import { View } from 'react-native';

import { useTheme } from '@/components/ui/theme';
import { languageRestored } from '@/i18n';

/** Waits for the language that the person chose, so that no text flashes up in another. */
export function LanguageRoot({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const [restored, setRestored] = useState(false);
  useEffect(() => void languageRestored.then(() => setRestored(true)), []);

  return restored ? children : <View style={{ flex: 1, backgroundColor: colors.background }} />;
}
