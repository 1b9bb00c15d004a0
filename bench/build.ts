import { mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { figure, middle } from '../tools/figure';
import { LayoutBuild } from '../tools/layout/index';
import { parseXml } from '../tools/layout/xml';

const files = 250;
const rounds = 5;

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

/** Building layouts against only reading their XML: a thousand components, and one of them after a change. */
export default async function build() {
  const root = mkdtempSync(join(tmpdir(), 'layouts-'));
  const assets = fileURLToPath(new URL('../assets', import.meta.url));
  mkdirSync(join(root, 'assets/fgui/Big'), { recursive: true });
  symlinkSync(join(assets, 'main'), join(root, 'assets/main'));
  symlinkSync(join(assets, 'fgui/Common'), join(root, 'assets/fgui/Common'));
  const path = (n: number) => join(root, `assets/fgui/Big/Panel${n}.xml`);
  for (let n = 0; n < files; n++) writeFileSync(path(n), layout(n));
  const spent = { all: [] as number[], change: [] as number[], read: [] as number[] };
  const time = (side: number[], work: () => void) => {
    const start = performance.now();
    work();
    side.push(performance.now() - start);
  };
  for (let round = 0; round < rounds; round++) {
    const layouts = new LayoutBuild(root);
    time(spent.all, () => layouts.run());
    writeFileSync(path(7), layout(7).replace('三天前', `${round}天前`));
    time(spent.change, () => layouts.run());
    time(spent.read, () => {
      for (let n = 0; n < files; n++) parseXml(readFileSync(path(n), 'utf8'), '', () => {});
    });
  }
  rmSync(root, { recursive: true });
  const { all, change, read } = spent;
  const speed = Math.round((files * 4000) / middle(all));
  return [
    figure('build', `${speed} layouts a second, ${files * 4}`, all, read, 'only reading their XML'),
    figure('build after a change', `one of ${files * 4} layouts`, change, read, 'only reading the XML of all'),
  ];
}
