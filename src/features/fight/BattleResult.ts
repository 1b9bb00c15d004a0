import { CnTools, StrExt } from '../../app';
import { Config } from '../../config';
import type { ItemDTO, RewardDTO } from '../../proto';
import { ListRender } from '../../ui';
import type { UI_PanelFightResFailGet, UI_PanelFightWinItemGet } from '../../ui/views/Common';
import { ResultPanel } from '../../widgets/dialogs/ResultPanel';
import { entriesOf, entryOf, type RewardEntry } from '../../widgets/item/rewards';

/** A bout of crickets, by their ids. */
export interface Bout {
  atkID: number;
  defID: number;
  /** 1: the left one has won, 2: the right one, 3: neither. */
  resultNum: number;
}

const winners = ['yes', 'no', 'tiegame'] as const;

/**
 * How a battle ended, and what it brought. Callers `show()` it and fill it, first with the rewards, then with a line or
 * the bouts.
 */
export abstract class BattleResult<
  V extends UI_PanelFightWinItemGet | UI_PanelFightResFailGet = UI_PanelFightWinItemGet | UI_PanelFightResFailGet,
> extends ResultPanel<V> {
  setData(entries: readonly RewardEntry[]) {
    const { body } = this.panel;
    body.c_hasTxt_to_no();
    body.c_hasItem.page = entries.length ? 'yes' : 'no';
    ListRender.render_UI_ComItemIcon(
      body.list,
      entries.map(({ id, num }) => [id, num]),
    );
  }

  setDataByRewardDTOList(rewards?: readonly RewardDTO[] | null) {
    this.setData(entriesOf(rewards ?? []));
  }

  /** @contract */
  setDataByItemDTOList(items: readonly ItemDTO[] = []) {
    this.setData(items.map(entryOf));
  }

  /** Values are shown letter by letter. */
  setTxt(template: string, ...values: unknown[]) {
    const { body } = this.panel;
    body.c_hasTxt_to_yes();
    body.tfTxt.text = StrExt.fillMarkup(template, values);
  }

  setCuZhiRoundInfo(bouts: readonly Bout[]) {
    const { body } = this.panel;
    body.c_hasTxt_to_cuzhi();
    body.listCuZhi.itemRenderer = (i, row) => {
      const { atkID, defID, resultNum } = bouts[i];
      if (i + 1 < bouts.length) row.tfNumber.setVars(CnTools.getNumStr(i + 1));
      else row.tfNumber.text = '最终局';
      row.tfNameLeft.text = Config.getCricket(atkID)?.name ?? '';
      row.tfNameRight.text = Config.getCricket(defID)?.name ?? '';
      row.c_win.page = winners[resultNum - 1];
    };
    body.listCuZhi.numItems = bouts.length;
  }
}
