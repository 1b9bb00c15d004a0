/*
 * Checks the objects of the kit through a root in a headless engine: coordinates, constraints,
 * groups, activity, disposal and the order of children. Some tests make plain components with
 * `box`, others build layouts through addPackage and packages.create. Most expectations follow
 * directly after a write, because positions and events must be right without a frame in between.
 * Where tweens matter, `time.advance` moves the clock by hand.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { tween } from '../../engine';
import { headless } from '../../engine/testing';
import { Component, createRoot, type Group, KitObject, packages, root } from '..';
import { addPackage } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(() => {
  time = headless();
  createRoot();
});

/**
 * Added to the parent first and placed afterwards, so x, y and size are written while it already
 * has a parent.
 */
function box(parent: Component, x = 0, y = 0, width = 100, height = 100) {
  const object = parent.addChild(new Component());
  object.setXY(x, y);
  object.setSize(width, height);
  return object;
}

describe('place', () => {
  test('a pivot that is no anchor moves nothing; as anchor it is what x and y place', () => {
    const object = box(root, 100, 100, 200, 50);
    object.setPivot(0.5, 0.5);
    expect(object.toGlobal({ x: 0, y: 0 })).toMatchObject({ x: 100, y: 100 });
    object.setScale(2, 2);
    // Doubling around the centre at 200/125 puts the corner at 200 - 200 = 0 and 125 - 50 = 75.
    expect(object.toGlobal({ x: 0, y: 0 })).toMatchObject({ x: 0, y: 75 });
    object.setPivot(0.5, 0.5, true);
    // With an anchor, local 0/0 is the pivot itself, which stands at x and y. At scale 2, a point
    // 2 units to the right is therefore 1 unit away locally.
    expect(object.toGlobal({ x: 0, y: 0 })).toMatchObject({ x: 100, y: 100 });
    expect(object.toLocal({ x: 102, y: 100 })).toMatchObject({ x: 1, y: 0 });
  });

  test('children, also those of scaled parents, know where they are without a frame in between', () => {
    const outer = box(root, 10, 20);
    outer.setScale(0.5, 0.5);
    const inner = box(outer, 100, 100);
    // The point is 110/100 inside outer; halved it is 55/50, and outer's own 10/20 makes 65/70.
    expect(inner.toGlobal({ x: 10, y: 0 })).toMatchObject({ x: 65, y: 70 });
    outer.x = 0;
    expect(inner.toLocal({ x: 50, y: 70 })).toMatchObject({ x: 0, y: 0 });
  });
});

describe('following', () => {
  const follow = (rule: object, frame = { x: 10, y: 0, w: 20, h: 20 }) => {
    addPackage('F', { Box: { children: [{ name: 'a', ...frame, follow: [rule] }] } });
    const view = packages.create('F', 'Box');
    view.setSize(200, 300);
    const { x, y, width, height } = view.child('a')!;
    return [x, y, width, height];
  };

  // The parent grows from 100 by 100 to 200 by 300. Centring thus adds half of 100 to x, 'right'
  // adds all of it, and 'share' doubles both place and width.
  test.each([
    [{ x: 'left' }, [10, 0, 20, 20]],
    [{ x: 'center', y: 'middle' }, [60, 100, 20, 20]],
    [{ x: 'right', y: 'bottom' }, [110, 200, 20, 20]],
    [{ x: 'width', y: 'height' }, [10, 0, 120, 220]],
    [{ x: 'share' }, [20, 0, 40, 20]],
  ])('a child follows the size of its parent by %j', (rule, expected) => {
    expect(follow(rule)).toEqual(expected);
  });

  test('a child goes along when a sibling moves or grows, also a pinned anchor', () => {
    addPackage('F', {
      Box: {
        children: [
          { name: 'name', w: 40 },
          { name: 'badge', x: 45, w: 10, pivot: [0.5, 0.5, true], follow: [{ to: 'name', x: 'right' }] },
        ],
      },
    });
    const view = packages.create('F', 'Box');
    view.child('name')!.width = 70;
    view.child('name')!.x = 5;
    // The name's right edge goes from 40 to 70 and then to 75, so the badge moves by 35 from 45.
    // Its x is the anchor point, and since only differences are added, the anchor needs no
    // correction.
    expect(view.child('badge')!.x).toBe(80);
  });
});

