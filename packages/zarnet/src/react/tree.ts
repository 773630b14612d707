// Written by packages/zarnet/scripts/wrappers.mjs.
import '../tree/tree';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtTree = reactWrapper('zrt-tree');
