/*
 * Exercises the memory client against a sandbox server that replaces `fetch`. Faults set on the
 * sandbox show how failed requests differ from empty parts, and the other tests change data and
 * read it back.
 */
import { t } from '@/i18n';

import { phoneFetch } from '../../../server/phone';
import { createSandbox, type Sandbox } from '../../../server/sandbox';
import * as client from './client';
import { countMemory } from './counts';
import { partLabel } from './labels';
import { findByText } from './search';

let sandbox: Sandbox;
// The tests submit, delete and wipe, so each starts from a new sandbox.
beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000001');
});

test('the counts tell nothing of what could not be read; what was never written is empty', async () => {
  const path = '/api/memory/snapshot/chat';
  // A 404 counts as an empty part, so L1 is still a number: the 1 comes from another surface.
  sandbox.fault({ path, status: 404, times: 1 });
  expect(countMemory(await client.fetchMemorySnapshot())).toMatchObject({ L1: 1, L2: 4, L3: 3 });
  // A dropped request leaves the count unknown, and with it the sum of L1; the other layers keep
  // theirs.
  sandbox.fault({ path, drop: true });
  const { surfaces, ...layers } = countMemory(await client.fetchMemorySnapshot());
  expect(layers).toEqual({ L1: undefined, L2: 4, L3: 3 });
  expect(surfaces.slice(0, 3).map(({ count }) => count)).toEqual([undefined, 0, 1]);
  // When nothing can be read the call rejects, with status 0 for want of any response.
  sandbox.fault({ path: '/api/memory/*', drop: true });
  await expect(client.fetchMemorySnapshot()).rejects.toMatchObject({ status: 0 });
});

test('submitted changes become what is remembered', async () => {
  expect(await client.fetchPendingCount('chat')).toBe(3);
  // The three pending changes split into one of each kind.
  expect(await client.refreshSnapshot('chat')).toEqual({ added: 1, modified: 1, removed: 1, pending: 0 });
  const { entities, pending } = await client.fetchSurfaceSnapshot('chat');
  expect(pending).toBe(0);
  expect(findByText(entities, 'BASKET', ({ content }) => content)).toHaveLength(1);
  // A blank query filters nothing, so all three entities come back.
  expect(findByText(entities, '  ', ({ content }) => content)).toHaveLength(3);
  const [latest] = await client.fetchSnapshotChanges('chat');
  expect(latest).toMatchObject({ kind: 'removed', entity_id: 'chat-3' });
});

test('documents are saved, emptied and erased, and lose single entries', async () => {
  const { entries } = await client.fetchMemoryDoc('L2', 'chat');
  await client.deleteMemoryEntry('L2', 'chat', entries[0]?.id ?? '');
  // `entries` was read before the deletion, so leaving out its first element gives the expected
  // rest.
  expect((await client.fetchMemoryDoc('L2', 'chat')).entries).toEqual(entries.slice(1));
  await client.saveMemoryDoc('L3', 'recent', '# New');
  // The heading of the saved text comes back as the title and not as an entry.
  expect(await client.fetchMemoryDoc('L3', 'recent')).toEqual({ title: 'New', entries: [] });
  await client.resetMemoryDoc('L3', 'recent');
  expect(await client.fetchMemoryDocContent('L3', 'recent')).toBe('');
  expect(await client.getMemoryOverview()).toMatchObject({ surfaces: ['chat', 'quiz'] });
  expect(await client.wipeMemoryAll()).toBe(4);
  expect((await client.fetchMemoryDoc('L2', 'chat')).entries).toEqual([]);
});

test('parts that the app does not know yet go by their own names', () => {
  expect(partLabel(t, 'L1', 'video_lesson')).toBe('Video Lesson');
  expect(partLabel(t, 'L3', 'recent')).toBe('Recent');
});
