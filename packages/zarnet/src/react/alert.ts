// Written by packages/zarnet/scripts/wrappers.mjs.
import '../alert/alert';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtAlert = reactWrapper('zrt-alert');
