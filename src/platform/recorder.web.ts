import type { Recorder, Recording } from './recorder';

export type { Recorder, Recording };

export async function isMicrophoneAllowed(): Promise<boolean> {
  // Some browsers don't tell; asking them does no harm.
  const permission = await navigator.permissions.query({ name: 'microphone' }).catch(() => null);
  return permission?.state === 'granted';
}

export async function askForMicrophone(): Promise<boolean> {
  const microphone = await openMicrophone().catch(() => null);
  if (microphone) close(microphone);
  return microphone !== null;
}

export async function prepareRecorder(): Promise<Recorder> {
  const microphone = await openMicrophone();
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
      close(microphone);
      if (!started) return null;
      await stopped;
      const type = recorder.mimeType.replace(/;.*/, '');
      const format = type === 'audio/mp4' ? 'm4a' : type.replace('audio/', '');
      const uri = URL.createObjectURL(new Blob(pieces, { type }));
      return { uri, name: `recording.${format}`, type, format };
    },
  };
}

const openMicrophone = () => navigator.mediaDevices.getUserMedia({ audio: true });
const close = (microphone: MediaStream) => microphone.getTracks().forEach((track) => track.stop());
