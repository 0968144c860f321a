/*
 * Checks that a preview drops tags and Markdown but keeps bare comparison signs, stops at 120
 * characters, and prefers a summary, put on one line, to the text.
 */
import { previewOf } from './preview';

test.each([
  ['<p>A <b class="big">bold</b> word<br/>and more</p>', 'A bold word and more'],
  ['If a < b and c > d, then a+c < b+c', 'If a < b and c > d, then a+c < b+c'],
  ['## User\nWhat is **$x^2$**?', 'User What is x²?'],
  ['', ''],
  ['字'.repeat(200), '字'.repeat(120)],
])('%j begins with %j', (output, preview) => expect(previewOf({ summary: '', output })).toBe(preview));

test('a summary stands for the text', () =>
  expect(previewOf({ summary: 'In\n\nshort', output: 'At length' })).toBe('In short'));
