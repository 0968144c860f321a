import { endsTurn, type StreamEvent } from '@/lib/chat';
import { first, number, text } from '@/lib/http';

/** Something that the server makes in a turn of its own, such as an exam paper, and how far it is. */
export interface JobState {
  /** "starting" until the server has answered: only then does it go on without this app. */
  phase: 'idle' | 'starting' | 'running' | 'ready' | 'failed';
  /** The server's name for what it does now. */
  stage: string;
  done: number;
  total: number;
  /** What was made; empty where the server didn't say. */
  recordId: string;
  recordStatus: string;
  error: JobError | null;
}

interface JobError {
  code: string;
  /** The server's own words. */
  message: string;
}

/** What one kind of job tells in its own way. */
export interface JobKind {
  capability: string;
  /** Nothing where the event doesn't tell how far it is. */
  progressIn(event: StreamEvent): Partial<JobState> | undefined;
  /** The field of the result that holds the record's id. */
  idField: string;
  /** A result without that id is not the last word. */
  needsId?: boolean;
  /** The latest records, to find out whether one was made for a request that got no answer. */
  latest(): Promise<JobRecord[]>;
}

interface JobRecord {
  id: string;
  status: string;
  turn_id: string;
  error: string;
  /** Unix seconds. */
  created_at: number | undefined;
}

export const idle: JobState = {
  phase: 'idle',
  stage: '',
  done: 0,
  total: 0,
  recordId: '',
  recordStatus: '',
  error: null,
};

export const isActive = ({ phase }: JobState): boolean => phase === 'starting' || phase === 'running';

export const failedJob = (state: JobState, code: string, message = ''): JobState => ({
  ...state,
  phase: 'failed',
  error: { code, message },
});

/** The state after an event of the job's turn. What has ended stays as it is. */
export function hearJob(state: JobState, event: StreamEvent, kind: JobKind): JobState {
  if (!isActive(state)) return state;
  const { type, metadata, content } = event;
  if (type === 'protocol_error') return failedJob(state, event.error_code ?? '', event.message);
  if (type === 'error') {
    const code = text(first(metadata, 'code', 'error_code'));
    return failedJob(state, code, content || text(metadata.message));
  }
  if (type === 'result') {
    const recordId = text(metadata[kind.idField]);
    if (!recordId && kind.needsId) return state;
    return { ...state, phase: 'ready', recordId, recordStatus: text(metadata.status, 'ready') };
  }
  if (endsTurn(event)) return failedJob(state, '');
  return { ...state, phase: 'running', ...kind.progressIn(event) };
}

/** Counted progress comes as a piece of text of this kind. */
export function countedProgress({ type, metadata }: StreamEvent): Partial<JobState> | undefined {
  if (type !== 'content' || metadata.call_kind !== 'exam_progress') return undefined;
  return { stage: text(metadata.stage), done: number(metadata.done), total: number(metadata.total) };
}

export const stageProgress = ({ type, stage }: StreamEvent): Partial<JobState> | undefined =>
  type === 'stage_start' && stage ? { stage } : undefined;
