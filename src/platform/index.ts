export * from './PlatformCommon';
export * from './PlatformWeb';
export * from './pay';
export * from './platform';
export * from './platformEnv';
export * from './RewardAd';
