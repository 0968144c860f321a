/*
 * Checks how a conversation becomes a saved chat and is read back. All messages pass through
 * toSavedMessage first, as the functions under test expect, so thoughts are gone before a
 * transcript or title is built. The shared conversation has questions at positions 1 and 3, on
 * which the expected positions rest.
 */
import { switchLanguage, t } from '@/i18n';

import {
  buildTranscript,
  lastTurns,
  readTranscript,
  savedChat,
  suggestTitle,
  toSavedMessage,
  type SavedMessage,
} from './savedChat';

const say = (role: SavedMessage['role'], content: string) => toSavedMessage({ role, content });
const conversation = [
  say('system', 'Be kind'),
  say('user', 'Why is the sky blue?'),
  say('assistant', '<think>Rayleigh, surely</think>Air scatters blue light most.'),
  say('user', 'And at night?'),
  say('assistant', 'Then there is little light to scatter.'),
];

test('a saved chat holds the chosen messages in order, without what the model only thought', () => {
  // A blank title falls back to 'Chat' and an empty capability to 'chat'.
  const choice = { notebookIds: ['n1'], title: '  ', sessionId: 's1', capability: '' };
  // The choice 3, 1, 2 comes out in the order of the conversation, both in the text and in the
  // indexes. The total of 5 includes the system message, which wasn't chosen.
  expect(savedChat(conversation, [3, 1, 2], choice)).toEqual({
    notebook_ids: ['n1'],
    record_type: 'chat',
    title: 'Chat',
    user_query: 'Why is the sky blue?\n\nAnd at night?',
    output:
      '## User\nWhy is the sky blue?\n\n## Assistant\nAir scatters blue light most.\n\n## User\nAnd at night?',
    metadata: {
      source: 'chat',
      capability: 'chat',
      session_id: 's1',
      total_message_count: 5,
      message_count: 3,
      selected_message_indexes: [1, 2, 3],
    },
  });
});

test('a saved chat names who speaks in the language of its reader, and keeps other headings', async () => {
  // The transcript is stored with English headings, whatever the language; only reading translates
  // them.
  const saved = buildTranscript([say('user', '天空？'), say('assistant', '## Light\n蓝色。')]);
  await switchLanguage('zh');
  // '## Light' has the shape of a speaker's heading, but names no role and so stays as it is.
  expect(readTranscript(t, saved)).toBe('## 我\n天空？\n\n## AI\n## Light\n蓝色。');
});

test('turns begin with a question', () => {
  expect(lastTurns(conversation, 1)).toEqual([3, 4]);
  // Only two questions exist, so asking for three turns starts at the first one and leaves out the
  // system message before it.
  expect(lastTurns(conversation, 3)).toEqual([1, 2, 3, 4]);
  // Without a question there is no turn to begin with, so all positions are given.
  expect(lastTurns([say('assistant', 'Hello'), say('assistant', 'Hi')], 1)).toEqual([0, 1]);
});

test('the first question gives the title', () => {
  expect(suggestTitle(conversation)).toBe('Why is the sky blue?');
  // The question has 81 characters. The first 80 end in the blank, which is then trimmed, leaving
  // 79.
  expect(suggestTitle([say('user', `${'a'.repeat(79)} b`)])).toBe('a'.repeat(79));
  expect(suggestTitle([say('assistant', 'Hello')])).toBe('Chat');
});
