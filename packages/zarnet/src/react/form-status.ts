// Written by packages/zarnet/scripts/wrappers.mjs.
import '../form-status/form-status';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtFormStatus = reactWrapper('zrt-form-status');
