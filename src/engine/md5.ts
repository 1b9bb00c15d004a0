/** The MD5 digest in hexadecimal: update manifests name their files' digests in it. */
export function md5(bytes: Uint8Array) {
  // Rounds up to whole blocks of 64 bytes with room for the end mark and 8 bytes of length: 55
  // bytes fit in one block, 56 need two.
  const blocks = new DataView(new ArrayBuffer(((bytes.length + 72) >> 6) << 6));
  new Uint8Array(blocks.buffer).set(bytes);
  blocks.setUint8(bytes.length, 0x80);
  // The length counts in bits, low word first; the shift drops what exceeds 32 bits, and the next
  // line stores that part.
  blocks.setUint32(blocks.byteLength - 8, bytes.length << 3, true);
  blocks.setUint32(blocks.byteLength - 4, bytes.length / 2 ** 29, true);
  const constants = Array.from({ length: 64 }, (_, step) => Math.floor(2 ** 32 * Math.abs(Math.sin(step + 1))));
  const state = new Uint32Array([0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476]);
  for (let block = 0; block < blocks.byteLength; block += 64) {
    let [a, b, c, d] = state;
    for (let step = 0; step < 64; step++) {
      const round = step >> 4;
      const mixed = [(b & c) | (~b & d), (d & b) | (~d & c), b ^ c ^ d, c ^ (b | ~d)][round];
      const word = [step, 5 * step + 1, 3 * step + 5, 7 * step][round] % 16;
      // The sum stays far below 2 ** 53, so it is exact until `| 0` cuts it to 32 bits.
      const sum = (a + mixed + constants[step] + blocks.getUint32(block + word * 4, true)) | 0;
      const turn = turns[round][step % 4];
      [a, b, c, d] = [d, (b + ((sum << turn) | (sum >>> (32 - turn)))) | 0, b, c];
    }
    [a, b, c, d].forEach((value, i) => {
      state[i] += value;
    });
  }
  return [...new Uint8Array(state.buffer)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}

const turns = [
  [7, 12, 17, 22],
  [5, 9, 14, 20],
  [4, 11, 16, 23],
  [6, 10, 15, 21],
];
