// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../router/router';

export const QuonRouter = reactWrapper('quon-router');
