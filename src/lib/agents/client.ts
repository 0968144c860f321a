import { first, list, number, record, requestJson, text } from '@/lib/http';

/** An AI companion with a personality of its own. */
export interface BotRecord {
  bot_id: string;
  name: string;
  description: string;
  emoji: string;
  color: string;
  status: 'running' | 'stopped';
  /** Whether the person may change it. */
  can_manage: boolean;
  /** In seconds, 0 where nobody has talked to it. */
  last_chat_at: number;
  /** Where its personality comes from; `library` names a template by its id. */
  soul_origin: { type: string; id: string };
}

export async function listBots(): Promise<BotRecord[]> {
  return list(await requestJson('/api/partners'), 'partners', 'bots', 'data').map(toBot);
}

function toBot(value: unknown): BotRecord {
  const bot = record(value);
  const soul = record(bot.soul_origin);
  const running = typeof bot.running === 'boolean' ? bot.running : bot.status === 'running';
  return {
    bot_id: text(first(bot, 'partner_id', 'bot_id', 'id')),
    name: text(bot.name) || text(bot.title),
    description: text(bot.description),
    emoji: text(bot.emoji),
    color: text(bot.color),
    status: running ? 'running' : 'stopped',
    can_manage: Boolean(bot.can_manage),
    last_chat_at: number(bot.last_chat_at),
    soul_origin: { type: text(soul.type), id: text(soul.id) },
  };
}
