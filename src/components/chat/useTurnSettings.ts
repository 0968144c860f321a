import { useState } from 'react';

import {
  buildQuizWSConfig,
  buildResearchWSConfig,
  DEFAULT_QUIZ_CONFIG,
  DEFAULT_RESEARCH_CONFIG,
} from '@/lib/capabilities/settings';
import type { ChatAddress, StartTurnCommand } from '@/lib/chat';
import { buildReadingTurnFields } from '@/lib/reading/companion';

export type TurnSettings = ReturnType<typeof useTurnSettings>;

/** What the tutor shall draw on, and what a quiz or a report shall be like, for all that is asked on a screen. */
export function useTurnSettings({
  knowledgeBases: named,
  passage,
}: Pick<ChatAddress, 'knowledgeBases' | 'passage'>) {
  const [knowledgeBases, setKnowledgeBases] = useState(named);
  const [questionIds, setQuestionIds] = useState<string[]>([]);
  const [quizConfig, setQuizConfig] = useState(DEFAULT_QUIZ_CONFIG);
  const [researchConfig, setResearchConfig] = useState(DEFAULT_RESEARCH_CONFIG);

  const turnFields = (capability: string): Partial<StartTurnCommand> => ({
    ...(knowledgeBases.length > 0 && { knowledge_bases: knowledgeBases }),
    ...(questionIds.length > 0 && { question_notebook_references: questionIds }),
    ...(passage && buildReadingTurnFields(passage)),
    ...(capability === 'keen_question' && { config: buildQuizWSConfig(quizConfig) }),
    ...(capability === 'keen_research' && { config: buildResearchWSConfig(researchConfig) }),
  });

  return {
    knowledgeBases,
    setKnowledgeBases,
    selectKnowledgeBase: (ref: string) =>
      setKnowledgeBases((chosen) => (chosen.includes(ref) ? chosen : [...chosen, ref])),
    questionIds,
    setQuestionIds,
    quizConfig,
    setQuizConfig,
    researchConfig,
    setResearchConfig,
    turnFields,
  };
}
