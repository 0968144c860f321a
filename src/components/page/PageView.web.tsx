import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';

import { usePageHost, type PageFunctions, type PageProps } from './usePageHost';

export type { PageHandle } from './usePageHost';

/** The frame may run scripts and nothing else: it has no origin, so it reaches neither the app nor its session. */
export function PageView<Functions extends PageFunctions = PageFunctions, Message = never>(
  props: PageProps<Functions, Message>,
) {
  const frame = useRef<HTMLIFrameElement>(null);
  const host = usePageHost(props, (call) => frame.current?.contentWindow?.postMessage(call, '*'));
  useImperativeHandle(props.page, () => ({ call: host.call }));

  const receive = useEffectEvent((event: MessageEvent) => {
    if (event.source === frame.current?.contentWindow) host.receive(event.data);
  });
  useEffect(() => {
    const listen = (event: MessageEvent) => receive(event);
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, []);

  return (
    <iframe
      ref={frame}
      title={props.title}
      sandbox="allow-scripts"
      allow="autoplay; clipboard-write"
      srcDoc={host.document}
      style={{ flex: 1, width: '100%', border: 0, backgroundColor: 'transparent' }}
    />
  );
}
