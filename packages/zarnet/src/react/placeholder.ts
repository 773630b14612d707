// Written by packages/zarnet/scripts/wrappers.mjs.
import '../placeholder/placeholder';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtPlaceholder = reactWrapper('zrt-placeholder');
