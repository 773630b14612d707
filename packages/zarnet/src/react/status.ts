// Written by packages/zarnet/scripts/wrappers.mjs.
import '../status/status';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtStatus = reactWrapper('zrt-status');
