/*
 * Shows the board of the contest, whole or from close by, and sends the player's attacks. Opening
 * it asks the server for the fight info; `update` then hands all places to `showChange`, which can
 * also draw just a few of them. The labels are filled from `boardNow`, so new values have to be
 * written there before a redraw. A click on the board is turned into a place, checked, confirmed
 * in a dialog and only then sent.
 */
import { App, DateTimeTools, LongTools, SoundPlayer, toast } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { storage } from '../../engine';
import type { KitEvent } from '../../kit';
import { ask, GameServerSenderNew } from '../../net';
import type { ChessWarBattlefieldInfoClient, ChessWarFightChessboardInfo } from '../../proto';
import { BasePanel, openPanel } from '../../ui';
import type { UI_ComFightTop, UI_PanelChessWarFight } from '../../ui/views/ChessWar';
import { PanelAlert } from '../../widgets/dialogs';
import { showFlag } from '../../widgets/head/showFlag';
import { oneFight } from '../../widgets/oneFight';
import { boardNow, cornerSpot, guildsNow, ownCorner, placeAt } from './board';
import { hasFreeGift, isEnding, isFought, stageNow } from './rules';
import { Stones } from './Stones';

/**
 * Indexed by `battlefieldType` from 1 on; 0 and unknown types find nothing here and end at 'hide'.
 */
const levels = [undefined, 'low', 'mid', 'high'] as const;
const places = ['one', 'two', 'three', 'four'] as const;
/** From so many points on players may pass their battles over. */
const skipScore = 200;

