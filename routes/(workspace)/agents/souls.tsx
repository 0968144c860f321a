import { Placeholder } from '@/components/frame/Placeholder';

export default function SoulTemplatesScreen() {
  return <Placeholder title="dom_ws.step_select_soul" />;
}
