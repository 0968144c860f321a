import { Placeholder } from '@/components/frame/Placeholder';

export default function FeedbackScreen() {
  return <Placeholder title="dom_tabs.feedback" />;
}
