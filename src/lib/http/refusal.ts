import type { Translate } from '@/i18n';

import { first, number, record, text, type Json } from './readers';

interface Refusal {
  status: number;
  /** The server's own words for the person, empty where it gave none. */
  reason?: string;
  /** The server's name for what went wrong. */
  code?: string;
  /** Seconds to wait before another try. */
  retryAfter?: number;
  /** All that came with the code. */
  detail?: Json;
}

/** A request that failed. `status` is 0 where no answer came. Features extend it with what they know more. */
export class RequestError extends Error implements Refusal {
  override readonly name: string = 'RequestError';
  readonly status: number;
  readonly reason: string;
  readonly code: string;
  readonly retryAfter: number | undefined;
  readonly detail: Json;

  constructor(message: string, { status, reason = '', code = '', retryAfter, detail = {} }: Refusal) {
    super(message);
    this.status = status;
    this.reason = reason;
    this.code = code;
    this.retryAfter = retryAfter;
    this.detail = detail;
  }
}

/** The server has said no. After any other failure, it may have done what was asked all the same. */
export const isRefusal = (error: unknown) =>
  error instanceof RequestError && error.status >= 400 && error.status < 500 && error.status !== 408;

/** Refused for who the person is: asking again changes nothing. */
export const isForbidden = (error: unknown) => error instanceof RequestError && error.status === 403;

export const isNotFound = (error: unknown) => error instanceof RequestError && error.status === 404;

/** The message of the error for a 401 that has no meaning of its own: the session has ended. */
export const unauthorized = 'Unauthorized';

const statusName =
  /^(Bad Request|Forbidden|Not Found|Method Not Allowed|Conflict|Unprocessable \w+|Too Many Requests|Bad Gateway|Service Unavailable|Gateway Timeout|Not authenticated)$/;

/**
 * Reads the server's reason out of an error body. `detail` comes as a text, as a list of texts or of records
 * with `msg`, or as a record with `code`, `message` and `retry_after`. A server that broke tells its developers why,
 * and some answers only name their status.
 */
export function readRefusal(status: number, body: unknown): Refusal {
  const answer = record(body);
  const detail = first(answer, 'detail', 'message');
  const more = record(detail);
  const words = wordsOf(detail) || wordsOf(more.message) || wordsOf(more.detail);
  return {
    status,
    reason: status === 500 || statusName.test(words) ? '' : words,
    code: text(more.code ?? answer.code),
    retryAfter: number(more.retry_after ?? answer.retry_after, undefined),
    detail: more,
  };
}

function wordsOf(value: unknown): string {
  if (typeof value === 'string') return value.trim() ? value : '';
  if (!Array.isArray(value)) return '';
  return value
    .map((item) => (typeof item === 'string' ? item : text(record(item).msg)))
    .join('; ')
    .trim();
}

/** What to tell a person about a failure, always a short readable text. */
export function errorText(
  t: Translate,
  error: unknown,
  fallback: string = t('common.request_failed'),
): string {
  if (!(error instanceof RequestError)) return fallback;
  if (error.reason) return error.reason;
  if (error.status === 0) return t('dom_core.auth.server_unreachable');
  return error.message === unauthorized ? t('common.login_expired') : fallback;
}

/** Prefers the catalogue's own text for the server's code: the one whose key is `keyStart` and the code. */
export function refusalText(t: Translate, error: unknown, keyStart: string, fallback?: string): string {
  const code = error instanceof RequestError ? error.code.trim() : '';
  return (code && t(keyStart + code, '')) || errorText(t, error, fallback);
}
