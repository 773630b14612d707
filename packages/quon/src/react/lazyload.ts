// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../lazyload/lazyload';

export const QuonLazyload = reactWrapper('quon-lazyload');
