// Written by packages/zarnet/scripts/wrappers.mjs.
import '../form-field/form-field';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtFormField = reactWrapper('zrt-form-field');
