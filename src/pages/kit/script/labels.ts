/**
 * How the source of a diagram may be meant, the likeliest first. Models forget the quotes around texts, where a bracket
 * or a Chinese character then ends the text too early.
 */
export function readingsOf(source: string): string[] {
  const body = source.replace(/^---\n[^]*?\n---\n/, '').replace(/^(?:\s*%%.*)+/, '');
  const type = /[a-z]+/i.exec(body)?.[0].toLowerCase() ?? '';
  const quoted = rules[type]?.(source) ?? source;
  if (quoted === source) return [source];
  // Here, what stands before a bracket is a name, and would be lost without an error.
  return type === 'mindmap' ? [quoted, source] : [source, quoted];
}

function quote(text: string) {
  const label = text.trim();
  return /^"[^"]*"$/.test(label) ? label : `"${label.replace(/"/g, '#quot;')}"`;
}

/** Two brackets on each side make a shape of their own, if they belong together. */
const doubled = ['(())', '([])', '[()]', '[[]]', '{{}}', '[//]', '[\\\\]', '[/\\]', '[\\/]'];

function quoteInside(box: string) {
  const isDouble = doubled.includes(box.slice(0, 2) + box.slice(-2)) && isBalanced(box.slice(2, -2));
  const sides = isDouble ? 2 : 1;
  return box.slice(0, sides) + quote(box.slice(sides, -sides)) + box.slice(-sides);
}

function isBalanced(text: string) {
  let depth = 0;
  for (const sign of text) {
    if ('([{'.includes(sign)) depth += 1;
    if (')]}'.includes(sign)) depth -= 1;
    if (depth < 0) return false;
  }
  return depth === 0;
}

const group = /^([ \t]*subgraph[ \t]+)([\p{L}\d_]+[ \t]*(?=\[))?(.+)/u;
/** A node ends where a link follows, or nothing. */
const node =
  /(?<![\p{L}\d_])([\p{L}\d_]{1,99})(\[.{1,300}?\]|\(.{1,300}?\)|\{.{1,300}?\})(?=[ \t]*(?:$|[;&]|:::|~~~|[<ox]?(?:--|==|-\.)))/u;
const link = /(?<=[-=.>ox][ \t]?)\|(.{1,300}?)\|(?=[ \t]*[\p{L}\d_])/u;
/** The text in the middle of a link needs no quotes. */
const wordsInLink = /(?<![-=])(?:--|==|-\.)[ \t].{1,300}?(?:--|==|\.-)/u;
const inFlow = new RegExp([group, node, link, wordsInLink].map((part) => part.source).join('|'), 'gmu');

/** The word that ends a group can't be the name of a node, too. */
const end = /"[^"\n]*"|^[ \t]*end[ \t;]*$|(?<![\p{L}\d_-])(end)(?![\p{L}\d_-])/gmu;

const flow = (source: string) =>
  source
    .replace(/[ \t]%%.*/g, '')
    .replace(
      inFlow,
      (all, subgraph?: string, id = '', title = '', name?: string, box = '', words?: string) => {
        if (subgraph) return subgraph + (id ? id + quoteInside(title.trim()) : quote(title));
        if (name) return name + quoteInside(box);
        return words ? `|${quote(words)}|` : all;
      },
    )
    .replace(end, (all, name?: string) => (name ? 'End' : all));

/** Each line is a text, or one in brackets that may have a name before it. `f(x)` is a text. */
const mindmap = (source: string) =>
  source.replace(/^([ \t]+)([^\s:%].*)/gm, (line, indent: string, words: string) => {
    const text = words.trim();
    if (!/[()[\]{}"]/.test(text)) return line;
    const [, name, box = ''] =
      /^([\w-]*)(\((?![\w, ]{1,3}\)$).*\))$/.exec(text) ??
      /^([^\s([{]*)(\(\(.*\)\)|\[.*\]|\{\{.*\}\})$/.exec(text) ??
      [];
    const isBox = box && isBalanced(box.slice(1, -1));
    return indent + (isBox ? `${name || 'node'}${quoteInside(box)}` : `node[${quote(text)}]`);
  });

const pie = (source: string) =>
  source.replace(
    /^([ \t]*)(?!pie\b|title\b)([^\s:：][^:：\n]*)[:：][ \t]*([\d.]+)[ \t]*%?[ \t]*$/gm,
    (_, indent: string, label: string, value: string) => `${indent}${quote(label)} : ${value}`,
  );

/** Words with other than Latin letters, up to a number or a bracket. */
const chartWords =
  /"[^"\n]*"|(?<![^\s",[\]])[^\s",[\]]*[^\s",[\]\0-\x7f][^\s",[\]]*(?:[ \t]+[^\s",[\]\d-][^\s",[\]]*)*/g;

/** The names of the axes' ends, of the quarters and of the points. */
const quadrantWords =
  /^([ \t]*)(?:([xy]-axis[ \t]+)(.+?)([ \t]*-->[ \t]*)(.+)|(quadrant-\d[ \t]+)(.+)|([^\s:].*?)(?=[ \t]*:[ \t]*\[))/gm;

const quadrants = (source: string) =>
  source.replace(
    quadrantWords,
    (
      _,
      indent: string,
      axis?: string,
      from = '',
      to = '',
      end = '',
      quarter?: string,
      name = '',
      point = '',
    ) => {
      if (axis) return indent + axis + quote(from) + to + quote(end);
      return indent + (quarter ? quarter + quote(name) : quote(point));
    },
  );

const rules: Record<string, ((source: string) => string) | undefined> = {
  graph: flow,
  flowchart: flow,
  mindmap,
  pie,
  xychart: (source) => source.replace(chartWords, quote),
  quadrantchart: quadrants,
  // A message would end there.
  sequencediagram: (source) => source.replace(/(?<!#\w{1,9});(?![ \t]*$)/gm, '#59;'),
};
