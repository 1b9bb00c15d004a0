import { App, toast } from '../../app';
import { Config } from '../../config';
import { DataLocalGlobal } from '../../data';
import { bundles, host, log, nativeShell, random, stopTweens, storage, timer, tween } from '../../engine';
import { root } from '../../kit';
import {
  type Area,
  ErrorCode,
  type LoginReply,
  NewLoginRunnerCtrl,
  NewLoginRunnerData,
  NewLoginRunnerTrigNames,
  type Notice,
} from '../../net';
import { HttpRequest } from '../../net/HttpRequest';
import { BasePanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_BtnServerItem, UI_ComServerState, UI_PanelLogin } from '../../ui/views/Login';
import { type Agreement, showAgreement } from '../../widgets/agreements';
import { fitWindow } from '../../widgets/fit';
import { rise } from './rise';
import { ownServers, roleIn, serverGroups, serversIn, usualServer } from './servers';

const maintenance = 2;
/** While it is being built. */
const unknownVersion = '-';

/** The login screen: progress, servers, notices, and the entry into the game. */
export class PanelLogin extends BasePanel<UI_PanelLogin> {
  /** Home is drawn behind it already, so that it stands whole when the login fades. */
  protected override readonly hasGround = false;
  /** The tabs of the server list: the player's own servers, then the groups. */
  listServerGroupName: string[] = [];
  nowChooseGroup = '';
  private servers: Area[] = [];
  private isBusy = true;
  /** What the login server is being asked, by subject. */
  private readonly questions = new Map<string, () => void>();

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    const { btnEnterGame, comCurrentServer, comChooseServer, comNotice, comAgreement } = panel;
    btnEnterGame.clickItv = 5000;
    this.addStageClick(btnEnterGame, () => this.enter());
    this.addStageClick(panel.btnChangeAccount, () => fire('triggerClearCache'));

    const { listGroup, listServer, btnClose } = comChooseServer.body;
    this.addStageClick(comCurrentServer, () => this.openServers());
    this.addStageChanged(panel.c_serverChoosePanel, () => panel.c_serverChoosePanel_is_show && this.chooseGroup(0));
    for (const button of [comChooseServer.btnBgClose, btnClose])
      this.addStageClick(button, () => panel.c_serverChoosePanel_to_hide());
    listGroup.itemRenderer = (index, tab) => {
      tab.title = this.listServerGroupName[index];
    };
    listServer.itemRenderer = (index, row) => drawServer(row, this.servers[index]);
    this.addStageListItemClick(listGroup, () => this.chooseGroup(listGroup.selectedIndex));
    this.addStageListItemClick(listServer, (row) => {
      this.choose(row.data);
      panel.c_serverChoosePanel_to_hide();
    });

