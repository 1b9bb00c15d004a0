/*
 * Plays a battle report as a short show of two figures. Duel takes the blows from highlights one
 * at a time: the actor strikes, the landing blow moves the health bars and makes the target react,
 * and the end of the strike calls for the next blow. When none is left the loser lies down and the
 * caller is told after a pause. Fighter owns the clips of one figure and keeps a beaten one from
 * standing up.
 */
import { App, CnTools, LongTools, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import { ease, random, type SkeletonData, timer, tween } from '../../engine';
import { playOnce } from '../../kit';
import type { BattleGroupDTO, BattleResultDTO } from '../../proto';
import { type UI_ComFightRole, UI_ComTfHpCut, UI_ComTfHpCutCrit, type UI_PanelFightMain } from '../../ui/views/Fight';
import { PanelMainRole } from '../main/home/PanelMainRole';
import { type Blow, highlights } from './highlights';

export type Resources = Record<'left' | 'right' | 'hit' | 'numbers' | 'near' | 'ground' | 'far', SkeletonData>;

/**
 * The realm of the monster's row comes first; a group without such a row has it worked out from
 * the role.
 */
const realmOf = (group: BattleGroupDTO) =>
  Config.getMonster(group.monsterId ?? 0)?.realm ?? ConfigTools.getRealmIdByRole(group);

/** The figure of a monster, or of a player in what he wears. */
export const lookOf = (group: BattleGroupDTO = {}) =>
  ConfigTools.getCharacterResByBaseRoleDTO(group.skin, realmOf(group), group.monsterId);

/**
 * An empty list gives undefined, so each look needs at least one clip of every kind asked for
 * here.
 */
const anyOf = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)];
/** Half of what a large number needs. */
const farFromEdge = 200;
/** Ms from the last blow to the end. */
const farewell = 1500;

/** One of the two. */
class Fighter {
  /**
   * Once set it stays set, and rest() then leaves the figure lying.
   */
  private isBeaten = false;
  /**
   * Reads a constructor parameter property, so those must be assigned before field initialisers
   * run.
   */
  readonly look = lookOf(this.group);
  readonly ani = this.view.comAni.component;

  constructor(
    readonly view: UI_ComFightRole,
    readonly group: BattleGroupDTO,
    readonly isLeft: boolean,
    figure: SkeletonData,
  ) {
    const { ani, look } = this;
    const [x, y] = isLeft ? look.f_s_l : look.f_s_r;
    ani.setResConf(look);
    ani.setData(figure);
    ani.setScale(x, y);
    const sword = Config.getEquip(group.equipId ?? 0)?.showSpine;
    // Each sword has two slots, its own and one ending in _daoguang. Only the pair of the worn
    // sword is shown; with no sword found, all are hidden.
    for (const name of PanelMainRole.allSwordIcon)
      for (const slot of [name, `${name}_daoguang`]) ani.skeleton.setSlotVisible(slot, name === sword);
    ani.onAnyEvent = (_, { name }) => {
      // The sound rows are pairs of event and file; an event without a row falls back to the empty
      // list and stays silent.
      const [, file] = Config.Data.Sound.roleFight.find(([event]) => event === name) ?? [];
      if (file) SoundPlayer.inst.playOneShot(App.getSoundPath(file));
    };
  }

  rest() {
    if (!this.isBeaten) this.ani.play(this.look.f_idle, true);
  }

  /** What follows a clip comes in any case, unless the screen has gone. */
  private perform(clip: string, next: () => void) {
    playOnce(this.view.comAni, clip, (how) => how !== 'gone' && next());
  }

  /** Leaps in from the side. */
  enter(done: () => void) {
    const { view } = this;
    const { x } = view;
    // The resting place is kept in x before the figure is moved out, as the tween has to bring it
    // back there: a right one at 500 starts from 860.
    view.x = x + (this.isLeft ? -360 : 360);
    tween(view).to(0.46, { x }, ease.sineOut).start();
    this.perform(anyOf(this.isLeft ? this.look.f_enter_l : this.look.f_enter_r), () => {
      this.rest();
      done();
    });
  }

