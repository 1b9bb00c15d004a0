/*
 * Brings both figures onto the stage and sets them and the scenery moving. An entrance makes its
 * figure visible, plays a clip and passes on from that clip's callback, or at once if there is no
 * clip. The attacker's entrance also chooses the swords of both figures and starts the background
 * layers. Letters added to `panel.tfInfo` leave a trace of how far each entrance has come.
 */
import type { BaseFlowHandler } from '../../../app';
import { Config } from '../../../config';
import { log } from '../../../engine';
import { PanelMainRole } from '../../main/home/PanelMainRole';
import { FightHandler } from '../core/FightHandler';
import { anyOf, FightRunnerRoleAction } from '../core/FightRunnerRoleAction';
import type { ComFightRole } from '../stage/ComFightRole';

export class Hd_defEnter extends FightHandler {
  static override readonly HName = '守方入场';
  outComplete?: BaseFlowHandler;

  override run() {
    const { panel, rightRole } = this.data;
    const role = rightRole!;
    const clip = anyOf(role.ani.resConf!.f_enter_r);
    panel.tfInfo.text += 'G';
    role.ui.visible = true;
    const done = (mark: string) => {
      panel.tfInfo.text += mark;
      this.passTo(this.outComplete);
    };
    if (!clip) return done('h');
    FightRunnerRoleAction.play(role, clip, () => {
      // He may be at work already.
      if (role.ani.skeleton.animation === clip) done('i');
    });
  }
}

/**
 * Ends its branch: the idle clip loops, so there is no end to wait for and no exit to pass to.
 */
export class Hd_defPlayIdle extends FightHandler {
  static override readonly HName = '守方待机动作';

  override run() {
    const { rightRole, speed, fightData } = this.data;
    const { ani, ui } = rightRole!;
    ani.play(ani.resConf!.f_idle, true, speed);
    if (fightData?.type === 'BT_YUE_YA_SPRING') ui.comAniScaleEffect.visible = true;
  }
}

/** The attacker comes, and with him the scene begins to live. */
export class Hd_atkEnter extends FightHandler {
  static override readonly HName = '攻方入场';
  outComplete?: BaseFlowHandler;

  override run() {
    const { panel, leftRole, speed, battle } = this.data;
    const { tfInfo, comFightScene } = panel;
    const { comBg01, comBg03, comRoleFight } = comFightScene;
    const near = comBg01.component;
    const ground = comRoleFight.comBg02.component;
    const role = leftRole!;
    const clip = anyOf(role.ani.resConf!.f_enter_l);
    tfInfo.text += 'j';
    // Comes before the figure is made visible, so that the attacker does not appear with the wrong
    // sword.
    this.drawSwords();
    role.ui.visible = true;
    if (!clip) {
      tfInfo.text += 'k';
      return this.passTo(this.outComplete);
    }
    const begin = () => {
      near.playInChan(1, 'kph_start', false, speed);
      ground.playInChan(2, 'kph_start', false, speed);
    };
    // The clip itself tells by this event when the scenery starts. The listener must be there
    // before the clip is played, and is taken off when the clip ends.
    role.ani.addEventListener('kph_start', battle.live(begin));
    tfInfo.text += `l[${clip}]`;
    FightRunnerRoleAction.play(role, clip, () => {
      tfInfo.text += 'nmo';
      role.ani.removeEventListener('kph_start');
      near.play('idle', true, speed);
      near.playInChan(1, 'kph_start_idle', true, speed);
      ground.play('idle', true, speed);
      // Track 2 still holds the `kph_start` begun above, which the loop replaces. Track 1 is the
      // one on which an art may later play `kph_hit`.
      for (const track of [1, 2]) ground.playInChan(track, 'kph_idle', true, speed);
      comBg03.component.play('idle', true, speed);
      this.passTo(this.outComplete);
    });
  }

  private drawSwords() {
    const { leftRole, rightRole, fightData } = this.data;
    const { attacker, defender } = fightData!;
    // A missing id is looked up as 0. Where no sword is found, `draw` gets undefined.
    const left = Config.getEquip(attacker?.equipId ?? 0);
    if (!left) log.error('左方未装备剑');
    if (!defender?.equipId) log.warn('右方未装备剑');
    draw(leftRole!, left?.showSpine);
    draw(rightRole!, Config.getEquip(defender?.equipId ?? 0)?.showSpine);
  }
}

/** Of all swords that a figure has, one is seen. */
function draw({ ani }: ComFightRole, sword?: string) {
  // The slot with `_daoguang` follows its sword. Without `sword` no name matches, and all these
  // slots are hidden.
  for (const name of PanelMainRole.allSwordIcon)
    for (const slot of [name, `${name}_daoguang`]) ani.setSlotVisible(slot, name === sword);
}

export class Hd_atkPlayIdle extends FightHandler {
  static override readonly HName = '攻方待机动作';

  override run() {
    const { leftRole, speed } = this.data;
    const { ani } = leftRole!;
    ani.play(ani.resConf!.f_idle, true, speed);
  }
}
