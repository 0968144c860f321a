import { Redirect } from 'expo-router';

/** Whom something goes to is chosen while it is given out. */
export default function AssignTargetSheet() {
  return <Redirect href="/(modal)/teacher/assign" />;
}
