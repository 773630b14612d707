// Written by packages/zarnet/scripts/wrappers.mjs.
import '../attribute-toggle/attribute-toggle';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtAttributeToggle = reactWrapper('zrt-attribute-toggle');
