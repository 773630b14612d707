// Written by packages/zarnet/scripts/wrappers.mjs.
import '../input-container/input-container';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtInputContainer = reactWrapper('zrt-input-container');
