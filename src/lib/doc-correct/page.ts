import type { Quad } from './geometry';

/** What the unseen page can do with a picture, which it gets as base64. */
export interface DocCorrectTasks {
  probeSize(picture: string): [width: number, height: number];
  detectQuad(picture: string): { points: Quad; coverage: number; width: number; height: number } | null;
  /** Gives the new picture as a JPEG file in base64. */
  warpToQuad(picture: string, corners: Quad): string;
}

type TaskName = keyof DocCorrectTasks;

/** How the app asks the page. Each request is answered under its number. */
export type DocCorrectPage = {
  ask<Name extends TaskName>(request: number, task: Name, args: Parameters<DocCorrectTasks[Name]>): void;
};

export type DocCorrectAnswer = { type: 'doc_answer'; request: number; result?: unknown; error?: string };

/** A cheap phone takes some seconds for a large photograph. */
const patience = 30_000;

let page: DocCorrectPage | null = null;
let lastRequest = 0;
const waiting = new Map<number, (answer: Omit<DocCorrectAnswer, 'type' | 'request'>) => void>();

export const hasPage = () => page !== null;

/** Sends requests to this page from now on. Gives the way to end that, which also ends what still waits. */
export function connectPage(next: DocCorrectPage) {
  page = next;
  return () => {
    if (page !== next) return;
    page = null;
    waiting.forEach((settle) => settle({ error: 'The page was closed' }));
  };
}

export function receiveAnswer({ request, ...answer }: DocCorrectAnswer) {
  waiting.get(request)?.(answer);
}

export function askPage<Name extends TaskName>(task: Name, ...args: Parameters<DocCorrectTasks[Name]>) {
  return new Promise<ReturnType<DocCorrectTasks[Name]>>((resolve, reject) => {
    if (!page) throw new Error('doc-correct module unavailable');
    const request = ++lastRequest;
    const timer = setTimeout(() => waiting.get(request)?.({ error: 'The page does not answer' }), patience);
    waiting.set(request, ({ result, error }) => {
      clearTimeout(timer);
      waiting.delete(request);
      if (error === undefined) resolve(result as ReturnType<DocCorrectTasks[Name]>);
      else reject(new Error(error));
    });
    page.ask(request, task, args);
  });
}
