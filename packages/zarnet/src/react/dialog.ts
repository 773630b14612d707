// Written by packages/zarnet/scripts/wrappers.mjs.
import '../dialog/dialog';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtDialog = reactWrapper('zrt-dialog');
