import { test } from 'vitest';
import { walk } from './walk';

const game = walk('柳三更');
const enter = (tab: string) => game.tap(`PanelMain-panel-comTabs-${tab}`);

test('a beginner sees what opens the places of the world, and finds them open later', async () => {
  await enter('btnJianghulu');
  await game.see('btnNyg-tfLock', '练到13重，方可入南岩观');
  await game.tap('PanelJiangHu-panel-comTabs-btnBiwu');
  await game.see('btnYwt-tfLock', '练到12重，方可上演武台');
  await game.leave('PanelShiJing', 'comTabs-btnMain');

  game.command('GmSetLevel', 15);
  await enter('btnJianghulu');
  await game.see('PanelJiangHu');
  await game.gone('btnNyg-tfLock');
  await game.see('btnLjf-tfLock', '突破至聚气境，方可登论剑峰');
});
