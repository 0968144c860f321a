import { Placeholder } from '@/components/frame/Placeholder';

export default function AssignTargetSheet() {
  return <Placeholder title="teacher.center" />;
}
