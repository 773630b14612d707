// Written by packages/zarnet/scripts/wrappers.mjs.
import '../treeitem/treeitem';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtTreeitem = reactWrapper('zrt-treeitem');
