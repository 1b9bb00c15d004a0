import { App, CnTools, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import { stopTweens, timer, tween } from '../../engine';
import { type KitObject, type List, playOnce, type TextField } from '../../kit';
import type { GamerCricketBattleAttributeDTO, GamerCricketBattleBuffDTO, GamerCricketInfo } from '../../proto';
import { SpineResLoad } from '../../ui';
import type { UI_ComSpineFrame } from '../../ui/views/Common';
import type { UI_ComBarHp, UI_ComCuZhiBuff, UI_ComFightBattle, UI_ComIcon, UI_ComTf } from '../../ui/views/CuZhi';
import { CuZhiMove } from './CuZhiMove';
import { once, together } from './flow';

interface Views {
  fighter: UI_ComFightBattle;
  label: UI_ComTf;
  health: UI_ComBarHp;
  name: TextField;
  level: TextField;
  buffList: List<UI_ComCuZhiBuff>;
  icons: readonly UI_ComIcon[];
  /** Where it enters the ring, and where it stands at first. */
  gate: KitObject;
  stand: KitObject;
  /** How it looks at the other. */
  rotation: number;
}

/** The two skeletons of a side may take so long, in ms; they still appear when they come later. */
const patience = 3000;

export const nameOf = ({ cricketId }: GamerCricketBattleAttributeDTO) => Config.getCricket(cricketId ?? 0)?.name ?? '';

/** A buff for the other side. */
export const isCurse = ({ buffId = 0 }: GamerCricketBattleBuffDTO) => Config.getCricketBuff(buffId)?.buffTarget === 1;

/** One side of the ring: the cricket that fights, what is known of it, and those that wait. */
export class Side {
  buffs: readonly GamerCricketBattleBuffDTO[] = [];
  private waiting: readonly (GamerCricketInfo | undefined)[] = [];
  /** The icon of the cricket that fights. */
  private place = -1;
  private bout = 0;

  constructor(readonly views: Views) {
    views.buffList.itemRenderer = (i, tile) => tile.component.setBuffData(this.buffs[i]);
  }

  get isLast() {
    return !this.waiting.slice(0, 3).some(Boolean);
  }

  begin(crickets: readonly GamerCricketInfo[] = []) {
    this.waiting = crickets;
    this.place = -1;
    this.views.label.component.cleanShowList();
    for (const icon of this.views.icons) icon.c_win_to_empty();
    this.drawWaiting();
  }

  drawWaiting() {
    for (const [i, icon] of this.views.icons.entries()) {
      const cricket = this.waiting[i];
      icon.c_up.page = cricket ? 'no' : 'yes';
      if (cricket) icon.ldIconMen.url = App.resCuZhiImgPath(Config.getCricket(cricket.cricketId ?? 0)?.image ?? '');
    }
  }

  setBuffs(buffs: readonly GamerCricketBattleBuffDTO[]) {
    this.buffs = buffs;
    this.views.buffList.numItems = buffs.length;
  }

  takeBuff(buff: GamerCricketBattleBuffDTO) {
    this.setBuffs([...this.buffs, buff]);
    const showStr = Config.getCricketBuff(buff.buffId ?? 0)?.name;
    if (showStr) this.views.label.component.pushShowList({ showStr, showType: 'buff' });
  }

  /** A cricket comes to the ring, or stays there after a victory; `done` when it can be seen. */
  enter(state: GamerCricketBattleAttributeDTO, done: () => void) {
    const { fighter, health, name, level, gate, rotation, icons } = this.views;
    const { comAni } = fighter.comAni_cuzhi;
    const bout = ++this.bout;
    const next = this.waiting.findIndex((cricket) => cricket?.cricketId === state.cricketId);
    stopTweens(fighter);
    if (next < 0) CuZhiMove.run(fighter, 0, CuZhiMove.atkMoveTm, gate, rotation);
    else {
      this.waiting = this.waiting.map((cricket, i) => (i === next ? undefined : cricket));
      this.place = next;
      comAni.component.setData();
      fighter.setXY(gate.x, gate.y);
      fighter.rotation = rotation;
    }
    fighter.alpha = 1;
    icons[this.place]?.c_win_to_empty();
    this.drawWaiting();
    health.component.reserValue();
    name.text = nameOf(state);
    level.text = CnTools.getNumStr_fan(state.level ?? 0);

    const ready = once(done);
    timer.once(patience, ready);
    const load =
      (name: string, holder: UI_ComSpineFrame, coat = '') =>
      (loaded: () => void) =>
        SpineResLoad.loadSpine(App.resCuZhiSpinePath, name, (data) => {
          if (bout !== this.bout) return;
          holder.component.setData(data);
          holder.component.setSlotAttachmentBySkin(coat);
          if (holder === comAni) this.loop('idle');
          loaded();
        });
    const { composeAnimation = '', image } = Config.getCricket(state.cricketId ?? 0) ?? {};
    const light = load('Fx_cuzhi_fightbuf', fighter.comAni_effect.comAni);
    together([load(composeAnimation, comAni, image), light], ready);
  }

  /** Sings, and comes forward. */
  comeForward(done: () => void) {
    const { fighter, stand, rotation } = this.views;
    this.act('fight_prepar', () => {
      this.loop('move');
      CuZhiMove.run(fighter, 0, CuZhiMove.atkMoveTm, stand, rotation, () => {
        this.loop('idle_fight');
        this.placeLabel();
        done();
      });
    });
  }

  placeLabel() {
    const { fighter, label } = this.views;
    label.setXY(fighter.x, fighter.y);
  }

  /** Shows a feature, which works then; its buffs need a moment to be read. */
  showOff(work: () => void, count: number, done: () => void) {
    const { fighter } = this.views;
    // Its light rises to the top of the screen, however the cricket stands.
    fighter.comAni_effect.rotation = -fighter.rotation;
    playOnce(fighter.comAni_effect.comAni, 'buf01', () => {}, { timeScale: CuZhiMove._speed });
    this.act('fight_prepar', () => {
      this.loop('idle_fight');
      work();
      timer.once((500 * count) / CuZhiMove._speed, done);
    });
  }

  /** Bites; `land` comes when it hurts, `done` at the end. */
  bite(land: () => void, done: () => void) {
    const { component } = this.views.fighter.comAni_cuzhi.comAni;
    const hurt = once(land);
    component.addEventListener('hit', hurt);
    this.act(`attack0${ConfigTools.getRandomInt(1, 4)}`, () => {
      component.removeEventListener('hit');
      hurt();
      this.loop('idle_fight');
      timer.once(500 / CuZhiMove._speed, done);
    });
  }

  /** Is thrown back a little. */
  suffer(harm: number) {
    const { fighter, label } = this.views;
    label.component.pushShowList({ showStr: `${Math.abs(harm)}`, showType: 'cutHP' });
    const { comAni_cuzhi } = fighter;
    stopTweens(comAni_cuzhi);
    comAni_cuzhi.y = 0;
    tween(comAni_cuzhi).to(0.06, { y: 26 }).to(0.16, { y: 0 }).start();
  }

  /** How the bout ended for the cricket; its icon keeps that until it fights again. */
  endBout(result: UI_ComIcon['c_win']['page'], isDead = false) {
    const { fighter, icons } = this.views;
    if (icons[this.place]) icons[this.place].c_win.page = result;
    if (isDead) tween(fighter).to(0.4, { alpha: 0.25 }).start();
    else if (result === 'yes') this.sing();
    else this.loop('idle_fight');
  }

  private sing() {
    SoundPlayer.playEffect('cuzhiJiao');
    this.act('fight_prepar', () => this.loop('idle_fight'));
  }

  loop(clip: string) {
    this.views.fighter.comAni_cuzhi.comAni.component.play(clip, true, CuZhiMove._speed);
  }

  act(clip: string, done: () => void) {
    playOnce(this.views.fighter.comAni_cuzhi.comAni, clip, done, { timeScale: CuZhiMove._speed });
  }
}
