// Written by packages/zarnet/scripts/wrappers.mjs.
import '../trigger-events/trigger-events';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtTriggerEvents = reactWrapper('zrt-trigger-events');
