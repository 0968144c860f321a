import { Placeholder } from '@/components/frame/Placeholder';

export default function AgentsListScreen() {
  return <Placeholder title="agents.title" />;
}
