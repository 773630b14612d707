// Written by packages/zarnet/scripts/wrappers.mjs.
import '../charcount/charcount';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtCharcount = reactWrapper('zrt-charcount');