test('what stands beside a text stands beside the text as it is measured, not as the layout guessed', () => {
  // The layout leaves a gap of 10 between the guessed width of 50 and the badge at 60. The
  // follower starts from that guessed frame, so the gap survives when the measured width differs.
  addPackage('F', {
    Box: {
      children: [
        { name: 'name', kind: 'text', text: '沈砚秋', w: 50, h: 30, textStyle: { style: 'body' } },
        { name: 'badge', x: 60, w: 10, follow: [{ to: 'name', x: 'right' }] },
      ],
    },
  });
  const view = packages.create('F', 'Box');
  const [name, badge] = ['name', 'badge'].map((child) => view.child(child)!);
  // Compared with the measured width, so the test does not depend on the metrics of a font.
  expect(badge.x).toBe(name.width + 10);
  name.text = '沈';
  expect(badge.x).toBe(name.width + 10);
});

describe('a group', () => {
  // Three members of 30 and two gaps of 10 fill the group's 110 exactly, so nothing moves at
  // first. `places` reads the positions anew on each call.
  const create = () => {
    addPackage('G', {
      Row: {
        width: 300,
        children: [
          { name: 'g', kind: 'group', x: 100, w: 110, h: 20, groupLayout: { flow: 'row', gap: 10, align: 'center' } },
          ...['a', 'b', 'c'].map((name, i) => ({ name, x: 100 + i * 40, w: 30, h: 20, group: 'g' })),
        ],
      },
    });
    const view = packages.create('G', 'Row');
    const group = view.child<Group>('g')!;
    return { view, group, places: () => group.getIncludeList().map((member) => member.x) };
  };

  test('hides its members without touching their own flag', () => {
    const { view, group } = create();
    // Nodes outside the root are not active, so without this the last expectation could not hold.
    root.addChild(view);
    group.visible = false;
    const a = view.child('a')!;
    expect([a.visible, a.node.activeInHierarchy]).toEqual([true, false]);
    // Leaving the hidden group is enough to show the member again, as its own flag was never
    // changed.
    a.group = null;
    expect(a.node.activeInHierarchy).toBe(true);
  });

  test('closes up for hidden members around the point that its layout keeps', () => {
    const { view, places } = create();
    expect(places()).toEqual([100, 140, 180]);
    view.child('b')!.visible = false;
    // The hidden b is still in the list, so c stays at index 2. The remaining 70 are centred on
    // 155: a starts at 120 and c at 120 + 30 + 10.
    expect([places()[0], places()[2]]).toEqual([120, 160]);
    view.child('c')!.width = 50;
    // Now 90 are centred on the same 155, which puts the start at 110 and c at 150.
    expect([places()[0], places()[2]]).toEqual([110, 150]);
  });

  test('goes along with its parent beside its members, which follow by themselves', () => {
    // Group and member have the same constraint, and the group has no layout. The parent grows by
    // 200, so both go from 80 to 280; a member that was also carried along would end at 480.
    const place = { y: 80, h: 20, follow: [{ y: 'bottom' as const }] };
    addPackage('G', {
      Box: {
        children: [
          { name: 'g', kind: 'group', ...place },
          { name: 'a', ...place, group: 'g' },
        ],
      },
    });
    const view = packages.create('G', 'Box');
    view.height = 300;
    const [group, a] = [view.child('g')!, view.child('a')!];
    expect([group.y, a.y]).toEqual([280, 280]);
    // A direct write, unlike following the parent, does take the member along.
    group.y -= 10;
    expect(a.y).toBe(270);
  });

  test('takes its members along when it moves', () => {
    const { group, places } = create();
    group.setXY(0, 5);
    expect(places()).toEqual([0, 40, 80]);
  });
});

describe('activity', () => {
  test('each node hears a real change once, ancestors first, within the write', () => {
    const outer = box(root);
    const inner = box(outer);
    const leaf = box(inner);
    // Hidden before the listeners are added, so this change is not among those heard.
    inner.visible = false;
    const heard: string[] = [];
    for (const [name, object] of Object.entries({ outer, inner, leaf })) {
      object.node.on('active', () => heard.push(`${name} ${object.node.activeInHierarchy}`));
    }
    outer.visible = false;
    outer.visible = true;
    // Inner and leaf were inactive already, so toggling outer changes nothing for them.
    expect(heard).toEqual(['outer false', 'outer true']);
    inner.visible = true;
    inner.visible = true;
    expect(heard.slice(2)).toEqual(['inner true', 'leaf true']);
    outer.removeFromParent();
    // Leaving the parent counts as a change too, and goes down from ancestor to descendant.
    expect(heard.slice(4)).toEqual(['outer false', 'inner false', 'leaf false']);
  });

  test('an invisible object stays on stage, with its tweens', () => {
    const object = box(root);
    object.visible = false;
    tween(object).to(0.1, { x: 50 }).start();
    // Goes past the end of the tween, so x has reached its target although the object is hidden.
    time.advance(200);
    expect([object.onStage, object.x]).toEqual([true, 50]);
  });
});

