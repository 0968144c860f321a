import type { IconName } from '@/components/ui/Icon';

/** What is remembered in a part of the app, and the documents about the person. */
export const memoryIcons = {
  chat: 'chatbubbles-outline',
  notebook: 'files',
  quiz: 'clipboard',
  kb: 'library-outline',
  book: 'bookOpen',
  partner: 'hardware-chip-outline',
  cowriter: 'pencil',
  profile: 'person-outline',
  recent: 'clock',
  scope: 'globe',
} as const satisfies Record<string, IconName>;
