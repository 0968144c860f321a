import { first, list, record, requestJson, segment, text } from '@/lib/http';

export interface Book {
  id: string;
  title: string;
}

/** What a book is to be made from. */
export interface BookWish {
  user_intent: string;
  language: string;
  knowledge_bases: string[];
  notebooks: string[];
  question_categories: number[];
  chats: string[];
}

/** The server's plan for a book. It goes back with all that it came with. */
export interface BookProposal {
  readonly [field: string]: unknown;
  title: string;
  description: string;
  target_level: string;
  /** A text where someone has typed it. */
  estimated_chapters?: unknown;
  scope: string;
  rationale: string;
}

export interface NewBook {
  /** Empty where the server told none. */
  id: string;
  proposal: BookProposal | null;
}

export const bookApi = {
  async list(): Promise<Book[]> {
    return list(await requestJson('/api/books'), 'books').map(toBook);
  },

  async create({ notebooks, chats, ...wish }: BookWish): Promise<NewBook> {
    const body = {
      ...wish,
      notebook_refs: notebooks.map((notebook_id) => ({ notebook_id, record_ids: [] })),
      question_entries: [],
      chat_selections: chats.map((session_id) => ({ session_id, message_ids: [] })),
    };
    const answer = record(await requestJson('/api/books', { body }));
    const book = record(answer.book);
    const proposal = first(answer, 'proposal') ?? book.proposal;
    return { id: text(book.id), proposal: proposal ? toProposal(proposal) : null };
  },

  /** Has the outline written. */
  async confirmProposal(book_id: string, proposal: BookProposal): Promise<void> {
    const typed = proposal.estimated_chapters;
    const estimated_chapters = typeof typed === 'string' ? parseInt(typed, 10) || 0 : typed;
    const body = { book_id, proposal: { ...proposal, estimated_chapters } };
    await requestJson('/api/books/confirm-proposal', { body });
  },

  /** How far the outline is: "spine_generating", "spine_ready", "error" or what was before. */
  async getSpineStatus(bookId: string): Promise<string> {
    return text(record(await requestJson(`/api/books/${segment(bookId)}/spine`)).status);
  },
};

function toBook(value: unknown): Book {
  const book = record(value);
  const id = text(book.id);
  return { id, title: text(book.title, id) };
}

function toProposal(value: unknown): BookProposal {
  const proposal = record(value);
  return {
    ...proposal,
    title: text(proposal.title),
    description: text(proposal.description),
    target_level: text(proposal.target_level),
    scope: text(proposal.scope),
    rationale: text(proposal.rationale),
  };
}
