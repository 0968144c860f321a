import { t } from '@/i18n';
import { RequestError } from '@/lib/http';
import type { UploadWatch } from '@/lib/upload';

import {
  createKnowledgeBase,
  getRagProviders,
  listKnowledgeBases,
  uploadFiles,
  type NewKnowledgeBase,
} from './client';

/**
 * Makes one base, in several tries if need be. It exists from its first file on, so whatever is sent after that is
 * added to it.
 */
export function createBaseMaker() {
  let exists = false;
  /** It did not exist when its first file went out. The answer may have got lost. */
  let attempted = '';

  return {
    exists: () => exists,

    async send(base: Omit<NewKnowledgeBase, 'provider'>, watch: UploadWatch): Promise<void> {
      const { name, files } = base;
      if (!exists && (await isTaken(name))) {
        if (attempted !== name) {
          throw new RequestError('The name is taken', {
            status: 409,
            reason: t('knowledge.name_taken', { name }),
          });
        }
        exists = true;
      }
      if (exists) return uploadFiles(name, files, watch);

      const [provider = ''] = await getRagProviders();
      attempted = name;
      await createKnowledgeBase(
        { ...base, provider },
        {
          ...watch,
          onAccepted: () => {
            exists = true;
            watch.onAccepted?.();
          },
        },
      );
    },
  };
}

const isTaken = async (name: string) =>
  (await listKnowledgeBases()).some((base) => base.name === name && base.source !== 'public');
