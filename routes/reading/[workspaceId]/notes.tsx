import { Placeholder } from '@/components/frame/Placeholder';

export default function ReaderNotesScreen() {
  return <Placeholder title="reading.notes_title" />;
}
