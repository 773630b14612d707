// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../notification-inline/notification-inline';

export const QuonNotificationInline = reactWrapper('quon-notification-inline');
