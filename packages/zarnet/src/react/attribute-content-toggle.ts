// Written by packages/zarnet/scripts/wrappers.mjs.
import '../attribute-content-toggle/attribute-content-toggle';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtAttributeContentToggle = reactWrapper('zrt-attribute-content-toggle');
