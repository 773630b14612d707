// Written by packages/zarnet/scripts/wrappers.mjs.
import '../form-error/form-error';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtFormError = reactWrapper('zrt-form-error');
