// Written by packages/zarnet/scripts/wrappers.mjs.
import '../keyboard-navigator/keyboard-navigator';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtKeyboardNavigator = reactWrapper('zrt-keyboard-navigator');
