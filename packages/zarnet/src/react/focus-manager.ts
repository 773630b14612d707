// Written by packages/zarnet/scripts/wrappers.mjs.
import '../focus-manager/focus-manager';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtFocusManager = reactWrapper('zrt-focus-manager');
