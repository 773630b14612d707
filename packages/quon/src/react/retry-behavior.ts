// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../retry-behavior/retry-behavior';

export const QuonRetryBehavior = reactWrapper('quon-retry-behavior');
