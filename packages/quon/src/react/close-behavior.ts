// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../close-behavior/close-behavior';

export const QuonCloseBehavior = reactWrapper('quon-close-behavior');
