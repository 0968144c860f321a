import type { Context, Hono } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import type { Socket } from 'node:net';
import { ZodError, type ZodType } from 'zod';

import type { Person } from './people';

/** Missing for requests made in the same process. */
export interface Connection {
  incoming?: { socket: Socket };
}

interface Surroundings {
  Bindings: Connection;
  /** Who asks: there on every route behind the sign-in. */
  Variables: { person: Person };
}

export type App = Hono<Surroundings>;
export type Call = Context<Surroundings>;

export type TextPair = readonly [en: string, zh: string];

/** The text in the language of the one who asks. */
export const inLanguage = (c: Call, [en, zh]: TextPair) =>
  c.req.header('Accept-Language')?.startsWith('en') ? en : zh;

/** The JSON that was sent, once it has the right shape. Anything else is refused. */
export async function readBody<Body>(c: Call, shape: ZodType<Body>): Promise<Body> {
  return shape.parse(await c.req.json().catch(() => undefined));
}

/** Thrown from anywhere in a route, it becomes the answer. */
export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    readonly text: TextPair,
    /** What the app can act on, where the text alone is not enough. */
    readonly more?: { code: string; retry_after?: number; numbers?: number[] },
  ) {
    super(text[0]);
  }
}

/** Thrown from anywhere in a route, it leaves the person without an answer. The message is that of a failed `fetch`. */
export class ConnectionDropped extends TypeError {
  override message = 'fetch failed';
}

/** Refusals come in three shapes: a text, a record with a code, and a list of what is wrong with the body. */
export function answerError(error: Error, c: Call): Response {
  if (error instanceof ConnectionDropped) throw error;
  if (error instanceof Refusal) {
    const message = inLanguage(c, error.text);
    return c.json({ detail: error.more ? { ...error.more, message } : message }, error.status);
  }
  if (error instanceof ZodError) {
    const detail = error.issues.map(({ path, message }) => ({ loc: ['body', ...path], msg: message }));
    return c.json({ detail }, 422);
  }
  console.error(error);
  return c.json({ detail: 'Internal server error' }, 500);
}

/** The time as the server tells it, in Unix seconds. */
export const nowSeconds = () => Math.floor(Date.now() / 1000);
