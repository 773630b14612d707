// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../nav-container/nav-container';

export const QuonNavContainer = reactWrapper('quon-nav-container');
