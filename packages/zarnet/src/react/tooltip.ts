// Written by packages/zarnet/scripts/wrappers.mjs.
import '../tooltip/tooltip';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtTooltip = reactWrapper('zrt-tooltip');
