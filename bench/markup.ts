import { runTwice } from './markup/run';

export const title = 'An answer of 22,700 characters with 240 formulas, streaming in pieces of 40 (ms)';

export const measure = () => runTwice('times');
