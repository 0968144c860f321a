/*
 * Talks to the server's reading routes and turns the answers into the types declared here. Ids go
 * through `segment` into a path, and what comes back is read field by field, so callers don't
 * handle raw JSON. `toWorkspace`, `toMaterial` and `toAnnotation` build the larger shapes, and a
 * collection's tabs are built from materials in turn. Failures reach the caller, except in
 * `fetchOpeners` and `fetchAskHint`, which answer with nothing instead. No state is kept between
 * calls.
 */
import { fileUrl, list, number, record, requestJson, segment, send, text, thing } from '@/lib/http';
import { uploadMultipart, type UploadFile } from '@/lib/upload';

/** A reading collection: materials that are read together. */
export interface ReadingWorkspace {
  workspace_id: string;
  title: string;
  description: string;
  /** Which one is read. Empty where none was opened yet. */
  active_material_id: string;
  /**
   * The material is all that `toWorkspace` keeps of a tab.
   */
  tabs: { material: ReadingMaterial }[];
}

/** A document or a web page, which the server splits into units: its pages, numbered from 1. */
export interface ReadingMaterial {
  material_id: string;
  title: string;
  filename: string;
  /** "ready" or "failed"; with any other, the server still works on it. */
  status: string;
  unit_count: number;
  outline: OutlineEntry[];
}

export interface OutlineEntry {
  title: string;
  /** 1 for the top. */
  level: number;
  /** The unit where it begins. */
  locator: number;
}

export interface ReadingUnit {
  locator: number;
  /** Markdown or HTML. */
  text: string;
}

/** Where someone stopped. */
export interface ReadingPosition {
  locator: number;
  /** How far into the unit, from 0 to 1. */
  percentage: number;
  source_anchor: string;
}

export interface ReadingBookmark {
  bookmark_id: string;
  locator: number;
  label: string;
}

/** Finds a passage again among others of the same words. */
interface TextQuoteSelector {
  type: 'TextQuoteSelector';
  /**
   * Not empty in what `listAnnotations` gives, as `toAnnotation` drops selectors without it.
   */
  exact: string;
  prefix: string;
  suffix: string;
}

export interface ReadingAnnotation {
  annotation_id: string;
  locator: number;
  quote: string;
  note: string;
  color: string;
  kind: string;
  /** "assistant" for those of the companion. */
  author: string;
  selectors: TextQuoteSelector[];
}

/**
 * Leaves out `annotation_id`, `note` and `author`, so a caller need not supply them.
 */
export type NewAnnotation = Pick<ReadingAnnotation, 'locator' | 'kind' | 'color' | 'quote' | 'selectors'>;

export interface ReadingFormats {
  /** Of one file; 0 where the server names no limit. */
  max_bytes: number;
  extensions: string[];
}

const path = '/api/reading';
const materialPath = (id: string) => `${path}/materials/${segment(id)}`;
const workspacePath = (id: string) => `${path}/workspaces/${segment(id)}`;

/**
 * One leading dot is cut from each extension and what is then empty is dropped: `.pdf`, `md` and
 * `.` give `pdf` and `md`. Code that compares file names with these must leave out the dot too.
 */
export async function getSupportedFormats(): Promise<ReadingFormats> {
  const formats = record(await requestJson(`${path}/supported-formats`));
  return {
    max_bytes: number(formats.max_bytes),
    extensions: list(formats.extensions)
      .map((extension) => text(extension).replace(/^\./, ''))
      .filter(Boolean),
  };
}

export async function listMaterials(): Promise<ReadingMaterial[]> {
  return list(await requestJson(`${path}/materials`)).map(toMaterial);
}

export async function getMaterial(id: string): Promise<ReadingMaterial> {
  return toMaterial(await requestJson(materialPath(id)));
}

export async function deleteMaterial(id: string): Promise<void> {
  await send(materialPath(id), { method: 'DELETE' });
}

/**
 * The `locator` given back is the one asked for, not one read from the answer.
 */
export async function getUnitText(materialId: string, locator: number): Promise<ReadingUnit> {
  const unit = record(await requestJson(`${materialPath(materialId)}/units/${locator}`));
  return { locator, text: text(unit.text) };
}

/** With `reuse` off, the server reads a file anew that it knows already. */
export async function uploadMaterial(
  file: UploadFile,
  { reuse = true }: { reuse?: boolean } = {},
): Promise<ReadingMaterial> {
  // `uploadMultipart` takes a list and gives a list of answers; one file is sent, so the first
  // answer belongs to it. The query is added just to turn reuse off, otherwise the server's own
  // default holds.
  const [answer] = await uploadMultipart([
    { path: `${path}/materials${reuse ? '' : '?reuse=false'}`, file, fieldName: 'file' },
  ]);
  return toMaterial(answer);
}

