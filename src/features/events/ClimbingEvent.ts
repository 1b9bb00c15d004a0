import { DateTimeTools } from '../../app';
import { Datas, ServerTime } from '../../data';
import type { List, TextField } from '../../kit';
import { Dialog, endScreens, farewell } from '../../ui';
import type { UI_ComGiftBag, UI_ComTask, UI_PanelAcCuZhiWuDe, UI_PanelActLinMo } from '../../ui/views/Activity';
import { PackList } from '../../widgets/event/packs';
import { TaskList } from '../../widgets/event/tasks';
import type { ProgressStrip } from './ProgressStrip';

/** What makes one event of the kind. */
export interface Kind {
  name: string;
  group: number;
  /** A row of `ShopItems`, and `type` in `payment`. */
  gift: number;
  packs: number;
  /** In server seconds; 0: it has no end. */
  end(): number;
  dots: Record<'task' | 'progress' | 'gift', () => boolean>;
}

interface Parts {
  strip: ProgressStrip;
  page: string;
  count: () => number;
}

/** An event with tasks, packs, and a way up with a gift at each step. */
export abstract class ClimbingEvent<V extends UI_PanelActLinMo | UI_PanelAcCuZhiWuDe> extends Dialog<V> {
  protected abstract readonly kind: Kind;
  protected abstract readonly parts: Parts;
  private tasks!: TaskList<UI_ComTask>;
  private packs!: PackList;

  protected override onInit() {
    const { c_tab, listTask, listGiftBag } = this.panel.body;
    const { group, gift, packs } = this.kind;
    this.tasks = new TaskList(this, listTask as List<UI_ComTask>, group);
    this.packs = new PackList(this, listGiftBag as List<UI_ComGiftBag>, { gifts: gift, type: packs });
    this.addStageChanged(c_tab, () => {
      this.parts.strip.seen = undefined;
      this.update();
    });
  }

  protected override onShown() {
    this.parts.strip.seen = undefined;
    super.onShown();
    this.tick('end', () => this.countDown(), 1000, true);
  }

  override update() {
    const { body } = this.panel;
    const { strip, page, count } = this.parts;
    const { task, progress, gift } = this.kind.dots;
    body.tabTask.c_hint.page = task() ? 'yes' : 'no';
    body.tabFuYuan.c_hint.page = progress() ? 'yes' : 'no';
    body.tabGiftBag.c_hint.page = gift() ? 'yes' : 'no';
    (body.tfNumber as TextField).setVars(count());
    if (body.c_tab.page === page) strip.update();
    else if (body.c_tab.page === 'task') this.tasks.update();
    else this.packs.update();
  }

  /** The end is read anew each time: an event can be prolonged, or come again. */
  private countDown() {
    const { tfTimeLess } = this.panel.body;
    const end = this.kind.end();
    const left = end - ServerTime.getServerTime();
    tfTimeLess.visible = end > 0;
    tfTimeLess.setVars(DateTimeTools.getSecFormatHHmmssByDayHour(Math.max(0, left)));
    if (end > 0 && left < 0 && Datas.allData) endScreens([this.panelKey], farewell(this.kind.name));
  }
}
