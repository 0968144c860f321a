import { Placeholder } from '@/components/frame/Placeholder';

export default function NotebookScreen() {
  return <Placeholder title="notebook.title" />;
}
