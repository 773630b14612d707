// Written by packages/zarnet/scripts/wrappers.mjs.
import '../switch/switch';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtSwitch = reactWrapper('zrt-switch');
