import { BackHandler } from 'react-native';

/** Takes over the phone's back button, and in browsers theirs. Gives what returns it. */
export function takeBackButton(onBack: () => void): () => void {
  const taking = BackHandler.addEventListener('hardwareBackPress', () => {
    onBack();
    return true;
  });
  return () => taking.remove();
}

/** Has a browser ask before its page is closed. A phone keeps the app when it is left. */
export const holdPage = () => () => undefined;
