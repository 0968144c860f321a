import { Placeholder } from '@/components/frame/Placeholder';

export default function ChapterDetailScreen() {
  return <Placeholder title="book.title" />;
}
