// Written by packages/zarnet/scripts/wrappers.mjs.
import '../pill/pill';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtPill = reactWrapper('zrt-pill');
