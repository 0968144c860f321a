import { act, render, screen } from '@testing-library/react-native';
import { WebView, type WebViewMessageEvent } from 'react-native-webview';

import { texts } from '@/i18n/texts';

import { PageView } from './PageView';

jest.mock('react-native-webview', () => ({ WebView: jest.fn(() => null) }));

/** Loads the page in a web view that runs only what is written in the document. */
async function loadInOldView(script?: string) {
  await render(<PageView html="<html><head></head></html>" script={script} title="Page" />);
  const { source, onMessage } = jest.mocked(WebView).mock.lastCall![0];
  const html = source && 'html' in source ? source.html : '';
  const [, secret] = /name="page-secret" content="(\w+)"/.exec(html) ?? [];
  const [, lookout = ''] = /<script>([^]*?)<\/script>/.exec(html) ?? [];
  const listeners: Record<string, () => void> = {};
  const ReactNativeWebView = {
    postMessage: (data: string) => onMessage?.({ nativeEvent: { data } } as WebViewMessageEvent),
  };
  const world = {
    window: { ReactNativeWebView },
    ReactNativeWebView,
    document: { querySelector: () => ({ content: secret }) },
    addEventListener: (name: string, listener: () => void) => void (listeners[name] = listener),
  };
  new Function(...Object.keys(world), lookout)(...Object.values(world));
  await act(async () => listeners.DOMContentLoaded?.());
}

test('a page says so where the web view is too old for its script, but a document can be read', async () => {
  await loadInOldView('chat');
  expect(screen.getByRole('alert')).toHaveTextContent(texts.common.web_view_old[0]);
  screen.unmount();
  await loadInOldView();
  expect(screen.queryByRole('alert')).toBeNull();
});
