// Written by packages/zarnet/scripts/wrappers.mjs.
import '../reset-behavior/reset-behavior';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtResetBehavior = reactWrapper('zrt-reset-behavior');
