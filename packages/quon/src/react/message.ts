// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../message/message';

export const QuonMessage = reactWrapper('quon-message');
