// Written by packages/zarnet/scripts/wrappers.mjs.
import '../stepper-button-group/stepper-button-group';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtStepperButtonGroup = reactWrapper('zrt-stepper-button-group');
