import type { Account } from './account';
import { sampleBots, type Bot } from './agents';
import type { CheckUp } from './assessment';
import type { Book } from './books/writing';
import { newChats, type Chats } from './chat/sessions';
import type { ConsentEvent } from './consent';
import type { Fault } from './faults';
import type { KnowledgeBase, Mount } from './knowledge/bases';
import type { LearningPath } from './learning';
import { sampleLessons, type Lesson } from './lessons';
import { samplePeople, type Person } from './people';
import type { QuestionBank } from './questions';
import type { ReadingMaterial, ReadingWorkspace } from './reading';
import { samplePaths, sampleSchool, sampleShelves } from './school/samples';
import type { School } from './school/school';
import type { Feedback, Report } from './support';
import type { Youth } from './youth';

/** What the features share and tests may read. What only one feature needs stays inside that feature. */
export interface World {
  people: Person[];
  /** Who is signed in, by session token. */
  sessions: Map<string, Person>;
  /** When each number last asked for a code that has not been used yet. */
  codesSent: Map<string, number>;
  /** By the person's id: use `accountOf`. */
  accounts: Map<number, Account>;
  chats: Chats;
  consentEvents: ConsentEvent[];
  faults: Fault[];
  school: School;
  /** These by the person's id. */
  bots: Map<number, Bot[]>;
  books: Map<number, Book[]>;
  checkUps: Map<number, CheckUp[]>;
  paths: Map<number, LearningPath[]>;
  lessons: Lesson[];
  knowledgeBases: KnowledgeBase[];
  mounts: Mount[];
  /** By the person's id. Filled when first asked for: use `questionBankOf`. */
  questionBanks: Map<number, QuestionBank>;
  reading: { workspaces: ReadingWorkspace[]; materials: ReadingMaterial[] };
  /** By the person's id: use `youthOf`. */
  youth: Map<number, Youth>;
  reports: Report[];
  feedback: Feedback[];
}

export const createWorld = (): World => ({
  people: samplePeople.map((person) => ({ ...person })),
  sessions: new Map(),
  codesSent: new Map(),
  accounts: new Map(),
  chats: newChats(),
  consentEvents: [],
  faults: [],
  school: sampleSchool(),
  bots: sampleBots(),
  books: sampleShelves(),
  checkUps: new Map(),
  paths: samplePaths(),
  lessons: sampleLessons(),
  knowledgeBases: [],
  mounts: [],
  questionBanks: new Map(),
  reading: { workspaces: [], materials: [] },
  youth: new Map(),
  reports: [],
  feedback: [],
});