    this.addStageClick(panel.btnNotice, () => this.openNotice());
    for (const button of [comNotice.btnBgClose, comNotice.body.btnClose])
      this.addStageClick(button, () => this.closeNotice());
    this.addStageClick(panel.btnYinSiXieYi, () => this.openAgreement('隐私政策', 'ysxy_wx'));
    this.addStageClick(panel.btnYongHuXieYi, () => this.openAgreement('用户协议', 'yhxy_wx'));
    for (const button of [comAgreement.btnBgClose, comAgreement.body.btnClose])
      this.addStageClick(button, () => panel.c_agreement_to_hide());
  }

  protected override onShown() {
    super.onShown();
    const { panel } = this;
    panel.alpha = 1;
    panel.c_turnAni_to_hide();
    if (host.kind === 'wechat') panel.c_platform_to_wx();
    else if (host.kind === 'ios') panel.c_platform_to_ios();
    const version = App.getClientVersion() + (storage.get('fguiVersion') ?? '');
    panel.tfVersion.text = version === unknownVersion ? '' : version;
    root.soundAble = DataLocalGlobal.sound;
    for (const ember of panel.imgBg.embers.children) rise(ember, 6);
    this.loadLoginSpine();
    this.tweenResLoading();
    // A quick login may have been through before anybody saw the screen.
    this.isBusy = true;
    this.tick('login', () => this.followLogin(), 200);
    if (NewLoginRunnerData.instance.notice && Config.Data) this.showNotice();
  }

  protected override onHide() {
    super.onHide();
    for (const end of this.questions.values()) end();
    stopTweens(this.panel.barResLoading);
    for (const ember of this.panel.imgBg.embers.children) stopTweens(ember);
  }

  /** The name of the game; it is written out where its figure cannot be had. */
  loadLoginSpine() {
    if (host.kind === 'wechat') {
      // The version file says where the resources are, and loads the name again.
      if (!NewLoginRunnerData.instance.wechatVerSerConf) return;
    } else {
      // The login has not come to the local resources yet.
      bundles.load('localRemoteRes', (_, bundle) => bundle && bundles.register('localRemoteRes', bundle));
    }
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_logoAni01, (data) => {
      const { aniLogo } = this.panel;
      if (!this.onStage) return;
      aniLogo.tfName.visible = !data.slots.length;
      aniLogo.component.setData(data);
      aniLogo.component.play('start', false, 1, () => aniLogo.component.play('idle', true));
    });
  }

  private enter() {
    fire('LoginServer');
    // The flow has said why not.
    if (!NewLoginRunnerData.instance.isLogining) this.panel.btnEnterGame.resetClickItv();
  }

  // How far the login is

  /** While the login is at work its bar stands where the button would do nothing. */
  private followLogin() {
    const { panel } = this;
    const { session, notice, isLogining } = NewLoginRunnerData.instance;
    const wasAtWork = this.isBusy;
    this.isBusy = !session || !notice || isLogining;
    if (this.isBusy) {
      panel.tfLoading.text = whatIsUnderWay();
      panel.c_resLoading_to_yes();
      if (!wasAtWork) this.tweenResLoading();
    } else if (wasAtWork) {
      panel.btnEnterGame.resetClickItv();
      stopTweens(panel.barResLoading);
      tween(panel.barResLoading)
        .to(0.3, { value: 1 })
        .wait(0.15)
        .call(() => panel.c_resLoading_to_no())
        .start();
    }
  }

  /** Nobody knows how long the login takes: the bar goes on by fits and starts, again and again. */
  tweenResLoading() {
    const { barResLoading: bar } = this.panel;
    stopTweens(bar);
    Object.assign(bar, { min: 0, max: 1, value: 0 });
    const way = tween(bar);
    const steps = 2 + Math.floor(5 * random());
    for (let i = 0; i < steps; i++)
      way.to(0.15 + 0.5 * random(), { value: (i + random()) / steps }).wait(0.15 + 0.3 * random());
    way
      .to(0.3 + random(), { value: 1 })
      .call(() => this.tweenResLoading())
      .start();
  }

  // Servers

  /** The list of servers has come. */
  newLoginUpdate() {
    const data = NewLoginRunnerData.instance;
    this.listServerGroupName = [Config.Data.Lang.txtMyServers, ...serverGroups()];
    this.panel.comChooseServer.body.listGroup.numItems = this.listServerGroupName.length;
    if (!data.areas.length) log.warn('没有可用服务器');
    // Its state may have changed since it was chosen.
    const { areas, selectedArea: chosen } = data;
    this.choose(areas.find(({ id }) => id === chosen?.id) ?? chosen ?? usualServer());
  }

  updateServerList() {
    const { listServer, tfEmpty } = this.panel.comChooseServer.body;
    const isOwn = this.nowChooseGroup === Config.Data.Lang.txtMyServers;
    this.servers = isOwn ? ownServers() : serversIn(this.nowChooseGroup);
    listServer.numItems = this.servers.length;
    tfEmpty.visible = !this.servers.length;
  }

  /** What is known can be chosen from at once; the servers' states follow. */
  private openServers() {
    this.panel.c_serverChoosePanel_to_show();
    this.askServers();
  }

  private askServers() {
    const data = NewLoginRunnerData.instance;
    this.call<{ error: number; areas?: Area[] }>('areas', data.getServersApi, 0, ({ error, areas }) => {
      if (error !== ErrorCode.Success) return;
      data.areas = areas ?? [];
      this.newLoginUpdate();
      this.updateServerList();
    });
  }

  private chooseGroup(index: number) {
    this.panel.comChooseServer.body.listGroup.selectedIndex = index;
    this.nowChooseGroup = this.listServerGroupName[index];
    this.updateServerList();
    this.panel.comChooseServer.body.listServer.scrollToTop();
  }

  /** While the servers are closed there may be none. */
  private choose(server?: Area) {
    const { comCurrentServerState, tfCurrentServer } = this.panel.comCurrentServer;
    NewLoginRunnerData.instance.selectedArea = server;
    tfCurrentServer.text = server?.name ?? '暂无区服';
    comCurrentServerState.visible = !!server;
    if (server) showState(comCurrentServerState, server);
  }

  // Notice and agreements

  /** The notice has come: it opens by itself, if it says anything. */
  showNotice() {
    this.drawNotice();
    this.followLogin();
    if (NewLoginRunnerData.instance.notice?.content) timer.once(450, () => this.panel.c_notice_to_show());
  }

  private drawNotice() {
    const { notice } = NewLoginRunnerData.instance;
    const { body } = this.panel.comNotice;
    const { tfTitle, comContent } = body;
    tfTitle.text = notice?.title || '今日公告';
    comContent.tfContent.text = notice?.content || '今日无事，炉火正好。';
    fitWindow(body, comContent, Math.max(comContent.tfContent.height, 200));
  }

  private openNotice() {
    if (!NewLoginRunnerData.instance.notice) return;
    this.drawNotice();
    this.panel.comNotice.body.comContent.scroll?.toTop();
    this.panel.c_notice_to_show();
    if (host.kind === 'android') nativeShell()?.send('TestLogin');
    this.updateNotice();
  }

  updateNotice() {
    const data = NewLoginRunnerData.instance;
    this.call<Notice & { error?: number }>('notice', data.getNoticeApi, 300, (reply) => {
      if (reply.error) return;
      data.notice = reply;
      this.drawNotice();
    });
  }

  /** Closed servers: the notice stays, and each tap asks whether they are open again. */
  private closeNotice() {
    const { serverState, resLoaded } = NewLoginRunnerData.instance;
    if (serverState !== maintenance) return this.panel.c_notice_to_hide();
    if (resLoaded) toast('服务器维护中');
    this.updateLoginState();
  }

  updateLoginState() {
    const data = NewLoginRunnerData.instance;
    this.call<LoginReply>('login', data.loginApi, 1000, (reply) => {
      if (reply.error !== ErrorCode.Success) return;
      data.storeLogin(reply);
      if (data.serverState === maintenance) return;
      // They have opened again.
      this.panel.c_notice_to_hide();
      this.askServers();
    });
  }

  /** Closes what lies open on the screen, which itself stays. */
  override onBackKey() {
    const { c_agreement, c_notice, c_serverChoosePanel } = this.panel;
    if (c_agreement.page === 'show') c_agreement.page = 'hide';
    else if (c_notice.page === 'show') this.closeNotice();
    else c_serverChoosePanel.page = 'hide';
  }

  private openAgreement(title: string, name: Agreement) {
    const { body } = this.panel.comAgreement;
    body.title.text = title;
    this.panel.c_agreement_to_show();
    showAgreement(name, body.comContent);
  }

  /** A newer question about the same thing takes the place of the older one; none outlasts screen or account. */
  private call<Reply>(subject: string, address: string, pause: number, onReply: (reply: Reply) => void) {
    const data = NewLoginRunnerData.instance;
    const { loginCode } = data;
    this.questions.get(subject)?.();
    const wait = timer.once(pause, () => {
      const take = (reply: Reply) => loginCode === data.loginCode && onReply(reply);
      const request = HttpRequest.get(address, take, () => log.warn('登录服务器没有回应:', subject));
      this.questions.set(subject, request.abort);
    });
    this.questions.set(subject, () => timer.cancel(wait));
  }
}

const fire = (name: keyof typeof NewLoginRunnerTrigNames) => NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames[name]);

function whatIsUnderWay() {
  const { loginCode, session, areas, isLogining, selectedArea, loginServer } = NewLoginRunnerData.instance;
  if (isLogining) return loginServer ? '正在推开江湖的门' : `正在前往「${selectedArea?.name}」`;
  if (!loginCode) return '炉火初燃';
  if (!session) return '正在核对名号';
  if (!areas.length) return '正在打听各处区服';
  return '正在备齐行装';
}

function drawServer(row: UI_BtnServerItem, area: Area) {
  const role = roleIn(area);
  row.data = area;
  row.title = area.name;
  row.tfLevel.visible = !!role;
  row.tfLevel.setVars(role?.level ?? 0);
  showState(row.comState, area);
}

function showState({ c_state }: UI_ComServerState, { state }: Area) {
  c_state.page = c_state.hasPage(`${state}`) ? `${state}` : '1';
}
