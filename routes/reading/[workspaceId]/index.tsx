import { Placeholder } from '@/components/frame/Placeholder';

export default function ReaderScreen() {
  return <Placeholder title="reading.title" />;
}
