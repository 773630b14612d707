// Written by packages/zarnet/scripts/wrappers.mjs.
import '../expand-collapse-behavior/expand-collapse-behavior';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtExpandCollapseBehavior = reactWrapper('zrt-expand-collapse-behavior');
