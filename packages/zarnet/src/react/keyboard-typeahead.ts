// Written by packages/zarnet/scripts/wrappers.mjs.
import '../keyboard-typeahead/keyboard-typeahead';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtKeyboardTypeahead = reactWrapper('zrt-keyboard-typeahead');
