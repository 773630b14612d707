// Written by packages/zarnet/scripts/wrappers.mjs.
import '../avatar/avatar';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtAvatar = reactWrapper('zrt-avatar');
