import { Refusal, type App, type Call } from './requests';
import type { World } from './world';

export interface Paper {
  paper_id: string;
  /** The person who had it written. */
  owner: number;
  title: string;
  status: 'generating' | 'draft' | 'ready' | 'failed';
  created_at: number;
  parent_paper_id?: string;
  /** Why it failed. */
  error?: string;
  /** Missing until it is written. */
  content?: PaperContent;
}

export interface PaperContent {
  grade: string;
  subject: string;
  duration_min: number;
  sections: { title: string; questions: PaperQuestion[] }[];
}

export interface PaperQuestion {
  number: number;
  question: string;
  question_type: 'choice' | 'concept' | 'fill_in_blank' | 'short_answer' | 'written';
  score: number;
  options?: Record<string, string>;
  difficulty?: 'easy' | 'medium' | 'hard';
  key: AnswerKey;
}

/** What stays on the server until answers are marked. */
interface AnswerKey {
  answer: string;
  explanation: string;
  /** What the question tests. */
  point: string;
}

export const questionsOf = ({ sections }: PaperContent) => sections.flatMap(({ questions }) => questions);

/** A paper's document as the app gets it: without the key. */
export const documentOf = (title: string, content: PaperContent) => ({
  ...content,
  title,
  header_fields: ['班级', '姓名'],
  total_score: questionsOf(content).reduce((sum, { score }) => sum + score, 0),
  sections: content.sections.map((section) => ({
    ...section,
    questions: section.questions.map(({ key, ...question }) => question),
  })),
});

export function addExams(app: App, world: World) {
  const path = '/api/exam-papers';

  const papersOf = (c: Call) =>
    world.school.papers
      .filter(({ owner }) => owner === c.var.person.user_id)
      .toSorted((one, other) => other.created_at - one.created_at);

  const rowOf = ({ paper_id, title, status, created_at, parent_paper_id = '' }: Paper) => ({
    paper_id,
    title,
    status,
    created_at,
    parent_paper_id,
  });

  app.get(path, (c) => {
    const papers = papersOf(c);
    const offset = Number(c.req.query('offset') ?? 0);
    const page = papers.slice(offset, offset + Number(c.req.query('limit') ?? 20));
    return c.json({ items: page.map(rowOf), total: papers.length });
  });

  app.get(`${path}/:id`, (c) => {
    const paper = papersOf(c).find(({ paper_id }) => paper_id === c.req.param('id'));
    if (!paper) throw new Refusal(404, ['This paper no longer exists', '该试卷已不存在']);
    const { title, error = '', content } = paper;
    return c.json({ ...rowOf(paper), error, paper: content ? documentOf(title, content) : null });
  });
}