  /** `hit` runs when the blow lands, `done` when he stands again. */
  strike(withArt: boolean, hit: () => void, done: () => void) {
    const { ani, look } = this;
    const landed = withArt ? look.e_skill : look.e_atkToHit;
    const clip = anyOf(withArt ? look.f_skill_near : look.f_atk);
    // An art has two clips, the near one and then its _out; a plain attack has just one. Either
    // way end follows the last clip.
    const release = () => this.perform(withArt ? `${clip}_out` : clip, end);
    const end = () => {
      // A figure without such an event still strikes.
      ani.removeEventListener(landed);
      // Makes up for a landing event that never came. If it did come, land() does nothing here.
      land();
      this.rest();
      done();
    };
    // Lets the hit through once, though both the event and the end of the strike call land().
    let open = true;
    const land = () => {
      if (open) hit();
      open = false;
    };
    // Has to listen before the clip starts, or an early event would be missed.
    ani.addEventListener(landed, land);
    if (withArt) this.perform(clip, release);
    else release();
  }

  /** Unless something else happens to him meanwhile, he stands up again. */
  react(clip: string) {
    playOnce(this.view.comAni, clip, (how) => how === 'end' && this.rest());
  }

  /** Does not get up again. */
  fall() {
    // May be called twice, by the last hit and again after all blows; the clip is started only the
    // first time.
    if (!this.isBeaten) this.ani.play(this.look.f_lose, false);
    this.isBeaten = true;
  }
}

function describe({ skillId, isDodged, isCritical, harm }: Blow, actor = '', target = '') {
  // Without a named art the plain wording is used: a critical blow of 120 by 甲 reads
  // 甲抢步出招，正中要害，伤敌120.
  const art = Config.getKungFu(skillId ?? 0)?.name;
  const blow = art ? `${actor}使出「${art}」` : `${actor}抢步出招`;
  return isDodged ? `${blow}，${target}侧身闪过` : `${blow}，${isCritical ? '正中要害，' : ''}伤敌${harm}`;
}

/** The great moments of a battle: both come, the best blows fall, and one of them. */
export class Duel {
  private readonly left: Fighter;
  private readonly right: Fighter;

  constructor(
    private readonly panel: UI_PanelFightMain,
    private readonly report: BattleResultDTO,
    private readonly resources: Resources,
  ) {
    const { attacker = {}, defender = {} } = report;
    const { comRoleFight, comBg01, comBg03 } = panel.comFightScene;
    const { comLeftRole, comRightRole, comBg02 } = comRoleFight;
    this.left = new Fighter(comLeftRole, attacker, true, resources.left);
    this.right = new Fighter(comRightRole, defender, false, resources.right);
    panel.comNameLeft.tf.plainText = attacker.name ?? '';
    panel.comNameRight.tf.plainText = defender.name ?? '';
    panel.comHeadLeft.component.setData(attacker.skin, realmOf(attacker), attacker.monsterId);
    panel.comHeadRight.component.setData(defender.skin, realmOf(defender), defender.monsterId);
    panel.barHpLeft.max = panel.barHpLeft.value = LongTools.toNumber(attacker.maxHp1);
    panel.barHpRight.max = panel.barHpRight.value = LongTools.toNumber(defender.maxHp1);
    panel.tfRound.setVars(CnTools.getNumStr(1));
    // Players greet each other; whoever else stands there is told of.
    const { desc } = Config.getMonster(defender.monsterId ?? 0) ?? {};
    if (desc) panel.tfWords.plainText = desc;
    const layers = [
      [comBg01, resources.near],
      [comBg02, resources.ground],
      [comBg03, resources.far],
    ] as const;
    for (const [holder, data] of layers) {
      holder.component.setData(data);
      holder.component.play('idle', true);
    }
  }

