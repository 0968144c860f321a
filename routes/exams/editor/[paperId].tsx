import { Placeholder } from '@/components/frame/Placeholder';

export default function ExamEditorScreen() {
  return <Placeholder title="exam.editor.title" />;
}
