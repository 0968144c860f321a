export { ChatProvider, useChat, type Chat } from './ChatProvider';
export * from './client';
export * from './content';
export { COMPLIANCE_ERROR_CODES, toolPayload, toStreamEvent } from './events';
export { useChatSessions, useDeleteChatSession } from './queries';
export type * from './types';
export { useConnectionRecovery } from './useConnectionRecovery';
export * from './useConversation';
