export { filterSoulsByLanguage, type BotRecord, type SoulTemplate } from './client';
export { freeId, soulIdOf } from './ids';
export * from './queries';
export { useBotChat, type BotChat } from './useBotChat';
