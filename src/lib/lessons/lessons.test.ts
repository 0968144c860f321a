/*
 * Tries the lesson client against a sandbox server, and the readers for titles and caption
 * messages on plain strings.
 */
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { parseCaptionMessage } from './bridge';
import { deleteLesson, getLesson, lessonPlayUrl, listLessons, stripLessonPrompt } from './client';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000001');

test('lessons are listed, opened and deleted', async () => {
  const [first] = await listLessons({ limit: 1 });
  expect(first).toMatchObject({ status: 'ready', error: '' });
  await deleteLesson(first?.lesson_id ?? '');
  await expect(getLesson(first?.lesson_id ?? '')).rejects.toMatchObject({ status: 404 });
  // The slash in the id is escaped, so it stays one segment of the address.
  expect(lessonPlayUrl('a/b')).toMatch(/video-lessons\/a%2Fb\/play/);
});

// The topic ends at the first full stop followed by "Keep it", so "Why.." keeps one of its two. A
// topic of blanks becomes empty.
test.each([
  ['Make one video lesson: Why? Why.. Keep it under 5 minutes; pitch it', 'Why? Why.'],
  ['Make one video lesson: Light', 'Light'],
  ['请制作一节视频课：光与影。控制在 5 分钟以内', '光与影'],
  ['请制作一节视频课：  。控制在', ''],
  ['My own title', 'My own title'],
])('"%s" is about "%s"', (title, topic) => {
  expect(stripLessonPrompt(title)).toBe(topic);
});

test('only captions are read from what a page says', () => {
  // An empty caption is still a caption.
  const letters = [
    '{"type":"lesson-caption","text":""}',
    '{"type":"lesson-caption","text":3}',
    '{"type":"x"}',
    'x',
  ];
  expect(letters.map(parseCaptionMessage)).toEqual(['', null, null, null]);
});
