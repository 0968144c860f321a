/*
 * Runs the notebook client against a sandbox server that stands behind fetch. The first test
 * follows one record from saving to deletion, and the second feeds the client sparse answers to
 * see what it fills in. Both tests share one sandbox, so what one changes there the other would
 * meet.
 */
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import {
  createNotebook,
  deleteNotebook,
  deleteNotebookRecord,
  getNotebook,
  listNotebooks,
  saveChatToNotebook,
} from './client';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000001');

test('what is saved stands in each chosen notebook until it is deleted', async () => {
  await createNotebook({ name: 'Exam week' });
  // The sandbox starts with two notebooks, and the new one comes third.
  const [first, , made] = await listNotebooks();
  expect(made).toMatchObject({ name: 'Exam week', record_count: 0 });
  // Narrows both to defined values for the type checker, and stops early with a clear message.
  if (!first || !made) throw new Error('No notebooks');

  await saveChatToNotebook({
    notebook_ids: [first.id, made.id],
    record_type: 'chat',
    title: 'Vertex',
    user_query: 'Where is the vertex?',
    output: '## Assistant\nAt $(3, -4)$',
    metadata: {
      source: 'chat',
      capability: 'chat',
      session_id: 's1',
      total_message_count: 2,
      message_count: 1,
      selected_message_indexes: [1],
    },
  });
  const { records } = await getNotebook(made.id);
  expect(records).toMatchObject([{ type: 'chat', title: 'Vertex', output: '## Assistant\nAt $(3, -4)$' }]);
  // The count in first was read before the save, so one more shows that the same request reached
  // this notebook too.
  expect((await getNotebook(first.id)).record_count).toBe(first.record_count + 1);

  // An empty id stands in only to satisfy the types; the check above has already shown that there
  // is a record.
  await deleteNotebookRecord(made.id, records[0]?.id ?? '');
  expect((await getNotebook(made.id)).records).toEqual([]);
  await deleteNotebook(made.id);
  await expect(getNotebook(made.id)).rejects.toMatchObject({ status: 404 });
});

test('an answer without notebooks is an empty list, and one without a count counts none', async () => {
  const answers = [{}, { notebooks: [{ id: 7, name: 'Bare' }] }];
  // Each fault serves one request, so the two calls below get the two bodies in turn.
  for (const body of answers) sandbox.fault({ path: '/api/notebooks', body, times: 1 });
  expect(await listNotebooks()).toEqual([]);
  // The numeric id 7 comes out as text, as the Notebook type promises.
  expect(await listNotebooks()).toMatchObject([{ id: '7', record_count: 0 }]);
});