/** Where the material's file can be loaded from. Never log it: it carries the session. */
export const rawMaterialUrl = (id: string) => fileUrl(`${materialPath(id)}/raw`);

/**
 * `findPlace` and `findNewerPlace` take a `locator` of 0 to mean that no place is there.
 */
export async function getReadingPosition(materialId: string): Promise<ReadingPosition> {
  const position = record(await requestJson(`${materialPath(materialId)}/position`));
  return {
    locator: number(position.locator),
    percentage: number(position.percentage),
    source_anchor: text(position.source_anchor),
  };
}

/**
 * A later save replaces an earlier one, even from another device. That is why `usePlaceKeeper`
 * holds its saving back while it looks for a newer place.
 */
export async function saveReadingPosition(materialId: string, position: ReadingPosition): Promise<void> {
  await send(`${materialPath(materialId)}/position`, { method: 'PUT', body: position });
}

export async function listBookmarks(materialId: string): Promise<ReadingBookmark[]> {
  const bookmarks = list(await requestJson(`${materialPath(materialId)}/bookmarks`), 'bookmarks');
  return bookmarks.map((value) => {
    const bookmark = record(value);
    return {
      bookmark_id: text(bookmark.bookmark_id),
      locator: number(bookmark.locator),
      label: text(bookmark.label),
    };
  });
}

/**
 * Gives nothing back, so the `bookmark_id` needed for `deleteBookmark` has to come from
 * `listBookmarks`.
 */
export async function addBookmark(materialId: string, locator: number, label = ''): Promise<void> {
  await send(`${materialPath(materialId)}/bookmarks`, { body: { locator, label } });
}

export async function deleteBookmark(materialId: string, id: string): Promise<void> {
  await send(`${materialPath(materialId)}/bookmarks/${segment(id)}`, { method: 'DELETE' });
}

export async function listAnnotations(materialId: string): Promise<ReadingAnnotation[]> {
  return list(await requestJson(`${materialPath(materialId)}/annotations`)).map(toAnnotation);
}

/**
 * As with bookmarks, the id isn't given back: `listAnnotations` has to be asked again before the
 * annotation can be deleted.
 */
export async function saveAnnotation(materialId: string, annotation: NewAnnotation): Promise<void> {
  await send(`${materialPath(materialId)}/annotations`, { method: 'PUT', body: annotation });
}

export async function deleteAnnotation(materialId: string, id: string): Promise<void> {
  await send(`${materialPath(materialId)}/annotations/${segment(id)}`, { method: 'DELETE' });
}

export async function listWorkspaces(search = ''): Promise<ReadingWorkspace[]> {
  // An empty search becomes `undefined`, so that it doesn't stand as a filter for empty text.
  const query = { search: search || undefined };
  return list(await requestJson(`${path}/workspaces`, { query }), 'workspaces').map(toWorkspace);
}

export async function getWorkspace(id: string): Promise<ReadingWorkspace> {
  return workspaceIn(await requestJson(workspacePath(id)));
}

export async function createWorkspace(collection: {
  title: string;
  material_ids: string[];
}): Promise<ReadingWorkspace> {
  return workspaceIn(await requestJson(`${path}/workspaces`, { body: collection }));
}

/** Turns to another material of the collection. */
export async function activateMaterial(workspaceId: string, materialId: string): Promise<ReadingWorkspace> {
  // Both ids lie in the path, so the request needs no body.
  const address = `${workspacePath(workspaceId)}/materials/${segment(materialId)}/active`;
  return workspaceIn(await requestJson(address, { method: 'PUT' }));
}

export async function addWorkspaceMaterial(
  workspaceId: string,
  materialId: string,
  makeActive = false,
): Promise<ReadingWorkspace> {
  // `make_active` is sent even when false, so the server is told outright whether to turn to the
  // new material.
  const body = { material_id: materialId, make_active: makeActive };
  return workspaceIn(await requestJson(`${workspacePath(workspaceId)}/materials`, { body }));
}

/** What became of web addresses. The server may have made a collection of them already. */
export async function importUrls(request: {
  urls: string[];
  workspace_title?: string;
}): Promise<{ workspace?: ReadingWorkspace; materials: ReadingMaterial[] }> {
  const answer = record(await requestJson(`${path}/library/import-urls`, { body: request }));
  // A missing collection is no failure here, so this goes past `workspaceIn`. An empty
  // `workspace_id` shows that there is none and becomes `undefined` below; `importPage` then makes
  // a collection of the first material itself.
  const workspace = toWorkspace(answer.workspace);
  return {
    workspace: workspace.workspace_id ? workspace : undefined,
    materials: list(answer.materials).map(toMaterial),
  };
}

