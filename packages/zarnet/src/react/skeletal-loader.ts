// Written by packages/zarnet/scripts/wrappers.mjs.
import '../skeletal-loader/skeletal-loader';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtSkeletalLoader = reactWrapper('zrt-skeletal-loader');
