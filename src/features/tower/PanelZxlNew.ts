/*
 * Draws the tower's main screen for the next level to climb: its keeper, his arts, the rewards and
 * today's stars. The buttons send requests or open other panels. `update` starts from `nextLevel`;
 * without one it shows the tower as complete with the player's own figure, otherwise `showEnemy`
 * fills in the keeper. Both ways end in `stand`, which loads the figure in the background.
 */
import { App, CnTools, calls, downwards } from '../../app';
import { type CharacterResRow, Config, type MonsterRow } from '../../config';
import { ConfigTools, Count, DataArmor, Datas, ServerTime } from '../../data';
import { ask } from '../../net';
import { ProtoData } from '../../proto';
import { BasePanel, ListRender, openPanel, SpineResLoad } from '../../ui';
import type { UI_PanelZxlNew } from '../../ui/views/FightZxl';
import { PanelInfo } from '../../widgets/dialogs';
import { nextLevel } from './level';
import { starsOf } from './stars';

/** The tower: who keeps the next level, what he guards, and how the stars help today. */
export class PanelZxlNew extends BasePanel<UI_PanelZxlNew> {
  static readonly landscape = () => ConfigTools.getBgConf_Zxl().scene;
  private enemy?: MonsterRow | null;

  protected override onInit() {
    super.onInit();
    const { btnBack, btnNeiJia, btnFight, btnQuickPass, btnRank, btnAward, btnInfo, comHead, listKungfu } = this.panel;
    btnFight.clickItv = 2000;
    this.addStageClick(btnBack, () => PanelZxlNew.dispose());
    this.addStageClick(btnNeiJia, () => calls.neijia?.enter());
    this.addStageClick(btnFight, () => ask(btnFight, 'pickStarAttack'));
    this.addStageClick(btnQuickPass, () => ask(btnQuickPass, 'pickStarSweep'));
    this.addStageClick(btnRank, () => ask(btnRank, 'pickStarRank'));
    this.addStageClick(btnAward, () => openPanel('PanelZxlAchieve'));
    this.addStageClick(btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorZhaixl));
    this.addStageClick(comHead, () => {
      // `PanelAttribute` is opened without arguments, so the keeper's properties are laid down in
      // shared data beforehand.
      ProtoData.instance.tempProp = { props: ConfigTools.getMonsterPropertyList(this.enemy) ?? [] };
      openPanel('PanelAttribute');
    });
    listKungfu.itemRenderer = (i, icon) => {
      const [slot, kungfu] = this.shownKungfu[i];
      icon.component.setData(kungfu);
      // Filtering can shift the icons, so the slot is kept for the tap, which looks into the
      // unfiltered list.
      icon.data = slot;
    };
    this.addStageListItemClick(listKungfu, (icon) =>
      calls.kungfu?.showSkills(icon, this.enemy?.kungfuList ?? [], icon.data),
    );
    // The remaining time is split at its colons, and each part fills its own variable of the text.
    this.tick('zxlEndTm', () => this.panel.tfUpdateTm.setVars(...ServerTime.getDayRemainTimeHHmmss().split(':')));
  }

  override update() {
    const { panel } = this;
    const level = nextLevel();
    panel.btnNeiJia.grey = !!DataArmor.lock;
    panel.comBg.component.loadRemot(PanelZxlNew.landscape());
    this.updateStars();
    panel.c_complete.page = level ? 'no' : 'yes';
    // On top the player stands alone.
    if (!level) return this.stand(ConfigTools.getCharacterRes());
    panel.tfLevelInfo.setVars(level.floorName);
    panel.tfLeve.setVars(level.sceneName);
    this.showEnemy(level.enemyId);
    ListRender.render_UI_ComItemIcon(panel.listFirstReward, level.firstRewards as [number, number][]);
    ListRender.render_UI_ComItemIcon(panel.listReward, level.normalRewards as [number, number][]);
    // The first reward is judged by the highest level ever reached, not by the current climb: with
    // a best of 25, level 11 counts as taken. It is also marked whenever the quick pass is
    // offered.
    const isTaken = Datas.allData.pickStarInfo.maxStageId >= level.id || Datas.zxlCanQuackPass;
    for (const icon of panel.listFirstReward.rows()) icon.c_award.page = isTaken ? 'yes' : 'no';
    panel.c_mainButton.page = Datas.zxlCanQuackPass ? 'quickPass' : 'fight';
  }

  private showEnemy(id: number) {
    const { comHead, comPow, tfName, listKungfu } = this.panel;
    this.enemy = Config.getMonster(id);
    comHead.component.setData(null, this.enemy?.realm ?? 0, id);
    comPow.tfPow.text = CnTools.formatNum(Count.countMonsterPow(id));
    tfName.text = this.enemy?.name ?? '';
    // Setting the number draws the icons from `this.enemy`, so this has to follow its assignment
    // above.
    listKungfu.numItems = this.shownKungfu.length;
    this.stand(ConfigTools.getCharacterResByBaseRoleDTO(null, 0, id));
  }

  private stand(looks: CharacterResRow) {
    const { comAni } = this.panel.comAniScaleFoe;
    const figure = comAni.component;
    // `update` runs often, and the same looks need no second loading. They are compared by
    // identity, so an equal copy would load again.
    if (figure.sign === looks) return;
    // The sign is set before loading starts, so that a later call can replace it and make this one
    // void.
    figure.sign = looks;
    comAni.visible = false;
    SpineResLoad.loadSpine(App.resRolePath, looks.f_res, (data) => {
      // If the keeper changes from A to B while A is loading, the sign is B when A arrives, and A
      // is dropped. Without this check the slower answer would win.
      if (comAni.isDisposed || figure.sign !== looks) return;
      figure.setResConf(looks);
      figure.setData(data);
      figure.play(looks.f_idle, true);
      // The figure was hidden above so that the former one is not seen beside the new keeper's
      // name.
      comAni.visible = true;
    });
  }

  private get shownKungfu() {
    return ConfigTools.filterMonsterShowKungfuId(this.enemy?.kungfuList ?? []);
  }

  /** They hang there whoever keeps the level. */
  private updateStars() {
    const { tfBuffName, comSkills } = this.panel;
    const { name, stars } = starsOf(ServerTime.getDayOfWeek());
    tfBuffName.text = downwards(name);
    // The number of lanterns is fixed by the view. Those beyond the day's stars are hidden, and
    // their old texts do not matter.
    for (const [i, lantern] of comSkills.children.entries()) {
      const star = stars[i];
      lantern.visible = !!star;
      if (!star) continue;
      // The cast takes all children to be built like `comSkills1`; another kind of child in
      // `comSkills` would break here.
      const { tfName, tfLv, c_quality } = lantern as typeof comSkills.comSkills1;
      tfName.tf.text = downwards(star.name);
      tfLv.text = star.value;
      c_quality.selectedIndex = star.quality;
    }
  }
}
