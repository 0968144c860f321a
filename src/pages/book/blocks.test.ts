import { t } from '@/i18n';

import { buildBlock } from './blocks';

const build = (type: string, payload: object = {}, more: object = {}) =>
  buildBlock({ id: 'b1', type, status: 'ready', error: '', payload: { ...payload }, ...more }, t);

/** What can be read, without the markup and the buttons. */
const words = (html: string) =>
  html
    .replace(/<div class="actions">.*/, '')
    .replace(/<[^>]*>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();

test.each([
  ['user_note', { content: ' ', markdown: '**a**' }, 'a'],
  ['text', {}, '(empty)'],
  [
    'section',
    { intro: 'a', subsections: [{ body: 'b', focus: ['<c>'] }], key_takeaway: 'd' },
    'a b &lt;c&gt; d',
  ],
  ['code', { language: 'JS', code: 'a < b', explanation: 'c' }, 'js a &lt; b c'],
  ['code', { language: 'Mermaid', code: ' ' }, 'Empty diagram'],
  ['figure', { code: { content: ' ' } }, '(Figure payload is empty)'],
  ['interactive', {}, '(Interactive payload is empty)'],
  ['animation', {}, '(Animation payload is empty)'],
  ['animation', { artifacts: [{ content_type: 'video/mp4' }] }, 'AI-generated Video load failed'],
  ['quiz', { questions: null }, 'No questions'],
  ['flash_cards', { cards: [] }, 'No flash cards'],
  ['<x>', {}, '[&lt;x&gt;]'],
])('%s with %j reads "%s"', (type, payload, expected) => {
  expect(words(build(type, payload))).toBe(expected);
});

test('a block shows nothing at all, or how far it is', () => {
  for (const html of [
    build('timeline'),
    build('deep_dive'),
    build('code', { language: 'Python', code: 'a' }),
  ]) {
    expect(html).toBe('');
  }
  expect(words(build('timeline', {}, { status: 'generating' }))).toBe('Generating content...');
  expect(words(build('text', { text: 'a' }, { status: 'error' }))).toBe('Generation failed');
  expect(words(build('text', {}, { status: 'error', error: 'No <answer>' }))).toBe('No &lt;answer&gt;');
});

const source = 'a';
test.each([
  [{ code: { content: source, language: 'js' }, render_type: 'png' }, '<canvas data-chart'],
  [{ code: { content: source }, render_type: 'HTML' }, '<iframe'],
  [{ code: { content: source, language: 'Mermaid' } }, 'data-mermaid-src'],
  [{ code: { content: 'Here:\n```json\na\n```\nDone', language: 'js' } }, 'data-chart="a"'],
  [{ code: { content: '<!-- <svg> -->\n<!DOCTYPE svg>\n<div><svg/></div>' } }, 'drawing-body"><svg'],
  [
    { code: { content: '<svg onload="x"><g class="box c-blue mine"/></svg>' } },
    /<g class="c-blue box svg-\w+-box/,
  ],
])('figure %j is drawn as %s', (payload, expected) => {
  const html = build('figure', payload);
  expect(html).toMatch(expected);
  expect(html).not.toContain('onload');
});

test.each([
  ['/a.MP4', '<video'],
  ['https://a.b/c.webm?token=1', '<video'],
  ['https://a.b/mp4.png', '<img'],
])('%s is shown in %s', (url, element) => {
  expect(build('animation', { video_url: url })).toContain(element);
});

const options = { A: 'one', B: 'two' };
test.each([
  ['b', ['wrong', 'right']],
  ['Two', ['wrong', 'right']],
  ['E', ['', '']],
  ['', ['', '']],
])('where the answer is "%s", the options are %j', (correct_answer, verdicts) => {
  const html = build('quiz', { questions: [{ topic: 'Which?', options, correct_answer }] });
  expect([...html.matchAll(/data-verdict="(\w*)"/g)].map(([, verdict]) => verdict)).toEqual(verdicts);
  expect(html.includes('data-do="reveal"')).toBe(correct_answer !== '');
});
