/*
 * Runs the SDK against a fake shell and a small HTTP service on this machine, and checks what it
 * sends and what the game gets back. Each test has its own shell and service. The tests move the
 * clock with `time.advance`, but requests travel over a socket, so a test waits with `vi.waitFor`
 * until a report has arrived.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { hostEvents, httpGet } from '../../engine';
import { files } from '../../engine/files';
import { testFiles } from '../../engine/testing';
import { inShell, startService } from './testing';

let { time, sdk, shell, leave } = {} as ReturnType<typeof inShell>;
let service: Awaited<ReturnType<typeof startService>>;
beforeEach(async () => {
  ({ time, sdk, shell, leave } = inShell());
  // Beginnings of the path are asked first, then parts of it. The reports match none of them and
  // get the last answer, with status 200.
  service = await startService((path) => {
    if (path.startsWith('/userole')) return { status: 500, text: 'session s3cret is unknown' };
    if (path.startsWith('/missing')) return { status: 404, text: 'nothing here' };
    if (path.includes('answers')) return { text: 'thanks' };
    if (path.includes('config')) return { text: '{"meta":{"errCode":0}}' };
    return {
      text: path.includes('roleLevel=9')
        ? '{"meta":{"errCode":0},"data":{"questionnaires":[{"id":1}]}}'
        : '{"meta":{"errCode":0},"data":{}}',
    };
  });
});
afterEach(() => {
  service.stop();
  leave();
});

const get = (path: string) => new Promise((resolve) => httpGet(service.root + path, 3000, resolve));
/**
 * Reports go to this path only for area 0; `logAddress` gives the other areas another one.
 */
const reports = () => service.seen.filter(({ path }) => path === '/apm/api/v1/collect').map(({ body }) => body);
interface Entry {
  type: string;
  res?: string;
  ext: Record<string, unknown>;
}

test('errors and requests are reported in batches, soon after an error, and without any secret', async () => {
  expect(sdk.postAPMLog('too early')).toEqual({ errMsg: 'please init apm first' });
  await sdk.init();
  shell.say('sdk-get-userId', { userId: 'u7' });
  await get('/login?name=s3cret&passwd=s3cret');
  await get('/login?name=s3cret&passwd=s3cret');
  await get('/userole?session=s3cret');
  await get('/missing');
  const error = new Error('token=s3cret is wrong');
  error.stack = `${error}\n[0]run@https://game/main.js:3:14`;
  hostEvents.emit('error', error);
  time.advance(500);
  // The same error 500 ms later adds no entry, and the two rejections after it share one: four
  // emissions make two `unc-err` entries.
  hostEvents.emit('error', error);
  hostEvents.emit('error', new Error('another'), true);
  hostEvents.emit('error', { errCode: 1 }, true);
  expect(reports()).toEqual([]);
  time.advance(1500);
  await vi.waitFor(() => expect(reports()).toHaveLength(1));
  const [report] = reports();
  expect(report).toMatchObject({
    game: { gameId: 'forge', version: '1.0.0', env: 'Test' },
    client: { model: 'Phone' },
    user: { userId: 'u7' },
  });
  // Requests carry a status and errors a line. A request that went well has neither `err` nor
  // `msg`, hence undefined.
  const entries = (report.logs as Entry[]).map(({ type, ext }) => [type, ext.status ?? ext.line, ext.err ?? ext.msg]);
  expect(entries).toEqual([
    ['res-req', 200, undefined],
    ['res-err', 500, 'Internal Server Error'],
    ['res-err', 404, 'nothing here'],
    ['unc-err', 3, 'token=*** is wrong'],
    ['unc-err', expect.any(Number), 'unhandledRejectedPromise'],
  ]);
  expect((report.logs as Entry[])[3].ext.stack).toContain('run@https://game/main.js:3:14');
  expect(JSON.stringify(report)).not.toContain('s3cret');

  // The report itself is no news: nothing more goes out.
  time.advance(60_000);
  await get('/missing');
  expect(reports()).toHaveLength(1);
});

test('downloads from the network are reported, and many at once in one report', async () => {
  const load = (url: string) => {
    testFiles.set(url, 'text');
    files.text(url, () => {});
    time.advance(1);
  };
  const addresses = (report: Record<string, unknown>) => (report.logs as Entry[]).map(({ ext }) => ext.url);
  load('bundles/main/index.json');
  // By the lists below, a goes out alone, while b and c wait and leave together with d, which is
  // loaded 2000 ms later. The local path of the bundle is in neither list, and the addresses have
  // lost their query.
  for (const name of ['a', 'b', 'c']) load(`https://files.game/${name}?token=s3cret`);
  await vi.waitFor(() => expect(reports()).toHaveLength(1));
  time.advance(2000);
  load('https://files.game/d');
  await vi.waitFor(() => expect(reports()).toHaveLength(2));
  expect(reports().map(addresses)).toEqual([
    ['https://files.game/a'],
    ['https://files.game/b', 'https://files.game/c', 'https://files.game/d'],
  ]);
});

test('questionnaires come from their service, and a broken answer is a failure', async () => {
  await expect(sdk.getQuestionnaire()).rejects.toEqual({ errCode: -1, errMsg: '问卷列表为空' });
  expect(service.seen[0].path).toBe('/comb-active-server/api/v1/questionnaires?gameId=&roleLevel=0&uniqueId=');
  expect(await sdk.getQuestionnaire({ roleLevel: 9 })).toEqual([{ id: 1 }]);
  expect(await sdk.getQuestionnaireConfig()).toEqual({ errCode: 0 });
  // The service has taken the answers, but replies "thanks", which is no JSON, so the promise
  // rejects. The slashes in the id are encoded to keep it one segment of the path.
  await expect(sdk.submitQuestionnaire({ questionnaireId: '1/../2', roleId: 5, answers: [1] })).rejects.toBeTruthy();
  expect(service.seen.at(-1)).toMatchObject({
    path: '/comb-active-server/api/v1/questionnaires/1%2F..%2F2/answers',
    body: { roleId: 5, roleLevel: 0, answers: [1] },
  });
  // `afterEach` stops the service a second time, which does no harm: `close` on a closed server
  // tells only a callback, and none is given.
  service.stop();
  await expect(sdk.getQuestionnaireConfig()).rejects.toMatchObject({ errCode: -1 });
});
