const digits = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';
const values = new Map([...digits].map((digit, value) => [digit.charCodeAt(0), value]));

/** Whatever is no digit of base64 is passed over. */
export function base64ToUint8(base64: string): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(Math.floor((base64.length * 3) / 4));
  let length = 0;
  let held = 0;
  let bits = 0;
  for (let index = 0; index < base64.length; index += 1) {
    const value = values.get(base64.charCodeAt(index));
    if (value === undefined) continue;
    held = ((held << 6) | value) & 0xfff;
    bits += 6;
    if (bits < 8) continue;
    bits -= 8;
    bytes[length++] = held >> bits;
  }
  return bytes.slice(0, length);
}

export function uint8ToBase64(bytes: Uint8Array): string {
  let base64 = '';
  for (let index = 0; index < bytes.length; index += 3) {
    const [first = 0, second, third] = bytes.subarray(index, index + 3);
    const group = (first << 16) | ((second ?? 0) << 8) | (third ?? 0);
    base64 += digits.charAt(group >> 18) + digits.charAt((group >> 12) & 63);
    base64 += second === undefined ? '=' : digits.charAt((group >> 6) & 63);
    base64 += third === undefined ? '=' : digits.charAt(group & 63);
  }
  return base64;
}
