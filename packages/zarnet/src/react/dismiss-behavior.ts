// Written by packages/zarnet/scripts/wrappers.mjs.
import '../dismiss-behavior/dismiss-behavior';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtDismissBehavior = reactWrapper('zrt-dismiss-behavior');
