import { nextStep, pageToRead } from './reading';

const read = { visited_pages: 3, total_pages: 10, current_page_id: 'p3' };
const unread = { visited_pages: 0, total_pages: 10, current_page_id: '' };
const stopped = { interrupted: true, can_resume: true };

test.each([
  ['ready', read, stopped, 'read'],
  ['completed', read, stopped, 'read'],
  ['compiled', unread, stopped, null],
  ['ready', { ...read, current_page_id: '' }, stopped, null],
  ['compiling', read, stopped, 'resume'],
  ['compiling', read, { ...stopped, interrupted: false }, null],
  ['compiling', read, { ...stopped, can_resume: false }, null],
  ['paused', unread, { interrupted: false, can_resume: true }, 'resume'],
  ['error', unread, { interrupted: false, can_resume: true }, 'resume'],
  ['error', unread, { interrupted: true, can_resume: false }, null],
  ['draft', unread, stopped, null],
])('a book that is %s, with %o and %o, offers to %s', (status, reading, generation, step) => {
  expect(nextStep({ status, reading, generation })).toBe(step);
});

test.each([
  [['draft', 'ready', 'ready'], '2', '2', true],
  [['draft', 'ready', 'ready'], 'gone', '1', false],
  [['draft', 'draft'], '', '0', false],
  [[], '', undefined, false],
])('of pages that are %o, the last read being "%s", page %s comes next', (states, current, next, isBegun) => {
  const pages = states.map((status, index) => ({
    id: String(index),
    title: '',
    status,
    blocks: [],
    updated_at: '',
  }));
  const found = pageToRead({ pages, progress: { current_page_id: current, visited_page_ids: [] } });
  expect([found.page?.id, found.isBegun]).toEqual([next, isBegun]);
});
