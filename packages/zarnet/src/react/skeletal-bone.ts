// Written by packages/zarnet/scripts/wrappers.mjs.
import '../skeletal-bone/skeletal-bone';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtSkeletalBone = reactWrapper('zrt-skeletal-bone');
