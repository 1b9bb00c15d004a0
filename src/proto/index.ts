export * from './client';
export { learnMessages } from './codec';
export * from './generated/enums';
export * from './generated/events';
export * from './generated/requests';
export type * from './generated/types';
