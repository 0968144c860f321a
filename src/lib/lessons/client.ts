import { t } from '@/i18n';
import {
  apiUrl,
  getCachedToken,
  list,
  number,
  record,
  requestJson,
  segment,
  send,
  text,
  thing,
} from '@/lib/http';

/** A short narrated lesson on one topic. */
export interface VideoLesson {
  lesson_id: string;
  /** What was asked for: `lessonTopic` finds the topic in it. */
  title: string;
  /** "generating", "ready" or "failed". */
  status: string;
  /** A code or a text that says why it failed. */
  error: string;
  /** The turn that makes it, while it is generating. */
  turn_id: string;
  /** Unix seconds. */
  created_at: number | undefined;
}

const path = '/api/video-lessons';
const pathOf = (id: string) => `${path}/${segment(id)}`;

export async function listLessons({ limit = 20, offset = 0 } = {}): Promise<VideoLesson[]> {
  return list(record(await requestJson(path, { query: { limit, offset } })).items).map(toLesson);
}

export const getLesson = async (id: string): Promise<VideoLesson> =>
  toLesson(thing(await requestJson(pathOf(id)), 'lesson_id'));

export async function deleteLesson(id: string): Promise<void> {
  await send(pathOf(id), { method: 'DELETE' });
}

/** The page that plays the lesson. It takes the session from its address. */
export function lessonPlayUrl(id: string): string {
  const token = getCachedToken();
  return apiUrl(`${pathOf(id)}/play`) + (token ? `?token=${encodeURIComponent(token)}` : '');
}

/** What the person typed, out of the request that was made of it. Empty where nothing is left. */
export function stripLessonPrompt(title: string): string {
  const found =
    /^请制作一节视频课：([^]+?)(?:。控制在|$)/.exec(title) ??
    /^Make one video lesson: ([^]+?)(?:\. Keep it|$)/.exec(title);
  return found ? (found[1] ?? '').trim() : title;
}

export const lessonTopic = ({ title }: Pick<VideoLesson, 'title'>): string =>
  stripLessonPrompt(title) || t('lesson.title');

function toLesson(value: unknown): VideoLesson {
  const lesson = record(value);
  return {
    lesson_id: text(lesson.lesson_id),
    title: text(lesson.title),
    status: text(lesson.status),
    error: text(lesson.error),
    turn_id: text(lesson.turn_id),
    created_at: number(lesson.created_at, undefined),
  };
}
