import { Placeholder } from '@/components/frame/Placeholder';

export default function CoWriterEditScreen() {
  return <Placeholder title="co_writer.edit_title" />;
}
