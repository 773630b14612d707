// Written by packages/zarnet/scripts/wrappers.mjs.
import '../selection-behavior/selection-behavior';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtSelectionBehavior = reactWrapper('zrt-selection-behavior');
