import { useEffect, useEffectEvent, type ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

import { usePreference } from '@/lib/preference';

/**
 * A card that shows only where there is something to count. Until the server has told the number, the card has its
 * place if there was something last time, so that nothing below it moves. Where the number can't be had, it goes.
 */
export function useKeptPlace(
  name: string,
  { count, error }: { count: number | undefined; error: unknown },
  card: (count: number) => ReactElement,
): ReactElement | null {
  const [last, keep] = usePreference(name);
  const remember = useEffectEvent(keep);
  useEffect(() => {
    if (count !== undefined) remember(String(count));
  }, [count]);

  const isWaiting = count === undefined && !error;
  const shown = isWaiting ? Number(last ?? 0) : (count ?? 0);
  if (shown === 0) return null;
  return (
    <View aria-hidden={isWaiting} style={isWaiting && styles.waiting}>
      {card(shown)}
    </View>
  );
}

const styles = StyleSheet.create({ waiting: { opacity: 0, pointerEvents: 'none' } });
