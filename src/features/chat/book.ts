import { KitObject } from '../../kit';
import { openChat } from '../../widgets/chat/openChat';

/** How the picture book opens screens that need more than their name. */
export const scenes = { PanelChat: () => openChat(new KitObject()) };
