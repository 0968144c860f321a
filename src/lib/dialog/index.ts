import { t } from '@/i18n';
import { errorText } from '@/lib/http';
import { onUserChange } from '@/lib/session';
import { createStore } from '@/lib/store';

interface AlertOptions {
  /** "Error" where none is given. */
  title?: string;
  buttonText?: string;
}

export interface ConfirmOptions {
  title: string;
  message?: string;
  confirmText?: string;
  cancelText?: string;
  destructive?: boolean;
  /** A word to type before the dialog can be confirmed. */
  confirmWord?: string;
  confirmHint?: string;
  /**
   * Runs on confirming, while the dialog stays open with its button busy. Where it fails, the dialog keeps what
   * was typed and shows the reason, and the person tries again or cancels: `confirm` gives true only once it
   * has succeeded. Someone who closes the dialog meanwhile hears of a failure in an alert.
   */
  action?: () => Promise<unknown>;
  /** The reason to show for a failed action. */
  explain?: (error: unknown) => string;
  /** Takes the question back, as if it had been cancelled. */
  signal?: AbortSignal;
}

/** What is asked before something is left that would be lost: in words of its own, or with `true` in the usual ones. */
export type LeaveQuestion = ConfirmOptions | boolean;

interface OpenDialog extends Partial<ConfirmOptions> {
  id: number;
  /** An alert has one button. */
  isAlert: boolean;
  busy: boolean;
  failure?: string;
  settle: (confirmed: boolean) => void;
}

/** Asks and tells, on phones and in browsers alike. A dialog opened while others are open lies above them. */
export const dialog = {
  async alert(message: string, { title, buttonText }: AlertOptions = {}): Promise<void> {
    await open({ isAlert: true, title, message, confirmText: buttonText });
  },
  confirm: (options: ConfirmOptions): Promise<boolean> => open({ isAlert: false, ...options }),
};

export async function mayLeave(question?: LeaveQuestion, signal?: AbortSignal): Promise<boolean> {
  if (!question) return true;
  const usual = {
    title: t('common.leave_title'),
    message: t('common.leave_message'),
    cancelText: t('common.leave_stay'),
    confirmText: t('common.leave_anyway'),
  };
  return dialog.confirm({ ...(question === true ? usual : question), destructive: true, signal });
}

/** The lowest first. */
export const openDialogs = createStore<readonly OpenDialog[]>([]);
// Nobody is there any more to answer. What they were told stays to be read.
onUserChange(() =>
  openDialogs
    .get()
    .filter(({ isAlert }) => !isAlert)
    .forEach((asked) => closeDialog(asked)),
);
let lastId = 0;

export async function confirmDialog(asked: OpenDialog) {
  if (!isCurrent(asked)) return;
  if (!asked.action) return closeDialog(asked, true);
  change(asked, { busy: true, failure: undefined });
  try {
    await asked.action();
    remove(asked);
    asked.settle(true);
  } catch (error) {
    const failure = asked.explain?.(error) ?? errorText(t, error);
    if (openDialogs.get().some(({ id }) => id === asked.id)) return change(asked, { busy: false, failure });
    asked.settle(false);
    await dialog.alert(failure);
  }
}

/** What runs goes on, and settles the question when it ends. */
export function closeDialog(asked: OpenDialog, confirmed = false) {
  if (!isCurrent(asked)) return;
  remove(asked);
  if (!asked.busy) asked.settle(confirmed);
}

/** The second of two quick taps still speaks of the dialog as it was before the first. */
const isCurrent = (asked: OpenDialog) => openDialogs.get().includes(asked);

function open(asked: Pick<OpenDialog, 'isAlert'> & Partial<ConfirmOptions>): Promise<boolean> {
  const id = ++lastId;
  asked.signal?.addEventListener('abort', () => {
    const current = openDialogs.get().find((one) => one.id === id);
    if (current) closeDialog(current);
  });
  return new Promise((settle) =>
    openDialogs.set([...openDialogs.get(), { ...asked, id, busy: false, settle }]),
  );
}

const change = (asked: OpenDialog, changes: Partial<OpenDialog>) =>
  openDialogs.set(openDialogs.get().map((one) => (one.id === asked.id ? { ...one, ...changes } : one)));

const remove = (asked: OpenDialog) => openDialogs.set(openDialogs.get().filter(({ id }) => id !== asked.id));
