/*
 * Gives the home sizes for the current window width, and again when it changes.
 */
import { useWindowDimensions } from 'react-native';

import { homeMetrics, type HomeMetrics } from '@/lib/home/metrics';

export function useHomeMetrics(): HomeMetrics {
  const { width } = useWindowDimensions();
  return homeMetrics(width);
}
