import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { TextInput } from 'react-native';

import type { AuthStatus } from '@/lib/session';
import { session } from '@/lib/session/session';

import { useKeptText } from './index';

function Form() {
  const [words, setWords] = useKeptText('persona', 'Patient');
  return <TextInput aria-label="Persona" value={words} onChangeText={setWords} />;
}

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const signIn = (user_id: string) =>
  act(() =>
    session.set({ ...session.get(), status: { authenticated: user_id !== '', user_id } as AuthStatus }),
  );
const field = () => screen.getByLabelText('Persona');

async function openForm() {
  const app = renderRouter({ index: () => null, feedback: Form }, { initialUrl: '/' });
  act(() => router.push('/feedback'));
  await pass(0);
  return app;
}

async function write(words: string) {
  fireEvent.changeText(field(), words);
  await pass(1000);
}

beforeEach(() => AsyncStorage.clear());

test('what is written in a form outlives a closed app and a session that ends by itself, and else goes with its screen', async () => {
  signIn('7');
  const app = await openForm();
  await write('The letters are small');
  app.unmount();
  await openForm();
  expect(field()).toHaveProp('value', 'The letters are small');

  await write('The letters are too small');
  signIn('');
  act(() => router.back());
  signIn('7');
  act(() => router.push('/feedback'));
  await pass(0);
  expect(field()).toHaveProp('value', 'The letters are too small');

  act(() => router.back());
  act(() => router.push('/feedback'));
  await pass(0);
  expect(field()).toHaveProp('value', 'Patient');
});

test('signed out, a form keeps nothing for whoever comes next, and shows nothing of who was here before', async () => {
  signIn('7');
  const app = await openForm();
  await write('My neighbour hits me');
  app.unmount();
  signIn('');
  await openForm();
  expect(field()).toHaveProp('value', 'Patient');
  const kept = await AsyncStorage.getItem('lumitrove.text.persona');
  await write('My neighbour shouts');
  expect(await AsyncStorage.getItem('lumitrove.text.persona')).toBe(kept);
});
