import { Placeholder } from '@/components/frame/Placeholder';

export default function CoWriterListScreen() {
  return <Placeholder title="co_writer.title" />;
}
