import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { Ticket } from '../records/tickets';

const looks = { OPEN: 'INFORMATION', IN_PROGRESS: 'WARNING', ANSWERED: 'SUCCESS', CLOSED: 'CLOSED' } as const satisfies Record<
  Ticket['ticketStatus'],
  string
>;

export const TicketStatus = ({ row: { ticketStatus } }: { row: Ticket }) => (
  <QelStatusIndicator statusType={looks[ticketStatus] ?? ''} text={looks[ticketStatus] ? `tickets.status.${ticketStatus}` : ticketStatus} />
);
