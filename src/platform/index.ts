export * from './PlatformCommon';
export * from './platform';
export * from './platformEnv';
export * from './RewardAd';
