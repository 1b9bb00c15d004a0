import { BaseFlowCtrl, BaseFlowHandler, BaseFlowRunner, Hd_Start, Hd_Trigger } from '../app';
import { timer } from '../engine';
import { GameServerSenderNew } from './GameServerSenderNew';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import type { ServerMsgListener } from './ServerMsgListener';

/** The listeners in their order, with their names in the log. */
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

const listeners: { [listener in Name]?: new (runner: BaseFlowRunner, hName: string) => ServerMsgListener } = {};

/** A feature brings its listener: `registerListener('Mail', Hd_ServerMsgListenerMail)`. */
export function registerListener(name: Name, listener: (typeof listeners)[Name]) {
  listeners[name] = listener;
}

export const NewServerMsgRunnerTrigNames = { heart: 'heart' } as const;

/** Runs through all listeners, so that each hears its messages. Its trigger "heart" starts the heartbeat. */
export class NewServerMsgRunner extends BaseFlowRunner {
  protected override initArg() {
    const start = new Hd_Start(this);
    const chain = (Object.keys(names) as Name[]).flatMap((name) => {
      const Listener = listeners[name];
      return Listener ? new Listener(this, `服务器消息处理-${names[name]}`) : [];
    });
    [start, ...chain].forEach((node, index) => {
      node.outComplete = chain[index];
    });
    const heart = new Hd_Trigger(this);
    heart.trggerName = NewServerMsgRunnerTrigNames.heart;
    heart.trggerDesc = '心跳';
    heart.outComplete = new Hd_NewLoginHeart(this);
    this.h0 = start;
    this.handlerList = [start, ...chain, heart, heart.outComplete];
  }
}

export class NewServerMsgRunnerCtrl extends BaseFlowCtrl {
  static override create = () => new NewServerMsgRunner();
}

const beat = 30_000;

/** Asks for the server's time again and again, which keeps the clock right and shows whether the line still lives. */
export class Hd_NewLoginHeart extends BaseFlowHandler {
  static override readonly HName = '发送心跳';
  private started = false;

  override run() {
    if (this.started) return;
    this.started = true;
    timer.every(beat, () => {
      const { gameWs } = GameServerSenderNew;
      if (!gameWs?.isConnected || !NewLoginRunnerData.instance.useRole) return;
      if (gameWs.silentBeats++ === 2) gameWs.lose('silence');
      else GameServerSenderNew.serverTime();
    });
  }
}
