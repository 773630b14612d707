// Written by packages/zarnet/scripts/wrappers.mjs.
import '../trigger-keys/trigger-keys';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtTriggerKeys = reactWrapper('zrt-trigger-keys');
