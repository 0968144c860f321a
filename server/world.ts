import type { ConsentEvent } from './consent';
import type { Fault } from './faults';
import { samplePeople, type Person } from './people';
import type { QuestionBank } from './questions';

/** What the features share and tests may read. What only one feature needs stays inside that feature. */
export interface World {
  people: Person[];
  /** Who is signed in, by session token. */
  sessions: Map<string, Person>;
  consentEvents: ConsentEvent[];
  faults: Fault[];
  /** By the person's id. Filled when first asked for: use `questionBankOf`. */
  questionBanks: Map<number, QuestionBank>;
}

export const createWorld = (): World => ({
  people: samplePeople.map((person) => ({ ...person })),
  sessions: new Map(),
  consentEvents: [],
  faults: [],
  questionBanks: new Map(),
});
