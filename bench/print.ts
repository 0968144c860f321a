/*
 * Leaves the work to runTwice, which gets the case by its name.
 */
import { runTwice } from './markup/run';

export const title = 'The printed page of an exam paper with 25 questions and 200 formulas (ms)';

export const measure = () => runTwice('paper');
