import { Placeholder } from '@/components/frame/Placeholder';

export default function ReadingNewScreen() {
  return <Placeholder title="reading.new_title" />;
}
