// Written by packages/zarnet/scripts/wrappers.mjs.
import '../trigger-hover/trigger-hover';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtTriggerHover = reactWrapper('zrt-trigger-hover');
