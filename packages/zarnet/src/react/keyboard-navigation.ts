// Written by packages/zarnet/scripts/wrappers.mjs.
import '../keyboard-navigation/keyboard-navigation';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtKeyboardNavigation = reactWrapper('zrt-keyboard-navigation');
