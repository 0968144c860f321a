import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishShadowProfileScreen() {
  return <Placeholder title="english.shadow.profile_title" />;
}
