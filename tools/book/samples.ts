import { App } from '../../src/app/index.ts';
import { Config } from '../../src/config/index.ts';
import { Datas } from '../../src/data/index.ts';
import * as kit from '../../src/kit/index.ts';
import { SpineResLoad } from '../../src/ui/index.ts';
import { ComEquipIcon } from '../../src/widgets/equip/ComEquipIcon.ts';
import { ComUserHead } from '../../src/widgets/head/ComUserHead.ts';
import { ComBagInnerItem } from '../../src/widgets/item/ComBagInnerItem.ts';
import { ComItemIcon } from '../../src/widgets/item/ComItemIcon.ts';
import { ComItemIconNumNeedRed } from '../../src/widgets/item/ComItemIconNumNeedRed.ts';
import { ComKungFuIcon } from '../../src/widgets/kungfu/ComKungFuIcon.ts';
import { ComSpineFrame } from '../../src/widgets/spine/ComSpineFrame.ts';

/** Rows that a list gets where its layout does not say how many; lists inside rows are short. */
const usualRows = 8;
const innerRows = 4;
/** A controller of a row with more pages counts through a list of values. */
const mostPages = 8;

let next = 0;
const one = <T>(of: readonly T[]) => of[next++ % of.length];
const items = () => Config.Data.Item.filter(({ icon, type }) => icon && type < 4);
const counts = [1, 20, 3, 300, 10, 5000];
const heads = ['blade', 'elder', 'lady', 'wanderer', 'scholar', 'maid', 'drunkard', 'monk', 'falconer', 'healer'];
const picture = (path: string) => `bundle://localRemoteRes/${path}.png`;

/** "effect/Fx_ui_forge:idle" */
function play(figure: ComSpineFrame, sample: string) {
  const [path, clip, skin] = sample.split(':');
  SpineResLoad.loadSpineByFullPath(`${App.resBasePath}/spine/${path}`, (data) => {
    figure.setData(data);
    if (skin) figure.setSlotAttachmentBySkin(skin);
    figure.play(clip ?? data.clips.keys().next().value, true);
  });
}

/** What shared widgets show that nobody has filled. */
const widgets: [logic: abstract new (...view: never[]) => object, fill: (logic: never, sample?: string) => void][] = [
  [ComSpineFrame, (figure: ComSpineFrame, sample) => sample && play(figure, sample)],
  [ComItemIcon, (icon: ComItemIcon) => icon.itemId < 0 && icon.setData(one(items()).id, one(counts))],
  [ComBagInnerItem, (icon: ComBagInnerItem) => icon.setData(one(items()).id, one(counts))],
  [ComItemIconNumNeedRed, (need: ComItemIconNumNeedRed) => need.setData(one(items()).id, one(counts))],
  [ComKungFuIcon, (icon: ComKungFuIcon) => icon.kungfuId || icon.setData(one(Config.Data.KungFu).id)],
  [ComEquipIcon, (icon: ComEquipIcon) => icon.equipData || icon.setData(one(Datas.allData.equips))],
  [ComUserHead, (head: ComUserHead) => head.setHeadUrl(picture(`head/${one(heads)}`))],
];

const widgetOf = ({ component }: kit.Component) => widgets.find(([logic]) => component instanceof logic)?.[1];

/**
 * Fills a screen whose code is not written yet: texts have their samples, pictures and figures those that the layout
 * names, lists get rows on their different pages, shared widgets get something that they can show.
 */
export function fill(object: kit.KitObject, sample?: string, isInRow = false) {
  if (object instanceof kit.Loader && sample) object.url = /^\w+:/.test(sample) ? sample : picture(sample);
  if (object instanceof kit.ProgressBar && !object.value) object.value = object.max * 0.6;
  if (object instanceof kit.List && !object.childCount) {
    object.itemRenderer = (i, row) => {
      const turns = isInRow || widgetOf(row) ? [] : row._controllers;
      for (const controller of turns)
        if (controller.pageCount <= mostPages && controller.name !== 'c_hint')
          controller.selectedIndex = i % controller.pageCount;
      fill(row, undefined, true);
    };
    object.numItems = Number(sample ?? (isInRow ? innerRows : usualRows));
    return;
  }
  if (!(object instanceof kit.Component)) return;
  const fillWidget = widgetOf(object);
  if (fillWidget) return fillWidget(object.component as never, sample);
  const written = object._source?.children ?? [];
  object.children.forEach((child, i) => {
    fill(child, written[i]?.sample, isInRow);
  });
}
