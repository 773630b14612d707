// Written by packages/zarnet/scripts/wrappers.mjs.
import '../toast/toast';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtToast = reactWrapper('zrt-toast');
