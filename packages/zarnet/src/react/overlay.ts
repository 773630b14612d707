// Written by packages/zarnet/scripts/wrappers.mjs.
import '../overlay/overlay';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtOverlay = reactWrapper('zrt-overlay');