  /** `done` runs once the beaten one lies on the ground, unless the screen goes first. */
  play(done: () => void) {
    const { left, right, report } = this;
    SoundPlayer.inst.play(App.getSoundPath(Config.Data.Sound.FightLevelBg));
    const blows = highlights(report);
    // The report is told from the attacker's side, and the attacker is the left figure.
    const loser = report.win ? right : left;
    const next = () => {
      const blow = blows.shift();
      // The blow is already off the list, so of three blows only the third finds it empty and is
      // given the loser.
      if (blow) return this.show(blow, blows.length ? undefined : loser, next);
      // Needed when the last blow was dodged or struck the winner, or when there were no blows at
      // all.
      loser.fall();
      timer.once(farewell, done);
    };
    // Both leap in together, but only the left one starts the chain of blows; a second next would
    // run two chains at once.
    right.enter(() => {});
    left.enter(next);
  }

  private show(blow: Blow, loser: Fighter | undefined, done: () => void) {
    const { left, right, panel } = this;
    const [actor, target] = blow.byLeft ? [left, right] : [right, left];
    panel.tfWords.plainText = describe(blow, actor.group.name, target.group.name);
    panel.tfRound.setVars(CnTools.getNumStr(blow.round));
    const { view } = actor;
    // Brings the actor to the front, so that his strike is drawn over the other figure.
    view.parent!.setIndex(view, view.parent!.childCount - 1);
    actor.strike(
      !!blow.skillId,
      () => {
        // Both bars go to the values carried by the blow, whoever was struck, and before the dodge
        // returns early.
        tween(panel.barHpLeft).to(0.3, { value: blow.hp.left }, ease.sineOut).start();
        tween(panel.barHpRight).to(0.3, { value: blow.hp.right }, ease.sineOut).start();
        const { f_miss, f_hit } = target.look;
        // A dodge ends here: no flash, no number and no fall.
        if (blow.isDodged) return target.react(f_miss);
        this.flash(target);
        this.throwNumber(blow, target);
        if (target === loser) target.fall();
        else target.react(f_hit[blow.skillId ? 1 : 0]);
      },
      done,
    );
  }

  /** Where the blow lands. */
  private flash({ view, look }: Fighter) {
    view.comHitEffect.component.setData(this.resources.hit);
    view.comHitEffect.component.play(look.skinHit[1], false);
  }

  /** Above the head of who is hit, and well inside the screen. */
  private throwNumber({ harm, isCritical }: Blow, { view, isLeft }: Fighter) {
    const { panel } = this;
    const number = (isCritical ? UI_ComTfHpCutCrit : UI_ComTfHpCut).createInstance();
    // Picks the clip by side and kind: 01 for a hit on the left figure, and on the right 04 for a
    // critical and 06 for a plain one.
    const side = isLeft ? 0 : isCritical ? 3 : 5;
    const clip = isCritical ? `hui_tanchu0${side + 1}` : `pu_tanchu0${side + 1}`;
    number.tf.text = `${isCritical ? '' : '-'}${CnTools.formatNum(harm)}`;
    panel.addChild(number);
    // The figure sits deep in the scene while the number is a child of the panel, so its place is
    // converted by way of global coordinates.
    const { x, y } = panel.toLocal(view.toGlobal({ x: 0, y: 0 }));
    // In a panel 750 wide, an x of 40 becomes 200 and one of 700 becomes 550.
    number.setXY(Math.min(Math.max(x, farFromEdge), panel.width - farFromEdge), y);
    const { component } = number.comAni;
    component.setData(this.resources.numbers);
    component.addGObjectToPath('root/shuzi', number.tf);
    playOnce(number.comAni, clip, () => number.dispose());
    if (isCritical) component.playInChan(1, 'hui_01', false);
  }
}
