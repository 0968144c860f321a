import { makeChat } from '../server/chat/sessions';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt, phone } from './person';

test('a question goes out with the knowledge bases and notebook questions that were chosen', async ({
  page,
}) => {
  const person = personAt(page);
  const sent: string[] = [];
  page.on('websocket', (socket) => socket.on('framesent', ({ payload }) => sent.push(String(payload))));
  await person.enter();
  await page.goto('/chat/new');

  await page.getByRole('button', { name: person.read(texts.agents.knowledge_bases) }).click();
  await page.getByRole('checkbox', { name: 'Chemistry from the kitchen' }).click();
  await page.getByRole('checkbox', { name: 'Maths notes, term 1' }).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(texts.common.cancel) })
    .click();
  await page.getByRole('button', { name: person.read(texts.questions.picker_title) }).click();
  await page.getByPlaceholder(person.read(texts.questions.search_placeholder)).fill('dice');
  await page.getByRole('checkbox', { name: /Two fair dice/ }).click();
  await person.button(texts.questions.apply).click();
  await expect(page.getByRole('button', { name: /1 Question/ })).toBeVisible();

  await page.getByRole('textbox', { name: person.read(texts.chat.send_message) }).fill('Explain both');
  await person.button(texts.dom_ws.send).click();
  await expect.poll(() => sent.filter((frame) => frame.includes('start_turn')).length).toBe(1);
  const turn = JSON.parse(sent.find((frame) => frame.includes('start_turn')) ?? '');
  expect(turn).toMatchObject({
    knowledge_bases: [expect.stringMatching(/^kb-\d+$/), 'Maths notes, term 1'],
    question_notebook_references: [expect.stringMatching(/^\d+$/)],
  });
});

test('in a running chat a public base is mounted first, and the chat can be saved', async ({
  page,
  sandbox: { world },
}) => {
  const person = personAt(page);
  await person.enter();
  const owner = world.people.find(({ username }) => username === phone)?.user_id ?? 0;
  const chat = makeChat(world, owner, 'Acids', ['What is an acid?', '<think>Easy</think>It gives protons.']);
  await page.goto(`/chat/${chat.session_id}`);

  await page.getByRole('button', { name: person.read(texts.agents.knowledge_bases) }).click();
  await page.getByRole('checkbox', { name: 'Chemistry from the kitchen' }).click();
  await person.button(texts.common.confirm).click();
  await expect(page.getByRole('button', { name: /1 Knowledge Base/ })).toBeVisible();
  expect(world.mounts).toMatchObject([{ user_id: owner, scope_id: chat.session_id }]);

  await person.button(texts.notebook.save_to_notebook).click();
  await page.getByRole('checkbox', { name: 'Science notes' }).click();
  await person.button(texts.common.save).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  const { notebooks } = await (await page.request.get('/api/notebooks')).json();
  for (const { id } of notebooks) {
    const { records } = await (await page.request.get(`/api/notebooks/${id}`)).json();
    expect(records[0]).toMatchObject({
      title: 'What is an acid?',
      output: '## User\nWhat is an acid?\n\n## Assistant\nIt gives protons.',
    });
  }
});
