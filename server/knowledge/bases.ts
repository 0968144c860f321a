import { beginsWithNothing, type Person } from '../people';
import { inLanguage, type Call, type TextPair } from '../requests';
import type { World } from '../world';
import { sampleNotes, samplePublicBases, sampleReader } from './samples';

export interface KnowledgeBase {
  /** By this everyone names a public one; its owner goes by the name. */
  id: string;
  /** The person it belongs to. */
  owner: number;
  creator: string;
  name: string;
  description: string;
  is_public: boolean;
  files: StoredFile[];
  /** When its index is done, in milliseconds. */
  indexedAt: number;
  /** Indexed in an old way: it takes no files before it is indexed anew. */
  isOutdated?: boolean;
}

interface StoredFile {
  name: string;
  type: string;
  content: string | Blob;
}

/** A public knowledge base at work in one scene of one person. */
export interface Mount {
  user_id: number;
  id: string;
  scope_type: string;
  scope_id: string;
}

const welcomed = new WeakSet<Person>();
let lastId = 0;

export function found(world: World, base: Omit<KnowledgeBase, 'id'>): KnowledgeBase {
  const added = { ...base, id: `kb-${(lastId += 1)}` };
  world.knowledgeBases.push(added);
  return added;
}

/** Everyone finds some bases of their own at first, the market is never empty, and one teacher has given a base. */
function allBases(c: Call, world: World): KnowledgeBase[] {
  const { person } = c.var;
  const say = (pair: TextPair) => inLanguage(c, pair);
  if (world.knowledgeBases.length === 0) {
    for (const base of [sampleReader, ...samplePublicBases(say)]) found(world, base);
  }
  if (!welcomed.has(person) && !beginsWithNothing(person.user_id)) {
    welcomed.add(person);
    const { user_id: owner, display_name: creator } = person;
    for (const base of sampleNotes(say)) found(world, { ...base, owner, creator });
  }
  return world.knowledgeBases;
}

export const ownBases = (c: Call, world: World) =>
  allBases(c, world).filter(({ owner }) => owner === c.var.person.user_id);

/** What teachers have given to this person. */
export const givenBases = (c: Call, world: World) =>
  allBases(c, world).filter(({ owner, name }) =>
    world.school.assignments.some(
      ({ kind, teacher, resource_ref, student_user_id, revoked }) =>
        kind === 'kb' &&
        teacher === owner &&
        resource_ref === name &&
        student_user_id === c.var.person.user_id &&
        !revoked,
    ),
  );

/** What anybody has published, this person too. */
export const publicBases = (c: Call, world: World) => allBases(c, world).filter(({ is_public }) => is_public);
