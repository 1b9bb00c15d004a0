import { random } from '../engine';

export class ArrayExt {
  static randomItem<T>(list: readonly T[]): T | undefined {
    return list[Math.floor(random() * list.length)];
  }
}
