export * from './events';
export * from './log';
export * from './node';
export * from './time';
export * from './tween';
