// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../multiple-message/multiple-message';

export const QuonMultipleMessage = reactWrapper('quon-multiple-message');
