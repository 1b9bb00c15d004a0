/*
 * Talks to the questionnaire service over HTTP. The operations build a path and perhaps a body,
 * and `call` picks the server, sends the request and turns the reply into a promise. Game and user
 * are read from `apm` at each call, so `init` and the login must come before.
 */
import { type HttpFailure, httpGet, httpPost } from '../../engine';
import type { ApmClient } from './ApmClient';
import type { Bridge, Fields, Meta } from './Bridge';
import { services } from './services';

/** How long the service may think, in ms. */
const patience = 10_000;

interface Reply {
  meta?: Meta;
  data?: unknown;
}

/** Questions that players are asked: they come from a service of their own, not from the shell. */
export function questionnairesOf(bridge: Bridge, apm: ApmClient) {
  function call<Result>(name: string, path: string, body?: object) {
    const { env, apmPostArea = 0 } = apm.game;
    // A missing `env` counts as release. An area without an entry leaves `root` undefined, and the
    // call is rejected before anything is sent.
    const root = services.questionnaires[apmPostArea]?.[env && env !== 'Prod' ? 'test' : 'release'];
    return new Promise<Result>((resolve, reject) => {
      if (!root) return reject({ errCode: -1, errMsg: 'no questionnaires here' });
      const take = (failure?: HttpFailure, reply?: Reply) => {
        // Here the reason is a bare string; the other rejections carry an object with `errCode`
        // and `errMsg`.
        if (failure) return reject(failure.statusText);
        const { meta, data } = reply ?? {};
        bridge.debug(name, meta);
        // Without data the caller gets the `meta`, so a success never resolves to null.
        if (meta?.errCode === 0) resolve((data || meta) as Result);
        else reject(meta ?? { errCode: -1, errMsg: 'the answer has no meta' });
      };
      const address = `${root}/comb-active-server/api/v1/questionnaires${path}`;
      if (!body) httpGet(address, patience, take);
      else httpPost(address, JSON.stringify(body), { 'Content-Type': 'application/json' }, patience, take);
    });
  }

  return {
    getQuestionnaireConfig: () =>
      call<unknown>('getQuestionnaireConfig', `/config?${new URLSearchParams({ gameId: apm.game.gameId })}`),

    async getQuestionnaire({ roleLevel = 0 }: { roleLevel?: number } = {}) {
      const query = new URLSearchParams({ gameId: apm.game.gameId, roleLevel: `${roleLevel}`, uniqueId: apm.userId });
      const { questionnaires } = await call<{ questionnaires?: Fields[] }>('getQuestionnaire', `?${query}`);
      // An empty list is a rejection, so callers that get a list can rely on a first entry.
      if (!questionnaires?.length) throw { errCode: -1, errMsg: '问卷列表为空' };
      return questionnaires;
    },

    submitQuestionnaire({ questionnaireId, roleId, roleLevel = 0, startTime, endTime, answers }: Fields) {
      const who = { gameId: apm.game.gameId, uniqueId: apm.userId };
      const path = `/${encodeURIComponent(`${questionnaireId}`)}/answers`;
      return call<unknown>('submitQuestionnaire', path, { roleId, roleLevel, startTime, endTime, ...who, answers });
    },
  };
}
