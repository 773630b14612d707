// Written by packages/zarnet/scripts/wrappers.mjs.
import '../breadcrumb/breadcrumb';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtBreadcrumb = reactWrapper('zrt-breadcrumb');
