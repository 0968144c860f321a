import { useRouter } from 'expo-router';

/** Leads back to the screen before, or home where the app was opened at this very page. */
export function useGoBack(): () => void {
  const router = useRouter();
  return () => (router.canGoBack() ? router.back() : router.replace('/'));
}
