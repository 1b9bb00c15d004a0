import { expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { runAccountChange, setLoginData } from '../../data';
import { root } from '../../kit';
import { finger } from '../../kit/testing';
import { NewLoginRunnerData, questions } from '../../net';
import type { AllInfoDTO, RoleDTO } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import { play, say } from '../../widgets/testing';

const long = LongTools.numberToLong;

const gangdata = { gang: { id: long(1), name: '铁炉堂', masterid: 7 }, role: { id: 7, type: 'GT_Master' } } as const;
const realmTasks = [2011, 2012, 2013].map((taskId) => ({ taskId, progress: long(9999) }));

/** What the next player would do in the place of the last one. */
test.each<
  [begun: string, known: { allinfo?: AllInfoDTO; role?: RoleDTO }, begin: (pass: (ms: number) => void) => unknown]
>([
  [
    'a fight before which a master speaks',
    { allinfo: { stage: { stageId: 2009 } } },
    (pass) => {
      openPanel('PanelLevel');
      pass(500);
      finger.tapOn(shownPanel('PanelLevel')!.panel.btnAtk);
      pass(500);
      expect(shownPanel('PanelGuideDialog')).toBeDefined();
    },
  ],
  [
    'a breakthrough while the rewards of its trials are seen',
    { role: { realmTasks } },
    async (pass) => {
      openPanel('PanelTupo');
      pass(500);
      finger.tapOn(shownPanel('PanelTupo')!.panel.body.btnTupo);
      pass(400);
      const items = [{ tplId: 4010010, count: long(5) }];
      await say({ realmTaskCommit: { taskId: [2011, 2012, 2013], items } });
      pass(400);
      expect(shownPanel('PanelItemGet')).toBeDefined();
    },
  ],
  [
    'a rule of the guild that is kept when its window closes',
    { allinfo: { gangdata } },
    (pass) => {
      openPanel('PanelGangApplyFor');
      pass(500);
      finger.tapOn(shownPanel('PanelGangApplyFor')!.panel.body.checkRandom);
    },
  ],
  [
    'a lesson that waits at home for the end of the mail',
    {},
    (pass) => {
      const action = [['showGuideDialog', 'words2010']];
      Config.Data.GuideList = [
        { ...Config.Data.GuideList[0], series: 1, step: 1, events: [['enter', 'PanelMain']], action },
      ];
      openPanel('PanelMail');
      pass(500);
    },
  ],
])('nothing of the last player is done by the next one: %s', async (_, { allinfo, role }, begin) => {
  const { time, requests } = await play('stage', 'main', 'item', 'guide', 'guild', 'mail');
  const enter = (id: number, allinfo: AllInfoDTO = {}, role: RoleDTO = {}) => {
    NewLoginRunnerData.instance.loginServer = { id: 1 };
    setLoginData({ role: { base: { id, level: 5, realmId: 1010 }, ...role }, allinfo });
    questions.enter();
  };
  enter(7, allinfo, role);
  await begin((ms) => time.advance(ms));
  runAccountChange(true);
  expect(root.touchable).toBe(true);
  time.advance(3000);
  expect(PanelManager.panelList).toEqual([]);
  requests.length = 0;
  enter(8);
  expect(requests).toEqual([]);
});
