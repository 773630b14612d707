// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../error/error';

export const QuonError = reactWrapper('quon-error');
