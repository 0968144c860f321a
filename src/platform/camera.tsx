import { Camera as DeviceCamera, CameraView } from 'expo-camera';
import { useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet } from 'react-native';

/** `refused`: the system asks no more, so only its settings can allow it. */
export type CameraPermission = 'granted' | 'askable' | 'refused';

export interface Picture {
  uri: string;
  width: number;
  height: number;
}

export interface Shutter {
  takePicture(): Promise<Picture>;
}

export type Facing = 'back' | 'front';

export interface CameraProps {
  ref: Ref<Shutter>;
  facing: Facing;
  /** From here on it takes pictures. One that was asked for before might never come. */
  onOpen: (facing: Facing) => void;
  /** It can't be opened. */
  onFailure: (facing: Facing) => void;
}

const read = ({ granted, canAskAgain }: { granted: boolean; canAskAgain: boolean }): CameraPermission =>
  granted ? 'granted' : canAskAgain ? 'askable' : 'refused';

export const getCameraPermission = async () => read(await DeviceCamera.getCameraPermissionsAsync());
export const askForCamera = async () => read(await DeviceCamera.requestCameraPermissionsAsync());

/** What the camera sees, filling its place. It is on only while this is shown. */
export function Camera({ ref, facing, onOpen, onFailure }: CameraProps) {
  const view = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    async takePicture() {
      const picture = await view.current?.takePictureAsync({ quality: 0.8 });
      if (!picture) throw new Error('The camera is not ready');
      return picture;
    },
  }));
  return (
    <CameraView
      ref={view}
      facing={facing}
      onCameraReady={() => onOpen(facing)}
      onMountError={() => onFailure(facing)}
      style={StyleSheet.absoluteFill}
    />
  );
}
