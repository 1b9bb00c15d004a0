import { beforeEach, describe, expect, test } from 'vitest';
import { type HandClock, headless } from '../../engine/testing';
import { atWork, Component, createRoot, type EventType, type KitEvent, KitObject, root } from '..';
import { finger } from '../testing';

let time: HandClock;
beforeEach(() => {
  time = headless();
  createRoot();
});

function put<T extends KitObject>(object: T, parent: Component = root, x = 0, y = 0, size = 100) {
  parent.addChild(object);
  object.setXY(x, y);
  object.setSize(size, size);
  return object;
}

function hear(object: KitObject, ...types: Exclude<EventType, 'itemClick'>[]) {
  const heard: KitEvent[] = [];
  for (const type of types) object.on(type, (event) => heard.push(event));
  return heard;
}

const touched = (x = 50, y = 50) => {
  let initiator: KitObject | undefined;
  const note = (event: KitEvent) => {
    initiator = event.initiator;
  };
  root.on('touchBegin', note);
  finger.tap(x, y);
  root.off('touchBegin', note);
  return initiator;
};

describe('the touched object', () => {
  test('is the innermost component; a picture only with handlers of its own', () => {
    const row = put(new Component());
    const head = put(new Component(), row);
    const picture = put(new KitObject(), head);
    expect(touched()).toBe(head);
    picture.on('click', () => {});
    expect(touched()).toBe(picture);
    picture.offAll('click');
    head.touchable = false;
    expect(touched()).toBe(root);
    row.on('click', () => {});
    expect(touched()).toBe(row);
  });

  test('lies under everything that is untouchable, invisible or empty', () => {
    const bottom = put(new Component());
    bottom.opaque = true;
    put(new Component());
    const hidden = put(new Component());
    hidden.opaque = true;
    hidden.visible = false;
    const dead = put(new Component());
    dead.touchable = false;
    put(new Component(), dead).opaque = true;
    expect(touched()).toBe(bottom);
  });

  test('is not what a clipping component cuts off', () => {
    const frame = put(new Component());
    put(new Component(), frame, 100).opaque = true;
    expect(touched(150)).not.toBe(root);
    frame.clip = true;
    expect(touched(150)).toBe(root);
  });
});

describe('a click', () => {
  test('that is the second half of a double tap does not reach what the first has uncovered', () => {
    const below = put(new Component());
    const above = put(new Component());
    const heard = hear(below, 'click');
    below.opaque = above.opaque = true;
    above.on('click', () => above.removeFromParent());
    finger.tap(50, 50);
    time.advance(200);
    finger.tap(55, 50);
    expect(heard.length).toBe(0);
    finger.tap(95, 50);
    time.advance(100);
    finger.tap(50, 50);
    expect(heard.length).toBe(2);
  });

  test.each([true, false])(
    'of a hasty finger does not reach what has come over a button (%s) or in its place',
    (stays) => {
      const [button, other] = [put(new Component()), put(new Component())];
      for (const each of [button, other]) each.opaque = true;
      const heard = hear(other, 'click');
      other.visible = false;
      button.on('click', () => {
        button.visible = stays;
        other.visible = true;
      });
      finger.tap(50, 50);
      finger.tap(50, 50);
      expect(heard.length).toBe(0);
      time.advance(300);
      finger.tap(50, 50);
      expect(heard.length).toBe(1);
    },
  );

  test('that was meant for a button at work does not reach what its answer has put in its place', () => {
    const [free, paid] = [put(new Component()), put(new Component())];
    for (const each of [free, paid]) each.opaque = true;
    const heard = hear(paid, 'click');
    paid.visible = false;
    free.on('click', () => {});
    finger.tap(50, 50);
    const rest = atWork(free);
    time.advance(2000);
    rest();
    free.visible = false;
    paid.visible = true;
    for (const later of [400, 200]) {
      time.advance(later);
      finger.tap(50, 50);
    }
    expect(heard.length).toBe(1);
  });

  test('goes outwards from the touched object until a handler stops it', () => {
    const panel = put(new Component());
    const row = put(new Component(), panel);
    const inner = put(new Component(), row);
    inner.opaque = true;
    const heard = [panel, row].map((object) => hear(object, 'click'));
    finger.tap(50, 50);
    expect(heard.flat().map((event) => event.initiator)).toEqual([inner, inner]);
    row.on('click', (event) => event.stop());
    finger.tap(50, 50);
    expect(heard.map((events) => events.length)).toEqual([1, 2]);
  });

  test('needs begin and end on one object; a tap that slips onto a neighbour counts', () => {
    const row = put(new Component());
    const [a, b] = [put(new Component(), row, 0, 0, 50), put(new Component(), row, 50, 0, 50)];
    for (const part of [a, b]) part.opaque = true;
    const heard = hear(row, 'click');
    finger.down(45, 20);
    finger.move(52, 20);
    finger.up(52, 20);
    expect(heard.map((event) => event.initiator)).toEqual([a]);
    finger.down(10, 20);
    finger.move(90, 20);
    finger.up(90, 20);
    finger.down(10, 20);
    finger.up(10, 500);
    expect(heard.length).toBe(1);
  });

  test('runs the handlers that were there when it began', () => {
    const row = put(new Component());
    const heard: string[] = [];
    row.on('click', () => {
      heard.push('first');
      row.offAll('click');
      row.on('click', () => heard.push('new'));
    });
    row.on('click', () => heard.push('second'));
    finger.tap(50, 50);
    finger.tap(50, 50);
    expect(heard).toEqual(['first', 'new']);
  });

  test('by code works on what is covered, not on what is disabled', () => {
    const row = put(new Component());
    const heard = hear(row, 'touchBegin', 'touchEnd', 'click');
    put(new Component()).opaque = true;
    root.press(row);
    expect(heard.map((event) => event.type)).toEqual(['touchBegin', 'touchEnd', 'click']);
    row.enabled = false;
    root.press(row);
    expect(heard.length).toBe(3);
  });
});

