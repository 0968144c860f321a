import { useEffectEvent, useImperativeHandle, useLayoutEffect, useRef } from 'react';

import { apiFetch, isApiAddress } from '@/lib/http';

import { usePageHost, type PageFunctions, type PageProps } from './usePageHost';

export type { PageHandle } from './usePageHost';

/** The frame may run scripts and nothing else: it has no origin, so it reaches neither the app nor its session. */
export function PageView<Functions extends PageFunctions = PageFunctions, Message = never>(
  props: PageProps<Functions, Message>,
) {
  const frame = useRef<HTMLIFrameElement>(null);
  const send = (calls: object[]) => frame.current?.contentWindow?.postMessage(calls, '*');
  const host = usePageHost(props, send, async (url) => {
    const file = isApiAddress(url) ? await apiFetch(url).then((answer) => answer.blob()) : url;
    send([{ name: 'showMedia', args: [url, file] }]);
  });
  useImperativeHandle(props.page, () => ({ call: host.call }));

  const receive = useEffectEvent((event: MessageEvent) => {
    if (event.source === frame.current?.contentWindow) host.receive(event.data);
  });
  // A slow machine can load the page before it gets to other effects, and the page says only once that it is ready.
  useLayoutEffect(() => {
    const listen = (event: MessageEvent) => receive(event);
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, []);

  if (!host.isShown) return <div style={{ flex: 1 }} />;
  return (
    <iframe
      // Chromium may show nothing at all where a document takes the place of one that is still loading.
      key={host.document}
      ref={frame}
      title={props.title}
      sandbox="allow-scripts"
      allow="autoplay; clipboard-write"
      srcDoc={host.document}
      style={{ flex: 1, width: '100%', border: 0, backgroundColor: 'transparent' }}
    />
  );
}
