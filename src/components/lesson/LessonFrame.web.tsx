import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { ask, expectOk } from '@/lib/http';
import { buildBridgeScript, parseCaptionMessage } from '@/lib/lessons/bridge';

import type { LessonFrameProps } from './LessonFrame';

/** The frame has no origin, so the page reaches neither the app nor its session. */
export function LessonFrame({ url, title, onCaption, onFailure }: LessonFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [page, setPage] = useState('');

  const fail = useEffectEvent(onFailure);
  useEffect(() => {
    let isOpen = true;
    loadPage(url).then(
      (html) => isOpen && setPage(html),
      () => isOpen && fail(),
    );
    return () => {
      isOpen = false;
    };
  }, [url]);

  const hear = useEffectEvent(({ source, data }: MessageEvent) => {
    const caption = source === frame.current?.contentWindow ? parseCaptionMessage(data) : null;
    if (caption !== null) onCaption(caption);
  });
  useEffect(() => {
    const listen = (event: MessageEvent) => hear(event);
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, []);

  // Chromium may show nothing where a document takes the place of one that is still loading.
  if (!page) return <div style={{ flex: 1 }} />;
  return (
    <iframe
      ref={frame}
      title={title}
      sandbox="allow-scripts allow-popups allow-popups-to-escape-sandbox"
      allow="autoplay"
      srcDoc={page}
      style={{ flex: 1, width: '100%', border: 0, backgroundColor: '#000' }}
    />
  );
}

async function loadPage(url: string): Promise<string> {
  const html = await ask(url, {}, async (answer) => (await expectOk(answer)).text());
  const head = `<base href="${url}" target="_blank"><script>addEventListener('DOMContentLoaded', function () { ${buildBridgeScript()} });</script>`;
  return /<head[^>]*>/i.test(html) ? html.replace(/<head[^>]*>/i, (tag) => tag + head) : head + html;
}
