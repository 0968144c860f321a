import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishGrammarPointScreen() {
  return <Placeholder title="english.grammar.title" />;
}
