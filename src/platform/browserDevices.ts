type Device = 'microphone' | 'camera';

/** Some browsers report no lasting permission, although the page has it until it closes. */
const allowedHere = new Set<Device>();

/** Whether a browser lets the page use a device. */
export async function devicePermission(device: Device): Promise<PermissionState> {
  if (allowedHere.has(device)) return 'granted';
  try {
    return (await navigator.permissions.query({ name: device })).state;
  } catch {
    // Some browsers don't tell; asking them does no harm.
    return 'prompt';
  }
}

/** Turns a device on, after the browser has asked for it where it must. */
export async function openDevice(device: Device, constraints: MediaTrackConstraints | true = true) {
  try {
    const wanted = device === 'microphone' ? { audio: constraints } : { video: constraints };
    const stream = await navigator.mediaDevices.getUserMedia(wanted);
    allowedHere.add(device);
    return stream;
  } catch (error) {
    allowedHere.delete(device);
    throw error;
  }
}

export const closeDevice = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop());
