export type { SkeletonEvent } from './clip';
export { SkeletonData, type SkeletonJson, skeletonData } from './data';
export type { Pinnable } from './pin';
export { placeholderSkeleton } from './placeholder';
export { Skeleton, type TrackEntry } from './Skeleton';
export { SkeletonPipe } from './view';
