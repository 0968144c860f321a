import type { Language } from '@/i18n';
import { pause } from '@/lib/follow';
import {
  ask,
  expectOk,
  first,
  list,
  number,
  record,
  requestJson,
  segment,
  send,
  text,
  thing,
  type Json,
} from '@/lib/http';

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

interface NewBot {
  partner_id: string;
  name: string;
  description?: string;
  language?: Language;
  soul?: { source: 'library'; id: string };
  assets?: BotAssets;
}

/** What an agent may draw on, by the keys of the things. */
export interface BotAssets {
  knowledge_bases: string[];
  skills: string[];
  notebooks: string[];
}

/** A personality to choose from. */
export interface SoulTemplate {
  id: string;
  name: string;
  /** Markdown. */
  content: string;
  /** Stands in where `content` is empty. */
  system_prompt: string;
  /** It came with the app, and can't be changed. */
  is_system: boolean;
  lang: string;
}

const path = '/api/partners';
const botPath = (id: string) => `${path}/${segment(id)}`;
const soulPath = (id: string) => `${path}/souls/${segment(id)}`;

export async function listBots(): Promise<BotRecord[]> {
  return list(await requestJson(path), 'partners', 'bots', 'data').map(normalizePartner);
}

export async function getRecentBots(): Promise<BotRecord[]> {
  return list(await requestJson(`${path}/recent`), 'partners', 'bots').map(normalizePartner);
}

export async function getBot(id: string): Promise<BotRecord> {
  return botIn(await requestJson(botPath(id)));
}

/** The answer may leave out the new agent's id, which is the one that it was given. */
export async function createBot(bot: NewBot): Promise<BotRecord> {
  const made = normalizePartner(await requestJson(path, { body: bot }));
  return { ...made, bot_id: made.bot_id || bot.partner_id };
}

export async function updateBot(id: string, patch: Json): Promise<Json> {
  return record(await requestJson(botPath(id), { method: 'PATCH', body: patch }));
}

export async function deleteBot(id: string): Promise<void> {
  await send(botPath(id), { method: 'DELETE' });
}

export async function startBot(id: string): Promise<void> {
  await send(`${botPath(id)}/start`, { method: 'POST' });
}

export async function stopBot(id: string): Promise<void> {
  await send(`${botPath(id)}/stop`, { method: 'POST' });
}

export async function restartBot(id: string): Promise<void> {
  await stopBot(id);
  await pause(800);
  await startBot(id);
}

/** Has the server describe an agent by its personality. Gives the new description. */
export async function regenerateBotDescription(id: string): Promise<string> {
  const answer = record(await requestJson(`${botPath(id)}/regenerate-description`, { method: 'POST' }));
  if (!text(answer.description)) throw new Error('The server has written no description');
  return text(answer.description);
}

export async function applyBotSoul(id: string, content: string, soulId?: string): Promise<void> {
  await send(`${botPath(id)}/soul`, { method: 'PUT', body: { content, soul_id: soulId ?? null } });
}

/** Those of all languages. */
export async function listSouls(): Promise<SoulTemplate[]> {
  return list(await requestJson(`${path}/souls`, { query: { lang: 'all' } }), 'souls').map(toSoul);
}

export async function getSoul(id: string): Promise<SoulTemplate> {
  return toSoul(await requestJson(soulPath(id)));
}

export async function createSoul(soul: Pick<SoulTemplate, 'id' | 'name' | 'content'>): Promise<void> {
  await send(`${path}/souls`, { body: soul });
}

export async function updateSoul(id: string, soul: Pick<SoulTemplate, 'name' | 'content'>): Promise<void> {
  await send(soulPath(id), { method: 'PUT', body: soul });
}

export async function deleteSoul(id: string): Promise<void> {
  await send(soulPath(id), { method: 'DELETE' });
}

export async function getBotAssets(id: string): Promise<BotAssets> {
  const assets = record(await requestJson(`${botPath(id)}/assets`));
  return {
    knowledge_bases: normalizeAssetKeys(assets.knowledge_bases, 'name'),
    skills: normalizeAssetKeys(assets.skills, 'name'),
    notebooks: normalizeAssetKeys(assets.notebooks, 'id'),
  };
}

