// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../route-container/route-container';

export const QuonRouteContainer = reactWrapper('quon-route-container');
