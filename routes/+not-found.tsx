import { Redirect } from 'expo-router';

/** An address that leads nowhere leads home. */
export default function NotFound() {
  return <Redirect href="/" />;
}
