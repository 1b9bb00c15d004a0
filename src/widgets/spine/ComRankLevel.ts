import { random } from '../../engine';
import type { UI_ComRankLevel } from '../../ui/views/Main';
import { SelfPlaying } from './SelfPlaying';

/** What hangs on which bone of the plaque. */
const pinned = {
  btnTupo: 'root/境界线/境界线01/境界线02/境界按钮',
  btnJi: 'root/等级线/等级线01/等级线02/等级按钮',
  tfLevel: 'root/等级线/等级线01/等级线02/等级线03/等级名称',
  tfRealm: 'root/境界线/境界线01/境界线02/境界线03/境界名称',
  ldRealmIcon: 'root/境界线/境界线01/境界线02/境界线03/境界线04/配饰',
} as const;

/** The plaque of the home screen with realm, level and their two buttons. Its clips: two idle ones, level-up, breakthrough. */
export class ComRankLevel extends SelfPlaying<UI_ComRankLevel> {
  protected arrived() {
    for (const [child, bone] of Object.entries(pinned)) this.skeleton.pin(bone, this.ui[child as keyof typeof pinned]);
    this.playIdle();
  }

  /** Swings for ever, until another clip with an end of its own is asked for. */
  playIdle() {
    this.playIdx(random() > 0.8 ? 0 : 1, false, () => this.playIdle());
  }
}
