import { useMutation } from '@tanstack/react-query';
import { useRouter } from 'expo-router';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { GoalStep } from '@/components/learning/new/GoalStep';
import { InterviewStep } from '@/components/learning/new/InterviewStep';
import { MethodStep, type Method } from '@/components/learning/new/MethodStep';
import { OutlineStep } from '@/components/learning/new/OutlineStep';
import { SourcesStep } from '@/components/learning/new/SourcesStep';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadingView } from '@/components/ui/LoadingView';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import { guidedChat } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { useKeptForm } from '@/lib/drafts';
import { errorText } from '@/lib/http';
import {
  createTopicOnce,
  generateMasteryTopicDraft,
  generateMasteryTopicInterview,
  type PathWish,
} from '@/lib/learning/creation';
import { newPathForm, readPathForm, sourcesFor, type PathForm, type PathStep } from '@/lib/learning/form';
import { newOutline, spokenAnswers, type Outline } from '@/lib/learning/outline';
import { isUnsent } from '@/lib/query';

const steps = {
  goal: { title: 'learning.create_title', before: null },
  sources: { title: 'learning.select_sources', before: 'goal' },
  method: { title: 'learning.method_title', before: 'sources' },
  interview: { title: 'learning.interview_title', before: 'method' },
  outline: { title: 'learning.outline_title', before: 'method' },
} as const satisfies Record<PathStep, object>;

interface DraftWish {
  wish: PathWish;
  mustCover: readonly string[];
  answers: readonly string[];
}

/**
 * From a goal to a learning path. What someone entered stays when they go a step back; an answer that comes after
 * that changes nothing.
 */
export default function LearningCreate() {
  const { t } = useTranslation();
  const router = useRouter();
  const [form, changeForm, untilSent] = useKeptForm('learning', newPathForm, readPathForm);
  const { step, emoji, materials, questions, answers, told } = form;
  const change = (changes: Partial<PathForm>) => changeForm((now) => ({ ...now, ...changes }));

  const interviewing = useMutation({ mutationFn: generateMasteryTopicInterview });
  const drafting = useMutation({
    mutationFn: ({ wish, ...more }: DraftWish) => generateMasteryTopicDraft(wish, more),
  });
  const preparingChat = useMutation({ mutationFn: untilSent(createTopicOnce) });
  const creating = useMutation({ mutationFn: untilSent(createTopicOnce) });

  const goal = form.goal.trim();
  const wish = { name: form.name.trim(), goal, sources: sourcesFor(goal, materials) };
  const outline = form.outline?.goal === goal ? form.outline : null;

  function goBack() {
    const { before } = steps[step];
    interviewing.reset();
    drafting.reset();
    preparingChat.reset();
    if (before) change({ step: before });
  }

  function interview() {
    interviewing.mutate(wish, {
      onSuccess: (asked) => {
        if (asked.length > 0) change({ questions: asked, answers: {}, step: 'interview' });
      },
    });
  }

  const draft = (answered: readonly string[], mustCover: readonly string[] = []) =>
    drafting.mutate(
      { wish, mustCover, answers: answered },
      { onSuccess: (found) => change({ outline: newOutline(found, goal) }) },
    );

  function draftAnew(answered: readonly string[]) {
    interviewing.reset();
    creating.reset();
    change({ told: answered, outline: null, step: 'outline' });
    draft(answered);
  }

  async function chat() {
    const agrees = await dialog.confirm({
      title: t('learning.chat_confirm_title'),
      message: t('learning.chat_confirm_message'),
      confirmText: t('learning.chat_confirm_ok'),
    });
    if (!agrees) return;
    preparingChat.mutate(
      { ...wish, description: '', emoji, modules: [] },
      { onSuccess: ({ path_id: pathId }) => router.replace(guidedChat({ pathId, mode: 'outline' })) },
    );
  }

  function choose(method: Method) {
    if (method === 'fast') draftAnew([]);
    else if (method === 'ask') interview();
    else void chat();
  }

  function confirm({ title, description, modules }: Outline) {
    creating.mutate(
      { ...wish, name: wish.name || title, description, emoji, modules },
      {
        onSuccess: ({ path_id }) =>
          router.replace({ pathname: '/(workspace)/learning/[bookId]', params: { bookId: path_id } }),
      },
    );
  }

  const content = {
    goal: () => <GoalStep idea={form} onChange={change} onNext={() => change({ step: 'sources' })} />,
    sources: () => (
      <SourcesStep
        chosen={materials}
        onChange={(next) => change({ materials: next })}
        onNext={() => change({ step: 'method' })}
      />
    ),
    method() {
      if (interviewing.isPending) return <LoadingView message={t('learning.interview_loading')} />;
      if (interviewing.error || interviewing.data?.length === 0) {
        return (
          <>
            <EmptyState
              icon="alert-circle-outline"
              text={t('learning.interview_failed')}
              hint={interviewing.error ? errorText(t, interviewing.error) : undefined}
              actionLabel={t('common.retry')}
              onAction={interview}
            />
            <Button kind="outlined" label={t('learning.use_fast_generate')} onPress={() => draftAnew([])} />
          </>
        );
      }
      return (
        <>
          <MethodStep isCreating={preparingChat.isPending} onChoose={choose} />
          {preparingChat.error && (
            <Text role="alert" color="dangerText" centered>
              {errorText(t, preparingChat.error, t('learning.create_failed'))}
            </Text>
          )}
          {outline && (
            <Button
              kind="link"
              label={t('learning.outline_title')}
              onPress={() => change({ step: 'outline' })}
            />
          )}
        </>
      );
    },
    interview: () => (
      <InterviewStep
        questions={questions}
        answers={answers}
        onChange={(next) => change({ answers: next })}
        onDone={() => draftAnew(spokenAnswers(questions, answers))}
      />
    ),
    outline() {
      if (drafting.isPending) {
        return (
          <>
            <LoadingView message={t('learning.generating_outline')} />
            <Text kind="note" color="textSecondary" centered>
              {t('learning.generating_outline_hint')}
            </Text>
            <Button kind="quiet" label={t('learning.back_to_sources')} onPress={goBack} />
          </>
        );
      }
      const whyNoDraft = drafting.error && errorText(t, drafting.error, t('learning.outline_error'));
      if (!outline) {
        return (
          <>
            <EmptyState
              icon="alert-circle-outline"
              text={t('learning.outline_error')}
              hint={whyNoDraft ?? undefined}
              actionLabel={t('common.retry')}
              onAction={() => draft(told)}
            />
            <Button kind="quiet" label={t('learning.back_to_sources')} onPress={goBack} />
          </>
        );
      }
      const whyNoPath = creating.error && errorText(t, creating.error, t('learning.create_failed'));
      return (
        <OutlineStep
          outline={outline}
          failure={whyNoDraft ?? whyNoPath ?? undefined}
          isCreating={creating.isPending}
          onChange={(next) => change({ outline: next })}
          onConfirm={() => confirm(outline)}
          onRegenerate={() => draft(told, outline.deletedNames)}
        />
      );
    },
  }[step];

  return (
    <ScrollScreen
      key={step}
      title={t(steps[step].title)}
      leaveQuestion={goal !== '' && isUnsent(creating) && isUnsent(preparingChat)}
      onBack={steps[step].before ? goBack : undefined}
    >
      {content()}
    </ScrollScreen>
  );
}
