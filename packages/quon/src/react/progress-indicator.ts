// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../progress-indicator/progress-indicator';

export const QuonProgressIndicator = reactWrapper('quon-progress-indicator');
