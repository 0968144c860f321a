import { ctx } from 'expo-router/_ctx';
import { useEffect, useState, type ComponentType } from 'react';
import { Platform } from 'react-native';

import { useTranslation } from '@/i18n';

import { CrashView } from './CrashView';
import { FailedScreen } from './FailedScreen';

interface ScreenCode {
  default: ComponentType;
}

/** Where most people go from the screen that a start shows first. */
const likelyNext = [
  '(auth)/login',
  '(tabs)/tutor',
  '(workspace)/chat/[sessionId]',
  '(tabs)/profile',
  '(tabs)/books',
].map((name) => `./${name}.tsx`);

/** The files of `routes/` as the router opens them: what fails in a screen stays inside it. */
export const screens: typeof ctx = Object.assign(
  (file: string) => {
    const code = codeOf(file);
    if (file.includes('_layout')) return code;
    return { ErrorBoundary: CrashView, ...(code instanceof Promise ? { default: lateScreen(file) } : code) };
  },
  { keys: ctx.keys, resolve: ctx.resolve, id: ctx.id },
);

/** Phones have all code at hand. Browsers fetch a screen's code when it is first asked for. */
function codeOf(file: string): ScreenCode | Promise<ScreenCode> {
  const code = ctx<ScreenCode | (Promise<ScreenCode> & { _result?: ScreenCode })>(file);
  return '_result' in code && code._result ? code._result : code;
}

/**
 * Stands in for a screen whose code is on its way, and makes way for it as soon as it is there.
 * React's own way to wait, `Suspense`, would hold a screen back for 300 ms.
 */
function lateScreen(file: string): ComponentType {
  return function LateScreen(props) {
    const { t } = useTranslation();
    const [code, setCode] = useState(() => codeOf(file));
    const [failed, setFailed] = useState(false);
    const askAgain = () => setCode(codeOf(file));

    useEffect(() => {
      if (!(code instanceof Promise)) return;
      let nextTry: ReturnType<typeof setTimeout> | undefined;
      code.then(setCode, () => {
        setFailed(true);
        nextTry = setTimeout(askAgain, 3_000);
      });
      return () => clearTimeout(nextTry);
    }, [code]);

    if (!(code instanceof Promise)) return <code.default {...props} />;
    return failed && <FailedScreen message={t('dom_core.auth.server_unreachable')} onRetry={askAgain} />;
  };
}

/** Lets browsers fetch all other screens in idle time, the likeliest ones first, so that a tap need not wait for code. */
export async function loadNextScreens(): Promise<void> {
  if (Platform.OS !== 'web') return;
  for (const file of new Set([...likelyNext, ...ctx.keys()])) {
    await new Promise((resolve) => (window.requestIdleCallback ?? setTimeout)(resolve));
    const hasArrived = await Promise.resolve(codeOf(file)).then(Boolean, () => false);
    // Without a line, the others come when they are opened.
    if (!hasArrived) return;
  }
}
