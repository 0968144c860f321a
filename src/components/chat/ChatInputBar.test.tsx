import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { ChatInputBar } from './ChatInputBar';

let mockSpeak = (_words: string) => {};

jest.mock('@/components/voice/VoiceRecorder', () => ({
  VoiceRecorder({ onTranscript }: { onTranscript: (words: string) => void }) {
    mockSpeak = onTranscript;
    return null;
  },
}));

const onSend = jest.fn<boolean | void, [string, readonly string[]]>();
const bar = (props: Partial<Parameters<typeof ChatInputBar<string>>[0]> = {}) => (
  <ChatInputBar onSend={onSend} {...props} />
);
const field = () => screen.getByPlaceholderText('Send a message...');
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

beforeEach(() => onSend.mockReset());

test('a text goes out trimmed, an attachment also without one, and blanks never', () => {
  render(bar());
  press('Send');
  fireEvent.changeText(field(), '   ');
  press('Send');
  expect(onSend).not.toHaveBeenCalled();

  fireEvent.changeText(field(), '  Why?  ');
  press('Send');
  expect(field()).toHaveProp('value', '');
  screen.rerender(bar({ attachments: ['photo'], isAttaching: true }));
  press('Send');
  screen.rerender(bar({ attachments: ['photo'] }));
  press('Send');
  expect(onSend.mock.calls).toEqual([
    ['Why?', []],
    ['', ['photo']],
  ]);
});

test('what was typed stays while an answer runs, and where it could not be sent', () => {
  const onCancel = jest.fn();
  render(bar({ initialText: 'Half a question' }));
  screen.rerender(bar({ disabled: true, onCancel }));
  press('Cancel');
  expect(onCancel).toHaveBeenCalled();
  expect(screen.queryByRole('button', { name: 'Send' })).toBeNull();
  expect(field()).toHaveProp('editable', false);

  screen.rerender(bar());
  onSend.mockReturnValue(false);
  press('Send');
  expect(field()).toHaveProp('value', 'Half a question');
});

test('spoken words join what was typed, and are not sent', () => {
  render(bar({ initialText: 'Solve  ' }));
  press('Switch to voice');
  act(() => mockSpeak('this equation'));
  expect(field()).toHaveProp('value', 'Solve this equation');
  expect(onSend).not.toHaveBeenCalled();
});