export async function addBotAssets(id: string, assets: Partial<BotAssets>): Promise<void> {
  await send(`${botPath(id)}/assets`, { body: assets });
}

export async function removeBotAsset(
  id: string,
  kind: 'knowledge_base' | 'notebook',
  key: string,
): Promise<void> {
  await send(`${botPath(id)}/assets/${kind}/${segment(key)}`, { method: 'DELETE' });
}

/** All that was said with an agent, as the server keeps it. */
export async function getBotHistory(id: string): Promise<Json[]> {
  return list(await requestJson(`${botPath(id)}/history`)).map(record);
}

/** Removes an answer and its question. */
export async function deleteBotMessage(id: string, messageId: string | number): Promise<void> {
  await send(`${botPath(id)}/messages/delete`, { body: { message_id: messageId } });
}

export async function getBotFiles(id: string): Promise<unknown[]> {
  return list(await requestJson(`${botPath(id)}/assets`), 'files', 'assets', 'data');
}

/** A file comes as its text, or as JSON that holds it. */
export async function getBotFile(id: string, name: string): Promise<string> {
  return ask(`${botPath(id)}/assets/${segment(name)}`, {}, async (answer) => {
    const response = await expectOk(answer);
    const isJson = response.headers.get('content-type')?.includes('application/json');
    if (!isJson) return response.text();
    const body: unknown = await response.json();
    const { content, text: words } = record(body);
    const found = [body, content, words].find((value) => typeof value === 'string');
    return found ?? JSON.stringify(body, null, 2);
  });
}

export async function putBotFile(id: string, name: string, content: string): Promise<void> {
  await send(`${botPath(id)}/assets/${segment(name)}`, { method: 'PUT', body: { content } });
}

/** The forms for an agent's channels, such as a messenger. What they and the settings hold is the server's. */
export const getChannelSchemas = () => requestJson(`${path}/channels/schema`);

export const getBotChannels = (id: string) => requestJson(botPath(id), { query: { include_secrets: true } });

export async function updateBotChannels(id: string, patch: Json): Promise<void> {
  await send(botPath(id), { method: 'PATCH', body: patch });
}

const idNames = ['partner_id', 'bot_id', 'id'];
const botIn = (answer: unknown) => normalizePartner(thing(answer, ...idNames));

export function normalizePartner(value: unknown): BotRecord {
  const bot = record(value);
  const soul = record(bot.soul_origin);
  const running = typeof bot.running === 'boolean' ? bot.running : bot.status === 'running';
  return {
    bot_id: text(first(bot, ...idNames)),
    name: text(bot.name) || text(bot.title),
    description: typeof bot.description === 'string' ? bot.description : '',
    emoji: text(bot.emoji),
    color: text(bot.color),
    status: running ? 'running' : 'stopped',
    can_manage: bot.can_manage === true,
    last_chat_at: number(bot.last_chat_at),
    soul_origin: { type: text(soul.type), id: text(soul.id) },
  };
}

function toSoul(value: unknown): SoulTemplate {
  const soul = record(value);
  return {
    id: text(soul.id),
    name: text(soul.name),
    content: text(soul.content),
    system_prompt: text(soul.system_prompt),
    is_system: soul.is_system === true,
    lang: text(soul.lang),
  };
}

/** The templates to offer: those that came with the app in this language, or all of them, and then one's own. */
export function filterSoulsByLanguage(
  souls: readonly SoulTemplate[],
  language: string | undefined,
): SoulTemplate[] {
  const wantsEnglish = !language?.toLowerCase().startsWith('zh');
  const system = souls.filter(({ is_system }) => is_system);
  const spoken = system.filter(({ lang }) => (lang === 'en') === wantsEnglish);
  return [...(spoken.length > 0 ? spoken : system), ...souls.filter(({ is_system }) => !is_system)];
}

/** Assets come as keys or as records that hold them, some under the other name. */
export function normalizeAssetKeys(value: unknown, keyField: 'name' | 'id'): string[] {
  return list(value)
    .map((asset) => {
      if (typeof asset === 'string') return asset;
      const { name, id } = record(asset);
      const keys = (keyField === 'id' ? [id, name] : [name, id]).map((key) => text(key));
      return keys.find((key) => key.trim()) ?? '';
    })
    .filter((key) => key.trim());
}
