// Written by packages/zarnet/scripts/wrappers.mjs.
import '../toastbox/toastbox';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtToastbox = reactWrapper('zrt-toastbox');
