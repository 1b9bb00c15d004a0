/** Object pool; reuses the object that was returned last. */
export class ObjPool<T> {
  readonly list: T[] = [];

  constructor(
    private readonly createFun: () => T,
    private readonly initFun: (object: T) => void = () => {},
    private readonly recoverFun: (object: T) => void = () => {},
  ) {}

  create() {
    const object = this.list.pop() ?? this.createFun();
    this.initFun(object);
    return object;
  }

  recover(object: T) {
    this.recoverFun(object);
    this.list.push(object);
  }
}
