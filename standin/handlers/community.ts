/** Gifts of the community. Nobody here can see WeChat: players who have everything also follow the official account. */
import { Config, fail, type Handlers, type Player, rewardsOf } from '../game';

/**
 * The record starts undrawn, and isRich alone decides whether wechatAward will ever pay out.
 */
export const start = (player: Player) => {
  player.allinfo.wechatInfo = { status: player.isRich, isAward: false };
};

export const handlers = {
  wechatInfo: ({ allinfo: { wechatInfo } }) => ({ wechatInfo }),

  wechatAward(player) {
    const { wechatInfo } = player.allinfo;
    // A player without the status gets the same error as one who has already drawn.
    if (!wechatInfo?.status || wechatInfo.isAward) fail('ErrRewardDrawn');
    wechatInfo.isAward = true;
    return { wechatInfo, rewards: rewardsOf(player, Config.Data.ConstServer.weChatGift) };
  },

  bvWechatCircleTaskReceive(player, { taskId = 0 }) {
    const { allinfo } = player;
    const tasks = allinfo.circleTaskInfo?.taskList ?? [];
    // Being in the list is enough to refuse; the drawed flag itself is not read.
    if (tasks.some((task) => task.taskId === taskId)) fail('ErrTaskRewardDrawn');
    allinfo.circleTaskInfo = { taskList: [...tasks, { taskId, drawed: true }] };
    // A task without a row in the table yields an empty reward list.
    const rewards = rewardsOf(player, Config.getGameCircleTask(taskId)?.award ?? []);
    return { circleTaskInfo: allinfo.circleTaskInfo, rewards };
  },
} satisfies Handlers;
