import { calls, DateTimeTools, LongTools, StrExt, toast } from '../../app';
import { Config, Const } from '../../config';
import { Datas, ServerTime } from '../../data';
import { madePanel, PanelManager, PanelNames, refreshPanel, shownPanel } from '../../ui';
import { ask } from '../ask';
import { ErrorCode } from '../ErrorCode';
import { errorText } from '../ErrorMsg';
import { GameServerSenderNew } from '../GameServerSenderNew';
import { questions } from '../questions';
import { type Handlers, ServerMsgListener } from '../ServerMsgListener';
import { leave, putOut } from './session';

const tell = (code: number) => toast(errorText(code, questions.refusedBy(code)?.name));
const hideLoading = () => PanelManager.disposePanelByKey(PanelNames.PanelLoading);
const nothing = () => {};
const since = (time: Parameters<typeof LongTools.toNumber>[0]) => ServerTime.getServerTime() - LongTools.toNumber(time);

/** Errors that do more than show their text, or do not show it. Features handle their own errors in their listeners. */
const reactions: Record<number, ((code: number) => void) | undefined> = {
  [ErrorCode.ErrLogicRoleLsid]: () => putOut(['提示', '服务器维护中，请稍后再试！', '确认', '取消']),
  [ErrorCode.ErrServerNotSupport]: leave,
  [ErrorCode.ErrLoginReConnSession]: leave,
  [ErrorCode.ErrServerNotFound]: reconnect,

  [ErrorCode.ErrCDErr]: nothing,
  [ErrorCode.ErrSundryUnOpen]: nothing,
  [ErrorCode.ErrEquipStatusErr]: nothing,
  [ErrorCode.ErrNotFoundQiYaoData]: nothing,
  [ErrorCode.ErrEquipNotFound]: forgetEquip,
  [ErrorCode.ErrChessWarNoCanBuy]: hideLoading,

  /** No message during the tutorial or away from home: the player cannot open the box there, which shows that it is full. */
  [ErrorCode.ErrExerciseIsFull]: (code) =>
    PanelManager.getTopPanelKey() !== 'PanelMain' || calls.guide?.isStrict() || tell(code),

  [ErrorCode.ErrArena_Target_Not_Found]: () => ask('arenaTargets'),
  [ErrorCode.ErrHero_Target_Expired]: (code) => {
    ask('heroTargets', true);
    tell(code);
  },
  [ErrorCode.ErrPickStarNotSweep]: (code) => {
    shownPanel('PanelFightWinItemGet')?.setStopAuto_ZXL();
    ask('pickStarInfo', true);
    tell(code);
  },
  [ErrorCode.ErrCricketDrawNotOpen]: () => {
    PanelManager.disposePanelByKey(PanelNames.PanelCuZhiMain);
    tell(ErrorCode.ErrSundryUnOpen);
  },
  /** All opponents are beaten: starts the next round. */
  908: (code) => {
    ask('lionKingEnterFight', 0);
    PanelManager.disposePanelByKey(PanelNames.PanelShiWangBaoZhu);
    PanelManager.disposePanelByKey(PanelNames.PanelShiWangReadyWindows);
    tell(code);
  },

  [ErrorCode.ErrGangShopBargainCD]: () => {
    const left = Const.GangBargainCD - Math.floor(since(Datas.allData.gangdata.info?.lastBargainTime));
    const text = Config.Data.Lang.gangSecretCutCd;
    toast(StrExt.replacePlaceholder(text, DateTimeTools.getSecHHmmssList(left)));
  },
  [ErrorCode.ErrGangLeaveShort]: () => {
    const left = Config.Data.ConstServer.gangJoinInterval - since(Datas.allData.lastQuitGangTime);
    toast(StrExt.replacePlaceholder(Config.Data.Lang.gangJoinCd, [Math.max(Math.ceil(left / 60), 1)]));
  },
};

/** Errors after which no other message would close the loading screen. */
const endWaiting: number[] = [
  ErrorCode.ErrCanNotJoinEvent,
  ErrorCode.ErrKungFuChanceNotEnough,
  ErrorCode.ErrBuyCountLack,
];

/** Age of a connection, in ms, from which a new one may reach more than it does. */
const aged = 30_000;

/**
 * The proxy does not reach the server that the request needs; a new connection may. On a connection that is new itself
 * the request is refused like any other.
 */
function reconnect(code: number) {
  if (questions.isInGame && questions.stay < aged) return tell(code);
  questions.refuse(code);
  GameServerSenderNew.gameWs?.lose(errorText(code));
}

/** Removes a forged piece that the server no longer has from the state, and closes its dialog. */
function forgetEquip() {
  const piece = madePanel('PanelEquipCtrl')?.equipData;
  if (!piece) return;
  PanelManager.hidePanelByKey(PanelNames.PanelEquipCtrl);
  const { equips } = Datas.allData;
  const gone = equips.findIndex(({ id }) => LongTools.equals(id, piece.id));
  if (gone < 0) return;
  equips.splice(gone, 1);
  refreshPanel('PanelForgeEquip');
}

export class Hd_ServerMsgListenerError extends ServerMsgListener {
  protected readonly handlers = {
    Error(code) {
      if (endWaiting.includes(code)) hideLoading();
      (reactions[code] ?? tell)(code);
      // A login that was refused is tried again on a new connection.
      if (!questions.isInGame && questions.isWaiting) GameServerSenderNew.gameWs?.lose(errorText(code));
    },
  } satisfies Handlers;
}
