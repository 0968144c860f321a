import type { TextPair } from '../requests';
import { entryId } from './samples';

/** One thing that the server does in a run, and what it does to the document. */
interface Step {
  stage: string;
  rewrite?: (content: string) => string;
  [field: string]: unknown;
}

export interface Script {
  steps: Step[];
  /** From one step to the next. */
  paceMs: number;
}

let lastEntry = 100;

/**
 * An update adds an entry and takes some seconds, as does leaving out what stands there twice. An audit takes more than
 * a minute, so that it can be cancelled. Runs about the scope fail.
 */
export function scriptOf(mode: string, key: string, say: (text: TextPair) => string): Script {
  const begin: Step[] = [
    { stage: 'run_started', mode },
    { stage: 'trace_loaded', total: 12, new: 3 },
  ];
  if (key === 'scope') {
    const message = say(['The language model gave no answer', '语言模型没有响应']);
    return {
      steps: [...begin, ...modelCalls(1, 4, say), { stage: 'error', message }, ended('error')],
      paceMs: 70,
    };
  }
  if (mode === 'audit') return { steps: [...begin, ...modelCalls(24, 24, say), ended('done')], paceMs: 600 };
  if (mode === 'dedup') {
    const detail = say(['An entry that stood there twice', '一条重复的条目']);
    return {
      steps: [
        ...begin,
        ...modelCalls(2, 2, say),
        { stage: 'op_applied', op: 'remove', detail, rewrite: withoutRepeated },
        { stage: 'doc_updated', action: 'dedup', undo_depth: 1 },
        ended('done'),
      ],
      paceMs: 70,
    };
  }
  const text = say(['Prepares for the exam on 8 January', '正在准备 1 月 8 日的考试']);
  const entry = `- ${text} <!-- ${entryId((lastEntry += 1))} -->\n`;
  return {
    steps: [
      ...begin,
      { stage: 'chunked', chunks: 4, budget: 8000 },
      ...modelCalls(4, 4, say),
      { stage: 'facts_extracted', kept: 2, added: 1 },
      { stage: 'op_applied', op: 'add', detail: text, rewrite: (content) => withEntry(content, entry) },
      { stage: 'op_rejected', detail: say(['Known already', '已经记录过']) },
      { stage: 'doc_updated', action: 'update', undo_depth: 1 },
      { stage: 'done', facts_added: 1 },
      ended('done'),
    ],
    paceMs: 70,
  };
}

const ended = (status: string): Step => ({ stage: 'run_ended', status });

function modelCalls(turns: number, total: number, say: (text: TextPair) => string): Step[] {
  return Array.from({ length: turns }, (_, index) => index + 1).flatMap((turn) => [
    { stage: 'llm_io_start', turn, chunk_index: turn - 1, label: say([`part ${turn}`, `第 ${turn} 部分`]) },
    { stage: 'llm_io_delta', turn, delta: say(['Reading', '正在阅读']) },
    { stage: 'llm_io_end', turn, response: say(['One new fact about the exam.', '一条关于考试的新信息。']) },
    { stage: 'progress', turn, total },
  ]);
}

/** Puts an entry after the last one. */
function withEntry(content: string, entry: string): string {
  const end = content.lastIndexOf('\n- ');
  const next = end < 0 ? content.length : content.indexOf('\n', end + 1) + 1;
  return content.slice(0, next) + entry + content.slice(next);
}

/** Leaves out lines that say what one before them said. */
function withoutRepeated(content: string): string {
  const seen = new Set<string>();
  return content
    .split('\n')
    .filter((line) => {
      const said = line.startsWith('- ') ? line.replace(/ *(\[\^[^\]]+\],? *)*(<!--.*-->)?$/, '') : '';
      const isRepeated = said !== '' && seen.has(said);
      seen.add(said);
      return !isRepeated;
    })
    .join('\n');
}
