import { useEffect } from 'react';

import { createStore } from '@/lib/store';
import { isGranted } from '@/platform/permissions';

export type PermissionPurposeKind = 'camera' | 'photo_read' | 'photo_write' | 'photo_write_hw' | 'microphone';

interface PurposeRequest {
  kind: PermissionPurposeKind;
  answer: (goOn: boolean) => void;
}

const openRequest = createStore<PurposeRequest | null>(null);
let hosts = 0;

/**
 * Tells the person what a permission is for, before the system asks for it. True: go on and ask the system.
 * A newer request takes the place of an open one, which then counts as declined.
 */
export async function explainPermissionPurpose(kind: PermissionPurposeKind): Promise<boolean> {
  if ((await isAlreadyGranted(kind)) || hosts === 0) return true;
  answerPurpose(false);
  return new Promise((answer) => openRequest.set({ kind, answer }));
}

async function isAlreadyGranted(kind: PermissionPurposeKind): Promise<boolean> {
  if (kind === 'photo_write' || kind === 'photo_write_hw') return true;
  if (kind === 'microphone') return false;
  return isGranted(kind).catch(() => false);
}

export function answerPurpose(goOn: boolean): void {
  const request = openRequest.get();
  openRequest.set(null);
  request?.answer(goOn);
}

/** For the one host that shows the explanations: the kind to explain now. */
export function usePurposeToExplain(): PermissionPurposeKind | undefined {
  useEffect(() => {
    hosts += 1;
    return () => {
      hosts -= 1;
      answerPurpose(false);
    };
  }, []);
  return openRequest.useValue()?.kind;
}
