import { calls } from '../app';
import { clock, timer } from '../engine';
import { RoleStore } from './RoleStore';

/** What is counted today, with the code that the rebate packs know it by. */
const codes = {
  /** Inner armour. */
  countNeiJiaQiangHua: 8,
  countKungfuLevelUp: 9,
  // Draws of the four groups of kungfu.
  countKungfuJianLevelUp: 10,
  countKungfuJueLevelUp: 11,
  countKungfuNeiLevelUp: 12,
  countKungfuShenLevelUp: 13,
  /** Exercises. */
  countLiangGong: 14,
  /** True qi gained. */
  countLianQi: 15,
  countDuanZao: 16,
  /** Level-ups and draws of companions. */
  countGanWu: 17,
  countLinMo: 18,
  /** Draws and upgrades of crickets. */
  countCuZhi: 19,
  countCuZhiLevelUp: 20,
  /** Refined equipment. */
  countEquipJL: 21,
};

type Counter = keyof typeof codes;

interface Day extends Record<Counter, number> {
  /** The device's date. */
  day: string;
  /** The offer of the first recharge was shown after a lost battle. */
  shouChongAlerted: boolean;
}

/** Changes are told so long after the last one, in ms: who hears of them may open screens. */
const quiet = 10;

const today = () => clock.date().toLocaleDateString();

class DayStore extends RoleStore<Day> {
  /** What the counters that change stood at when they were last told. */
  private readonly changed = new Map<string, number>();
  private telling = 0;

  constructor() {
    super('gameDay_', 1000, (stored) => {
      const counters = Object.fromEntries(Object.keys(codes).map((name) => [name, 0])) as Record<Counter, number>;
      const day = { day: today(), shouChongAlerted: false, ...counters };
      return this.watch(stored.day === day.day ? { ...day, ...stored } : day);
    });
  }

  override get data() {
    if (super.data.day !== today()) this.clear();
    return super.data;
  }

  override clear() {
    timer.cancel(this.telling);
    this.changed.clear();
    super.clear();
  }

  /** Each change is saved, and each count that is reached told once. */
  private watch(day: Day) {
    return new Proxy(day, {
      set: (day, name, value) => {
        const before = Reflect.get(day, name);
        if (before === value) return true;
        Reflect.set(day, name, value);
        this.save();
        if (name in codes) {
          if (!this.changed.has(String(name))) this.changed.set(String(name), before);
          timer.cancel(this.telling);
          this.telling = timer.once(quiet, () => this.tell(day));
        }
        return true;
      },
    });
  }

  private tell(day: Day) {
    const changed = new Map(this.changed);
    this.changed.clear();
    for (const name of Object.keys(codes) as Counter[])
      for (let count = (changed.get(name) ?? day[name]) + 1; count <= day[name]; count++)
        calls.shop?.countOfDay(codes[name], count);
  }
}

/** What a role has done today on this device. It starts anew at midnight, and saves itself: `data.countDuanZao++`. */
export const DataLocalDay = new DayStore();
