import { NavigationBar } from 'expo-navigation-bar';
import { lockAsync, OrientationLock } from 'expo-screen-orientation';
import { StatusBar } from 'expo-status-bar';

/** Turns the screen to landscape. Gives whether that went. */
export const enterFullScreen = (): Promise<boolean> =>
  lockAsync(OrientationLock.LANDSCAPE).then(
    () => true,
    () => false,
  );

export const leaveFullScreen = (): Promise<void> =>
  lockAsync(OrientationLock.PORTRAIT_UP).catch(() => undefined);

/** Browsers leave the full screen by keys of their own. Gives the way to stop hearing of it. */
export const onFullScreenLeft = (_listener: () => void) => () => undefined;

/** Hides what the system shows at the edges, as long as it is there. */
export const HiddenBars = () => (
  <>
    <StatusBar hidden hideTransitionAnimation="fade" />
    <NavigationBar hidden />
  </>
);
