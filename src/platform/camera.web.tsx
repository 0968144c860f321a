import { useEffect, useImperativeHandle, useRef } from 'react';

import { closeDevice, devicePermission, openDevice } from './browserDevices';
import type { CameraPermission, CameraProps, Facing, Picture, Shutter } from './camera';

export type { CameraPermission, Facing, Picture, Shutter };

export async function getCameraPermission(): Promise<CameraPermission> {
  const permission = await devicePermission('camera');
  return permission === 'prompt' ? 'askable' : permission === 'denied' ? 'refused' : permission;
}

export async function askForCamera(): Promise<CameraPermission> {
  const stream = await openDevice('camera').catch(() => null);
  if (!stream) return getCameraPermission();
  closeDevice(stream);
  return 'granted';
}

export function Camera({ ref, facing, onOpen, onFailure }: CameraProps) {
  const video = useRef<HTMLVideoElement>(null);

  useEffect(() => {
    const opening = openDevice('camera', {
      facingMode: facing === 'back' ? 'environment' : 'user',
      width: { ideal: 4096 },
      height: { ideal: 4096 },
    });
    let isOver = false;
    async function show() {
      const stream = await opening;
      if (!video.current || isOver) return;
      video.current.srcObject = stream;
      await video.current.play();
      if (!isOver) onOpen(facing);
    }
    show().catch(() => {
      if (!isOver) onFailure(facing);
    });
    return () => {
      isOver = true;
      void opening.then(closeDevice, () => undefined);
    };
  }, [facing, onOpen, onFailure]);

  useImperativeHandle(ref, () => ({
    async takePicture() {
      const canvas = document.createElement('canvas');
      canvas.width = video.current?.videoWidth ?? 0;
      canvas.height = video.current?.videoHeight ?? 0;
      if (video.current) canvas.getContext('2d')?.drawImage(video.current, 0, 0);
      const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.8));
      if (!picture) throw new Error('The camera is not ready');
      return { uri: URL.createObjectURL(picture), width: canvas.width, height: canvas.height };
    },
  }));

  return (
    <video
      ref={video}
      playsInline
      muted
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
}
