import { fireEvent, render, screen } from '@testing-library/react-native';

import { normaliseAskUserPayload, type AskUserCard } from '@/lib/chat';

import { AskUserOptions } from './AskUserOptions';

const submit = jest.fn();
const open = (payload: object): AskUserCard => ({
  payload: normaliseAskUserPayload(payload)!,
  resolved: false,
});
const press = (role: 'button' | 'radio' | 'checkbox' | 'tab', name: string | RegExp) =>
  fireEvent.press(screen.getByRole(role, { name }));

const topics = open({
  questions: [
    { prompt: 'Topics?', multi_select: true, options: ['Sets', 'Limits'] },
    { prompt: 'Level?', options: ['High'] },
    { prompt: 'Until when?' },
  ],
});

beforeEach(() => submit.mockReset());

test('a reply has an answer to every question, as far as it was given, and goes out once', () => {
  render(<AskUserOptions data={topics} onSubmit={submit} />);
  press('checkbox', /Limits/);
  press('checkbox', /Sets/);
  press('button', /^Other/);
  fireEvent.changeText(screen.getByPlaceholderText('Type your reply...'), ' Series ');
  press('tab', 'Level?');
  press('button', /^Other/);
  fireEvent.changeText(screen.getByPlaceholderText('Type your reply...'), 'Low');
  press('radio', /High/);
  press('tab', 'Until when?');
  press('button', 'Submit answers');
  press('button', 'Submit answers');
  expect(submit.mock.calls).toEqual([
    [
      {
        text: 'Limits, Sets, Series | High',
        answers: [
          { questionId: 'q1', text: 'Limits, Sets, Series' },
          { questionId: 'q2', text: 'High' },
          { questionId: 'q3', text: '' },
        ],
      },
    ],
  ]);
});

test('the next questionnaire starts afresh, though its questions are numbered alike', () => {
  render(<AskUserOptions data={open({ question: 'Go on?', options: ['Yes'] })} onSubmit={submit} />);
  press('radio', /Yes/);
  press('button', 'Submit');
  screen.rerender(<AskUserOptions data={open({ question: 'Sure?', options: ['Yes'] })} onSubmit={submit} />);
  expect(screen.getByRole('radio', { checked: false })).toBeTruthy();
  press('button', 'Submit');
  expect(submit.mock.lastCall).toEqual([{ text: '', answers: [{ questionId: 'q1', text: '' }] }]);
});

test('questions that cannot be drawn leave the screen alone', () => {
  const log = jest.spyOn(console, 'error').mockImplementation();
  const broken = { payload: { questions: [null] }, resolved: false } as unknown as AskUserCard;
  render(<AskUserOptions data={broken} onSubmit={submit} />);
  expect(screen.getByText(/could not be displayed/)).toBeTruthy();
  log.mockRestore();
});
