import type { ExamPaperContent } from '@/lib/exams/client';
import { buildExamPaperHtml } from '@/lib/exams/paper';

const formulas = (question: number, edited = '') =>
  Array.from(
    { length: 8 },
    (_, index) => `$\\frac{x^{${index}} + ${question}}{\\sqrt{${index + 2}}}${edited}$`,
  ).join(' and ');

const paperOf = (edited: string): ExamPaperContent => ({
  title: 'Mixed',
  grade: '',
  subject: '',
  header_fields: [],
  duration_min: 90,
  total_score: 100,
  sections: [
    {
      title: '',
      instruction: '',
      question_type: '',
      score_per_question: 4,
      questions: Array.from({ length: 25 }, (_, index) => ({
        number: index + 1,
        question: `Compare ${formulas(index, index === 3 ? edited : '')}.`,
        question_type: 'written',
        score: 4,
        options: null,
        difficulty: '',
        question_id: '',
      })),
    },
  ],
});

function time(edited: string) {
  const start = performance.now();
  buildExamPaperHtml(paperOf(edited), { language: 'en', notice: '', styles: { href: '' } });
  return Number((performance.now() - start).toFixed(1));
}

// The typesetter itself has been at work before: the screen before shows formulas, too.
buildExamPaperHtml(
  { ...paperOf(''), sections: [] },
  { language: 'en', notice: '$x^2$', styles: { href: '' } },
);
const first = time('');
const edits = Array.from({ length: 9 }, (_, edit) => time(`+${edit}`)).sort((one, other) => one - other);
console.log(JSON.stringify({ 'first (aim: below 100)': first, 'after an edit (aim: below 10)': edits[4] }));
