// Written by packages/zarnet/scripts/wrappers.mjs.
import '../overflow/overflow';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtOverflow = reactWrapper('zrt-overflow');