export async function listLibraryMaterials(search = ''): Promise<ReadingMaterial[]> {
  const query = { search: search || undefined };
  return list(await requestJson(`${path}/library/materials`, { query }), 'materials').map(toMaterial);
}

/** Opens a chat about a material, and gives its `session_id`. */
export async function createConversation(
  workspaceId: string,
  title = 'New reading conversation',
  materialId = '',
): Promise<string> {
  // Without a `materialId` the field still goes out, as an empty string.
  const body = { title, active_material_id: materialId };
  const answer = record(await requestJson(`${workspacePath(workspaceId)}/sessions`, { body }));
  const id = text(record(answer.session).session_id);
  // Callers open the chat by this id, so an answer without one fails here and not later at an
  // address that leads nowhere.
  if (!id) throw new Error('The conversation has no id');
  return id;
}

/** What one could ask first. Without an answer, there are none. */
export async function fetchOpeners(workspaceId: string, locator?: number): Promise<string[]> {
  try {
    // The `await` has to stay inside the `try`: a promise returned without it would reject past
    // the `catch`.
    const answer = await requestJson(`${workspacePath(workspaceId)}/openers`, { query: { locator } });
    return list(record(answer).suggestions)
      .map((suggestion) => text(suggestion))
      .filter(Boolean);
  } catch {
    return [];
  }
}

/** A word on what could be asked where someone reads; empty without an answer. */
export async function fetchAskHint(
  workspaceId: string,
  { sessionId, locator, selection }: { sessionId?: string; locator?: number; selection?: string } = {},
): Promise<string> {
  try {
    // Empty strings become `undefined`, but `locator` is passed on as it is, also when it is 0.
    const query = { session_id: sessionId || undefined, locator, selection: selection || undefined };
    return text(record(await requestJson(`${workspacePath(workspaceId)}/ask-hint`, { query })).hint);
  } catch {
    return '';
  }
}

/**
 * For answers that hold one collection under `workspace`. As a `const` it may stand below the
 * functions that use it, since they run once the module has loaded.
 */
const workspaceIn = (answer: unknown) => toWorkspace(thing(record(answer).workspace, 'workspace_id'));

/**
 * Has to accept a missing value as well: `importUrls` tells by the empty `workspace_id` that no
 * collection came.
 */
function toWorkspace(value: unknown): ReadingWorkspace {
  const workspace = record(value);
  return {
    workspace_id: text(workspace.workspace_id),
    title: text(workspace.title),
    description: text(workspace.description),
    active_material_id: text(workspace.active_material_id),
    tabs: list(workspace.tabs).map((tab) => ({ material: toMaterial(record(tab).material) })),
  };
}

function toMaterial(value: unknown): ReadingMaterial {
  const material = record(value);
  return {
    material_id: text(material.material_id),
    title: text(material.title),
    filename: text(material.filename),
    status: text(material.status),
    unit_count: number(material.unit_count),
    outline: list(material.outline).map((item) => {
      // A level below 1 is lifted to 1, so 0 and -2 both become 1 while 3 stays 3. Entries are
      // kept even when their title is empty.
      const entry = record(item);
      return {
        title: text(entry.title),
        level: Math.max(1, number(entry.level, 1)),
        locator: number(entry.locator),
      };
    }),
  };
}

function toAnnotation(value: unknown): ReadingAnnotation {
  const annotation = record(value);
  return {
    annotation_id: text(annotation.annotation_id),
    locator: number(annotation.locator),
    quote: text(annotation.quote),
    note: text(annotation.note),
    color: text(annotation.color),
    kind: text(annotation.kind),
    author: text(annotation.author),
    selectors: list(annotation.selectors).flatMap((item) => {
      const selector = record(item);
      const exact = text(selector.exact);
      // Without `exact` there are no words to look for, and other types of selector lack the
      // fields read here. The empty array makes `flatMap` leave the item out, so one quote
      // selector beside one of another type gives a list of one. An annotation can end up with no
      // selectors, and then has just its `quote` and `locator` to be found by.
      if (selector.type !== 'TextQuoteSelector' || !exact) return [];
      return { type: selector.type, exact, prefix: text(selector.prefix), suffix: text(selector.suffix) };
    }),
  };
}
