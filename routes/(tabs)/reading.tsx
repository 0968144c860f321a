import { Placeholder } from '@/components/frame/Placeholder';

export default function ReadingListScreen() {
  return <Placeholder title="tabs.reading" isTab />;
}
