// Written by packages/zarnet/scripts/wrappers.mjs.
import '../step/step';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtStep = reactWrapper('zrt-step');
