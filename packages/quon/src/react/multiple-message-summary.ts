// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../multiple-message-summary/multiple-message-summary';

export const QuonMultipleMessageSummary = reactWrapper('quon-multiple-message-summary');
