// Written by packages/zarnet/scripts/wrappers.mjs.
import '../file/file';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtFile = reactWrapper('zrt-file');
