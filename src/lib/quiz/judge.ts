import type { Language } from '@/i18n';
import { ensureTokenLoaded, parseJson, record, RequestError, text, wsUrl, type Json } from '@/lib/http';

export interface JudgeRequest {
  question: string;
  question_type: string;
  options: Json | null;
  correct_answer: string;
  explanation: string;
  user_answer: string;
  language: Language;
}

export interface JudgeCallbacks {
  onStart?: () => void;
  onChunk: (words: string) => void;
  /** Gets the whole judgment. */
  onDone: (judgment: string) => void;
  /** The judgment broke off. What came before stands, but it is not whole. */
  onError: (error: RequestError) => void;
}

/** Has the AI judge a free answer, piece by piece. Call what it gives when the screen closes: nothing is heard after that. */
export function startQuizJudge(request: JudgeRequest, callbacks: JudgeCallbacks): () => void {
  let socket: WebSocket | null = null;
  let isOver = false;
  let judgment = '';

  function end(report?: () => void) {
    if (isOver) return;
    isOver = true;
    report?.();
    socket?.close();
  }
  const fail = (message: string, reason?: string) =>
    end(() => callbacks.onError(new RequestError(message, { status: 0, reason })));

  async function open() {
    await ensureTokenLoaded();
    if (isOver) return;
    socket = new WebSocket(wsUrl('/ws/questions/judge'));
    socket.onopen = () => socket?.send(JSON.stringify(request));
    socket.onerror = () => fail('AI judge connection error.');
    socket.onclose = () => fail('AI judge connection closed unexpectedly.');
    socket.onmessage = ({ data }) => hear(data);
  }

  function hear(data: unknown) {
    if (isOver) return;
    const { type, content } = record(parseJson(String(data)));
    if (type === 'started') callbacks.onStart?.();
    if (type === 'text' && typeof content === 'string') {
      judgment += content;
      callbacks.onChunk(content);
    }
    if (type === 'done') end(() => callbacks.onDone(judgment));
    if (type === 'error') fail(text(content) || 'AI judge failed.', text(content));
  }

  open().catch((error: unknown) => fail(String(error)));
  return () => end();
}
