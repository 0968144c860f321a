import { Placeholder } from '@/components/frame/Placeholder';

export default function BookDetailScreen() {
  return <Placeholder title="book.title" />;
}
