import { closeDevice, devicePermission, openDevice } from './browserDevices';
import type { Recorder, Recording } from './recorder';

export type { Recorder, Recording };

export const isMicrophoneAllowed = async () => (await devicePermission('microphone')) === 'granted';

export async function askForMicrophone(): Promise<boolean> {
  const microphone = await openDevice('microphone').catch(() => null);
  if (microphone) closeDevice(microphone);
  return microphone !== null;
}

export async function prepareRecorder(): Promise<Recorder> {
  const microphone = await openDevice('microphone');
  const recorder = new MediaRecorder(microphone);
  const pieces: Blob[] = [];
  recorder.ondataavailable = ({ data }) => pieces.push(data);
  const stopped = new Promise((resolve) => (recorder.onstop = resolve));

  let started = false;

  return {
    start() {
      started = true;
      recorder.start();
    },
    async stop() {
      // It has ended by itself where the person took the permission back.
      if (recorder.state !== 'inactive') recorder.stop();
      closeDevice(microphone);
      if (!started) return null;
      await stopped;
      const type = recorder.mimeType.replace(/;.*/, '');
      const format = type === 'audio/mp4' ? 'm4a' : type.replace('audio/', '');
      const uri = URL.createObjectURL(new Blob(pieces, { type }));
      return { uri, name: `recording.${format}`, type, format };
    },
  };
}
