import { hostEvents, httpEvents, httpPost, log, timer, withoutSecrets } from '../../engine';
import { ApmHost, netType } from './ApmHost';
import type { Fields, StartUp } from './Bridge';
import { logAddress, services } from './services';

type LogType = 'unc-err' | 'res-req' | 'res-err' | 'game-notice';

interface ApmLogEntry {
  logType: LogType;
  /** What it is about. */
  resURI?: string;
  extra: Fields;
  /** How long it took, in ms. */
  timestamp?: number;
  requestInfo: ReturnType<typeof requestInfo>;
}

/** A server must not wait longer for a report that nobody misses. */
const postTimeout = 5000;
/** How often it reports, and how soon after an error, in ms. */
const pause = 60_000;
const pauseAfterError = 2000;
/** The services' own traffic is no news. */
const own = /(\/v1\/statlog|\/v1\/log|\/v1\/log\/multi|apm\/api\/v1\/collect|\/wxlog\/api\/v1\/apmlog)$/;

/** How often a report's address was used, and by whom. */
export function requestInfo(address = '', counted?: 'requestTimes' | 'downloadTimes') {
  const info = {
    platformSource: { requestTimes: 0, downloadTimes: 0 },
    gameSource: { requestTimes: 0, downloadTimes: 0 },
  };
  const host = /\/\/([^./]*)/.exec(address)?.[1] ?? '';
  if (counted) info[services.platformHosts.includes(host) ? 'platformSource' : 'gameSource'][counted] = 1;
  return info;
}

export function post(address: string, body: Fields) {
  const headers = { 'Content-Type': 'application/json' };
  httpPost(address, JSON.stringify(withoutSecrets(body)), headers, postTimeout, () => {});
}

/**
 * Reports errors and requests to the maker's log service, in batches, from the start of the SDK on. It also keeps what
 * the shell tells of the game, the device and the user.
 */
export class ApmClient {
  readonly game: StartUp['config'] = { gameId: '', gameVersion: '', env: '', apmPostArea: 0 };
  readonly client: Fields = {};
  userId = '';
  private isStarted = false;
  private sysInfo: Fields = {};
  /** Equal entries have one key. */
  private batch = new Map<string, ApmLogEntry>();
  private regular = 0;
  private early = 0;
  /** Errors that have been reported: one that comes again and again is reported once. */
  private readonly known = new Set<string>();

  start({ config, sysInfo }: StartUp) {
    Object.assign(this.game, config, { apmPostArea: config.apmPostArea ?? 0 });
    Object.assign(this.client, sysInfo);
    this.sysInfo = { ...ApmHost(navigator.userAgent), ...sysInfo };
    if (this.isStarted) return;
    this.isStarted = true;
    hostEvents.on('error', (error, isRejection) => this.takeError(error, isRejection));
    httpEvents.on('ended', ({ ms, ...request }) => this.takeRequest(ms, request));
  }

  /** Something that the game wants to be known. */
  notify(message: string, details: Fields = {}) {
    if (!this.isStarted) return { errMsg: 'please init apm first' };
    return this.collect({ logType: 'game-notice', extra: { msg: message, ...details }, requestInfo: requestInfo() });
  }

  private takeError(error: unknown, isRejection = false) {
    const { message, stack = '' } = error instanceof Error ? error : { message: `${error}` };
    const place = /((?:\w+:\/\/|\/)[^\s()]*?):(\d+):(\d+)/.exec(stack);
    // Some shells number the lines: "[0]run@main.js:3:14".
    const lines = stack.split('\n').map((line) => line.replace(/^\[\d+\]/, ''));
    // A promise that fails without an error is an answer that nobody wanted.
    if (isRejection && (!place || lines.filter(Boolean).length < 2)) return;
    const msg = isRejection ? 'unhandledRejectedPromise' : message;
    const key = isRejection ? stack : message;
    if (this.known.has(key)) return;
    this.known.add(key);
    const [, url = '', line, column] = place ?? [];
    const extra = { url, line: Number(line ?? 0), column: Number(column ?? 0), msg, stack: lines };
    this.collect({ logType: 'unc-err', resURI: url, extra, requestInfo: requestInfo() });
    this.early ||= timer.once(pauseAfterError, () => this.report());
  }

  private takeRequest(ms: number, request: { method: string; address: string; status: number; reason?: string }) {
    const { address: url, status, reason: err, ...more } = request;
    const extra = status === 200 ? { url, status, ...more } : { url, status: status || undefined, err, ...more };
    const logType = status === 200 ? 'res-req' : 'res-err';
    this.collect({ logType, resURI: url, extra, timestamp: ms, requestInfo: requestInfo(url, 'requestTimes') });
  }

  /** Of equal entries the batch keeps the one that took longest. */
  private collect(entry: ApmLogEntry) {
    if (own.test(entry.resURI ?? '')) return entry;
    const key = JSON.stringify([entry.resURI, entry.logType, entry.extra]);
    const known = this.batch.get(key);
    if (!known || !entry.timestamp || entry.timestamp > (known.timestamp ?? 0)) this.batch.set(key, entry);
    this.regular ||= timer.once(pause, () => this.report());
    return entry;
  }

  private report() {
    const { batch, game } = this;
    timer.cancel(this.regular);
    timer.cancel(this.early);
    this.batch = new Map();
    this.early = 0;
    this.regular = timer.once(pause, () => this.report());
    const address = logAddress(game.apmPostArea!, game.env !== 'Prod');
    if (!batch.size || !address) return;
    log.info('[APM]', batch.size);
    post(address, {
      game: { gameId: game.gameId, version: game.gameVersion, env: game.env },
      client: { ...this.sysInfo, netType: netType() },
      user: this.userId ? { userId: this.userId } : undefined,
      logs: Array.from(batch.values(), ({ resURI, logType, timestamp, extra, requestInfo }) => ({
        res: resURI,
        type: logType,
        ts: timestamp,
        ext: extra,
        requestInfo,
        socketInfo: { connectTimes: 0, disconnectTimes: 0 },
      })),
    });
  }
}
