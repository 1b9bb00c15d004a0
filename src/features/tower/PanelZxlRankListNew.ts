/*
 * Shows two rankings in tabs: the players who climbed highest, and the keepers by weekday.
 * Changing the tab or the day sends a request and draws nothing itself; the server's answer then
 * leads to `showPlayer` or `showMonster`. The keepers are read from shared data, which also holds
 * the day they belong to.
 */
import { CnTools, LongTools } from '../../app';
import { Config } from '../../config';
import { ConfigTools, DatasExtKungfu, ServerTime } from '../../data';
import { ask } from '../../net';
import { ProtoData } from '../../proto';
import { Dialog, openPanel } from '../../ui';
import type { UI_ComFoe, UI_PanelZxlRankListNew } from '../../ui/views/FightZxl';
import { medals } from '../../widgets/rank/rankings';

/** Who has climbed the highest, and whom most of them fail at. */
export class PanelZxlRankListNew extends Dialog<UI_PanelZxlRankListNew> {
  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    const { comboDay, listMonsterRank, c_tab } = body;
    comboDay.items = Config.Data.PickingStarTxBuff.map(({ name }) => name);
    // Values of the combo box are strings, so the ids are turned into text here and back into
    // numbers for the request.
    comboDay.values = Config.Data.PickingStarTxBuff.map(({ id }) => `${id}`);
    this.addStageChanged(comboDay, () => ask(comboDay, 'pickStarMonsterRank', Number(comboDay.value)));
    this.addStageChanged(c_tab, () => {
      // The keepers are asked for anew with today's weekday at each change to their tab, while the
      // players' ranking is requested just when none has been received.
      if (c_tab.page === 'foe') ask(comboDay, 'pickStarMonsterRank', ServerTime.getDayOfWeek());
      else if (!ProtoData.instance.pickStarRank) ask('pickStarRank');
    });
    listMonsterRank.itemRenderer = (i, row) => this.drawFoe(i, row);
    this.addStageListItemClick(listMonsterRank, (row) =>
      openPanel('PanelZxlDetails', (panel) =>
        panel.setData(row.data, ProtoData.instance.pickStarMonsterRank?.day ?? 1),
      ),
    );
  }

  showPlayer() {
    const { body } = this.panel;
    body.c_tab_to_pass();
    body.comRankList.component.showZxl();
  }

  /** The keepers on a day of the week: 1 Monday to 7 Sunday. */
  showMonster(day: number) {
    const { body } = this.panel;
    const { rankData = [] } = ProtoData.instance.pickStarMonsterRank ?? {};
    body.c_tab_to_foe();
    // Day 3 selects index 2. This needs the rows of `PickingStarTxBuff` to run from Monday to
    // Sunday without gaps.
    body.comboDay.selectedIndex = day - 1;
    body.c_vacant.page = rankData.length ? 'no' : 'yes';
    body.listMonsterRank.numItems = rankData.length;
  }

  private drawFoe(i: number, row: UI_ComFoe) {
    const {
      id = 0,
      rank = 0,
      passRate = 0,
      passNum,
      challengeNum,
    } = ProtoData.instance.pickStarMonsterRank!.rankData![i];
    // The ranking names levels, not monsters, so the keeper is found through the level's
    // `enemyId`.
    const monster = Config.getMonster(Config.getZxlLevels(id)?.enemyId ?? 0);
    const realm = Config.getRealmTable(
      ConfigTools.getRealmIdByRole({ realmId: monster?.realm, level: monster?.level }),
    );
    // Counts the keeper's arts that the player has learned too. Enough of them, by the config's
    // threshold, mark him as recommended.
    const known = monster?.kungfuList.filter(([, art]) => DatasExtKungfu.isKungfuLearned(art)).length ?? 0;
    // The detail dialog looks up the keeper by this place in `rankData`, not by his rank.
    row.data = i;
    row.c_recommend.page = known >= Config.Data.ConstClient.zxlTuijianGetKungfuNum ? 'yes' : 'no';
    // Rank 1 takes the first medal. A rank of 0 or one past the last medal finds none and gets
    // 'else'.
    row.c_rank.page = medals[rank - 1] ?? 'else';
    row.tfRank.text = CnTools.getNumStr(rank);
    row.comHead.component.setData(null, realm?.id ?? 0, monster?.id);
    row.tfName.text = monster?.name ?? '';
    row.tfRealm.text = realm?.name ?? '';
    row.ldRealm.url = `ui://Common/${realm?.icon}`;
    // The rate arrives in thousandths: 45500 is shown as 45.5.
    row.tfPassRate.setVars(passRate / 1000);
    row.tfPassCount.setVars(LongTools.toNumber(passNum), LongTools.toNumber(challengeNum));
  }
}
