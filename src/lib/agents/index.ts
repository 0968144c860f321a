export { filterSoulsByLanguage, type BotRecord, type SoulTemplate } from './client';
export * from './queries';
export { useBotChat, type BotChat } from './useBotChat';
