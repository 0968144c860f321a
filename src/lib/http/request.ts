import { answered, apiFetch, apiUrl, type ApiOptions } from './api';
import { parseJson } from './readers';
import { readRefusal, RequestError } from './refusal';

export interface JsonRequest extends Omit<ApiOptions, 'body'> {
  /** Sent as JSON; a form goes out as it is. The method is POST, unless another is named. */
  body?: unknown;
  /** Fields without a value are left out. */
  query?: Readonly<Record<string, string | number | boolean | undefined>>;
  /**
   * How long the answer may take to begin. What is only read gets 30 seconds, all else two minutes, since it may wait
   * for the AI or a slow line. With `Infinity`, only the line itself ends the request.
   */
  waitMs?: number;
}

/** Enough for whatever only reads. Name it where such a request has a body. */
export const readMs = 30_000;
const workMs = 120_000;

/** One piece of a path. An id that would lead to another address is refused. */
export function segment(id: string | number): string {
  const piece = encodeURIComponent(id);
  if (piece === '' || piece === '.' || piece === '..') throw new Error('An id is missing');
  return piece;
}

/** Asks the server and gives the JSON of its answer, `null` where the answer is empty. */
export function requestJson(path: string, request: JsonRequest = {}): Promise<unknown> {
  return ask(path, request, async (response) => {
    const answer = await expectJson(response);
    const isReadable = typeof answer === 'object' && (answer !== null || response.status === 204);
    if (isRead(request) && !isReadable) throw new Error('The answer is neither a record nor a list');
    return answer;
  });
}

/** Asks for something of which only the success matters: what the server says to it is not read. */
export const send = (path: string, request: JsonRequest): Promise<void> =>
  ask(path, request, async (response) => void (await expectOk(response)));

/**
 * Hands the answer to `read`, and ends the request when either takes too long: a few such would hold up all that
 * follow. Files may also be named by their whole address.
 */
export async function ask<Answer>(
  path: string,
  request: JsonRequest,
  read: (response: Response) => Promise<Answer>,
): Promise<Answer> {
  const { query, body, waitMs = isRead(request) ? readMs : workMs, signal, ...options } = request;
  const sent = body === undefined ? options : { method: 'POST', ...options, ...packed(options, body) };
  const patience = new AbortController();
  const end = () => patience.abort();
  if (signal?.aborted) end();
  signal?.addEventListener('abort', end);
  let timer = waitMs === Infinity ? undefined : setTimeout(end, waitMs);
  try {
    const address = path.startsWith('http') ? path : apiUrl(path + queryText(query));
    const response = await apiFetch(address, { ...sent, signal: patience.signal });
    clearTimeout(timer);
    // A long answer may need its time on a slow line.
    timer = setTimeout(end, workMs);
    return await read(response);
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', end);
  }
}

const isRead = ({ body, method }: JsonRequest) => body === undefined && !method;

/** The JSON of a good answer, `null` where it is empty; any other answer becomes a `RequestError`. */
export async function expectJson(response: Response): Promise<unknown> {
  const body = await answered((await expectOk(response)).text());
  return body === '' ? null : JSON.parse(body);
}

/** Lets a good answer pass, unread; any other becomes a `RequestError`. */
export async function expectOk(response: Response): Promise<Response> {
  if (response.ok) return response;
  const body = await response.text().catch(() => '');
  const refusal = readRefusal(response.status, parseJson(body));
  const words = refusal.reason || `Request failed (${response.status}): ${body || response.statusText}`;
  throw new RequestError(words, refusal);
}

function packed({ headers }: ApiOptions, body: unknown): ApiOptions {
  if (body instanceof FormData) return { body };
  return { headers: { 'Content-Type': 'application/json', ...headers }, body: JSON.stringify(body) };
}

function queryText(query: JsonRequest['query'] = {}): string {
  const fields = Object.entries(query).flatMap(([name, value]) =>
    value === undefined ? [] : [`${encodeURIComponent(name)}=${encodeURIComponent(value)}`],
  );
  return fields.length ? `?${fields.join('&')}` : '';
}
