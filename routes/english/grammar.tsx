import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishGrammarScreen() {
  return <Placeholder title="english.grammar.title" />;
}
