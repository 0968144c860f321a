import {
  isNotFound,
  list,
  number,
  oneOf,
  record,
  requestJson,
  segment,
  send,
  text,
  type Json,
} from '@/lib/http';

import { parseDoc, type MemoryDoc } from './document';

/** L1 is what the app's parts remember as it is, L2 what follows from it for each of them, L3 what it says of the person. */
export type MemoryLayer = 'L1' | 'L2' | 'L3';
/** The layers that are written as documents. */
export type DocumentLayer = Exclude<MemoryLayer, 'L1'>;

/** The parts of the app that remember something. */
export const MEMORY_SURFACES = ['chat', 'notebook', 'quiz', 'kb', 'book', 'partner', 'cowriter'] as const;
export const MEMORY_L3_KEYS = ['profile', 'recent', 'scope'] as const;

/** What one part of the app remembers. */
export interface SurfaceSnapshot {
  entities: SnapshotEntity[];
  /** How many changes wait to be submitted. */
  pending: number;
}

export interface SnapshotEntity {
  id: string;
  label: string;
  content: string;
  /** A time, in the server's words. */
  ts: string;
}

export interface SnapshotChange {
  kind: 'added' | 'removed' | 'modified';
  label: string;
  entity_id: string;
  /** A time, in the server's words. */
  ts: string;
}

export interface SnapshotRefreshResult {
  added: number;
  modified: number;
  removed: number;
  pending: number;
}

/** All of the memory, without what could not be read. */
export interface MemorySnapshot {
  l1: ReadonlyMap<string, SurfaceSnapshot>;
  l2: ReadonlyMap<string, MemoryDoc>;
  l3: ReadonlyMap<string, MemoryDoc>;
}

/** A job on the server that rewrites one document. */
export interface MemoryRun {
  id: string;
  status: 'queued' | 'running' | 'done' | 'error' | 'cancelled';
  /** How many times it can be undone, where the server tells. */
  undo_count: number | undefined;
}

export type RunMode = 'update' | 'audit' | 'dedup';

export interface RunOptions {
  mode: RunMode;
  language?: string;
  budget?: number;
  iterations?: number;
}

export interface MemoryRunEvent {
  /** Rises within a run. */
  seq: number;
  ts: unknown;
  /** `stage` and its own fields. */
  payload: Json;
}

const path = '/api/memory';
const docPath = (layer: DocumentLayer, key: string) => `${path}/doc/${layer}/${segment(key)}`;
const snapshotPath = (surface: string) => `${path}/snapshot/${segment(surface)}`;
const runPath = (runId: string) => `${path}/runs/${segment(runId)}`;

/** Fails only where nothing could be read. */
export async function fetchMemorySnapshot(): Promise<MemorySnapshot> {
  const failures: unknown[] = [];
  async function readAll<Part>(keys: readonly string[], read: (key: string) => Promise<Part>) {
    const parts = new Map<string, Part>();
    const readOne = async (key: string) => parts.set(key, await read(key));
    await Promise.all(keys.map((key) => readOne(key).catch((error) => failures.push(error))));
    return parts;
  }
  const [l1, l2, l3] = await Promise.all([
    readAll(MEMORY_SURFACES, fetchSurfaceSnapshot),
    readAll(MEMORY_SURFACES, (key) => fetchMemoryDoc('L2', key)),
    readAll(MEMORY_L3_KEYS, (key) => fetchMemoryDoc('L3', key)),
  ]);
  if (l1.size + l2.size + l3.size === 0) throw failures[0];
  return { l1, l2, l3 };
}

export async function fetchSurfaceSnapshot(surface: string): Promise<SurfaceSnapshot> {
  const snapshot = record(await readOrNothing(snapshotPath(surface)));
  return {
    entities: list(snapshot.entities).map(toEntity),
    pending: list(snapshot.pending_changes).length,
  };
}

export const fetchPendingCount = async (surface: string) => (await fetchSurfaceSnapshot(surface)).pending;

export const fetchMemoryDoc = async (layer: DocumentLayer, key: string): Promise<MemoryDoc> =>
  parseDoc(await fetchMemoryDocContent(layer, key));

export async function fetchMemoryDocContent(layer: DocumentLayer, key: string): Promise<string> {
  return text(record(await readOrNothing(docPath(layer, key))).content);
}

