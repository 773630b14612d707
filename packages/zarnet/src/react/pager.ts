// Written by packages/zarnet/scripts/wrappers.mjs.
import '../pager/pager';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtPager = reactWrapper('zrt-pager');
