/*
 * Shows a single menu row: a loading or retry row while there is no data, then a link to the join
 * screen that names the class.
 */
import type { Loading } from '@/components/frame/Loaded';
import { MenuLink } from '@/components/frame/MenuLink';
import { MenuRow, MenuSection } from '@/components/ui/Menu';
import { useTranslation } from '@/i18n';
import type { StudentClassOverview } from '@/lib/homework/client';

/** The student's class, and the way into one. It has its place from the start, so that nothing below it moves. */
export function ClassRow({ overview }: { overview: Loading<StudentClassOverview> }) {
  const { t } = useTranslation();
  const { data, isFetching, refetch } = overview;
  // Loading and failure both come through here, told apart by isFetching. Data from an earlier
  // fetch keeps the link in place during a new one.
  if (!data) {
    return (
      <MenuSection>
        <MenuRow
          icon="school"
          label={t(isFetching ? 'common.loading' : 'common.load_failed')}
          subtitle={isFetching ? undefined : t('common.retry')}
          busy={isFetching}
          onPress={() => void refetch()}
        />
      </MenuSection>
    );
  }
  // Only the first class is named; with an empty list myClass is undefined and the label says
  // there is none. The number beside the name counts all of myTeachers.
  const [myClass] = data.classes;
  const teachers = data.myTeachers.length;
  return (
    <MenuSection>
      <MenuLink
        icon="school"
        label={
          myClass
            ? t('dom_hw.class_chip', {
                name: myClass.display || t('dom_hw.title'),
                n: teachers,
              })
            : t('dom_hw.class_chip_none')
        }
        href="/(modal)/homework/join"
      />
    </MenuSection>
  );
}
