// Written by packages/zarnet/scripts/wrappers.mjs.
import '../selectable-behavior/selectable-behavior';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtSelectableBehavior = reactWrapper('zrt-selectable-behavior');