describe('a touch', () => {
  test('brings move and end to where it began, and its end also to what lies there by then', () => {
    const from = put(new Component());
    const heard = hear(from, 'touchBegin', 'touchMove', 'touchEnd');
    finger.down(50, 50);
    finger.move(500, 500);
    const copy = put(new Component(), root, 450, 450);
    const ends = hear(copy, 'touchEnd');
    finger.up(500, 500);
    expect(heard.map(({ type, x }) => `${type} ${x}`)).toEqual(['touchBegin 50', 'touchMove 500', 'touchEnd 500']);
    expect(ends.map((event) => event.initiator)).toEqual([copy]);
  });

  test('that is cancelled ends without end or click', () => {
    const box = put(new Component());
    const heard = hear(box, 'touchEnd', 'touchCancelled', 'click');
    finger.down(50, 50);
    root._touch.cancel();
    finger.up(50, 50);
    expect(heard.map((event) => event.type)).toEqual(['touchCancelled']);
  });

  test('scrolls the innermost pane that its movement fits, and clicks no more', () => {
    const moved: string[] = [];
    const pane = (name: string, axis: 'x' | 'y') => ({
      takes: (dx: number, dy: number) => Math.abs(dx) > Math.abs(dy) === (axis === 'x'),
      dragBegin: () => moved.push(`${name} begin`),
      dragMove: (x: number, y: number) => moved.push(`${name} ${axis === 'x' ? x : y}`),
      dragEnd: () => moved.push(`${name} end`),
      stop: () => false,
    });
    const outer = put(new Component());
    const inner = put(new Component(), outer);
    outer.scroll = pane('outer', 'y') as never;
    inner.scroll = pane('inner', 'x') as never;
    const heard = hear(inner, 'click');
    finger.down(50, 50);
    finger.move(50, 55);
    finger.move(50, 70);
    finger.up(50, 80);
    finger.down(50, 50);
    finger.move(70, 50);
    finger.up(50, 50);
    expect(moved).toEqual(['outer begin', 'outer 70', 'outer end', 'inner begin', 'inner 70', 'inner end']);
    expect(heard).toEqual([]);
  });

  test('takes a dragged object along at once', () => {
    const board = put(new Component(), root, 100, 100, 500);
    board.setScale(0.5, 0.5);
    const piece = put(new Component(), board);
    const heard = hear(piece, 'dragEnded', 'click');
    piece.on('touchBegin', () => root.startDrag(piece));
    finger.down(110, 110);
    finger.move(115, 120);
    expect([piece.x, piece.y]).toEqual([10, 20]);
    finger.up(120, 120);
    finger.move(300, 300);
    expect([piece.x, heard.map(({ type, x }) => `${type} ${x}`)]).toEqual([20, ['dragEnded 120']]);
  });
});
