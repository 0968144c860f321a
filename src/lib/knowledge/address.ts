import { inAddress } from '@/lib/inAddress';

import type { KnowledgeBase } from './client';

/** A mounted public base may have the name of one's own, so it goes by its id. */
export const baseHref = ({ ref, name, source }: Pick<KnowledgeBase, 'ref' | 'name' | 'source'>) =>
  source === 'public'
    ? { pathname: '/knowledge/public/[ref]' as const, params: { ref } }
    : { pathname: '/knowledge/[name]' as const, params: { name: inAddress(name) } };

/** A new chat that draws on a base. */
export const chatWith = (ref: string) => ({
  pathname: '/(workspace)/chat/[sessionId]' as const,
  params: { sessionId: 'new', kb: inAddress(ref) },
});
