import { Placeholder } from '@/components/frame/Placeholder';

export default function ShadowHistoryScreen() {
  return <Placeholder title="english.speaking.title" />;
}
