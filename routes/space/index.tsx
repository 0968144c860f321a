/*
 * Gathers the links to the learner's class, tests, questions, notebooks, memory and report in one
 * menu. The class link alone depends on loaded data and appears when the overview has arrived; the
 * others are there at once.
 */
import { MenuLink } from '@/components/frame/MenuLink';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { MenuSection } from '@/components/ui/Menu';
import { useTranslation } from '@/i18n';
import { useClassOverview } from '@/lib/homework/queries';

export default function LearningSpaceScreen() {
  const { t } = useTranslation();
  const overview = useClassOverview();
  // Takes the first class in the list. While loading, after a failure or with an empty list this
  // is undefined, and the class link is left out, so a learner without a class sees no dead entry.
  // The count on that link is the overview's number of pending exams.
  const myClass = overview.isSuccess ? overview.data.classes[0] : undefined;

  return (
    <ScrollScreen title={t('space.title')}>
      <MenuSection>
        {myClass && (
          <MenuLink
            icon="school"
            label={t('space.my_class')}
            subtitle={myClass.display}
            count={overview.data?.pendingExams}
            href="/(modal)/homework"
          />
        )}
        <MenuLink icon="target" label={t('assessment.title')} href="/assessment" />
        <MenuLink icon="fileText" label={t('exam.title')} href="/exams" />
        <MenuLink icon="clipboard" label={t('questions.title')} href="/questions" />
        <MenuLink
          icon="files"
          label={t('space.notebooks')}
          subtitle={t('space.notebooks_desc')}
          href="/space/notebooks"
        />
        <MenuLink
          icon="layers"
          label={t('profile.memory_manage')}
          subtitle={t('dom_tabs.memory_manage_sub')}
          href="/(modal)/memory-manage"
        />
        <MenuLink icon="barChart" label={t('learning_report.title')} href="/(modal)/learning-report" />
      </MenuSection>
    </ScrollScreen>
  );
}
