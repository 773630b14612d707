// Written by packages/zarnet/scripts/wrappers.mjs.
import '../field-generator/field-generator';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtFieldGenerator = reactWrapper('zrt-field-generator');
