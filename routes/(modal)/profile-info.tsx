import { Placeholder } from '@/components/frame/Placeholder';

export default function ProfileInfoScreen() {
  return <Placeholder title="profile.info_title" />;
}
