import { t } from '@/i18n';
import { bookApi } from '@/lib/books/client';
import { listSessions } from '@/lib/chat/client';
import { listPickableKbs } from '@/lib/knowledge/client';
import { listNotebooks } from '@/lib/notebook/client';
import { useFocusQuery } from '@/lib/query';
import { listCategories } from '@/lib/questions/client';

/** Something that an answer, a book, a path or an exam can be made from. */
export interface Source {
  key: string;
  label: string;
  /** What it is about, where its list tells. */
  excerpt?: string;
  isPublic?: boolean;
  /** A public one that some scenes must mount before they use it. */
  mustMount?: boolean;
}

/** What is chosen after a tap on this one. */
export function toggled(chosen: readonly Source[], source: Source): Source[] {
  const others = chosen.filter(({ key }) => key !== source.key);
  return others.length < chosen.length ? others : [...others, source];
}

const lists = {
  /** A person's own knowledge bases, those assigned to them, and public ones. */
  knowledge: () => knowledge(true),
  unassignedKnowledge: () => knowledge(false),
  notebooks: async () =>
    (await listNotebooks()).map(({ id, name, description }) => ({
      key: id,
      label: name,
      excerpt: description,
    })),
  books: async () => (await bookApi.list()).map(({ id, title }) => ({ key: id, label: title || id })),
  questions: async () => (await listCategories()).map(({ id, name }) => ({ key: String(id), label: name })),
  chats: async () =>
    (await listSessions()).map(({ session_id, title }) => ({
      key: session_id,
      label: title || t('common.untitled'),
    })),
} satisfies Record<string, () => Promise<Source[]>>;

const knowledge = async (withAssigned: boolean) =>
  (await listPickableKbs({ withAssigned })).map(({ ref, name, description, isPublic, mounted }) => ({
    key: ref,
    label: name,
    excerpt: description,
    isPublic,
    mustMount: isPublic && !mounted,
  }));

export type SourceKind = keyof typeof lists;

/** What there is to choose from. It stays at hand for a while, so that a picker of several kinds shows them at once. */
export const useSources = (kind: SourceKind, { enabled = true } = {}) =>
  useFocusQuery<Source[]>({ queryKey: ['sources', kind], queryFn: lists[kind], enabled, gcTime: 300_000 });
