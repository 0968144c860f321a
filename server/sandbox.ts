/*
 * Builds one Hono app around a fresh world and wraps both in an object that answers requests in
 * the same process. Hono runs what matches in the order of registration, so the order of the calls
 * is behaviour: origins and faults first, then the open routes, then the sign-in check and
 * whatever needs a person. Faults are entries in `world.faults`, which the methods here add and
 * clear. `fetch` also watches the request's signal, so that an asker can give up.
 */
import { Hono } from 'hono';
import { cors } from 'hono/cors';

import { addAccount, addRegistration } from './account';
import { addAgentChat } from './agentChat';
import { addAgents } from './agents';
import { addAssessment } from './assessment';
import { addAuth, addSignInCheck } from './auth';
import { addBooks } from './books';
import { addChat } from './chat';
import { addConsent } from './consent';
import { addCoWriter } from './coWriter';
import { addDocuments } from './documents';
import { addEnglish } from './english';
import { addExams } from './exams';
import { addFaults, type Fault } from './faults';
import { addIdentity } from './identity';
import { addJudge } from './judge';
import { addKnowledge } from './knowledge';
import { addLearning } from './learning';
import { addLearningReport } from './learningReport';
import { addLearningSamples } from './learningSamples';
import { addLessons } from './lessons';
import { addMemory } from './memory';
import { addNotebooks } from './notebooks';
import { addPartner, addPosters } from './partner';
import { addQuestions } from './questions';
import { addPractice } from './questions/practice';
import { addReading } from './reading';
import { answerError, Refusal, type App, type Connection } from './requests';
import { addHomework } from './school/homework';
import { addTeacher } from './school/teacher';
import { addSettings } from './settings';
import { addSupport } from './support';
import { addSystem } from './system';
import { addUpdate } from './update';
import { addVoice } from './voice';
import { createWorld, type World } from './world';
import { addYouth, addYouthConfig } from './youth';

/**
 * `world` is the live state, not a copy: tests read it and change it between requests.
 */
export interface Sandbox {
  /** Answers as the server does, without a connection. */
  fetch(request: Request, connection?: Connection): Promise<Response>;
  /** Makes requests fail from now on. */
  fault(fault: Fault): void;
  clearFaults(): void;
  world: World;
  app: App;
}

/** The API server's stand-in: a small world of its own that lives as long as this object. */
export function createSandbox(): Sandbox {
  const world = createWorld();
  const app: App = new Hono();
  app.onError(answerError);
  // Throwing sends an unknown path through `answerError`, so it gets the same shape and choice of
  // language as other refusals.
  app.notFound(() => {
    throw new Refusal(404, ['Not found', '未找到']);
  });
  // With credentials a browser doesn't accept `*`, so the exact origin is sent back. For a foreign
  // one, null leaves the header out.
  app.use(cors({ origin: (origin) => (isLocal(origin) ? origin : null), credentials: true }));
  // Stands before the routes, because a fault has to answer in their place.
  addFaults(app, world);

  // The routes from here to the sign-in check can be reached without a session, as signing in
  // itself must be.
  addAuth(app, world);
  addRegistration(app, world);
  addConsent(app, world);
  addDocuments(app);
  addSupport(app, world);
  addYouthConfig(app);
  addPosters(app);
  addSystem(app);
  addUpdate(app);

  // Whatever is registered below requires a session. Moving an open route down here would turn it
  // into a 401 for strangers.
  addSignInCheck(app, world);
  // From here on, `c.var.person` is who asks. A socket is a route as well, made with `upgradeWebSocket`.
  addLearningSamples(app, world);
  addAccount(app, world);
  addAgents(app, world);
  addAgentChat(app, world);
  addAssessment(app, world);
  addBooks(app, world);
  addChat(app, world);
  addCoWriter(app);
  addJudge(app);
  addEnglish(app);
  addExams(app, world);
  addHomework(app, world);
  addIdentity(app, world);
  addLearning(app, world);
  addLearningReport(app, world);
  addLessons(app, world);
  addKnowledge(app, world);
  addMemory(app);
  addNotebooks(app);
  addPartner(app, world);
  addPractice(app, world);
  addQuestions(app, world);
  // Its own middleware reads `c.var.person` on the first request, so it can't move above the
  // sign-in check.
  addReading(app, world);
  addSettings(app);
  addTeacher(app, world);
  addVoice(app);
  addYouth(app, world);

  return {
    // Whichever settles first wins. Giving up releases the asker, but it doesn't stop a route that
    // is already running.
    fetch: (request, connection = {}) =>
      Promise.race([app.fetch(request, connection), givenUp(request.signal)]),
    // Stores a copy, so changes to the stored fault don't reach the caller's object.
    fault: (fault) => void world.faults.push({ ...fault }),
    // Replaces the array, so the faults have to be read through `world` each time.
    clearFaults: () => void (world.faults = []),
    world,
    app,
  };
}

/** In development the app comes from another port of the same machine. */
const isLocal = (origin: string) => /^http:\/\/(localhost|127\.0\.0\.1)(:\d+)?$/.test(origin);

/** Fails as soon as the asker stops waiting. */
const givenUp = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    // A signal that was aborted earlier fires no further event. Throwing inside the executor
    // rejects the promise at once in that case.
    signal.throwIfAborted();
    // Passes on the signal's own reason, such as a `TimeoutError`. If the asker keeps waiting,
    // this promise stays pending and the app's answer decides the race.
    signal.addEventListener('abort', () => reject(signal.reason));
  });
