/*
 * Lists community pages, each going from a visit to a gift to taken. A tap on the first button
 * shares the page; its callback stores the visit locally and redraws, and only then does the row
 * offer the gift. Taking it is a request to the server, whose record decides what counts as taken.
 */
import { App } from '../../app';
import { Config, type MediaRow } from '../../config';
import { DataLocal, ServerTime } from '../../data';
import { ask } from '../../net';
import { PlatformWeb } from '../../platform';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelMedia } from '../../ui/views/Activity';
import { canTakeMedia, isMediaVisited } from './rules';

const sizes = ['one', 'two', 'three', 'foure'] as const;

/** Pages of the community: who has visited one takes its gift. */
export class PanelMedia extends Dialog<UI_PanelMedia> {
  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const media = Config.Data.Media[i];
      row.data = media;
      row.tf.setVars(media.desc);
      row.btnAttention.title = media.btnName;
      row.ldIcon.url = App.getResPath(media.icon);
      // Taken is tested before visited, as a visit stays on record after the gift is taken.
      row.c_state.page = !canTakeMedia(media) ? 'gotten' : isMediaVisited(media) ? 'get' : 'attention';
      // Rows are drawn again on each update; a running animation is left alone so that it does not
      // start over.
      if (row.c_state_is_get && !row.t_ani.playing) row.t_ani.play(undefined, -1);
      ListRender.render_UI_ComItemIcon(row.list, media.award);
      for (const icon of row.list.rows()) icon.c_award.page = row.c_state_is_gotten ? 'yes' : 'no';
    };
    this.addStageListItemClick(list, (row, { initiator }) => {
      const media: MediaRow = row.data;
      if (initiator === row.btnAttention) PlatformWeb.share(media.url, () => this.visited(media));
      else if (initiator === row.btnGet) ask(row.btnGet, 'receiveSocialMediaAward', media.id);
    });
  }

  private visited({ id }: MediaRow) {
    // The time is kept, not a mere flag: for a daily page `isMediaVisited` accepts only a visit of
    // today.
    DataLocal.data.mediaJumpInfo[id] = ServerTime.getServerTime();
    DataLocal.save();
    this.update();
  }

  override update() {
    const { list, c_size } = this.panel.body;
    const { length } = Config.Data.Media;
    // Two rows give index 1, 'two'; six are capped to index 3, 'foure'; none gives index -1, which
    // falls back to 'one'.
    c_size.page = sizes[Math.min(length, sizes.length) - 1] ?? 'one';
    list.numItems = length;
  }
}
