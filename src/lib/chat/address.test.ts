import { readChatAddress } from './address';

test.each([
  [{ mastery_mode: 'outline' }, { masteryMode: 'outline' }],
  [{ mastery_mode: 'constructor' }, { masteryMode: undefined }],
  [{ mastery_due: '100%| Light%20and%7Cshade ||' }, { masteryDue: ['100%', 'Light and|shade'] }],
  [{ photo_mode: 'yes' }, { photoMode: 'solve' }],
  [
    { sessionId: 'new', name: 'chat-5' },
    { sessionId: 'new', name: 'chat-5' },
  ],
  [{ prompt: ['first', 'second'] }, { prompt: 'first' }],
  [{ kbs: '["a","",3]', kb: 'b' }, { knowledgeBases: ['a', '3'] }],
  [{ kbs: '["a', kb: 'b' }, { knowledgeBases: ['b'] }],
  [
    { workspace_mode: 'immersive_reading', reading_workspace_id: 'w', reading_locator: 'x' },
    { passage: { workspaceId: 'w', materialId: '', locator: 0, selection: '' } },
  ],
  [{ reading_workspace_id: 'w', reading_selection: 'Light' }, { passage: undefined }],
  [{}, { sessionId: '', masteryDue: [], photoMode: undefined, prompt: '', knowledgeBases: [] }],
])('the address %j is understood', (params, expected) => {
  expect(readChatAddress(params)).toMatchObject(expected);
});
