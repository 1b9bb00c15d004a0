/*
 * Lets the player pick guilds for the first places and save them; in the reward stage it shows the
 * outcome instead. `load` asks for the guilds and their votes and fills `guilds` and `podium`,
 * whose content depends on the stage. `choose` changes the podium on the screen alone, `save`
 * sends it, and `update` draws the flags and the list from both fields.
 */
import { DateTimeTools, LongTools, toast } from '../../../app';
import { ServerTime } from '../../../data';
import { ask } from '../../../net';
import type { GamerLionKingGuessInfoS2C, LionKingServerGangBaseInfoDTO } from '../../../proto';
import { Dialog, openPanel } from '../../../ui';
import type { UI_ComShiWangJingCaiFlag, UI_PanelShiWangJingCai } from '../../../ui/views/ShiWang';
import { showFlag } from '../../../widgets/head/showFlag';
import { medals } from '../../../widgets/rank/rankings';
import { byVotes, Podium } from './guesses';
import { dots, member, stageNow, stages } from './rules';

/** Before the last round the player guesses the first three; after it the screen tells how it ended. */
export class PanelShiWangJingCai extends Dialog<UI_PanelShiWangJingCai> {
  private info?: GamerLionKingGuessInfoS2C;
  /**
   * Before the end these are the player's own picks, saved or not; after it, the guilds that took
   * the places.
   */
  private podium = new Podium();
  /**
   * Before the end these are the guilds of the answer, sorted by votes; after it, only those the
   * player had guessed, by place.
   */
  private guilds: LionKingServerGangBaseInfoDTO[] = [];

  protected override onInit() {
    const { list, btnAward, btnSave, tfTime, tfTitle } = this.panel.body;
    list.itemRenderer = (i, card) => {
      const guild = this.guilds[i];
      const place = this.isOver ? i : this.podium.placeOf(guild);
      drawGuild(card, guild, place);
    };
    this.addStageListItemClick(list, (card) => this.choose(card.data));
    this.addStageClick(btnSave, () => this.save());
    this.addStageClick(btnAward, () =>
      openPanel('PanelShiWangJingCaiAward', (panel) => panel.setGuess(this.info?.guessId)),
    );
    this.tick('end', () => {
      const left = LongTools.toNumber(this.info?.timestamp) - ServerTime.getServerTime();
      // The time comes with the answer of `load`, so the clock stays hidden until that is there.
      tfTime.visible = tfTitle.visible = this.isOver && !!this.info;
      tfTime.setVars(DateTimeTools.getSecFormatHHmmss(left));
    });
  }

  protected override onShown() {
    super.onShown();
    this.load();
  }

  private async load() {
    const info = await ask('lionKingGuessInfo');
    if (!info || this.isDisposed) return;
    this.info = info;
    // Each load starts from the saved guess, so picks that were not saved are dropped.
    this.podium = new Podium(member().guessingGangId);
    const { list = [], gangIds } = info;
    // The guesses must be read from the podium before the winners replace it. A place without a
    // guild adds nothing to the list. In the other case the list is copied first, because sorting
    // works in place and `update` still reads the one in `info`.
    if (this.isOver) {
      const guessed = this.podium;
      this.guilds = medals.flatMap((_, place) => guessed.guildOn(place, list) ?? []);
      this.podium = new Podium(gangIds);
    } else this.guilds = [...list].sort(byVotes);
    this.update();
  }

  override update() {
    const { body } = this.panel;
    body.c_end.page = this.isOver ? 'yes' : 'no';
    body.btnAward.c_hint.page = dots.guess() ? 'yes' : 'no';
    for (const [place, card] of [body.ldFlag1, body.ldFlag2, body.ldFlag3].entries())
      drawGuild(card, this.podium.guildOn(place, this.info?.list ?? []), place);
    body.list.numItems = this.guilds.length;
    body.tfOwn.text = this.info && !this.guilds.length ? '此番你没有猜' : '你猜的是';
    this.trigTick();
  }

  private get isOver() {
    return stageNow() === stages.rewards;
  }
  private get most() {
    // With fewer guilds than medals fewer picks are wanted: 2 guilds and 3 medals make 2. Both the
    // limit in `choose` and the demand in `save` use this.
    return Math.min(medals.length, this.guilds.length);
  }

  private choose(guild: LionKingServerGangBaseInfoDTO) {
    if (this.isOver) return;
    // In the last round guesses are closed, but the result is not there yet, so this stage needs a
    // test of its own.
    if (stageNow() === stages.last) return toast('竞猜已结束');
    // A second tap on a picked guild takes it off. This is tested before the limit, or a full
    // podium could no longer be changed.
    if (this.podium.placeOf(guild) >= 0) this.podium.clear(guild);
    else if (this.podium.count >= this.most) return toast('选中数量已满');
    else this.podium.seat(guild);
    this.update();
  }

  private async save() {
    if (!this.info) return;
    // Part of a podium is not sent: with 3 wanted and 2 picked the player is told so.
    if (this.podium.count < this.most) return toast(`请至少选择${this.most}个帮会`);
    const [first, second, third] = this.podium.ids;
    // Without an answer the picks stay on the screen and can be saved again.
    if (!(await ask(this.panel.body.btnSave, 'lionKingGuess', first, second, third))) return;
    toast('保存成功');
    if (this.isDisposed) return;
    // He may have changed his mind meanwhile: what is shown is what was saved. His voice counts, too.
    this.podium = new Podium(member().guessingGangId);
    this.update();
    this.load();
  }
}

function drawGuild(card: UI_ComShiWangJingCaiFlag, guild: LionKingServerGangBaseInfoDTO | undefined, place: number) {
  // A tap on the card hands this guild to `choose`.
  card.data = guild;
  card.c_empty.page = guild ? 'no' : 'yes';
  card.c_select.page = guild && place >= 0 ? 'yes' : 'no';
  // A guild that is not picked has a negative place, for which there is no medal.
  if (place >= 0) card.c_rank.page = medals[place];
  if (!guild) return;
  showFlag(card.ldFlag, guild.flag);
  card.tfName.plainText = guild.name ?? '';
  card.tfNum.text = `${guild.chooseNum ?? 0}`;
}
