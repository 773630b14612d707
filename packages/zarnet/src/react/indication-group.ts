// Written by packages/zarnet/scripts/wrappers.mjs.
import '../indication-group/indication-group';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtIndicationGroup = reactWrapper('zrt-indication-group');
