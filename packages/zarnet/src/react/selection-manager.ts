// Written by packages/zarnet/scripts/wrappers.mjs.
import '../selection-manager/selection-manager';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtSelectionManager = reactWrapper('zrt-selection-manager');
