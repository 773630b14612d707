import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { quon } from '@vandrel/quon/quon';

const tickets = 'TicketManagementApp';

/** Leads to what the user has asked of support. Nothing for whoever has no tickets. */
export function TicketsButton() {
  if (!isAppAvailable(tickets)) return null;
  const open = () => void quon.api.loadApplication(tickets).catch((error) => quon.tracker.error(error));
  return <QelButton kind="tertiary" text="help.tickets" onClick={open} />;
}
