import { Placeholder } from '@/components/frame/Placeholder';

export default function NotebookDetailScreen() {
  return <Placeholder title="notebook.title" />;
}
