import { useEffect, useEffectEvent } from 'react';

import type { CheckUp } from '@/lib/assessment/checkUp';
import { readDraft, useDraftAutosave } from '@/lib/drafts';
import { record, text } from '@/lib/http';

interface KeptAnswersProps {
  checkUp: CheckUp;
  onFound: (answers: Record<string, string>) => void;
}

/** Keeps the answers to an exam on this device until it is graded. Draws nothing. */
export function KeptAnswers({ checkUp: { id, answers, result }, onFound }: KeptAnswersProps) {
  const key = `check-up-${id}`;
  const draft = useDraftAutosave<CheckUp['answers']>({ key });
  const isGraded = result !== null;

  const find = useEffectEvent((kept: unknown) => {
    const found = Object.entries(record(kept)).map(([question, answer]) => [question, text(answer)]);
    if (found.length > 0) onFound(Object.fromEntries(found));
  });
  useEffect(() => void readDraft(key).then((kept) => find(kept)), [key]);

  useEffect(() => {
    if (isGraded) draft.discard();
    else if (Object.keys(answers).length > 0) draft.mark(answers);
  }, [draft, answers, isGraded]);
  return null;
}
