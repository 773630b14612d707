// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../header/header';

export const QuonHeader = reactWrapper('quon-header');
