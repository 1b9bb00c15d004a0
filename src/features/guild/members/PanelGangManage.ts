/*
 * Shows the guild's public face and lets those with the right change it. The four texts share one
 * path: a button opens an editor, the editor hands back its text through `onSure`, and the request
 * goes out from here. The flag has its own panel and callback. What is displayed comes from the
 * shared guild record, which `update` reads.
 */
import { LongTools, toast } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { ask } from '../../../net';
import { Dialog, openPanel } from '../../../ui';
import type { UI_PanelGangManage } from '../../../ui/views/Faction';
import { showFlag } from '../../../widgets/head/showFlag';
import { DataGang } from '../DataGang';
import { copy } from './copy';

/** The guild as it shows itself to others. Its leaders change what it says, its master also its name and its flag. */
export class PanelGangManage extends Dialog<UI_PanelGangManage> {
  protected override onInit() {
    const { body } = this.panel;
    // Each row holds the button, the editor to open, the kind of text it is set to, the request
    // that sends it, and the field of the guild's record where the new text will be found.
    for (const [button, editor, type, request, member] of [
      [body.btnEditerName, 'PanelGangCompileName', 'gangName', 'gangRename', 'name'],
      [body.btnEditerWeiXin, 'PanelGangCompileName', 'wx', 'gangWeixin', 'masterWx'],
      [body.btnEditerManifesto, 'PanelGangCompileDocument', 'xuanyan', 'gangClaim', 'claim'],
      [body.btnEditerNotice, 'PanelGangCompileDocument', 'gonggao', 'gangNotice', 'notice'],
    ] as const)
      this.addStageClick(button, () => {
        // The editor decides the right: name and contact are for the master, the two longer texts
        // for all leaders. It is checked at the tap, so a duty changed since the panel opened
        // counts.
        const mayWrite = editor === 'PanelGangCompileName' ? DataGang.isMaster : DataGang.isLeader;
        if (!mayWrite) return toast(Config.Data.Lang.gangCannotEdit);
        openPanel(editor, (panel) => {
          panel.setShowType(type);
          // What is refused can be mended; where only the answer got lost, the guild says it already.
          panel.onSure = async (text) => {
            const isDone = await ask(panel.panel.body.btnSave, request, text);
            // Compared with the trimmed text: " abc " counts as accepted once the record says
            // "abc". Otherwise the editor stays open with what was written.
            if (isDone || Datas.allData.gangdata.gang?.[member] === text.trim()) panel.hide();
          };
        });
      });
    this.addStageClick(body.btnReplace, () =>
      openPanel('PanelGangFlag', (panel) => {
        panel.onSelectFlag = (flag) => {
          // Choosing the flag that already flies costs no request, just a word to the player.
          if (flag === Datas.allData.gangdata.gang?.flag) toast(Config.Data.Lang.gangFlagInUse);
          else ask('gangFlag', flag);
        };
      }),
    );
    this.addStageClick(body.btnCopyNumber, () => copy(LongTools.toString(Datas.allData.gangdata.gang?.id)));
    this.addStageClick(body.btnCopyWeiXin, () => copy(Datas.allData.gangdata.gang?.masterWx));
  }

  override update() {
    const { gang } = Datas.allData.gangdata;
    if (!gang) return;
    const { body } = this.panel;
    showFlag(body.ldFlag, gang.flag);
    body.tfName.setVars(gang.name ?? '');
    body.tfNumber.setVars(LongTools.toString(gang.id));
    body.tfLV.setVars(gang.level ?? 0);
    // A level that the table does not know shows 0 as its limit.
    body.tfMemberInfo.setVars(gang.members ?? 0, Config.getGangLevel(gang.level!)?.maxMember ?? 0);
    body.tfFight.setVars(LongTools.toFormatString(gang.power));
    body.tfWeiXin.setVars(gang.masterWx || '未留');
    // Without a contact the text above is a placeholder, and there is nothing to copy.
    body.btnCopyWeiXin.visible = !!gang.masterWx;
    body.tfText.setVars(gang.claim ?? '');
    body.tfNotice.setVars(gang.notice ?? '');
  }
}
