import { createContext, useContext, type ReactNode } from 'react';

export interface Chat {
  /** Opens the connection to the tutor again, unless it is open. */
  reconnect: () => Promise<void>;
}

const ChatContext = createContext<Chat | null>(null);

/** Where the one connection to the tutor will live, above every screen that talks to it. */
export const ChatProvider = ({ children }: { children: ReactNode }) => children;

export const useChat = (): Chat | null => useContext(ChatContext);
