import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { quon } from '@vandrel/quon/quon';

const ticketAppId = 'TicketManagementApp';

/**
 * A button that opens the user's support tickets. Hidden if the user can't open that application.
 */
export function TicketsButton() {
  if (!isAppAvailable(ticketAppId)) return null;
  const open = () =>
    void quon.api.loadApplication(ticketAppId).catch((error) => quon.tracker.error(error));
  return <QelButton kind="tertiary" text="help.tickets" onClick={open} />;
}
