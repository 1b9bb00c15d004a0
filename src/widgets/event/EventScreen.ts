import { DateTimeTools } from '../../app';
import { ServerTime } from '../../data';
import type { Component, TextField } from '../../kit';
import { netEvents } from '../../net';
import { BasePanel, endScreens, farewell } from '../../ui';

/** An event that fills the screen: it tells how long it lasts, and closes when that is over. */
export abstract class EventScreen<
  View extends Component & { body: { tfTimeLess: TextField } },
> extends BasePanel<View> {
  /** In seconds since 1970. Read anew each time: an event can be prolonged, or come again. */
  protected abstract end(): number;
  /** As the bar at home calls it. */
  protected abstract readonly eventName: string;

  protected override onShown() {
    super.onShown();
    this.tick('end', () => this.countDown(), 1000, true);
  }

  protected override onHide() {
    super.onHide();
    netEvents.emit('activities');
  }

  private countDown() {
    const left = this.end() - ServerTime.getServerTime();
    this.panel.body.tfTimeLess.setVars(DateTimeTools.getSecFormatHHmmssByDayHour(Math.max(0, left)));
    if (left > 0) this.onSecond();
    else this.onEnd();
  }

  /** What else runs while the event is on. */
  protected onSecond() {}

  protected onEnd() {
    endScreens([this.panelKey], farewell(this.eventName));
  }
}
