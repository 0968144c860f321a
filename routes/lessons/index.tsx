import { useRouter } from 'expo-router';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { LessonBadge } from '@/components/lesson/LessonBadge';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { ListCard } from '@/components/ui/ListCard';
import { useTranslation, type Translate } from '@/i18n';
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
            subtitle={stateOf(t, lesson)}
            right={<LessonBadge status={lesson.status} />}
            onPress={() => router.navigate({ pathname: '/lessons/[id]', params: { id: lesson.lesson_id } })}
          />
        )}
      />
    </Screen>
  );
}

function stateOf(t: Translate, { status, error, created_at }: VideoLesson): string {
  if (status === 'failed' && error) return jobErrorText(t, 'lesson', { code: error, message: error });
  if (status === 'generating') return t('lesson.progress_hint');
  const day = readTime(created_at);
  return [day && shortDayText(day), status === 'ready' && t('lesson.tap_hint')].filter(Boolean).join(' · ');
}
