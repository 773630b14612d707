// Written by packages/zarnet/scripts/wrappers.mjs.
import '../tag/tag';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtTag = reactWrapper('zrt-tag');
