type Bone = { name: string; parent?: string; x: number; y: number };
type Slot = { name: string; bone: string; picture: string | null; x?: number; y?: number; blend?: string; colour?: string };
type Colour = { colour: [number, string][] };
/** Time, value, and how it arrives (`in`) or leaves (`out`): 2 or 3 for a blow. */
type Move = [number, number, { in?: number; out?: number }?];
type Channels = Record<string, number>;
type Clip = {
  seconds: number;
  loop: boolean;
  events?: [number, string][];
  bones: Record<string, { rotate?: number[][]; move?: number[][]; scale?: number[][] }>;
  slots: Record<string, { picture?: [number, string | null][]; colour?: [number, string][] }>;
};

export function tree(text: string): Bone[];
export function clip(
  bones: Bone[],
  of: {
    seconds: number;
    loop?: boolean;
    events?: [number, string][];
    slots?: Clip['slots'];
    moves?: Record<string, Move[]>;
    also?: (channels: Channels, time: number, share: number) => void;
  },
): { data: Clip };
export function fade(opacity: [number, number][], colour?: string): Colour;
export function glow(seconds: number, steps: number, opacity: (share: number) => number, colour?: string): Colour;
export function thrown(
  name: string,
  time: number,
  direction: number,
  speed: number,
  life: number,
  more?: { gravity?: number; spin?: number; shrink?: number },
): { slot: Colour; move: (channels: Channels, time: number) => void };
export function slot(name: string, picture?: string | null, more?: Partial<Slot>): Slot;
export function random(from?: number, to?: number): number;
