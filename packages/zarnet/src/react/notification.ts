// Written by packages/zarnet/scripts/wrappers.mjs.
import '../notification/notification';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtNotification = reactWrapper('zrt-notification');
