import { Placeholder } from '@/components/frame/Placeholder';

export default function TutorScreen() {
  return <Placeholder title="tabs.assistant" isTab />;
}
