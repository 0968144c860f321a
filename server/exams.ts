/*
 * Serves the exam papers kept in the shared world: it lists, shows, renames, deletes and assembles
 * them. The routes start from the caller's own papers, and the lookup by id searches that same
 * list, so ownership is checked in one place. A paper is ordered and written by the jobs, which
 * leave it as a draft; assembling takes the edits and turns the draft into a ready paper. Content
 * goes out through documentOf, which takes the key off each question.
 */
import { z } from 'zod';

import { readBody, Refusal, type App, type Call } from './requests';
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
  /** What it was asked to be. */
  config?: Record<string, unknown>;
  /** The turn that writes it. */
  turn_id?: string;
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

/**
 * The questions come in section order and are the stored objects themselves, not copies.
 * Assembling relies on this: it changes the paper by writing to them.
 */
export const questionsOf = ({ sections }: PaperContent) => sections.flatMap(({ questions }) => questions);

/** A paper's document as the app gets it: without the key. */
export const documentOf = (title: string, content: PaperContent) => ({
  ...content,
  title,
  header_fields: /\p{Script=Han}/u.test(content.sections[0]?.title ?? '')
    ? ['班级', '姓名']
    : ['Class', 'Name'],
  total_score: questionsOf(content).reduce((sum, { score }) => sum + score, 0),
  sections: content.sections.map((section) => ({
    ...section,
    questions: section.questions.map(({ key, ...question }) => question),
  })),
});

const edits = z.object({
  questions: z.array(
    z.object({
      number: z.int(),
      question: z.string().trim().min(1),
      options: z.record(z.string(), z.string()).nullable(),
      difficulty: z.string(),
    }),
  ),
});

export function addExams(app: App, world: World) {
  const path = '/api/exam-papers';

  // The filter makes a new array, so slicing or sorting it leaves the world's list alone, but the
  // papers in it are the stored records.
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
    // The total counts the papers before paging. With 45 papers, an offset of 40 and the default
    // limit of 20, the page holds 5 rows and the total is 45.
    const offset = Number(c.req.query('offset') ?? 0);
    const page = papers.slice(offset, offset + Number(c.req.query('limit') ?? 20));
    return c.json({ items: page.map(rowOf), total: papers.length });
  });

  function findPaper(c: Call): Paper {
    // Another person's paper is not in this list, so it gives the same 404 as one that doesn't
    // exist.
    const paper = papersOf(c).find(({ paper_id }) => paper_id === c.req.param('id'));
    if (!paper) throw new Refusal(404, ['This paper no longer exists', '该试卷已不存在']);
    return paper;
  }

  app.get(`${path}/:id`, (c) => {
    const paper = findPaper(c);
    return c.json({
      ...rowOf(paper),
      error: paper.error ?? '',
      config: paper.config ?? null,
      turn_id: paper.turn_id,
      paper: paper.content ? documentOf(paper.title, paper.content) : null,
    });
  });

  app.patch(`${path}/:id`, async (c) => {
    const { title } = await readBody(c, z.object({ title: z.string().trim().min(1) }));
    findPaper(c).title = title;
    return c.json({ ok: true });
  });

  app.delete(`${path}/:id`, (c) => {
    const gone = findPaper(c);
    // Compares by identity and puts a new array in place, so code must read world.school.papers
    // afresh instead of holding on to the old one.
    world.school.papers = world.school.papers.filter((paper) => paper !== gone);
    return c.body(null, 204);
  });

  /** A question with "wrong" in it gets no answer. */
  app.post(`${path}/:id/assemble`, async (c) => {
    const { questions } = await readBody(c, edits);
    const paper = findPaper(c);
    // Only a draft can be assembled. As success sets the status to ready, a second request for the
    // same paper ends here.
    if (paper.status !== 'draft' || !paper.content) {
      throw new Refusal(409, ['This paper is composed already', '该试卷已合成']);
    }
    // This runs before any edit is stored, so a refused request leaves the draft as it was and can
    // be sent again.
    const numbers = questions
      .filter(({ question }) => question.includes('wrong'))
      .map(({ number }) => number);
    if (numbers.length > 0) {
      const code = 'reanswer_failed';
      throw new Refusal(422, ['Some questions have no answer', '部分题目没有答案'], { code, numbers });
    }
    // Goes through the stored questions, not the sent ones: a question without an edit stays, and
    // an edit with an unknown number is ignored.
    for (const question of questionsOf(paper.content)) {
      const edit = questions.find(({ number }) => number === question.number);
      // Null options become undefined, which JSON leaves out. The key and the score are not
      // touched.
      if (edit) Object.assign(question, { question: edit.question, options: edit.options ?? undefined });
    }
    paper.status = 'ready';
    return c.json({ ok: true });
  });
}
