import { Placeholder } from '@/components/frame/Placeholder';

export default function ManageCategoriesScreen() {
  return <Placeholder title="questions.manage_sets" />;
}
