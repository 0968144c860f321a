import { useRouter } from 'expo-router';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { LessonBadge } from '@/components/lesson/LessonBadge';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import { jobErrorText } from '@/lib/jobs';
import { lessonTopic, type VideoLesson } from '@/lib/lessons/client';
import { useLessons } from '@/lib/lessons/queries';
import { readTime, shortDayText } from '@/lib/time';

/** A person's video lessons, also those that are still being made. */
export default function LessonListScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const lessons = useLessons();
  const startLesson = () => router.navigate('/lessons/new');

  return (
    <Screen title={t('lesson.title')}>
      <List
        query={lessons}
        items={lessons.data}
        keyOf={({ lesson_id }) => lesson_id}
        failure={t('lesson.load_failed')}
        header={
          lessons.data?.length ? (
            <Button kind="outlined" icon="plus" label={t('lesson.new')} onPress={startLesson} />
          ) : null
        }
        empty={
          <EmptyState
            icon="video"
            text={t('lesson.empty')}
            hint={t('lesson.empty_hint')}
            actionLabel={t('lesson.new')}
            onAction={startLesson}
          />
        }
        renderItem={(lesson) => (
          <ListCard
            title={lessonTopic(lesson)}
            right={<LessonBadge status={lesson.status} />}
            onPress={() => router.navigate({ pathname: '/lessons/[id]', params: { id: lesson.lesson_id } })}
          >
            <LessonFacts lesson={lesson} />
          </ListCard>
        )}
      />
    </Screen>
  );
}

/** What there is to know of a lesson that can't be played, and its day. */
function LessonFacts({ lesson: { status, error, created_at } }: { lesson: VideoLesson }) {
  const { t } = useTranslation();
  const day = readTime(created_at);
  const facts = [day && shortDayText(day), status === 'ready' && t('lesson.tap_hint')].filter(Boolean);
  return (
    <>
      {status === 'failed' && error ? (
        <Text kind="note" color="dangerText">
          {jobErrorText(t, 'lesson', { code: error, message: error })}
        </Text>
      ) : null}
      {status === 'generating' && (
        <Text kind="note" color="warningText">
          {t('lesson.progress_hint')}
        </Text>
      )}
      {facts.length > 0 && (
        <Text kind="note" color="textSecondary">
          {facts.join(' · ')}
        </Text>
      )}
    </>
  );
}
