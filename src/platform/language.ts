import { getLocales } from 'expo-localization';

/** The code of the language that the device speaks, such as "zh". */
export const deviceLanguage = () => getLocales()[0]?.languageCode;

export const tellLanguage = (_language: string) => {};
