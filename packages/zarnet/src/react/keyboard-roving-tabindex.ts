// Written by packages/zarnet/scripts/wrappers.mjs.
import '../keyboard-roving-tabindex/keyboard-roving-tabindex';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtKeyboardRovingTabindex = reactWrapper('zrt-keyboard-roving-tabindex');
