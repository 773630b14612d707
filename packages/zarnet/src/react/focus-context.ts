// Written by packages/zarnet/scripts/wrappers.mjs.
import '../focus-context/focus-context';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtFocusContext = reactWrapper('zrt-focus-context');
