// Written by packages/zarnet/scripts/wrappers.mjs.
import '../menu/menu';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtMenu = reactWrapper('zrt-menu');
