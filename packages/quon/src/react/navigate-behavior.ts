// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../navigate-behavior/navigate-behavior';

export const QuonNavigateBehavior = reactWrapper('quon-navigate-behavior');