/** The board: all of it, or one corner from close by, where the player attacks. */
export class PanelChessWarFight extends BasePanel<UI_PanelChessWarFight> {
  private stones!: Stones;

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    const { btnRank, btnBag, btnBack, BtnOrd, touchView, btnSkip } = panel;
    const { comChessboard } = panel.comChessboardView;
    this.stones = new Stones(comChessboard);
    this.addStageClick(btnRank, () => openPanel('PanelChessWarRank'));
    this.addStageClick(btnBag, () => openPanel('PanelChessWarGift'));
    this.addStageClick(btnBack, () => openPanel('PanelChessWarMain', () => PanelChessWarFight.dispose()));
    this.addStageClick(BtnOrd, () => {
      panel.c_state.page = panel.c_state_is_all ? 'fight' : 'all';
    });
    this.addStageClick(touchView, () => panel.c_state_to_fight());
    this.addStageChanged(panel.c_state, () => this.look());
    this.addStageClick(comChessboard, (event: KitEvent) => this.attack(event));
    this.addStageClick(comChessboard.btnQiHe, () =>
      oneFight(comChessboard.btnQiHe, () => ask(comChessboard.btnQiHe, 'chessWarEmptyBattle')),
    );
    this.addStageClick(btnSkip, () => this.changeSkip());
    this.tick('reset', () => this.countDown());
  }

  protected override onShown() {
    super.onShown();
    // `look` is called directly as well, so the view is set even if the page was 'all' already.
    this.panel.c_state_to_all();
    this.look();
    this.playMusic();
    GameServerSenderNew.chessWarFightInfo();
  }

  override onResize() {
    this.look();
    super.onResize();
  }

  protected override onHide() {
    super.onHide();
    // Hands over from the track that `playMusic` started.
    SoundPlayer.playBg();
  }

  /** After a battle, too, which has music of its own. */
  playMusic() {
    SoundPlayer.inst.play(App.getSoundPath(Config.Data.Sound.qipanBg));
  }

  /** Others have moved meanwhile. */
  override lookAgain() {
    super.lookAgain();
    if (isFought(stageNow()) && !isEnding()) GameServerSenderNew.chessWarFightInfo();
  }

  override update() {
    // A missing score counts as 0 in `maySkip`. Without the check for `info`, an update before the
    // board has arrived would wipe out the saved choice.
    const { info } = boardNow();
    // Whoever has the points for it in the next contest chooses anew.
    if (info && !this.maySkip) storage.set(this.skipKey, '0');
    this.showChange(info);
  }

  /** Draws these places, and all that is written around the board. */
  showChange(cells: readonly ChessWarFightChessboardInfo[] = []) {
    const { panel } = this;
    const { comChessboard } = panel.comChessboardView;
    const { flag, gangName = '', serverName = '', battlefieldType = 0, isAllClear } = boardNow();
    for (const { chessboardInfo = {}, canAtk } of cells) this.stones.draw(chessboardInfo, this.size, canAtk);
    this.drawGuilds();
    comChessboard.c_vessel.page = isAllClear ? 'yes' : 'no';
    comChessboard.c_level.page = levels[battlefieldType] ?? 'hide';
    showFlag(panel.ldFlag, flag);
    panel.tfFactionName.plainText = gangName;
    panel.tfServer.setVars(serverName);
    panel.tfCredits.text = `${boardNow().personalScore ?? 0}`;
    panel.tfskill.text = `${boardNow().fightCount ?? 0}`;
    panel.btnSkip.selected = this.maySkip && storage.get(this.skipKey) === '1';
    this.updateRedPointGift();
    this.countDown();
  }

  /**
   * Writes into the object that `boardNow` hands out, because `showChange` and `countDown` read it
   * again from there. An omitted `nextResetTime` overwrites the former one. Without cells
   * `showChange` leaves the stones alone and renews only what surrounds them.
   */
  updateFightCount(fightCount = 0, nextResetTime?: Parameters<typeof LongTools.toNumber>[0]) {
    Object.assign(boardNow(), { fightCount, nextResetTime });
    this.showChange();
  }

  updateRedPointGift() {
    this.panel.btnBag.c_hint.page = hasFreeGift() ? 'yes' : 'no';
  }

  // The view

  private get size() {
    return this.panel.c_state_is_all ? 's' : 'l';
  }

  /** From close by at what is to be won, else at the player's own corner. */
  private look() {
    const { c_state_is_all, comChessboardView } = this.panel;
    const { comChessboard, scroll, c_scene } = comChessboardView;
    c_scene.page = c_state_is_all ? 'full' : 'fight';
    this.stones.size = this.size;
    const { viewWidth, viewHeight } = scroll!;
    // With a height of 1000, a zoom of 0.6 and a view 800 high, the board moves down by (800 -
    // 600) / 2 = 100; one taller than the view stays at 0 and is scrolled instead.
    const { scaleX: zoom, height, pStart, pos_center } = comChessboard;
    // On a long phone there is room above and below the whole board.
    comChessboard.y = Math.max((viewHeight - height * zoom) / 2, 0);
    // The corner is measured from `pStart`, so that offset is added here, just as `attack` takes
    // it away before looking up a place.
    const corner = cornerSpot(ownCorner());
    const { x, y } = boardNow().isAllClear ? pos_center : { x: pStart.x + corner.x, y: pStart.y + corner.y };
    // Puts the spot in the middle of the view. The spot is in unscaled units, the scroll position
    // in scaled ones: x 1000 at zoom 0.8 in a view 700 wide gives 800 - 350 = 450.
    scroll!.set(x * zoom - viewWidth / 2, y * zoom - viewHeight / 2);
  }

  private drawGuilds() {
    const { comTeamName1, comTeamName2, comTeamName3, comTeamName4 } = this.panel.comChessboardView.comChessboard;
    const labels = [comTeamName1, comTeamName2, comTeamName3, comTeamName4];
    const guilds = guildsNow();
    for (const [i, label] of labels.entries()) {
      // Labels are tied to teams, while `place` is the index in the order of `guildsNow`. If that
      // order is team 3, then team 1, the first label gets place 1 and shows 'two'. A team that is
      // not there gives -1 and an empty guild, and `drawGuild` then shows 'empty' without reading
      // `places`.
      const place = guilds.findIndex(({ teamId }) => teamId === i + 1);
      label.visible = guilds.length > 0;
      drawGuild(label, guilds[place] ?? {}, place);
    }
  }

  // What the player does

  private attack({ x, y, initiator }: KitEvent) {
    const { comChessboard } = this.panel.comChessboardView;
    const { btnQiHe, pStart } = comChessboard;
    const point = comChessboard.toLocal({ x, y });
    // Kept as a function because the board can change while the dialog is open: `isOpen` looks up
    // the same point again and gives undefined once the place can no longer be attacked.
    const find = () => placeAt({ x: point.x - pStart.x, y: point.y - pStart.y });
    const place = find();
    // The button has a click handler of its own for the empty battle; without this check a click
    // on it that also reaches the board could start a second attack.
    if (!place || initiator === btnQiHe) return;
    const { chessboardInfo: cell = {}, canAtk } = place;
    const stone = this.stones.of(cell);
    if (!canAtk || !stone) return toast(Config.Data.Lang.zlqjCannotGrapePrompt);
    // Others move while he thinks.
    const isOpen = () => (find()?.canAtk ? [] : undefined);
    // The coordinates come from the cell found at the click; a missing one is sent as 0.
    const fight = () => ask(stone, 'chessWarBattle', cell.x ?? 0, cell.y ?? 0);
    oneFight(stone, () =>
      PanelAlert.showWithKeyContentsArgs('ChessWarAtkTips', Config.Data.Lang.chessAtkTips, isOpen, fight),
    );
  }

  private get skipKey() {
    // The role id keeps the choices of several roles on one device apart.
    return `chessWar__${Datas.role.base.id}_isSelected`;
  }

  private get maySkip() {
    return (boardNow().personalScore ?? 0) >= skipScore;
  }

  private changeSkip() {
    const { btnSkip } = this.panel;
    // `selected` already holds the new state here. With 199 points the button is switched back and
    // '0' is stored, with 200 the choice stands and '1' is stored.
    if (btnSkip.selected && !this.maySkip) {
      btnSkip.selected = false;
      toast(`积分达到${skipScore}解锁`);
    }
    storage.set(this.skipKey, btnSkip.selected ? '1' : '0');
  }

  /** Until the player can fight again. */
  private countDown() {
    const { c_time, tfTime } = this.panel;
    const reset = LongTools.toNumber(boardNow().nextResetTime);
    const left = reset - ServerTime.getServerTime();
    // Without a reset time the clock stays hidden. A reset at 1000 shows 60 seconds at 940, still
    // shows at 1000 itself, and is gone at 1001.
    c_time.page = reset && left >= 0 ? 'yes' : 'no';
    tfTime.text = DateTimeTools.getSecFormatmmss(left);
  }
}

function drawGuild(label: UI_ComFightTop, guild: ChessWarBattlefieldInfoClient, place: number) {
  const { id, name = '', serverName = '', score = 0, surplusNum = 0 } = guild;
  const isThere = !LongTools.isZeroOrNull(id);
  label.c_empty.page = isThere ? 'no' : 'yes';
  // `place` counts from 0 and is a valid index only when the guild is there.
  label.c_rank.page = isThere ? places[place] : 'empty';
  label.c_oneself.page = isThere && LongTools.equals(id, boardNow().gangId) ? 'yes' : 'no';
  label.tfTeamName.plainText = name;
  label.tfServerName.plainText = serverName;
  label.tfTeamScore.setVars(score);
  label.tfSurplus.setVars(surplusNum);
}
