import { Stack } from 'expo-router';

/** The layout of a group of screens that bring their own headers. */
export const PlainStack = () => <Stack screenOptions={{ headerShown: false }} />;
