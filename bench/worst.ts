/*
 * Leaves the work to runTwice, here for the case named worst.
 */
import { runTwice } from './markup/run';

export const title = 'Converting 100,000 characters of ordinary text, and of the slowest of some others (ms)';

export const measure = () => runTwice('worst');
