import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { LayoutBuild } from '../tools/layout/index';

/** A dialog with a list and the row of it, as most files are. */
const layout = (n: number) => `
<component name="Panel${n}_body" frame="dialog" title="书信" screen="Panel${n}" grow="1" gap="12">
  <controller name="c_state" pages="empty,list"/>
  <list name="list" item="ComRow${n}" virtual="true" grow="1" show="c_state:list"/>
  <text name="tfEmpty" style="hint" align="center" grow="1" show="c_state:empty">暂无书信</text>
  <row gap="24" align="center">
    <use name="btnDelete" of="BtnA${n}" title="删除已读"/>
    <use name="btnGetAll" of="BtnA${n}" title="一键领取" c_hint="yes"/>
  </row>
</component>
<component name="ComRow${n}" bg="row" flow="row" height="92" gap="16" pad="20 8">
  <image src="tile1" width="72"/>
  <column grow="1" gap="4">
    <text name="tfTitle" style="rowName">掌门来信</text>
    <text name="tfTime" style="small">三天前</text>
  </column>
  <text name="tfNum" style="rowNumber">128</text>
  <part of="hint"/>
</component>
<button name="BtnA${n}" width="260" height="84" bg="button"><text name="title"/><part of="hint"/></button>`;

/** How much faster than its goal the layout build is: a thousand components in two seconds, one of them at once. */
export default async function build() {
  const root = mkdtempSync(join(tmpdir(), 'layouts-'));
  const assets = fileURLToPath(new URL('../assets', import.meta.url));
  mkdirSync(join(root, 'assets/fgui/Big'), { recursive: true });
  symlinkSync(join(assets, 'main'), join(root, 'assets/main'));
  symlinkSync(join(assets, 'fgui/Common'), join(root, 'assets/fgui/Common'));
  const write = (n: number, text: string) => writeFileSync(join(root, `assets/fgui/Big/Panel${n}.xml`), text);
  for (let n = 0; n < 250; n++) write(n, layout(n));
  const layouts = new LayoutBuild(root);
  const run = () => {
    const start = performance.now();
    layouts.run();
    return performance.now() - start;
  };
  const all = run();
  write(7, layout(7).replace('三天前', '五天前'));
  const one = run();
  rmSync(root, { recursive: true });
  const line = (name: string, goal: number, ms: number, what: string) =>
    `${name}: ${(goal / ms).toFixed(1)} (${what} in ${Math.round(ms)} ms, goal ${goal} ms)`;
  return [line('layouts', 2000, all, '1000 components'), line('layout change', 100, one, 'one of 1000 components')];
}
