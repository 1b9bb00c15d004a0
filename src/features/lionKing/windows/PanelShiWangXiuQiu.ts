/*
 * Shows the player's board of nine balls and carries a tap on one from the price check through the
 * server's reply to an animation. The contents are read from member() at each drawing, so the
 * panel itself keeps just the resting place of the list and whether something is moving. open()
 * sets isMoving before it asks the server, then burst() or celebrate() plays, and rest() clears
 * the flag and redraws. Until then update() returns at once, so news that is already stored stays
 * hidden behind the animation.
 */
import { CnTools } from '../../../app';
import { Config } from '../../../config';
import { DataItem } from '../../../data';
import { tween } from '../../../engine';
import { playOnce } from '../../../kit';
import { ask, GameServerSenderNew, showRewards } from '../../../net';
import type { GamerLionKingDrawS2C } from '../../../proto';
import { BasePanel, openPanel, SpineData, SpineResLoad } from '../../../ui';
import type { UI_ComXiuQiuBox, UI_PanelShiWangXiuQiu } from '../../../ui/views/ShiWang';
import { openChat } from '../../../widgets/chat/openChat';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { showItem } from '../../../widgets/item/picture';
import { tellAfter } from '../prize';
import { member, throwPrice } from './rules';

const balls = 9;
/**
 * How far the list slides to either side of its home when the board changes.
 */
const width = 750;

type Player = UI_ComXiuQiuBox['comAniScaleXiuQiu']['comAni'];
const playOpen = ({ component }: Player) => component.play('xiuqiu1_open', true);

/** Nine balls of silk on a board; whoever finds the grand prize gets the next one. */
export class PanelShiWangXiuQiu extends BasePanel<UI_PanelShiWangXiuQiu> {
  private isMoving = false;
  /**
   * The x at which the list rests, read in onInit before a slide has moved it.
   */
  private home = 0;

  protected override onInit() {
    const { panel } = this;
    const { btnBack, btnAward, comChatEnterLeft, list, comAniScale } = panel;
    this.home = list.x;
    comAniScale.visible = false;
    this.addStageClick(btnBack, () => PanelShiWangXiuQiu.dispose());
    this.addStageClick(btnAward, () => openPanel('PanelShiWangXiuQiuAward'));
    this.addStageClick(comChatEnterLeft, () => openChat(comChatEnterLeft, 'shiwang'));
    list.itemRenderer = (place, ball) => this.drawBall(ball, place);
    this.addStageListItemClick(list, (ball) => this.open(ball, list.rows().indexOf(ball)));
  }

  protected override onShown() {
    // A flag left over from an earlier showing would stop both update() and open().
    this.isMoving = false;
    super.onShown();
    GameServerSenderNew.chatList('LionKingChat');
  }

  override update() {
    // What has just been opened shows itself first.
    if (this.isMoving) return;
    const { tfRound, comNeed, list } = this.panel;
    const price = throwPrice();
    tfRound.text = `第${CnTools.getNumStr(member().hydrangeaId ?? 0)}重`;
    comNeed.visible = !!price;
    if (price) comNeed.component.setData(price[0], price[1]);
    list.numItems = balls;
  }

  private drawBall(ball: UI_ComXiuQiuBox, place: number) {
    // An entry without a position counts as place 0.
    const opened = member().hydrangeaList?.find(({ position = 0 }) => position === place);
    const item = Config.getItem(opened?.itemId ?? 0);
    ball.c_state.page = opened ? 'openUp' : 'notopen';
    ball.qiuIcon.visible = !opened;
    ball.ldicon.visible = !!opened;
    ball.tfNumber.text = `${opened?.count ?? 0}`;
    if (item) showItem(ball.ldicon, item);
    // Whether the holder is visible also tells whether this ball is animated already. Hiding it
    // here lets the same row start afresh on the next board.
    if (!opened) ball.comAniScaleXiuQiu.visible = false;
    // One that is open already plays on.
    else if (!ball.comAniScaleXiuQiu.visible) this.animate(ball, playOpen);
  }

  private async open(ball: UI_ComXiuQiuBox, position: number) {
    const price = throwPrice();
    if (this.isMoving || ball.c_state_is_openUp || !price) return;
    // The price is an item id followed by a count. With a price of 2 and 1 in hand the missing
    // item is named and no request goes out.
    if (DataItem.getItemCountNum(price[0]) < price[1]) return ComTipsCtrl.showItemLess(price[0]);
    // The board keeps still until the ball has opened.
    this.isMoving = true;
    const reply = await ask(ball, 'lionKingDraw', position);
    // Whoever has closed the panel while waiting still sees the rewards, just without an
    // animation.
    if (this.isDisposed) return showRewards(reply?.rewards);
    // Without a reply nothing will play, so the board has to be released here or it would stay
    // locked.
    if (!reply) this.rest();
    else if (reply.isBig) this.celebrate(reply);
    else this.burst(ball, reply);
  }

  private burst(ball: UI_ComXiuQiuBox, { hydrangeaInfo: { itemId = 0, count = 0 } = {} }: GamerLionKingDrawS2C) {
    const item = Config.getItem(itemId);
    const tell = tellAfter('PanelShiWangXiuQiu', () => item && ComTipsCtrl.show(`[img]${item.uiIcon}[/img]+${count}`));
    ball.qiuIcon.visible = false;
    // The burst plays once, then the ball goes over to its open animation. The holder is visible
    // by then, so the redraw in rest() does not start it a second time.
    this.animate(ball, (player) =>
      playOnce(player, 'xiuqiu1_bz', () => {
        if (this.isDisposed) return;
        tell();
        playOpen(player);
        this.rest();
      }),
    );
  }

  /** The board leaves, and the next one comes. */
  private celebrate({ rewards = [] }: GamerLionKingDrawS2C) {
    const { comAniScale, list } = this.panel;
    const tell = tellAfter('PanelShiWangXiuQiu', () => showRewards(rewards));
    comAniScale.visible = true;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_shiwangzhenbaxiuqiu, (data) => {
      if (this.isDisposed) return;
      comAniScale.comAni.component.setData(data);
      // The list moves after the big animation has finished, and the rewards are told before it
      // leaves.
      playOnce(comAniScale.comAni, 'xiuqiu2_bz', () => {
        if (this.isDisposed) return;
        comAniScale.visible = false;
        tell();
        // With home at 40 the list slides to -710, jumps to 790 and slides back to 40. rest() runs
        // at the jump, so the next board is drawn before it comes in.
        tween(list)
          .to(0.3, { x: this.home - width })
          .call(() => {
            list.x = this.home + width;
            this.rest();
          })
          .to(0.3, { x: this.home })
          .start();
      });
    });
  }

  private rest() {
    // The flag goes first, since update() does nothing while it is set.
    this.isMoving = false;
    this.update();
  }

  private animate(ball: UI_ComXiuQiuBox, play: (player: Player) => void) {
    const { comAniScaleXiuQiu: holder } = ball;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_shiwangzhenbaxiuqiu, (data) => {
      // The data may arrive after the ball is gone, so the holder is checked before it is touched.
      if (holder.isDisposed) return;
      holder.visible = true;
      holder.comAni.component.setData(data);
      play(holder.comAni);
    });
  }
}