describe('disposal', () => {
  test('ends the children, the nodes and the tweens; later writes do nothing', () => {
    const object = box(root);
    const child = box(object);
    const ended: string[] = [];
    object.node.on('destroyed', () => ended.push('object'));
    child.node.on('destroyed', () => ended.push('child'));
    tween(child).to(0.1, { x: 50 }).start();
    object.dispose();
    // The second call must do nothing: each 'destroyed' is expected once, the parent's before the
    // child's.
    object.dispose();
    time.advance(200);
    expect(ended).toEqual(['object', 'child']);
    // An x of 0 shows that the tween ended with the child and wrote nothing afterwards.
    expect([child.isDisposed, child.x, child.node.valid, root.childCount]).toEqual([true, 0, false, 0]);
    child.setScale(2, 2);
    child.visible = false;
    child.text = 'x';
    child.on('click', () => {});
    // addChildAt hands the child back without adding it when the parent is disposed.
    object.addChild(new KitObject());
    expect([child.has('click'), object.childCount]).toEqual([false, 0]);
  });
});

test.each([
  'text',
  'rich',
  'input',
  'image',
  'loader',
  'graph',
  'list',
  'group',
  'component',
  'label',
  'button',
  'bar',
  'slider',
  'combo',
] as const)('a disposed %s takes every write in silence', (kind) => {
  const data = { kind, list: { flow: 'column' }, combo: { popup: 'D/Part' } } as const;
  // These kinds can stand directly in a list of children; the others are kinds of component and
  // are reached through `use`.
  const isChild = ['text', 'rich', 'input', 'image', 'loader', 'graph', 'list', 'group'].includes(kind);
  addPackage('D', {
    Part: isChild ? {} : (data as never),
    View: { children: [{ name: 'a', ...(isChild ? (data as object) : { use: { of: 'D/Part' } }) }] },
  });
  const object = root.addChild(packages.create('D', 'View')).child('a')!;
  object.dispose();
  const values = { x: 1, width: 5, scaleX: 2, alpha: 0.5, visible: false, grey: true, enabled: true, color: '#ff0000' };
  // Not all kinds have these properties. Object.assign runs the setters where they exist and just
  // adds a plain property elsewhere.
  const more = {
    text: 'a',
    icon: '',
    title: 'b',
    numItems: 3,
    value: 2,
    selected: true,
    url: '',
    src: '',
    fillAmount: 0.5,
  };
  expect(() => Object.assign(object, values, more)).not.toThrow();
  // Gives anything that a write has put off the chance to run on the disposed object.
  time.advance(100);
});

describe('children', () => {
  test('end where they are told to', () => {
    const parent = box(root);
    const names = () => parent.children.map((child) => child.name).join('');
    for (const name of 'abcd') box(parent).name = name;
    parent.addChild(parent.child('a')!);
    expect(names()).toBe('bcda');
    // Counted after b is taken out: cda with b at index 2 gives cdba.
    parent.setIndex(parent.child('b')!, 2);
    expect(names()).toBe('cdba');
    // The a at index 3 moves down once c is taken out below it, so moveBefore passes 2 and c ends
    // just under a.
    parent.moveBefore(parent.child('c')!, 3);
    expect(names()).toBe('dbca');
    // Here a comes from above the target, so the index is used as it is.
    parent.moveBefore(parent.child('a')!, 1);
    expect(names()).toBe('dabc');
    // The displays must have moved along with the children, since their order decides what is
    // drawn on top.
    expect(parent.display.children.map((each) => parent.children.findIndex((child) => child.display === each))).toEqual(
      [0, 1, 2, 3],
    );
  });

  test('go to another parent alive and without leaving the stage', () => {
    const [from, to] = [box(root), box(root)];
    const child = box(from);
    let changes = 0;
    child.node.on('active', () => changes++);
    to.addChild(child);
    // addChildAt reports the new parent only once it is set, so the node never counts as off the
    // stage in between.
    expect([from.childCount, child.parent === to, changes]).toEqual([0, true, 0]);
  });
});
