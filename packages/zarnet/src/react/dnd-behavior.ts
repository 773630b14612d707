// Written by packages/zarnet/scripts/wrappers.mjs.
import '../dnd-behavior/dnd-behavior';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtDndBehavior = reactWrapper('zrt-dnd-behavior');
