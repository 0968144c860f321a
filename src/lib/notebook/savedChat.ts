import type { Translate } from '@/i18n';
import { spokenText, type ChatMessage } from '@/lib/chat';
import { firstCharacters } from '@/lib/text';

import type { AddRecordRequest } from './client';

/** A message as a notebook keeps it: without what the model only thought. */
export type SavedMessage = Pick<ChatMessage, 'role' | 'content'>;

export const toSavedMessage = ({ role, content }: SavedMessage): SavedMessage => ({
  role,
  content: spokenText(content).trim(),
});

const headings = { user: 'User', assistant: 'Assistant', system: 'System' };

export const buildTranscript = (messages: readonly SavedMessage[]): string =>
  messages.map(({ role, content }) => `## ${headings[role]}\n${content}`).join('\n\n');

export const roleNames = (t: Translate) => ({
  user: t('dom_comp.role_user'),
  assistant: 'AI',
  system: t('dom_comp.role_system'),
});

/** A saved chat as its reader sees it: who speaks is named in the reader's language. */
export function readTranscript(t: Translate, transcript: string): string {
  const { user, assistant, system } = roleNames(t);
  const names: Partial<Record<string, string>> = { User: user, Assistant: assistant, System: system };
  return transcript.replace(/^## (\w+)$/gm, (line, name: string) =>
    names[name] ? `## ${names[name]}` : line,
  );
}

export const buildUserQuery = (messages: readonly SavedMessage[]): string =>
  messages
    .filter(({ role }) => role === 'user')
    .map(({ content }) => content)
    .join('\n\n');

/** What a saved chat is called unless the person says otherwise. */
export function suggestTitle(messages: readonly SavedMessage[]): string {
  const question = messages.find(({ role }) => role === 'user')?.content ?? '';
  return firstCharacters(question, 80).trim() || 'Chat';
}

/** The positions of the last turns, each of which begins with a question; all positions where nothing was asked. */
export function lastTurns(messages: readonly SavedMessage[], count: number): number[] {
  const positions = [...messages.keys()];
  const questions = positions.filter((position) => messages[position]?.role === 'user');
  const start = questions.slice(-count)[0] ?? 0;
  return positions.slice(start);
}

export function savedChat(
  messages: readonly SavedMessage[],
  selected: readonly number[],
  choice: { notebookIds: string[]; title: string; sessionId: string; capability: string },
): AddRecordRequest {
  const chosen = messages.filter((_, position) => selected.includes(position));
  return {
    notebook_ids: choice.notebookIds,
    record_type: 'chat',
    title: choice.title.trim() || 'Chat',
    user_query: buildUserQuery(chosen),
    output: buildTranscript(chosen),
    metadata: {
      source: 'chat',
      capability: choice.capability || 'chat',
      session_id: choice.sessionId,
      total_message_count: messages.length,
      message_count: chosen.length,
      selected_message_indexes: [...selected].sort((one, other) => one - other),
    },
  };
}
