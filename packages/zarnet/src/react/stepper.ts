// Written by packages/zarnet/scripts/wrappers.mjs.
import '../stepper/stepper';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtStepper = reactWrapper('zrt-stepper');
