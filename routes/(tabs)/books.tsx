import { Placeholder } from '@/components/frame/Placeholder';

export default function BooksScreen() {
  return <Placeholder title="tabs.books" isTab />;
}
