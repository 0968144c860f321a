import { onUserChange } from '@/lib/session';

import type { BotConversation } from './conversation';

type Kept = Pick<BotConversation, 'messages' | 'streaming'>;

const keptMs = 600_000;

/** Conversations stay at hand for a while, so that one that is opened again shows at once. */
class KeptConversations {
  private readonly entries = new Map<string, Kept & { keptAt: number }>();

  get(botId: string): Kept | undefined {
    const entry = this.entries.get(botId);
    return entry && Date.now() - entry.keptAt <= keptMs ? entry : undefined;
  }

  set = (botId: string, { messages, streaming }: Kept) =>
    void this.entries.set(botId, { messages, streaming, keptAt: Date.now() });

  forget = (botId: string) => void this.entries.delete(botId);
}

let kept = new KeptConversations();
// Whoever still holds the old ones can write nothing into the new ones.
onUserChange(() => void (kept = new KeptConversations()));

export const keptConversations = () => kept;
