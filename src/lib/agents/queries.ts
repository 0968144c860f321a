import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { currentLanguage, type Language } from '@/i18n';
import { queryClient, reread, useDeletion, useFocusQuery } from '@/lib/query';

import {
  addBotAssets,
  applyBotSoul,
  createBot,
  createSoul,
  deleteBot,
  deleteSoul,
  filterSoulsByLanguage,
  getBot,
  getBotAssets,
  listBots,
  listSouls,
  regenerateBotDescription,
  removeBotAsset,
  startBot,
  stopBot,
  updateSoul,
  type BotRecord,
  type SoulTemplate,
} from './client';
import { freeBotId } from './ids';
import { keptConversations } from './kept';
import { listSkills } from './skills';

const botsKey = ['agents'];
const soulsKey = ['agents-souls'];
const botKey = (id: string) => ['agent', id];
const assetsKey = (id: string) => ['agent-assets', id];

/** The agent that was talked to last comes first. */
export const useBots = () => useFocusQuery({ queryKey: botsKey, queryFn: listBots, select: sortBots });

const sortBots = (bots: readonly BotRecord[]): BotRecord[] =>
  [...bots].sort(
    (one, other) =>
      other.last_chat_at - one.last_chat_at ||
      (one.name || one.bot_id).localeCompare(other.name || other.bot_id),
  );

export const useBot = (id: string) =>
  useFocusQuery({ queryKey: botKey(id), queryFn: () => getBot(id), enabled: id !== '' });

export const useBotAssets = (id: string) =>
  useFocusQuery({ queryKey: assetsKey(id), queryFn: () => getBotAssets(id) });

export const useSouls = () => useFocusQuery({ queryKey: soulsKey, queryFn: listSouls });

function useChange<Change, Result>(
  mutationFn: (change: Change) => Promise<Result>,
  /** What is read anew. Where the change failed, too: some of it may have been done. */
  queryKey: readonly string[],
) {
  return useMutation({
    mutationFn,
    onSettled: () => reread(queryKey),
  });
}

export const useSetRunning = (id: string) =>
  useChange((running: boolean) => (running ? startBot(id) : stopBot(id)), botKey(id));

interface Wish {
  name: string;
  description: string;
  language: Language;
  /** The first that is offered, unless one was chosen. */
  soulId?: string;
  knowledge_bases: string[];
  notebooks: string[];
}

/** A new agent gets all skills there are: none can be given later. */
export function useCreateBot() {
  const [tried] = useState(() => new Map<string, string>());
  return useChange(async (wish: Wish): Promise<BotRecord> => {
    const [bots, skills, souls] = await Promise.all([
      listBots(),
      listSkills()
        .catch(listSkills)
        .catch(() => []),
      queryClient.fetchQuery({ queryKey: soulsKey, queryFn: listSouls, staleTime: Infinity }).catch(() => []),
    ]);
    const { name, description, language, soulId = firstSoul(souls), knowledge_bases, notebooks } = wish;
    const assets = { knowledge_bases, notebooks, skills: skills.map((skill) => skill.name) };
    const fields = {
      name,
      language,
      ...(description && { description }),
      ...(soulId && { soul: { source: 'library' as const, id: soulId } }),
      ...(Object.values(assets).some(({ length }) => length > 0) && { assets }),
    };
    // The answer to an earlier try may have got lost.
    const key = JSON.stringify(fields);
    const made = bots.find(({ bot_id }) => bot_id === tried.get(key));
    if (made) return made;

    const partner_id = freeBotId(
      name,
      bots.map(({ bot_id }) => bot_id),
    );
    tried.set(key, partner_id);
    return createBot({ partner_id, ...fields });
  }, botsKey);
}

const firstSoul = (souls: readonly SoulTemplate[]) => filterSoulsByLanguage(souls, currentLanguage())[0]?.id;

/** A new agent of the same name gets the same id, so nothing of the old one is kept. */
export const useDeleteBot = () =>
  useDeletion(
    botsKey,
    async (id: string) => {
      await deleteBot(id);
      keptConversations().forget(id);
    },
    ({ bot_id }: BotRecord) => bot_id,
  );

export function useDescribeBot(id: string) {
  return useMutation({
    mutationFn: () => regenerateBotDescription(id),
    onSuccess: (description) =>
      queryClient.setQueryData<BotRecord>(botKey(id), (bot) => bot && { ...bot, description }),
  });
}

export type AssetKind = 'knowledge_bases' | 'notebooks';

interface AssetChange {
  kind: AssetKind;
  before: readonly string[];
  after: readonly string[];
}

/** Gives an agent exactly these sources of one kind. */
export const useChangeAssets = (id: string) =>
  useChange(async ({ kind, before, after }: AssetChange) => {
    const added = after.filter((key) => !before.includes(key));
    if (added.length > 0) await addBotAssets(id, { [kind]: added });
    const name = kind === 'notebooks' ? 'notebook' : 'knowledge_base';
    for (const key of before.filter((key) => !after.includes(key))) await removeBotAsset(id, name, key);
  }, assetsKey(id));

export const useApplySoul = (botId: string) =>
  useChange(
    ({ id, content, system_prompt }: SoulTemplate) => applyBotSoul(botId, content || system_prompt, id),
    botKey(botId),
  );

export const useCreateSoul = () => useChange(createSoul, soulsKey);
export const useDeleteSoul = () => useDeletion(soulsKey, deleteSoul, ({ id }: SoulTemplate) => id);
export const useUpdateSoul = () =>
  useChange(
    ({ id, ...soul }: Pick<SoulTemplate, 'id' | 'name' | 'content'>) => updateSoul(id, soul),
    soulsKey,
  );
