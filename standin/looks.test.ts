/*
 * Dresses a player in a lent look, head, frame and title, then moves the world's clock on and
 * calls `live` by hand. One minute before seven days are over, the four must still be worn; at
 * seven days they go back, and the newest letter names look, frame and title.
 */
import { expect, test } from 'vitest';
import { Config, give } from './game';
import { handlers as mail } from './handlers/mail';
import { entitle, handlers, live, start } from './handlers/role';
import { someone } from './testing';

test('what can be worn for seven days is taken off when they are over, also from those who are away', () => {
  const player = someone();
  start(player);
  const { world, role, allinfo } = player;
  const { skin } = allinfo;
  // Read before the frame is changed, as this is what must come back.
  const own = skin.avatarFrame;
  const look = Config.Data.CharacterImage.find(({ useTm }) => useTm)!;
  const frame = Config.Data.CharacterAvatarFrame.find(({ useTm }) => useTm)!;
  const title = Config.Data.AppellationList.find(({ duration }) => duration)!;
  give(player, [
    [look.limit, 1],
    [frame.limit[1], 1],
  ]);
  const portrait = skin.head;
  handlers.changeSkin(player, { skinId: look.id });
  // The head whose limit names this look, so it should go when the look does.
  const lent = Config.Data.CharacterHead.find(({ limit: [kind, id] }) => kind === 1 && id === look.id)!.id;
  handlers.changeHead(player, { headId: lent });
  handlers.changeAvatarFrame(player, { avatarFrameId: frame.id });
  entitle(player, title.id);
  handlers.appellationAdorn(player, { appellation: title.id });
  const worn = () => [skin.useId, skin.head, skin.avatarFrame, role.base.appellationId];
  // 604,800 - 60 = 604,740 seconds.
  world.ahead += 7 * 86_400 - 60;
  live(world);
  expect(worn()).toEqual([look.id, lent, frame.id, title.id]);
  world.ahead += 60;
  live(world);
  expect(worn()).toEqual([0, portrait, own, 0]);
  const { context } = mail.mailList(player).mails.at(-1)!;
  for (const name of [look.roleName, frame.roleName, title.name]) expect(context).toContain(name);
});
