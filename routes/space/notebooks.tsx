import { Placeholder } from '@/components/frame/Placeholder';

export default function SpaceNotebooksScreen() {
  return <Placeholder title="notebook.title" />;
}
