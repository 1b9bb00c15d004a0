import { BaseFlowCtrl, BaseFlowHandler, BaseFlowRunner, Hd_Start, Hd_Trigger } from '../app';
import { timer } from '../engine';
import { GameServerSenderNew } from './GameServerSenderNew';
import type { ServerMsgListener } from './ServerMsgListener';

/** The groups of listeners in the order of the chain, with their names in the log. */
const names = {
  Default: '默认',
  Home: '主界面',
  Forge: '锻造',
  Gang: '工会',
  Fight: '战斗',
  Error: '错误',
  Kungfu: '功法',
  Cjg: '藏经阁',
  Armor: '内甲',
  Zxl: '摘星楼',
  Mail: '邮件',
  Meridians: '经脉',
  Bag: '背包',
  Taoist: '南岩观',
  Book: '江湖册',
  Ywt: '演武台',
  Yxl: '英雄擂',
  Activity: '活动',
  Payment: '支付相关',
  Shop: '商店购买',
  TongJiLing: '通缉令',
  Chat: '聊天',
  Chess: '玲珑棋局',
  CuZhi: '促织',
  Lunjianfeng: '论剑峰',
  TongRen: '铜人巷',
  QiYu: '奇遇',
  YueYaQuan: '月牙泉',
  LionKing: '狮王争霸',
  Guide: '引导',
  GM: '开发工具',
};
type Name = keyof typeof names;

type Listener = new (runner: BaseFlowRunner, hName: string) => ServerMsgListener;

const listeners: { [name in Name]?: Listener[] } = {};

let running: NewServerMsgRunner | undefined;

/**
 * Adds a feature's listener to the chain. If the feature is loaded late, the listener first gets the messages that
 * arrived before. Several listeners can share a name.
 */
export function registerListener(name: Name, listener: Listener) {
  listeners[name] ??= [];
  if (listeners[name].includes(listener)) return;
  listeners[name].push(listener);
  running?.join(name, listener);
}

export const NewServerMsgRunnerTrigNames = { heart: 'heart' } as const;

/** Starts all listeners as a chain. The trigger "heart" starts the heartbeat. */
export class NewServerMsgRunner extends BaseFlowRunner {
  /** End of the chain. */
  private last: Hd_Start | ServerMsgListener = new Hd_Start(this);

  protected override initArg() {
    const start = this.last;
    this.handlerList = [start];
    for (const name of Object.keys(names) as Name[]) for (const each of listeners[name] ?? []) this.add(name, each);
    const heart = new Hd_Trigger(this);
    heart.trggerName = NewServerMsgRunnerTrigNames.heart;
    heart.trggerDesc = '心跳';
    heart.outComplete = new Hd_NewLoginHeart(this);
    this.h0 = start;
    this.handlerList.push(heart, heart.outComplete);
    running = this;
  }

  private add(name: Name, Listener: Listener) {
    const listener = new Listener(this, `服务器消息处理-${names[name]}`);
    this.last.outComplete = listener;
    this.last = listener;
    this.handlerList.push(listener);
    return listener;
  }

  /** Starts a listener whose feature was loaded after the chain had started. */
  join(name: Name, listener: Listener) {
    this.add(name, listener).run();
  }
}

export class NewServerMsgRunnerCtrl extends BaseFlowCtrl {
  static override create = () => new NewServerMsgRunner();
}

const beat = 30_000;

/** Requests the server's time at intervals: synchronises the clock and detects dead connections. */
export class Hd_NewLoginHeart extends BaseFlowHandler {
  static override readonly HName = '发送心跳';
  private started = false;

  override run() {
    if (this.started) return;
    this.started = true;
    timer.every(beat, () => {
      if (GameServerSenderNew.isInGame) GameServerSenderNew.serverTime();
    });
  }
}
