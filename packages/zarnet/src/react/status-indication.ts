// Written by packages/zarnet/scripts/wrappers.mjs.
import '../status-indication/status-indication';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtStatusIndication = reactWrapper('zrt-status-indication');
