import { App, HostTools, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { DataLocalGlobal, Datas, GameSeting, hasNewHead, hasNewLook, hasNewTitle, runAccountChange } from '../../data';
import { log, openAddress } from '../../engine';
import { root } from '../../kit';
import { ask, NewLoginRunnerData } from '../../net';
import { platform, platformEnv } from '../../platform';
import { Dialog, openPanel, PanelEvents, PanelNames } from '../../ui';
import type { UI_PanelSetting } from '../../ui/views/Setting';
import { fitWindowToList } from '../../widgets/fit';
import { PanelYinSiXieYi, PanelYongHuXieYi } from './agreements';
import { PanelConvertibility } from './PanelConvertibility';
import { PanelNotice } from './PanelNotice';
import { PanelWeixin } from './PanelWeixin';
import { removeAccount } from './removeAccount';

interface Entry {
  open: () => void;
  /** Always, unless this says otherwise. */
  isOffered?: () => boolean;
}

/** The entries by their names in the layout. */
const entries: Record<string, Entry> = {
  btnYinSiXieYi: { open: () => PanelYinSiXieYi.show() },
  btnYongHuXieYi: { open: () => PanelYongHuXieYi.show() },
  btnNotice: { open: () => PanelNotice.show() },
  btnOfficial: { open: () => PanelWeixin.show(), isOffered: () => platformEnv.isWX || platformEnv.isH5 },
  btnKeFu: {
    open: askForHelp,
    isOffered: () => platformEnv.isWX || (platformEnv.isH5 && !!Config.Data.ConstClient.setCustomerService),
  },
  btnWriteOff: { open: removeAccount, isOffered: () => platformEnv.isNativeAPP },
  btnConvertibility: {
    open: () => PanelConvertibility.show(),
    isOffered: () => !platformEnv.isNativeIOSAPP && Datas.role.base.level >= Config.Data.ConstClient.codeShowLevelLimit,
  },
};

/** The player's profile, the sound switches, and the ways to further settings. */
export class PanelSetting extends Dialog<UI_PanelSetting> {
  /** The way out of the game; the login begins anew. */
  static changeAccount(userClose: boolean) {
    runAccountChange(userClose);
  }

  protected override onInit() {
    const { body } = this.panel;
    for (const button of [body.btnChangeSkin, body.comHead]) this.addStageClick(button, () => this.changeLook());
    this.addStageClick(body.btnChangeName, () => openPanel('PanelChangeName'));
    this.addStageClick(body.btnProperty, () => ask(body.btnProperty, 'tempProp', Datas.role.base.id));
    this.addStageClick(body.btnCopyUid, () => HostTools.copyTxt(`${Datas.role.base.id}`));
    this.addStageClick(body.btnServer, () => {
      PanelSetting.changeAccount(true);
      this.close();
    });
    this.addStageChanged(body.checkMusic, () => {
      const on = body.checkMusic.selected;
      GameSeting.data.bgm = DataLocalGlobal.bgm = on;
      GameSeting.save();
      if (on) SoundPlayer.playBg();
      else SoundPlayer.inst.stop();
    });
    this.addStageChanged(body.checkSoundEffect, () => {
      const on = body.checkSoundEffect.selected;
      GameSeting.data.sound = DataLocalGlobal.sound = root.soundAble = on;
      GameSeting.save();
    });
    for (const row of body.btns.rows()) if (!(entries[row.name].isOffered?.() ?? true)) row.dispose();
    fitWindowToList(body, body.btns);
    this.addStageListItemClick(body.btns, ({ name }) => entries[name].open());
  }

  protected override onHide() {
    super.onHide();
    PanelYinSiXieYi.dispose();
    PanelYongHuXieYi.dispose();
  }

  override update() {
    const { body } = this.panel;
    const { name, level, realmId, id } = Datas.role.base;
    this.updateHeadRectData();
    body.tfName.setVars(name);
    body.tfLv.setVars(level || 1, Config.getRealmTable(realmId)?.name ?? '');
    body.tfArea.setVars(NewLoginRunnerData.instance.selectedArea?.name ?? '');
    body.tfGangName.setVars(Datas.allData.gangdata.gang?.name ?? '无');
    body.tfUid.setVars(id);
    body.checkMusic.selected = DataLocalGlobal.bgm;
    body.checkSoundEffect.selected = DataLocalGlobal.sound;
    body.tfVersion.setVars(App.getClientVersion());
    body.tfServer.text = serverDigits();
    this.updateRedPoint_head();
  }

  updateHeadRectData() {
    this.panel.body.comHead.component.setData(Datas.allData.skin, Datas.role.base.realmId);
  }

  updateRedPoint_head() {
    const { comHead } = this.panel.body;
    if (hasNewTitle() || hasNewLook() || hasNewHead()) comHead.c_hint_to_yes();
    else comHead.c_hint_to_no();
  }

  private changeLook() {
    openPanel('PanelSkin', () =>
      PanelEvents.onPanelClose(PanelNames.PanelSkin, () => this.onStage && this.update(), this, true),
    );
  }
}

function askForHelp() {
  if (!platformEnv.isWX) return openAddress(Config.Data.ConstClient.setCustomerService);
  platform.customer.openConversation({}).then(
    (answer) => log.info('打开客服会话成功', answer),
    (reason) => log.warn('打开客服会话失败', reason),
  );
}

/** For reports of players on test servers, which go by numbers. */
function serverDigits() {
  const address = (NewLoginRunnerData.instance.loginApiRoot ?? '').replace(/^https?:|[:/\\.]/g, '');
  return !platformEnv.isWX && /^\d+$/.test(address) ? address : '';
}
