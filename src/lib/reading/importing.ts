import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { RequestError } from '@/lib/http';
import { pickDocuments } from '@/lib/intake';
import { safeFileName, unreadable } from '@/lib/upload';
import { keepDocument } from '@/platform/documents';

import { createWorkspace, importUrls, uploadMaterial } from './client';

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
export async function importLink(url: string, title: string): Promise<string> {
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
  return (await createWorkspace(collection)).workspace_id;
}
