// Written by packages/zarnet/scripts/wrappers.mjs.
import '../button/button';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtButton = reactWrapper('zrt-button');
