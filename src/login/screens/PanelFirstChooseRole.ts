import { App } from '../../app';
import { type CharacterImageRow, Config } from '../../config';
import { host } from '../../engine';
import { atWork } from '../../kit';
import { NewLoginRunnerCtrl, NewLoginRunnerData, NewLoginRunnerTrigNames } from '../../net';
import { BasePanel, SpineResLoad } from '../../ui';
import type { UI_PanelFirstChooseRole } from '../../ui/views/FirstChooseRole';

/** Takes the light off the one who is not chosen. */
const inTheDark = 0x604840;

/** The looks of the first choice, one for each body. */
const looks = () => {
  const byType = new Map<number, CharacterImageRow>();
  for (const row of Config.getCharacterImage_group(1)) if (!byType.has(row.type)) byType.set(row.type, row);
  return [...byType.values()];
};

/** The login screen waits below. */
const cameFromLogin = () => !!NewLoginRunnerData.instance.notice;

/** A new player chooses who to be. */
export class PanelFirstChooseRole extends BasePanel<UI_PanelFirstChooseRole> {
  private looks: CharacterImageRow[] = [];
  /** Runs while the new role is on its way into the game. */
  private rest?: () => void;

  private get slots() {
    return [this.panel.comSpineFrame1, this.panel.comSpineFrame2];
  }

  protected override onInit() {
    super.onInit();
    const { btnStartGame, btnBack, c_chooseIdx } = this.panel;
    this.addStageClick(btnBack, () => this.goBack());
    this.addStageChanged(c_chooseIdx, () => this.light());
    this.addStageClick(btnStartGame, () => {
      NewLoginRunnerData.instance.newRoleChooseType = `${this.looks[c_chooseIdx.selectedIndex].type}`;
      this.rest = atWork(btnStartGame);
      NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames.CreatRole);
    });
  }

  protected override onShown() {
    super.onShown();
    this.looks = looks().slice(0, this.slots.length);
    this.looks.forEach(({ roleName, resId }, i) => {
      const slot = this.slots[i];
      const row = Config.getCharacterRes(resId) ?? Config.getCharacterRes('default')!;
      slot.title = roleName;
      slot.touchable = false;
      SpineResLoad.loadSpine(App.resRolePath, row.h_res, (data) => {
        if (slot.isDisposed || !this.onStage) return;
        const figure = slot.comSpineFrame.component;
        slot.touchable = true;
        slot.imgWait.visible = false;
        figure.setResConf(row);
        figure.setData(data);
        figure.setScale(row.choose_s[0], row.choose_s[1]);
        this.light();
      });
    });
    this.light();
    const { roles } = NewLoginRunnerData.instance;
    this.panel.btnBack.visible = cameFromLogin() || roles.length > 0 || host.kind === 'browser';
  }

  protected override onHide() {
    super.onHide();
    this.rest?.();
    this.rest = undefined;
  }

  /** To the login screen, to another server; a new player who was led here at once may have meant another account. */
  private goBack() {
    if (this.rest) return;
    const data = NewLoginRunnerData.instance;
    if (!cameFromLogin()) {
      if (!data.roles.length) return NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames.triggerClearCache);
      NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames.ShowServers);
    }
    data.isLogining = false;
    this.hide();
  }

  /** The chosen one steps forward; whoever has not come yet joins in later. */
  private light() {
    const chosen = this.panel.c_chooseIdx.selectedIndex;
    this.panel.tfDesc.text = this.looks[chosen].desc;
    this.slots.forEach(({ comSpineFrame }, i) => {
      const { component: figure, display } = comSpineFrame;
      const { resConf } = figure;
      display.tint = i === chosen ? 0xffffff : inTheDark;
      if (resConf) figure.play(i === chosen ? resConf.choose_idle : resConf.choose_stop, true);
    });
  }
}
