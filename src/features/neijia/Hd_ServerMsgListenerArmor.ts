/*
 * Takes the three armour answers, replaces the armour state with what each brings, and then
 * redraws the armour screen if it is shown. The state is replaced even with the screen closed.
 * Buying leads on to a request to wear, whose own answer then arrives at ArmorUse.
 */
import { App, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { DataArmor, DataLocalDay, Datas } from '../../data';
import { ask, type Handlers, ServerMsgListener } from '../../net';
import { PanelManager, shownPanel } from '../../ui';
import { PanelAni } from '../../widgets/spine/PanelAni';

/** Brings what the server says about inner armour into the player state, and the screen up to date. */
export class Hd_ServerMsgListenerArmor extends ServerMsgListener {
  protected readonly handlers = {
    ArmorUse({ armor = {} }) {
      Datas.allData.armor = armor;
      shownPanel('PanelNeijia')?.update();
    },

    ArmorUp({ armor = {} }) {
      // Must be read before the state is replaced, or the comparison below would find no
      // difference.
      const before = DataArmor.now;
      Datas.allData.armor = armor;
      const { rank, level } = DataArmor.now;
      // One for each answer, however many threads it used up, and also when the screen is closed.
      DataLocalDay.data.countNeiJiaQiangHua++;
      const screen = shownPanel('PanelNeijia');
      if (!screen) return;
      if (rank !== before.rank || level !== before.level) {
        screen.showLevelUpEffect(rank !== before.rank);
        playLevelUp();
      } else screen.update();
      PanelManager.disposePanelByKey('PanelNeijiaUpgrade');
    },

    /** What was bought is put on at once. */
    ArmorBuy({ armor = {} }) {
      Datas.allData.armor = armor;
      const bought = armor.list?.at(-1);
      if (bought) ask('armorUse', bought);
      const screen = shownPanel('PanelNeijia');
      if (!screen) return;
      // Keeps the chosen armour in view; update would jump back to the one still worn until
      // ArmorUse arrives.
      screen.lookAgain();
      PanelAni.show(Config.Data.PanelAni.neijiaRankUp);
      playLevelUp();
    },
  } satisfies Handlers;
}

const playLevelUp = () => SoundPlayer.inst.playOneShot(App.getSoundPath(Config.Data.Sound.levelUp));
