import type { TextPair } from '../requests';
import { beginPage, emptyPages, finishPage, now, outline, say, writeOutline, type Book } from './writing';

/** One book in every status that lasts. */
const samples: readonly (readonly [status: string, title: TextPair, emoji?: string])[] = [
  ['ready', ['Light and shadow', '光与影'], 'sunset'],
  ['completed', ['A first look at probability', '概率初探'], 'calculator'],
  ['compiled', ['The world of cells', '细胞的世界']],
  ['compiling', ['Along the Silk Road', '丝绸之路'], 'compass'],
  ['interrupted', ['Electricity at home', '家里的电'], 'flash'],
  ['paused', ['Chess for beginners', '国际象棋入门']],
  ['spine_ready', ['How music works', '音乐的奥秘'], 'music'],
  ['spine_generating', ['Volcanoes, slowly explained', '慢慢了解火山']],
  ['error', ['Chemistry in the kitchen', '厨房里的化学']],
  ['draft', ['The history of writing', '文字的历史']],
  ['archived', ['My first programs', '我的第一个程序']],
  ['proposal', ['Why the sea is salty', '海水为什么是咸的']],
];

export const sampleBooks = (language: string): Book[] =>
  samples.map(([status, title, emoji = ''], index) => {
    const text = title[language === 'en' ? 0 : 1];
    const book = newBook(`book-${index + 1}`, text, language, emoji);
    book.created_at -= index * 200_000;
    bring(book, status);
    return book;
  });

/** What a teacher can give. The second is still being written. */
export const teacherBooks = (): Book[] =>
  [
    { id: 'book-equations', title: '方程里的故事', status: 'compiled' },
    { id: 'book-triangles', title: '三角形的秘密', status: 'compiling' },
  ].map(({ id, title, status }) => {
    const book = newBook(id, title, 'zh');
    bring(book, status);
    return book;
  });

export function newBook(id: string, wish: string, language: string, emoji = ''): Book {
  const say = ([en, zh]: TextPair) => (language === 'en' ? en : zh);
  const title = wish.slice(0, 40);
  return {
    id,
    title,
    description: '',
    user_intent: wish,
    language,
    status: 'draft',
    emoji,
    created_at: Math.floor(now()),
    updated_at: now(),
    proposal: {
      title,
      description: say(['From the basics to first problems', '从基础到第一批练习']),
      target_level: 'introductory',
      estimated_chapters: 5,
      scope: say(['What you need for school', '学校所需的内容']),
      rationale: say(['Each chapter builds on the one before.', '每一章都以前一章为基础。']),
    },
    spine: null,
    pages: [],
    progress: { current_page_id: null, visited_page_ids: [] },
    generation: { interrupted: false, can_resume: false },
    health: healthy(),
  };
}

export const healthy = (): Book['health'] => ({
  kb_drift: { has_drift: false, new_kbs: [], removed_kbs: [], changed_kbs: [], stale_page_ids: [] },
  log_health: { error_entries: 0, block_failures: 0, repeated_failures: [] },
});

function bring(book: Book, status: string) {
  if (status === 'spine_generating') return void writeOutline(book);
  book.status = status === 'interrupted' ? 'compiling' : status;
  if (['draft', 'proposal', 'error'].includes(status)) return;
  book.spine = { chapters: outline(book) };
  if (status === 'spine_ready') return;

  book.pages = emptyPages(book);
  const isWhole = ['ready', 'completed', 'compiled', 'archived'].includes(status);
  const [first, second, third] = book.pages;
  for (const page of isWhole ? book.pages : [first, second]) if (page) finishPage(book, page);
  if (status === 'compiling' && third) beginPage(book, third);
  if (status === 'interrupted' || status === 'paused') {
    book.generation = { interrupted: status === 'interrupted', can_resume: true };
    book.health.log_health = {
      error_entries: 2,
      block_failures: 1,
      repeated_failures: ['figure: no answer'],
    };
    const failed = second?.blocks.find(({ type }) => type === 'figure');
    if (failed)
      Object.assign(failed, {
        status: 'error',
        error: say(book, ['The drawing could not be made', '图形生成失败']),
        payload: {},
      });
  }
  if (status === 'completed') visit(book, book.pages.length);
  if (status === 'ready') {
    visit(book, 2);
    Object.assign(book.health.kb_drift, {
      has_drift: true,
      changed_kbs: ['Physics 8'],
      stale_page_ids: [second?.id],
    });
  }
}

function visit(book: Book, pages: number) {
  const visited_page_ids = book.pages.slice(0, pages).map(({ id }) => id);
  book.progress = { current_page_id: visited_page_ids.at(-1) ?? null, visited_page_ids };
}
