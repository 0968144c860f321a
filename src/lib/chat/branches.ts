import type { BranchSelections, ChatMessage } from './types';

export interface SiblingInfo {
  total: number;
  /** Counts from 1. */
  index: number;
  siblingIds: number[];
  parentId: number | null;
}

interface VisiblePath {
  /** From the root on. */
  messages: ChatMessage[];
  siblingsByMessageId: ReadonlyMap<number, SiblingInfo>;
}

export const parentKey = (id: number | null): string => String(id);

/** Messages that only the app has come last, in the order in which they were written. */
const sortKey = (id: number) => (id >= 0 ? id : 1e15 - id);

/** The server keeps the answers to a quiz as messages, which nobody sees. */
export const isQuizRecord = ({ role, content }: ChatMessage): boolean =>
  role === 'user' && content.startsWith('[Quiz Performance]');

/** The messages that are shown: at every fork the chosen branch, else the newest. */
export function buildVisiblePath(
  messages: readonly ChatMessage[],
  selections: BranchSelections = {},
): VisiblePath {
  const beside = findAsides(messages);
  const asides = byParent([...beside]);
  const children = byParent(messages.filter((message) => !beside.has(message)));
  const path: ChatMessage[] = [];
  const siblingsByMessageId = new Map<number, SiblingInfo>();

  function showAsides(key: string) {
    for (const aside of asides.get(key) ?? []) {
      path.push(aside);
      showAsides(parentKey(aside.id));
    }
  }

  const walked = new Set<string>();
  let key = walkStartKey(messages, children);
  for (;;) {
    if (!walked.has(key)) showAsides(key);
    const siblings = walked.has(key) ? undefined : children.get(key);
    const child = siblings?.find(({ id }) => id === selections[key]) ?? siblings?.at(-1);
    if (!siblings || !child) return { messages: path, siblingsByMessageId };

    walked.add(key);
    path.push(child);
    if (siblings.length > 1) {
      siblingsByMessageId.set(child.id, {
        total: siblings.length,
        index: siblings.indexOf(child) + 1,
        siblingIds: siblings.map(({ id }) => id),
        parentId: child.parent_message_id,
      });
    }
    key = parentKey(child.id);
  }
}

/**
 * What stands beside the conversation: notices of the app's own, questions that never reached the server, and answers
 * to quizzes, but for those below which the conversation goes on. They come after the message that they belong to, and
 * make no branch.
 */
function findAsides(messages: readonly ChatMessage[]): ReadonlySet<ChatMessage> {
  const records = new Map(messages.filter(isQuizRecord).map((record) => [record.id, record]));
  const recordAbove = ({ parent_message_id: parent }: ChatMessage) => records.get(parent ?? 0);
  const asides = new Set(records.values());
  for (const message of messages) {
    if (message.role === 'system' || message.metadata.unsaved) asides.add(message);
    else if (!isQuizRecord(message)) {
      let above = recordAbove(message);
      while (above && asides.delete(above)) above = recordAbove(above);
    }
  }
  return asides;
}

function byParent(messages: readonly ChatMessage[]): Map<string, ChatMessage[]> {
  const groups = new Map<string, ChatMessage[]>();
  for (const message of [...messages].sort((one, other) => sortKey(one.id) - sortKey(other.id))) {
    const key = parentKey(message.parent_message_id);
    const group = groups.get(key);
    if (group) group.push(message);
    else groups.set(key, [message]);
  }
  return groups;
}

/** A conversation whose beginning is missing starts at its first message that is there. */
function walkStartKey(messages: readonly ChatMessage[], children: ReadonlyMap<string, unknown>): string {
  if (children.has('null')) return 'null';
  const ids = new Set(messages.map(({ id }) => parentKey(id)));
  return [...children.keys()].find((key) => !ids.has(key)) ?? [...children.keys()][0] ?? 'null';
}

/** What the server can keep: it knows only saved messages. */
export const persistedBranchSelections = (selections: BranchSelections): BranchSelections =>
  Object.fromEntries(Object.entries(selections).filter(([, id]) => Number.isInteger(id) && id > 0));
