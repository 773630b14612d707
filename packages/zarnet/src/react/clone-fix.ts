// Written by packages/zarnet/scripts/wrappers.mjs.
import '../clone-fix/clone-fix';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtCloneFix = reactWrapper('zrt-clone-fix');
