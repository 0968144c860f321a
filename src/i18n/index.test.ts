import type AsyncStorage from '@react-native-async-storage/async-storage';

import { texts } from './texts';
import { isPair, type TextGroup, type TextPair } from './texts/types';

const storageKey = 'lumitrove.language';

/** Starts the texts anew, on a device with these languages and what it stored before. */
async function start(deviceLanguages: (string | null)[], stored: string | null = null) {
  jest.resetModules();
  jest.doMock('expo-localization', () => ({
    getLocales: () => deviceLanguages.map((languageCode) => ({ languageCode })),
  }));
  const storage = jest.requireActual<typeof AsyncStorage>('@react-native-async-storage/async-storage');
  if (stored !== null) await storage.setItem(storageKey, stored);
  const i18n = jest.requireActual<typeof import('.')>('.');
  await i18n.languageRestored;
  return { ...i18n, storedLanguage: () => storage.getItem(storageKey) };
}

test('every form of a text has the same placeholders', () => {
  const placeholders = (text?: string) =>
    text
      ?.match(/{{\w+}}/g)
      ?.sort()
      .join() ?? '';
  const differing = (group: TextGroup, path = ''): string[] =>
    Object.entries<TextPair | TextGroup>(group).flatMap(([name, value]) => {
      if (!isPair(value)) return differing(value, `${path}${name}.`);
      return new Set(value.map(placeholders)).size === 1 ? [] : [path + name];
    });

  expect(differing(texts)).toEqual([]);
});

test.each([
  { device: ['zh', 'en'], stored: null, language: 'zh' },
  { device: ['ZH'], stored: null, language: 'zh' },
  { device: ['ja', 'zh'], stored: null, language: 'en' },
  { device: [null], stored: null, language: 'en' },
  { device: [], stored: null, language: 'en' },
  { device: ['en'], stored: 'zh', language: 'zh' },
  { device: ['zh'], stored: 'en', language: 'en' },
  { device: ['zh'], stored: 'fr', language: 'zh' },
])('a device in $device that stored $stored starts in $language', async ({ device, stored, language }) => {
  expect((await start(device, stored)).currentLanguage()).toBe(language);
});

test('the language is stored only when a person switches it', async () => {
  const { t, storedLanguage, switchLanguage } = await start(['en']);
  expect(await storedLanguage()).toBeNull();

  await switchLanguage('zh');

  expect(t('common.cancel')).toBe('取消');
  expect(await storedLanguage()).toBe('zh');
});

test('values are inserted as they are', async () => {
  const { t } = await start(['en']);

  expect(t('reading.page', { cur: 3, total: 10 })).toBe('3 / 10');
  const title = '<b>"&"</b> {{title}} $t(common.cancel) $&';
  expect(t('reading.companion_title', { title })).toBe(`Companion · ${title}`);
});

test.each(['with', 'without'])('English says one thing as one, %s plural rules', async (rules) => {
  const { PluralRules } = Intl;
  // A phone's engine has none.
  if (rules === 'without') Object.assign(Intl, { PluralRules: undefined });
  const { t, switchLanguage } = await start(['en']);

  const students = () => [0, 1, 2].map((n) => t('teacher.n_students', { n }));
  expect(students()).toEqual(['0 students', '1 student', '2 students']);
  expect(t('dom_hw.progress_total', { total: 1, count: 1 })).toBe('1 question');
  // @ts-expect-error A text with a singular needs the number.
  expect(t('common.messages')).toBe('messages');

  await switchLanguage('zh');
  expect(students()).toEqual(['0 人', '1 人', '2 人']);
  Object.assign(Intl, { PluralRules });
});

test('a missing text gives the default text, even an empty one, or else its key', async () => {
  const { t } = await start(['zh']);

  expect(t('exam.codes.cancelled', '')).toBe('已取消生成。');
  expect(t('exam.codes.unheard_of', '')).toBe('');
  expect(t('exam.codes.unheard_of', { defaultValue: '{{n}} left', n: 2 })).toBe('2 left');
  // @ts-expect-error Without a default text, only a key of the catalogue compiles.
  expect(t('exam.codes.unheard_of')).toBe('exam.codes.unheard_of');
});
