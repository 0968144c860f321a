import { Placeholder } from '@/components/frame/Placeholder';

export default function CreateBotScreen() {
  return <Placeholder title="agents.create_title" />;
}
