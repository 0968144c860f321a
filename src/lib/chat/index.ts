export { ChatProvider, useChat, type Chat } from './ChatProvider';
export { useConnectionRecovery } from './useConnectionRecovery';
export type * from './types';
