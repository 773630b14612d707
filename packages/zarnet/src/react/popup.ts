// Written by packages/zarnet/scripts/wrappers.mjs.
import '../popup/popup';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtPopup = reactWrapper('zrt-popup');
