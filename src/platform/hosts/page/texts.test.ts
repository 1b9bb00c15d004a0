/*
 * Holds the hand-written codecs against those of the runtime that runs the tests. Each text goes
 * through both encoders, both decoders and both directions of Base64, and the results have to be
 * equal. Broken bytes are tried apart, once lenient and once strict.
 */
import { expect, test } from 'vitest';
import { atob, btoa, PlainTextDecoder, PlainTextEncoder } from './texts';

/**
 * Empty, two and three bytes for the Base64 padding, letters of two, three and four bytes, a
 * leading mark, half a surrogate pair, and more letters than the 4096 that the decoder joins in
 * one call.
 */
const texts = ['', 'ab', 'abc', 'é炉夜🔥', '\ufeff标记', '半\ud83d', 'x'.repeat(10_000)];

test('texts and bytes are what a browser makes of them', () => {
  for (const text of texts) {
    const bytes = new TextEncoder().encode(text);
    expect(new PlainTextEncoder().encode(text)).toEqual(bytes);
    for (const ignoreBOM of [true, false])
      expect(new PlainTextDecoder('utf-8', { ignoreBOM }).decode(bytes)).toBe(
        new TextDecoder('utf-8', { ignoreBOM }).decode(bytes),
      );
    // Spreading gives every byte as an argument of its own, so the long text is cut. Its 1000
    // bytes leave one over after groups of three, which tries the padding "==".
    const binary = String.fromCharCode(...bytes.slice(0, 1000));
    expect([btoa(binary), atob(btoa(binary))]).toEqual([globalThis.btoa(binary), binary]);
  }
  // 0xff begins no letter, and 0xc0 0x80 would be a zero written in two bytes, which UTF-8
  // forbids. The pattern leaves open how many U+FFFD come of them.
  const broken = Uint8Array.of(0x61, 0xff, 0xc0, 0x80);
  expect(new PlainTextDecoder().decode(broken)).toMatch(/^a\ufffd+$/);
  expect(() => new PlainTextDecoder('utf-8', { fatal: true }).decode(broken)).toThrow();
});
