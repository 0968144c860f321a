import { answered, apiFetch, apiUrl, type ApiOptions } from './api';
import { parseJson } from './readers';
import { readRefusal, RequestError } from './refusal';

export interface JsonRequest extends Omit<ApiOptions, 'body'> {
  /** Sent as JSON; a form goes out as it is. The method is POST, unless another is named. */
  body?: unknown;
  /** Fields without a value are left out. */
  query?: Readonly<Record<string, string | number | boolean | undefined>>;
  /** How long a screen waits for what it shows, where that is not only read: the server makes it first. */
  waitMs?: number;
}

/** One piece of a path. An id that would lead to another address is refused. */
export function segment(id: string | number): string {
  const piece = encodeURIComponent(id);
  if (piece === '' || piece === '.' || piece === '..') throw new Error('An id is missing');
  return piece;
}

/**
 * Asks the server and gives the JSON of its answer, `null` where the answer is empty. What is only read fails
 * when no answer comes for 30 seconds, or one that holds neither a record nor a list.
 */
export async function requestJson(
  path: string,
  { query, body, waitMs, ...options }: JsonRequest = {},
): Promise<unknown> {
  const url = apiUrl(path + queryText(query));
  if (body !== undefined) {
    return expectJson(await apiFetch(url, { method: 'POST', ...options, ...packed(options, body) }));
  }
  const isAwaited = waitMs !== undefined || !options.method;
  return isAwaited ? readInTime(url, options, waitMs) : expectJson(await apiFetch(url, options));
}

/** Ends the request when it takes too long, or a few such requests would hold up all that follow. */
async function readInTime(url: string, options: ApiOptions, waitMs = 30_000): Promise<unknown> {
  const patience = new AbortController();
  const end = () => patience.abort();
  let timer = setTimeout(end, waitMs);
  try {
    const response = await apiFetch(url, { signal: patience.signal, ...options });
    clearTimeout(timer);
    // A long answer may need its time on a slow line.
    timer = setTimeout(end, 120_000);
    const answer = await expectJson(response);
    const isReadable = typeof answer === 'object' && (answer !== null || response.status === 204);
    if (!isReadable) throw new Error('The answer is neither a record nor a list');
    return answer;
  } finally {
    clearTimeout(timer);
  }
}

/** Posts something of which only the success matters: what the server says to it is not read. */
export async function sendJson(path: string, body: object): Promise<void> {
  await expectOk(await apiFetch(apiUrl(path), { method: 'POST', ...packed({}, body) }));
}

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
