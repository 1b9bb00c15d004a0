import { App, LongTools } from '../../../app';
import { type CharacterImageRow, Config } from '../../../config';
import { ConfigTools, canImproveLook, Datas, hasNewLook, isLookOpen, ownedLook } from '../../../data';
import type { UI_BtnImage, UI_ComRole } from '../../../ui/views/Skin';
import { showFigure } from './figure';
import { timeLeft } from './timeLeft';

/** Types of the looks on each tab; those of the first tab go by the player's body. */
const typeOf = { base: () => Datas.allData.skin.base ?? 1, kungfu: () => 5, activity: () => 6 };
/** Tabs by the group of a look. */
const tabs = ['base', 'base', 'kungfu', 'activity'] as const;

export const wornLook = () => ConfigTools.getUseRoleId(Datas.allData.skin, Datas.role.base.realmId);

/** The tab of the looks: the figure turns to show each, beside it stands what the look gives and what it takes. */
export class PanelSkinComRole {
  /** The look that is shown. */
  static _roleSelect = 0;

  /** Begins with what is worn. */
  static open(comRole: UI_ComRole) {
    PanelSkinComRole._roleSelect = wornLook();
    comRole.c_tab.page = tabs[Config.getCharacterImage(wornLook())?.group ?? 0] ?? comRole.c_tab.page;
  }

  /** Draws the tab. The look that is shown stays, as it may have been raised; else the worn one comes, or the first. */
  static update(comRole: UI_ComRole) {
    const { skinList, c_tab } = comRole;
    const looks = Config.getCharacterImage_type(typeOf[c_tab.page]());
    const isHere = (id: number) => looks.some((look) => look.id === id);
    const shown = [PanelSkinComRole._roleSelect, wornLook()].find(isHere) ?? looks[0]?.id ?? 0;
    PanelSkinComRole._roleSelect = shown;
    skinList.itemRenderer = (i, row) => drawLook(row, looks[i]);
    skinList.selectedIndex = looks.findIndex(({ id }) => id === shown);
    skinList.numItems = looks.length;
    PanelSkinComRole.updateDatailsInfo(shown, comRole);
  }

  /** The player has tapped a look. */
  static showSelect(comRole: UI_ComRole) {
    PanelSkinComRole._roleSelect = (comRole.skinList.selectedRow?.data as number | undefined) ?? 0;
    PanelSkinComRole.update(comRole);
  }

  static updateDatailsInfo(skinId: number, comRole: UI_ComRole) {
    const look = Config.getCharacterImage(skinId);
    if (!look) return;
    const { btnLock, btnUp, comTenNeed, tfName, tfDesc, tfAdd } = comRole;
    const isOpen = isLookOpen(skinId);
    const level = ownedLook(skinId)?.level ?? 0;
    const res = Config.getCharacterRes(look.resId);
    if (res) showFigure(comRole.comRoleAni.component, res);
    comRole.c_nowUse.page = isOpen && skinId === wornLook() ? 'yes' : 'no';
    comRole.c_lock.page = comRole.btnUse.c_lock.page = isOpen ? 'no' : 'yes';
    if (!comRole.c_tab_is_activity || (isOpen && level >= look.levelLimit)) comRole.c_btnStatus_to_normal();
    else {
      comRole.c_btnStatus.page = isOpen ? 'unlock' : 'lock';
      if (isOpen) comTenNeed.component.setData(look.levelUp[0], look.levelUp[1]);
      else comTenNeed.component.setData(look.limit, 1);
      for (const button of [btnLock, btnUp]) button.c_hint.page = canImproveLook(look) ? 'yes' : 'no';
    }
    tfName.text = look.roleName + (look.levelUp.length && isOpen ? `${level}级` : '');
    tfDesc.text = look.desc;
    tfAdd.visible = look.upAttribute.length > 0;
    if (tfAdd.visible) tfAdd.text = bonusOf(look, level, isOpen);
    PanelSkinComRole.updateTimer(comRole);
    PanelSkinComRole.updateTab_redPoint(comRole);
  }

  static updateTab_redPoint(comRole: UI_ComRole) {
    comRole.tabActivity.c_hint.page = hasNewLook() ? 'yes' : 'no';
  }

  /** Looks that are lent for a while say how long; when the time is up, they are closed again. */
  static updateTimer(comRole: UI_ComRole) {
    const id = PanelSkinComRole._roleSelect;
    const isOpen = isLookOpen(id);
    const end = ownedLook(id)?.expireTime;
    comRole.tfTime.text = isOpen && end && !LongTools.isZeroOrNull(end) ? timeLeft(end) : '';
    if (!isOpen && comRole.c_lock_is_no) PanelSkinComRole.update(comRole);
  }
}

function drawLook(row: UI_BtnImage, look: CharacterImageRow) {
  const { id } = look;
  row.data = id;
  row.title = look.roleName;
  row.ldIcon.url = App.getResRoleSquareHeadImage(look.unlockHead);
  row.c_quality.page = `${look.quality}`;
  row.c_use.page = id === wornLook() ? 'yes' : 'no';
  row.c_lock.page = isLookOpen(id) ? 'no' : 'yes';
  row.c_select.page = id === PanelSkinComRole._roleSelect ? 'yes' : 'no';
  row.c_hint.page = canImproveLook(look) ? 'yes' : 'no';
}

/** What the look gives now and with one more level; of a closed one, what opening it gives. */
function bonusOf(
  { upAttribute: [[property, base, more]], levelLimit }: CharacterImageRow,
  level: number,
  open: boolean,
) {
  const at = (level: number) => ConfigTools.getPropertyAddStr(property, Math.round(base + more * level));
  if (!open) return at(1);
  return level >= levelLimit ? `${at(level)}(满)` : `${at(level)}　下一级:${at(level + 1)}`;
}
