/*
 * Draws guild rankings with the machinery of `RankList`. The methods for each mode turn a reply
 * into entries and an own place and hand them to the inherited `show`, which calls back
 * `drawSelf`, `drawTop` and `drawRow`. Both drawing methods leave the entry in the view's `data`,
 * and a later tap reads it from there to ask for the guild.
 */
import { CnTools, LongTools } from '../../app';
import { Datas } from '../../data';
import { log } from '../../engine';
import type { KitObject } from '../../kit';
import type { GamerChessWarRankS2C, GamerCricketGamblingRankS2C, GangRankDataDTO } from '../../proto';
import type {
  UI_ComRankListFaction,
  UI_ComRankListIItemFaction,
  UI_ComRankListItemTop3Faction,
} from '../../ui/views/Common';
import { lookAtGuild } from '../head/lookAtGuild';
import { showFlag } from '../head/showFlag';
import { RankList } from './RankList';
import { type Place, withPlace } from './rankings';

/**
 * Types outside 1 to 3, such as 0 or 4, have no page here and end as 'hide' in `drawGuild`.
 */
const battlefields: Record<number, 'low' | 'mid' | 'high'> = { 1: 'low', 2: 'mid', 3: 'high' };

/** The ranking of guilds in contests between them. A tap on one asks what is known of it. */
export class ComRankListFaction extends RankList<UI_ComRankListFaction, GangRankDataDTO, UI_ComRankListIItemFaction> {
  showChess({ gangs, myGangRank }: GamerChessWarRankS2C) {
    this.show('Chess', withPlace(gangs, myGangRank));
  }

  showBoXi({ gangs, myGangRank }: GamerCricketGamblingRankS2C) {
    this.show('BoXi', withPlace(gangs, myGangRank));
  }

  showShiWang(entries?: GangRankDataDTO[], myGangRank?: GangRankDataDTO) {
    this.show('ShiWang', withPlace(entries, myGangRank));
  }

  protected drawTop(slot: UI_ComRankListItemTop3Faction, entry?: GangRankDataDTO) {
    if (!entry) return;
    slot.tfName.setVars(entry.gangName ?? '');
    this.drawGuild(slot, entry);
  }

  protected drawRow(row: UI_ComRankListIItemFaction, entry: GangRankDataDTO) {
    row.c_rank_to_else();
    row.tfRank.text = CnTools.getNumStr(entry.rank ?? 0);
    row.tfName.plainText = entry.gangName ?? '';
    this.drawGuild(row, entry);
  }

  private drawGuild(view: UI_ComRankListItemTop3Faction | UI_ComRankListIItemFaction, entry: GangRankDataDTO) {
    view.data = entry;
    view.tfServer.setVars(entry.serverName ?? '');
    view.tfValue.text = this.valueOf(entry.score);
    view.c_level.page = battlefields[entry.battlefieldType ?? 0] ?? 'hide';
    showFlag(view.flag, entry.flag);
  }

  /**
   * Skips the mode rules of `RankList`: in ShiWang, 1234567 is written in full and not shortened
   * by `CnTools.formatNum`.
   */
  protected override valueOf(score: Place['score']) {
    return LongTools.toString(score);
  }

  /** The player's own guild. */
  protected override drawSelf(rank: number, score: Place['score']) {
    // Goes first, since it writes the player's name into `tfName`; the guild's name then replaces
    // it, also when the base method returns early for want of a place.
    super.drawSelf(rank, score);
    const { comSelf } = this.ui;
    const { gang } = Datas.allData.gangdata;
    comSelf.tfName.plainText = gang?.name ?? '无帮无派';
    showFlag(comSelf.flag, gang?.flag);
  }

  protected onRowClicked(row: UI_ComRankListIItemFaction) {
    this.pick(row.data, row);
  }

  protected pick(entry: GangRankDataDTO | undefined, place: KitObject) {
    log.info('点击了排行榜', entry);
    // A free podium place has no entry, and an id of 0 counts as none; neither leads to a request.
    if (entry?.id) lookAtGuild(place, LongTools.numberToLong(entry.id));
  }
}
