// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../status/status';

export const QuonStatus = reactWrapper('quon-status');
