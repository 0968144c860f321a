import {
  createContext,
  useContext,
  useEffect,
  useRef,
  useState,
  type Dispatch,
  type SetStateAction,
} from 'react';
import { Platform, RefreshControl } from 'react-native';

import { useTheme } from '@/components/ui/theme';

export type Refresh = () => Promise<unknown>;

/** Sets what the button in the screen's header does; without it there is none. */
export const HeaderRefresh = createContext<Dispatch<SetStateAction<Refresh | null>>>(() => undefined);

/** For a scroll view: a pull loads anew. Browsers can't pull, so there the screen's header gets a button. */
export function useRefreshControl(refresh?: Refresh) {
  const { colors } = useTheme();
  const [isPulled, setPulled] = useState(false);
  const offer = useContext(HeaderRefresh);
  const latest = useRef(refresh);
  useEffect(() => {
    latest.current = refresh;
  });

  const offers = refresh !== undefined && Platform.OS === 'web';
  useEffect(() => {
    if (!offers) return;
    offer(() => async () => latest.current?.());
    return () => offer(null);
  }, [offers, offer]);

  if (!refresh || Platform.OS === 'web') return undefined;
  return (
    <RefreshControl
      refreshing={isPulled}
      onRefresh={() => {
        setPulled(true);
        void refresh().finally(() => setPulled(false));
      }}
      colors={[colors.primary]}
    />
  );
}
