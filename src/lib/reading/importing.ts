import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { RequestError } from '@/lib/http';
import { pickDocuments } from '@/lib/intake';
import { makeOnce } from '@/lib/makeOnce';
import { safeFileName, unreadable } from '@/lib/upload';
import { keepDocument } from '@/platform/documents';

import { createWorkspace, importUrls, listWorkspaces, uploadMaterial } from './client';
import { knownWorkspaces } from './queries';

/**
 * Has someone choose a document and makes a collection of it, of which it gives the id. It gives nothing where none was
 * chosen, or one above `maxBytes`.
 */
export async function chooseMaterial(title: string, maxBytes = 0): Promise<string | undefined> {
  const { assets } = await pickDocuments({ type: '*/*' });
  const file = assets?.[0];
  if (!file) return undefined;
  if (maxBytes > 0 && (file.size ?? 0) > maxBytes) {
    void dialog.alert(t('reading.too_large_hint'), { title: t('reading.too_large') });
    return undefined;
  }
  const { name, mimeType } = file;
  const uri = await keepDocument(file.uri, safeFileName(name)).catch(() => {
    throw unreadable(name);
  });
  const material = await uploadMaterial({ uri, name, type: mimeType || 'application/octet-stream' });
  return collect(title, material.material_id);
}

/** The same for a web page. */
export const importLink = (url: string, title: string): Promise<string> =>
  importOnce({ url, title, known: knownWorkspaces() });

/** The server names a collection after what it finds on the page, so a new one is known by not having been there. */
const importOnce = makeOnce(
  importPage,
  async ({ known }) =>
    known && (await listWorkspaces()).find(({ workspace_id }) => !known.includes(workspace_id))?.workspace_id,
);

async function importPage({ url, title }: { url: string; title: string; known?: string[] }): Promise<string> {
  const { workspace, materials } = await importUrls({
    urls: [url],
    ...(title && { workspace_title: title }),
  });
  if (workspace) return workspace.workspace_id;
  if (!materials[0]) {
    throw new RequestError('Nothing was imported', { status: 0, reason: t('reading.url_unsupported') });
  }
  return collect(title, materials[0].material_id);
}

async function collect(title: string, materialId: string) {
  const collection = { title: title || t('reading.untitled'), material_ids: [materialId] };
  return (await createWorkspaceOnce(collection)).workspace_id;
}

const createWorkspaceOnce = makeOnce(createWorkspace, async ({ title, material_ids }) =>
  (await listWorkspaces()).find(
    (one) =>
      one.title === title && one.tabs.some(({ material }) => material_ids.includes(material.material_id)),
  ),
);
