/** @contract */
export class Base64 {
  static uint8ArrayToBase64(bytes: Uint8Array) {
    let text = '';
    for (const byte of bytes) text += String.fromCharCode(byte);
    return btoa(text);
  }
}
