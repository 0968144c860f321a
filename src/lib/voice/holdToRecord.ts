import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { explainPermissionPurpose } from '@/lib/permission';
import { createStore } from '@/lib/store';
import { deleteFile } from '@/platform/files';
import { askForMicrophone, isMicrophoneAllowed, prepareRecorder, type Recording } from '@/platform/recorder';
import { openSettings } from '@/platform/settings';

import { keepSilent } from './sound';

export interface RecordingHandlers {
  /**
   * What was recorded while the button was held. Nothing, where it was let go before the microphone was ready.
   * The file is the caller's from here on, and the button stays busy until this is done.
   */
  onRecorded: (recording: Recording | null, milliseconds: number) => Promise<void>;
  /** The device could not record. */
  onFailure: (error: unknown) => void;
  /** Asks for the microphone, in place of the app's dialogs. The next press records. */
  onForbidden?: () => void;
}

/** A recording is handed over when the button is let go, and thrown away when it is dropped. */
type End = 'let go' | 'dropped';

/** From the finger's touch on the button to whatever ends it. */
interface Press {
  end?: End;
  ended: Promise<void>;
  finish: (end: End) => void;
}

const longest = 60_000;

/** Records while a button is held. The microphone is on only between a press and its end. */
export function createHoldToRecord() {
  const phase = createStore<'idle' | 'recording' | 'processing'>('idle');
  let handlers: RecordingHandlers | undefined;
  let current: Press | undefined;

  async function press() {
    if (current) return;
    const own = newPress();
    current = own;
    const endSilence = keepSilent();
    try {
      if (!(await isMicrophoneAllowed())) {
        await (handlers?.onForbidden ?? askWithDialogs)();
      } else {
        const { recording, milliseconds } = await recordDuring(own);
        endSilence();
        phase.set('processing');
        if (own.end === 'let go') await handlers?.onRecorded(recording, milliseconds);
        else if (recording) await deleteFile(recording.uri);
      }
    } catch (error) {
      console.error(`[Voice] ${phase.get() === 'idle' ? 'Start' : 'Process'} recording failed:`, error);
      if (own.end !== 'dropped') handlers?.onFailure(error);
    } finally {
      endSilence();
      current = undefined;
      phase.set('idle');
    }
  }

  async function recordDuring(own: Press) {
    let recording: Recording | null = null;
    let milliseconds = 0;
    if (own.end) return { recording, milliseconds };
    const recorder = await prepareRecorder();
    try {
      // The finger may be gone by now.
      if (!own.end) {
        recorder.start();
        const start = Date.now();
        phase.set('recording');
        const timer = setTimeout(() => own.finish('let go'), longest);
        await own.ended;
        clearTimeout(timer);
        milliseconds = Date.now() - start;
      }
    } finally {
      recording = await recorder.stop();
    }
    return { recording, milliseconds };
  }

  return {
    phase,
    press,
    letGo: () => current?.finish('let go'),
    drop: () => current?.finish('dropped'),
    /** The latest handlers are called, also for a recording that began before they were given. */
    handle: (latest: RecordingHandlers) => void (handlers = latest),
  };
}

function newPress(): Press {
  let settle = () => {};
  const ended = new Promise<void>((resolve) => (settle = resolve));
  const press: Press = {
    ended,
    finish(end) {
      press.end ??= end;
      settle();
    },
  };
  return press;
}

/** Who is asked takes the finger off the button to answer. */
async function askWithDialogs() {
  if ((await explainPermissionPurpose('microphone')) && !(await askForMicrophone())) await tellItIsOff();
}

async function tellItIsOff() {
  const title = t('chat.voice_permission_title');
  const message = t('chat.voice_permission_message');
  if (!openSettings) return dialog.alert(message, { title });
  const confirmText = t('chat.voice_go_settings');
  if (await dialog.confirm({ title, message, confirmText })) openSettings();
}
