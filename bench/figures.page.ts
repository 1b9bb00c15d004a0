/*
 * Loads one skeleton, puts twenty looping fighters on the stage and gives, for each of 120 frames,
 * the ms that their `advance` calls took together.
 */
import { ActivityNode, loadAddress, Skeleton, type SkeletonData, startRenderer } from '../src/engine';

const frames = 120;

const load = (address: string) =>
  new Promise<SkeletonData>((done, fail) =>
    loadAddress(address, 'skeleton', (error, data) => (data ? done(data) : fail(error))),
  );

/** Time that twenty fighters take in a frame, without waiting for the graphics card. */
export default async function measure() {
  const { stage, ready } = startRenderer();
  await ready;
  const data = await load('bundle://localRemoteRes/spine/role/fight_role');
  const node = new ActivityNode(true);
  const fighters = Array.from({ length: 20 }, (_, i) => {
    const fighter = new Skeleton(node);
    fighter.data = data;
    fighter.setClip(0, 'f_atk', true);
    // Fighter 10 starts 0.5 s into the clip, so the twenty do not share one pose.
    fighter.advance(i / 20);
    // Five to a row: fighter 7 stands at x 360, y 680.
    fighter.display.position.set(60 + (i % 5) * 150, 400 + Math.floor(i / 5) * 280);
    stage.addChild(fighter.display);
    return fighter;
  });
  const spent: number[] = [];
  for (let i = 0; i < frames; i++) {
    const start = performance.now();
    for (const fighter of fighters) fighter.advance(1 / 60);
    spent.push(performance.now() - start);
    // This wait lies outside the measured span.
    await new Promise(requestAnimationFrame);
  }
  return spent;
}
