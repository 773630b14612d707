// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../notification-banner/notification-banner';

export const QuonNotificationBanner = reactWrapper('quon-notification-banner');
