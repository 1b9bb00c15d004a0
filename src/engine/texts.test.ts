/*
 * Pins down three helpers by fixed inputs and expected results: a formula evaluator, a filter that
 * masks secrets, and an MD5 digest compared with Node's own.
 */
import { createHash } from 'node:crypto';
import Long from 'long';
import { expect, test } from 'vitest';
import { evaluate, md5, withoutSecrets } from '.';

// Power binds tighter than a leading sign, so -2^2 is -4, and subtraction groups from the left, so
// 8-4-2 is 2.
test('formulas are reckoned as arithmetic, never as code', () => {
  const values = { gfLv: 3, gfRk: 0 };
  const cases: Record<string, number> = {
    'gfLv*10+5': 35,
    '-(gfLv - 1) * 2 ^ 3 / 4': -4,
    '2^-1 + 10 % 4': 2.5,
    '.5 + 1.25*gfRk': 0.5,
    '8-4-2': 2,
    '-2^2': -4,
  };
  for (const [formula, value] of Object.entries(cases)) expect(evaluate(formula, values), formula).toBe(value);
  for (const wrong of ['', '1 +', '(1', '1 2', 'alert(1)', 'constructor', 'gfLv.x']) {
    expect(() => evaluate(wrong, values), wrong).toThrow(/needs/);
  }
});

test('secrets and phone numbers never reach a log', () => {
  const main = {
    id: 7,
    session: 'S1',
    openid: 'O1',
    deep: [{ token: 'T1', phone: '13812345678', gold: Long.fromInt(13812) }],
  };
  expect(withoutSecrets(main)).toEqual({ id: 7, deep: [{ phone: '***', gold: '13812' }] });
  // The escaped quote inside passwd must not end the mask early, and the 13 digits at the end must
  // not pass for a phone number.
  const text = 'GET /areas?session=S1&id=7 {"passwd":"P\\"1 2","name":"x"} \\"sign\\":\\"S2\\" 1700000000000';
  const clean = 'GET /areas?session=***&id=7 {"passwd":***,"name":"x"} \\"sign\\":*** 1700000000000';
  expect(withoutSecrets(text)).toBe(clean);
  const loop: Record<string, unknown> = { name: 'a' };
  loop.self = loop;
  expect(JSON.stringify(withoutSecrets(loop))).toContain('…');
});

test('digests are those that other programs write', () => {
  // 55 bytes are the most that share one 64-byte block with the padding byte and the 8-byte
  // length; 56 need a second block.
  for (const length of [0, 55, 56, 64, 1000]) {
    const bytes = Uint8Array.from({ length }, (_, i) => i * 7);
    expect(md5(bytes), `${length} bytes`).toBe(createHash('md5').update(bytes).digest('hex'));
  }
});
