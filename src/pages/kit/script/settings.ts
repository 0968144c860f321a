import JSON5 from 'json5';

import { record, records } from '@/lib/http/readers';

/** More than anyone can read, and far less than would freeze a phone. */
const mostTicks = 1000;
const mostValues = 100_000;

/** The page alone tells how high a chart is, and how fine: one too fine exhausts a phone. */
const ownMeasures = ['devicePixelRatio', 'maintainAspectRatio'];

/**
 * The settings of a chart. Models write JSON loosely, with functions in it, or the whole script that draws the chart.
 * All is read as data and nothing ever runs, so functions are left out.
 */
export const readSettings = (text: string): object => new SettingsReader(text).read();

/** A value in a script, perhaps with the name that it gets. */
const beginning = /([\w$]+)\s*=\s*(?=[[{"'`\d.-])|(?=[[{])/y;
const blanks = /(?:\s+|\/\/.*|\/\*[^]*?(?:\*\/|$))*/y;
const string = /"(?:[^"\\\n]|\\[^])*"|'(?:[^'\\\n]|\\[^])*'/y;
const template = /`((?:[^`\\$]|\$(?!\{))*)`/y;
const number = /[-+]?(?:[\d.][\w.]*(?:(?<=e)[-+]\d+)?|Infinity\b)/iy;
const word = /[\w$]+/y;
const any = /[^]/y;
/** Where a block of a script begins. What stands in it is read like all else. */
const block = /(?:\)|=>)\s*\{/y;

const functionHead = /(?:async\s+)?(?:function\b[\s*]*[\w$]*\s*\([^()]*\)|(?:\([^()]*\)|[\w$]+)\s*=>)\s*/y;
const methodHead = /(?:async\s+)?[\w$]+\s*\([^()]*\)\s*(?=\{)/y;
/** Brackets and commas mean nothing in texts, comments and patterns. */
const bodyPiece = new RegExp(
  [
    string,
    /`(?:[^`\\]|\\[^])*`/,
    /\/\/.*|\/\*[^]*?(?:\*\/|$)/,
    /(?<=[(,=:?&|!]\s{0,9})\/(?:[^/\\[\n]|\\.|\[(?:[^\]\\\n]|\\.){0,99}\]){1,200}\//,
    any,
  ]
    .map(({ source }) => source)
    .join('|'),
  'y',
);

class SettingsReader {
  private at = 0;
  /** How many values were read. */
  private count = 0;
  private readonly named = new Map<string, { value: unknown; count: number }>(
    [true, false, null, undefined, NaN].map((value) => [String(value), { value, count: 0 }]),
  );

  constructor(private readonly text: string) {}

  /** The first value in which there is something to draw. */
  read(): object {
    while (this.take(/(?=[^])/y)) {
      const start = this.take(beginning);
      if (start) {
        const before = this.count;
        const value = this.value();
        if (hasData(value)) return value;
        // What is worked out from a value is none that could be read.
        const isWhole = !this.take(/(?=[.([?*/%+-])/y);
        if (start[1] && isWhole) this.named.set(start[1], { value, count: this.count - before });
      } else [block, string, word, any].some((pattern) => this.take(pattern));
    }
    throw new Error('no data');
  }

  /** What comes next, if it looks like this. */
  private take(pattern: RegExp): RegExpExecArray | null {
    blanks.lastIndex = this.at;
    blanks.exec(this.text);
    pattern.lastIndex = blanks.lastIndex;
    const match = pattern.exec(this.text);
    if (match) this.at = pattern.lastIndex;
    return match;
  }

  private fail(): never {
    throw new Error(`no data at "${this.text.slice(this.at, this.at + 20).trim()}"`);
  }

  private spend(values: number) {
    this.count += values;
    if (this.count > mostValues) throw new Error('too much data');
  }

  private value(): unknown {
    this.spend(1);
    if (this.take(functionHead)) return this.skipBody();
    if (this.take(/\{/y)) return this.object();
    if (this.take(/\[/y)) return this.list();
    const plain = this.take(string) ?? this.take(number);
    if (plain) return JSON5.parse(plain[0]);
    return this.take(template)?.[1] ?? this.known(this.take(word)?.[0] ?? this.fail());
  }

  private known(name: string): unknown {
    const { value, count } = this.named.get(name) ?? this.fail();
    this.spend(count);
    return value;
  }

  private list(): unknown[] {
    const list: unknown[] = [];
    while (!this.take(/\]/y)) {
      list.push(this.value());
      if (!this.take(/,/y) && !this.take(/(?=\])/y)) this.fail();
    }
    return list;
  }

  private object(): object {
    const members = new Map<string, unknown>();
    while (!this.take(/\}/y)) {
      if (this.take(methodHead)) this.skipBody();
      else {
        const text = this.take(string);
        const name: string = text ? JSON5.parse(text[0]) : (this.take(word)?.[0] ?? this.fail());
        const value = this.take(/:/y) ? this.value() : this.known(name);
        if (isKept(name, value)) members.set(name, value);
      }
      if (!this.take(/,/y) && !this.take(/(?=\})/y)) this.fail();
    }
    return Object.fromEntries(members);
  }

  /** A block ends with its bracket, anything else before what follows it in a list. */
  private skipBody(): undefined {
    const isBlock = this.text[this.at] === '{';
    let depth = 0;
    while (this.at < this.text.length) {
      bodyPiece.lastIndex = this.at;
      const [sign = ''] = bodyPiece.exec(this.text) ?? [];
      if (depth === 0 && /^[,\])}]$/.test(sign)) return;
      this.at = bodyPiece.lastIndex;
      if (/^[([{]$/.test(sign)) depth++;
      if (/^[)\]}]$/.test(sign)) depth--;
      if (isBlock && depth === 0) return;
    }
  }
}

function isKept(name: string, value: unknown) {
  if ((name === 'count' || name === 'maxTicksLimit') && Number(value) > mostTicks)
    throw new Error('too many ticks');
  const isFunction = typeof value === 'string' && /^\s*(function\b|\([\w\s,]*\)\s*=>)/.test(value);
  return value !== undefined && !isFunction && !ownMeasures.includes(name);
}

/** A script may fill its lists only when it runs. */
const hasData = (value: unknown): value is object =>
  records(record(record(value).data).datasets).some(({ data }) => Object.keys(Object(data)).length > 0);
