import { createContext, useContext, useEffect, useState, type ReactNode } from 'react';

import { useAuth } from '@/lib/session';

import { ChatConnection } from './connection';
import { unsent } from './unsent';

type Chat = ChatConnection;

const ChatContext = createContext<Chat | null>(null);

/** Holds the one connection to the tutor above every screen that talks to it, for as long as the person stays. */
export function ChatProvider({ children }: { children: ReactNode }) {
  const [chat] = useState(() => new ChatConnection());
  const person = useAuth().status?.user_id;
  useEffect(() => {
    void unsent.open(person);
    return () => chat.resetChat();
  }, [chat, person]);
  return <ChatContext value={chat}>{children}</ChatContext>;
}

export const useChat = (): Chat | null => useContext(ChatContext);
