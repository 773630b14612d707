// Written by packages/zarnet/scripts/wrappers.mjs.
import '../busy-indicator/busy-indicator';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtBusyIndicator = reactWrapper('zrt-busy-indicator');
