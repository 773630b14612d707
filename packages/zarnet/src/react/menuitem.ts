// Written by packages/zarnet/scripts/wrappers.mjs.
import '../menuitem/menuitem';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtMenuitem = reactWrapper('zrt-menuitem');
