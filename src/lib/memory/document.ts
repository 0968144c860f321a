/** What the AI wrote down about the person in one Markdown document. */
export interface MemoryDoc {
  title: string;
  entries: MemoryDocEntry[];
}

export interface MemoryDocEntry {
  id: string;
  /** The heading over it, empty before the first. */
  section: string;
  text: string;
  /** Where it comes from. */
  refs: string[];
}

/** No letter that could be taken for a digit. */
const idForm = 'm_[0-9A-HJKMNP-TV-Z]{26}';
const idComment = new RegExp(`<!--\\s*(${idForm})\\s*-->$`);
const idReference = new RegExp(`\\[\\^(${idForm})\\]$`);

/**
 * Reads the entries of a document: "- text [^a], [^b] <!-- id -->", or "- text [^id]", with "[^a]: where it comes from"
 * anywhere else. Lines of any other form are passed over.
 */
export function parseDoc(content: string): MemoryDoc {
  const doc: MemoryDoc = { title: '', entries: [] };
  const notes = new Map<string, string[]>();
  let section = '';

  for (const line of content.split('\n').map((raw) => raw.trimEnd())) {
    if (line.startsWith('# ')) {
      doc.title ||= line.slice(2).trim();
      continue;
    }
    if (line.startsWith('## ')) {
      section = line.slice(3).trim();
      continue;
    }
    const entry = readEntry(line);
    if (entry) {
      doc.entries.push({ ...entry, section });
      continue;
    }
    const [, label, note] = /^\[\^([^\]]+)\]:(.*)$/.exec(line) ?? [];
    if (label !== undefined && note !== undefined) add(notes, label, note.trim());
  }

  for (const entry of doc.entries) entry.refs = resolve(entry.refs, notes);
  return doc;
}

function readEntry(line: string): Omit<MemoryDocEntry, 'section'> | null {
  const [bullet] = /^\s*-\s+/.exec(line) ?? [];
  if (!bullet) return null;
  const item = line.slice(bullet.length);

  const comment = idComment.exec(item);
  if (comment?.[1]) return { id: comment[1], ...splitReferences(item.slice(0, comment.index).trimEnd()) };
  const reference = idReference.exec(item);
  if (reference?.[1]) {
    return { id: reference[1], text: item.slice(0, reference.index).trim(), refs: [reference[1]] };
  }
  return null;
}

/** Takes the references off the end of a text. Those further up belong to it. */
function splitReferences(item: string): Pick<MemoryDocEntry, 'text' | 'refs'> {
  const refs: string[] = [];
  let text = item;
  while (text.endsWith(']')) {
    const start = text.indexOf('[^', text.lastIndexOf(']', text.length - 2) + 1);
    const label = text.slice(start + 2, -1);
    if (start < 0 || !label) break;
    refs.unshift(label);
    text = text.slice(0, start).trimEnd();
    if (text.endsWith(',')) text = text.slice(0, -1).trimEnd();
  }
  return { text: text.trim(), refs };
}

/** Notes in place of their labels. A label without notes stands for itself, unless it is the id of an entry. */
function resolve(labels: string[], notes: ReadonlyMap<string, string[]>): string[] {
  const refs: string[] = [];
  for (const label of labels) {
    const known = notes.get(label);
    if (known) refs.push(...new Set(known.filter((note) => note && !refs.includes(note))));
    else if (!label.startsWith('m_')) refs.push(label);
  }
  return refs;
}

export interface MemorySection {
  name: string;
  entries: MemoryDocEntry[];
}

/** The entries under their headings, in the order in which each heading first comes. */
export function bySection(entries: readonly MemoryDocEntry[], unnamed: string): MemorySection[] {
  const sections = new Map<string, MemoryDocEntry[]>();
  for (const entry of entries) add(sections, entry.section || unnamed, entry);
  return Array.from(sections, ([name, members]) => ({ name, entries: members }));
}

function add<Item>(lists: Map<string, Item[]>, name: string, item: Item) {
  const known = lists.get(name);
  if (known) known.push(item);
  else lists.set(name, [item]);
}
