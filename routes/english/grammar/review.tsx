import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishGrammarReviewScreen() {
  return <Placeholder title="english.grammar.review_title" />;
}
