import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { useState, type ReactElement } from 'react';

import { DEFAULT_QUIZ_CONFIG, DEFAULT_RESEARCH_CONFIG } from '@/lib/capabilities/settings';
import { queryClient } from '@/lib/query';

import { phoneFetch } from '../../../server/phone';
import { createSandbox, type Sandbox } from '../../../server/sandbox';
import { CapabilityConfigCard } from './CapabilityConfigCard';
import { KnowledgeSheet } from './KnowledgeSheet';
import { ModelPicker } from './ModelPicker';
import { QuestionBankPicker } from './QuestionBankPicker';
import { SaveToNotebookSheet } from './SaveToNotebookSheet';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));

// Answers also arrive while nothing waits for them.
notifyManager.setNotifyFunction(act);

let sandbox: Sandbox;
const server = jest.fn<Promise<Response>, Parameters<typeof fetch>>();
global.fetch = server;
const close = jest.fn();

beforeEach(() => {
  sandbox = createSandbox();
  server.mockReset().mockImplementation(phoneFetch(sandbox, '13800000001'));
  close.mockReset();
});

// What was loaded or saved would last into the next test, and hold up the end of the last.
afterEach(() => queryClient.clear());

const show = (sheet: ReactElement) =>
  render(sheet, {
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  });
const press = async (name: string | RegExp, role = 'checkbox') =>
  fireEvent.press(await screen.findByRole(role as 'checkbox', { name }));

test('a public base asks to be mounted when it is chosen, not when it is given up', async () => {
  const toggle = jest.fn();
  const mount = jest.fn();
  const sheet = (selected: string[]) => (
    <KnowledgeSheet visible onClose={close} selected={selected} onToggle={toggle} onRequestMount={mount} />
  );
  show(sheet([]));
  await press('Maths notes, term 1');
  expect(toggle).toHaveBeenLastCalledWith('Maths notes, term 1');
  await press('Chemistry from the kitchen');
  expect(toggle).toHaveBeenCalledTimes(1);
  const { ref } = mount.mock.lastCall[0];

  screen.rerender(sheet([ref]));
  await press('Chemistry from the kitchen');
  expect(toggle).toHaveBeenLastCalledWith(ref);
  expect(mount).toHaveBeenCalledTimes(1);
});

test('a list that fails says so and loads again', async () => {
  sandbox.fault({ path: '/api/knowledge-bases', status: 503, body: { detail: 'Busy' }, times: 1 });
  show(<KnowledgeSheet visible onClose={close} selected={[]} onToggle={close} />);
  expect(await screen.findByText('Busy')).toBeTruthy();
  await press('Retry', 'button');
  expect(await screen.findByText('Maths notes, term 1')).toBeTruthy();
});

test('questions stay chosen while others are looked for', async () => {
  const apply = jest.fn();
  show(<QuestionBankPicker visible onClose={close} onApply={apply} initialSelected={['112', 'x', 107]} />);
  await press(/^Solve/);
  await press('Wrong', 'radio');
  await waitFor(() => expect(screen.getAllByRole('checkbox').length).toBe(6));
  expect(screen.getByText('3 selected')).toBeTruthy();

  const before = server.mock.calls.length;
  for (const typed of ['d', 'di', 'dice', 'dice ']) {
    fireEvent.changeText(screen.getByPlaceholderText('Search questions...'), typed);
  }
  await waitFor(() => expect(screen.getAllByRole('checkbox').length).toBe(1));
  expect(server.mock.calls.slice(before).map(([url]) => String(url).split('?')[1])).toEqual([
    'is_correct=false&search=dice&limit=60',
  ]);

  await press('Attach', 'button');
  expect(apply).toHaveBeenCalledWith([112, 107, expect.any(Number)]);
  expect(close).toHaveBeenCalled();
});

test('a model is marked by both of its ids, and the default stands for none', async () => {
  const change = jest.fn();
  const value = { profile_id: 'quick', model_id: 'swift-2' };
  show(<ModelPicker visible onClose={close} value={value} onChange={change} />);
  expect(await screen.findByRole('radio', { name: 'Quick answers', checked: true })).toBeTruthy();
  expect(screen.getAllByRole('radio', { checked: true })).toHaveLength(1);
  await press('Thorough thinking', 'radio');
  expect(change).toHaveBeenLastCalledWith({ profile_id: 'thorough', model_id: 'deep-4' });
  await press('System Default', 'radio');
  expect(change).toHaveBeenLastCalledWith(null);
});

test('a chat is saved as chosen, also when it grows meanwhile', async () => {
  const question = { role: 'user', content: 'Why?' } as const;
  const answer = { role: 'assistant', content: '<think>Hm</think>Because.' } as const;
  const saved = jest.fn();
  const sheet = (messages: (typeof question | typeof answer)[]) => (
    <SaveToNotebookSheet
      visible
      onClose={close}
      onSaved={saved}
      messages={messages}
      sessionId="s1"
      capability=""
    />
  );
  show(sheet([question]));
  expect(await screen.findByRole('checkbox', { name: 'Maths methods', checked: true })).toBeTruthy();
  await press('Maths methods');
  expect(screen.getByRole('button', { name: 'Save' })).toBeDisabled();
  await press('Science notes');
  fireEvent.changeText(screen.getByDisplayValue('Why?'), 'My title');
  screen.rerender(sheet([question, answer]));

  sandbox.fault({
    path: '/api/notebooks/actions/add-record',
    status: 409,
    body: { detail: 'Full' },
    times: 1,
  });
  await press('Save', 'button');
  expect(await screen.findByText('Full')).toBeTruthy();
  expect(close).not.toHaveBeenCalled();
  expect(saved).not.toHaveBeenCalled();

  await press('Save', 'button');
  await waitFor(() => expect(close).toHaveBeenCalled());
  expect(saved).toHaveBeenCalledTimes(1);
  const [, sent] = server.mock.calls.filter(([url]) => String(url).endsWith('add-record')).at(-1) ?? [];
  expect(JSON.parse(String(sent?.body))).toMatchObject({
    title: 'My title',
    output: '## User\nWhy?\n\n## Assistant\nBecause.',
  });
});

test('a type of question that was taken out of a quiz comes back with its count', async () => {
  function Settings() {
    const [config, setConfig] = useState(DEFAULT_QUIZ_CONFIG);
    return (
      <CapabilityConfigCard
        capability="keen_question"
        quizConfig={config}
        researchConfig={DEFAULT_RESEARCH_CONFIG}
        confirmed={false}
        onQuizConfigChange={setConfig}
        onResearchConfigChange={close}
        onConfirm={close}
      />
    );
  }
  show(<Settings />);
  for (const type of ['Multiple Choice', 'Coding', 'Written']) await press(type);
  await press('Coding +1', 'button');
  expect(screen.getByText('Total 4, should be 3')).toBeTruthy();
  await press('Coding');
  await press('Written +1', 'button');
  await press('Coding');
  expect(screen.getByText('Total 5, should be 3')).toBeTruthy();
});
