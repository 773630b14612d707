import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { Ticket } from '../records/tickets';

const looks = {
  OPEN: 'INFORMATION',
  IN_PROGRESS: 'WARNING',
  ANSWERED: 'SUCCESS',
  CLOSED: 'CLOSED',
} as const satisfies Record<NonNullable<Ticket['ticketStatus']>, string>;

export function TicketStatus({ row: { ticketStatus } }: { row: Ticket }) {
  const look = ticketStatus && looks[ticketStatus];
  return (
    <QelStatusIndicator
      statusType={look}
      text={look ? `tickets.status.${ticketStatus}` : ticketStatus}
    />
  );
}
