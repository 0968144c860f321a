import { List } from '@/components/frame/List';
import { ClassScreen } from '@/components/teacher/board/ClassScreen';
import { StudentCard } from '@/components/teacher/board/StudentCard';
import { EmptyState } from '@/components/ui/EmptyState';
import { useTranslation } from '@/i18n';
import { boardErrorText } from '@/lib/teacher/board/classBoard';
import type { CompareRow } from '@/lib/teacher/board/compare';
import { useCompare, type ClassWindow } from '@/lib/teacher/board/queries';

/** Every student of a class on a card of their own. */
export default function TeacherKanbanWallScreen() {
  const { t } = useTranslation();
  return (
    <ClassScreen title={t('teacher.kb_btn_wall')}>
      {(of, openStudent) => <Wall of={of} onOpen={openStudent} />}
    </ClassScreen>
  );
}

function Wall({ of, onOpen }: { of: ClassWindow; onOpen: (student: CompareRow) => void }) {
  const { t } = useTranslation();
  const compared = useCompare(of, 'avg');
  return (
    <List
      query={compared}
      items={compared.data?.rows}
      keyOf={({ userId }) => userId}
      explain={(error) => boardErrorText(t, error)}
      empty={<EmptyState icon="users" text={t('teacher.kb_wall_empty')} />}
      renderItem={(student) => <StudentCard student={student} onPress={() => onOpen(student)} />}
    />
  );
}
