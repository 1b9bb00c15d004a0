import { ask } from '../../net';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelTongJiLingAssist: () => void ask('bountyPublishList'),
  PanelTongJiLingFight: () => void ask('bountyFightRecord'),
};
