import { Placeholder } from '@/components/frame/Placeholder';

export default function BookCreatorScreen() {
  return <Placeholder title="book.create_title" />;
}
