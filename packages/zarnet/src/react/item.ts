// Written by packages/zarnet/scripts/wrappers.mjs.
import '../item/item';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtItem = reactWrapper('zrt-item');
