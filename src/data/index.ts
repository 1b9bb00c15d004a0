export * from './DataItem';
export * from './DataLocal';
export * from './Datas';
export * from './ServerTime';
export * from './stateHooks';
