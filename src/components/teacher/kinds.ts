import type { IconName } from '@/components/ui/Icon';
import type { AssignKind } from '@/lib/teacher/giving/assignments';

/** The sign for each kind of what teachers give out. Its name is the text `teacher.tab_KIND`. */
export const kindIcons: Record<AssignKind, IconName> = {
  exam: 'fileText',
  mastery: 'graduationCap',
  kb: 'folder',
  book: 'bookOpen',
};
