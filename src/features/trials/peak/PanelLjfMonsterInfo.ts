/*
 * Shows the properties and arts of one opponent. setData keeps the row of the monster and the
 * properties to show, and update draws from both. The arts come from the row of the table, also
 * when a player holds the seat.
 */
import { calls, LongTools } from '../../../app';
import { Config, type MonsterRow } from '../../../config';
import { ConfigTools } from '../../../data';
import { decodePropType, type PropDTO, type ServerSwordInfo } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelLjfMonsterInfo } from '../../../ui/views/FightLjf';
import { PanelInfo } from '../../../widgets/dialogs';
import { fitWindowToList } from '../../../widgets/fit';
import { takeOver } from '../../../widgets/kungfu/takeOver';
import { showProperties } from '../../../widgets/properties';

/** What an opponent is made of, and his arts, which the player can take over as far as he knows them. */
export class PanelLjfMonsterInfo extends Dialog<UI_PanelLjfMonsterInfo> {
  /**
   * Stays empty until setData, and when the table has no such monster; arts then gives an empty
   * list.
   */
  private monsterConf?: MonsterRow | null;
  private props: PropDTO[] = [];

  protected override onInit() {
    const { btnInfo, btnCopyKungfuSet, kongfuList } = this.panel.body;
    this.addStageClick(btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorWul));
    // Reads the arts at the tap, since onInit cannot know yet who will be shown.
    this.addStageClick(btnCopyKungfuSet, () => takeOver(btnCopyKungfuSet, this.arts));
    kongfuList.itemRenderer = (i, icon) => {
      // i counts in the filtered list, not in arts; update takes numItems from the same list, so
      // there is a pair for every icon.
      const [slot, art] = this.shownArts[i];
      icon.component.setData(art);
      // The slot travels with the icon, because the tap below has to tell which art was meant.
      icon.data = slot;
    };
    this.addStageListItemClick(kongfuList, (icon) => calls.kungfu?.showSkills(icon, this.arts, icon.data));
  }

  /** Somebody on the peak: a player, when the server tells about him, who fights for the one of the table. */
  setData({ monsterId }: { monsterId: number }, player?: ServerSwordInfo) {
    this.monsterConf = Config.getMonster(monsterId);
    // A player about whom no properties were sent shows none; those of the monster do not step in.
    this.props = player ? (player.propList ?? []) : propertiesOf(this.monsterConf);
  }

  /** Somebody elsewhere. */
  setNormalMonster(monsterId: number) {
    this.setData({ monsterId });
    this.panel.body.c_up_to_no();
  }

  override update() {
    const { body } = this.panel;
    showProperties(body, this.props);
    body.kongfuList.numItems = this.shownArts.length;
    fitWindowToList(body, body.listSpecia);
  }

  private get arts() {
    return this.monsterConf?.kungfuList ?? [];
  }

  private get shownArts() {
    return ConfigTools.filterMonsterShowKungfuId(this.arts);
  }
}

function propertiesOf(monster?: MonsterRow | null): PropDTO[] {
  const special = monster?.specialAttr ?? [];
  // The plain properties come first, the special ones behind them. The table holds the latter as
  // pairs of type and number, which are brought into the form of the messages here. Without a
  // monster there are no special ones.
  return [
    ...(ConfigTools.getMonsterPropertyList(monster) ?? []),
    ...special.map(([type, value]) => ({ type: decodePropType[type], val: LongTools.numberToLong(value) })),
  ];
}