/** What was never written yet is unknown to the server. */
async function readOrNothing(address: string): Promise<unknown> {
  try {
    return await requestJson(address);
  } catch (error) {
    if (isNotFound(error)) return null;
    throw error;
  }
}

export async function saveMemoryDoc(layer: DocumentLayer, key: string, content: string): Promise<void> {
  await send(docPath(layer, key), { method: 'PUT', body: { content } });
}

export async function resetMemoryDoc(layer: DocumentLayer, key: string): Promise<void> {
  await send(`${docPath(layer, key)}/reset`, { method: 'POST' });
}

export async function deleteMemoryEntry(layer: DocumentLayer, key: string, entryId: string): Promise<void> {
  await send(`${docPath(layer, key)}/entry/${segment(entryId)}`, { method: 'DELETE' });
}

/** Gives how many traces of learning were erased. */
export async function wipeMemoryAll(): Promise<number> {
  return number(record(await requestJson(`${path}/all`, { method: 'DELETE' })).traces);
}

export const getMemoryOverview = async (): Promise<Json> => record(await requestJson(`${path}/overview`));

export async function fetchSnapshotChanges(
  surface: string,
  limit = 50,
  offset = 0,
): Promise<SnapshotChange[]> {
  const answer = await requestJson(`${snapshotPath(surface)}/changes`, { query: { limit, offset } });
  return list(answer, 'changes').map(toChange);
}

/** Submits the pending changes. */
export async function refreshSnapshot(surface: string): Promise<SnapshotRefreshResult> {
  const result = record(await requestJson(`${snapshotPath(surface)}/refresh`, { method: 'POST' }));
  return {
    added: number(result.added),
    modified: number(result.modified),
    removed: number(result.removed),
    pending: number(result.pending),
  };
}

export async function startMemoryRun(
  layer: DocumentLayer,
  key: string,
  { mode, budget, iterations, language }: RunOptions,
): Promise<MemoryRun> {
  const body = {
    layer,
    key,
    mode,
    budget: budget ?? null,
    iterations: iterations ?? null,
    language: language || 'en',
  };
  return toRun(await requestJson(`${path}/runs/start`, { body }));
}

export const getRunStatus = async (runId: string) => toRun(await requestJson(runPath(runId)));

export async function listActiveRuns(layer?: DocumentLayer, key?: string): Promise<MemoryRun[]> {
  return list(await requestJson(`${path}/runs`, { query: { layer, key } }), 'runs').map(toRun);
}

/** The events from `since` on, and the status of the run where the server tells it. */
export async function pollRunEvents(runId: string, since: number) {
  const answer = record(await requestJson(`${runPath(runId)}/events/poll`, { query: { since } }));
  return {
    events: list(answer.events).map(toRunEvent),
    cursor: number(answer.cursor, since),
    status: text(answer.status),
  };
}

export async function undoRun(runId: string) {
  const answer = record(await requestJson(`${runPath(runId)}/undo`, { method: 'POST' }));
  return {
    undo_count: number(answer.undo_count, undefined),
    event: answer.event ? toRunEvent(answer.event) : undefined,
  };
}

export async function cancelRun(runId: string): Promise<void> {
  await send(`${runPath(runId)}/cancel`, { method: 'POST' });
}

function toEntity(value: unknown): SnapshotEntity {
  const entity = record(value);
  return {
    id: text(entity.id),
    label: text(entity.label),
    content: text(entity.content),
    ts: text(entity.ts),
  };
}

function toChange(value: unknown): SnapshotChange {
  const change = record(value);
  return {
    kind: oneOf(change.kind, ['added', 'removed', 'modified'], 'modified'),
    label: text(change.label),
    entity_id: text(change.entity_id),
    ts: text(change.ts),
  };
}

function toRun(value: unknown): MemoryRun {
  const run = record(value);
  return {
    id: text(run.id),
    status: oneOf(run.status, ['queued', 'running', 'done', 'error', 'cancelled'], 'running'),
    undo_count: number(run.undo_count, undefined),
  };
}

/** Polled events are flat; the one that comes with an undo has its fields under `payload`. */
function toRunEvent(value: unknown): MemoryRunEvent {
  const { seq, ts, ...fields } = record(value);
  return { seq: number(seq), ts, payload: 'payload' in fields ? record(fields.payload) : fields };
}
