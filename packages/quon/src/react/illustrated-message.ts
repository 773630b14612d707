// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../illustrated-message/illustrated-message';

export const QuonIllustratedMessage = reactWrapper('quon-illustrated-message');
