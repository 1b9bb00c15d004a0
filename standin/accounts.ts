/*
 * Answers the calls of the login server out of the world's memory. Registering makes an account
 * and gives it a session; the calls for areas, notice and roles find the account again by that
 * session, until a later login or registration replaces it. New roles go through one shared
 * helper, which enters them in the world and the account before features and events get to know
 * them.
 */
import { randomUUID } from 'node:crypto';
import { ErrorCode } from '../src/net/ErrorCode';
import { joinEvents } from './events';
import type { Feature } from './game';
import { Player } from './player';
import { type Account, areas, type LoginAnswer, type World } from './world';

const notice = {
  title: '开炉公告',
  content: '炉火已经生起，铁匠们各就各位。\n\n这里是本机的试玩服：一切只存在内存里，服务器一停就重新开始。',
};

/** A login code that begins like this has a role with plenty of everything. */
const rich = 'rich';

type Call = (query: URLSearchParams) => LoginAnswer;

/** The calls of the login server, by their paths. */
export function loginCalls(world: World, features: readonly Feature[]): Record<string, Call> {
  const withAccount =
    (answer: (account: Account, query: URLSearchParams) => LoginAnswer) => (query: URLSearchParams) => {
      // Without a `session` in the query `get` gives null, which equals no string, so the call
      // ends in `ErrSessionError`.
      const account = [...world.accounts.values()].find(({ session }) => session === query.get('session'));
      return account ? answer(account, query) : { error: ErrorCode.ErrSessionError };
    };

  // The number comes from the size before the insertion: 10001 in an empty world, then 10002.
  // `unshift` puts the newest role first in what `rolesOf` sends.
  const addPlayer = (account: Account, area: number, body: number) => {
    const player = new Player(world, account, 10001 + world.players.size, area, body, account.code.startsWith(rich));
    world.players.set(player.id, player);
    account.players.unshift(player);
    for (const { start } of features) start?.(player);
    joinEvents(player);
  };

  return {
    '/login': (query) => {
      const account = world.accounts.get(query.get('name') ?? '');
      if (!account) return { error: ErrorCode.ErrAuthUserNotFound };
      account.session = randomUUID();
      return { error: 0, session: account.session, openid: account.code, uid: account.uid, roles: rolesOf(account) };
    },

    '/register': (query) => {
      const code = query.get('name');
      if (!code) return { error: ErrorCode.ErrNameTooShort };
      let account = world.accounts.get(code);
      // A known name is no error here: it gets a new session and keeps its uid and roles.
      if (!account) {
        account = { uid: 1001 + world.accounts.size, code, session: '', players: [] };
        world.accounts.set(code, account);
        if (code.startsWith(rich)) addPlayer(account, areas[0].id, 1);
      }
      account.session = randomUUID();
      return { error: 0, session: account.session };
    },

    '/areas': withAccount(() => ({ error: 0, areas })),
    '/getNotice': withAccount(() => ({ error: 0, ...notice })),

    '/newrole': withAccount((account, query) => {
      const area = areas.find(({ id }) => id === Number(query.get('server')));
      if (!area) return { error: ErrorCode.ErrAreaNotFound };
      // One role for an account in an area.
      if (account.players.some(({ main }) => main.lsid === area.id)) return { error: ErrorCode.ErrAreaHasRole };
      // A skin that is missing, 0 or not a number becomes body 1.
      addPlayer(account, area.id, Number(query.get('skin')) || 1);
      return { error: 0, roles: rolesOf(account) };
    }),

    '/userole': withAccount((account, query) => {
      const player = account.players.find(({ id }) => id === Number(query.get('id')));
      return player
        ? { error: 0, server: { id: player.main.lsid }, roleId: player.id }
        : { error: ErrorCode.ErrRoleNotFound };
    }),
  };
}

const rolesOf = ({ players }: Account) =>
  players.map(({ id, main, role, lastLogin }) => ({
    id,
    server: main.lsid,
    lastlogin: lastLogin,
    level: role.base.level,
  }));
