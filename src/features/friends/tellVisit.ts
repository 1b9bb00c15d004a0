import { showItems } from '../../net';
import { ProtoData } from '../../proto';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';

/** What the last visit has brought, for a player who has gone on before he could see it. A new friend is in the book. */
export function tellVisit() {
  PanelPowUpAni.stopCachePow();
  showItems(ProtoData.instance.bookDraw?.datas?.flatMap(({ item }) => item ?? []));
}
