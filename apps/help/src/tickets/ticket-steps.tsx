import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { observer } from 'mobx-react-lite';
import type { Ticket } from '../records/tickets';
import { TicketDetailsView } from './ticket-details';
import { ticketService } from './ticket-service';

/** The navigation between the list of tickets and a single ticket. */
export function ticketSteps() {
  const openedTickets = new Map<string, Ticket>();
  const steps = new Steps<'ticket'>({
    address: 'tickets',
    views: { ticket: { load: async () => OpenTicket } },
    way: () => [],
    async enter(_, { subjectId }) {
      if (subjectId === undefined) return undefined;
      // After a reload or by a direct link, the ticket isn't known from the list yet.
      if (!openedTickets.has(subjectId)) {
        const tickets = await ticketService.tickets();
        for (const ticket of tickets) openedTickets.set(ticket.id, ticket);
      }
      return openedTickets.has(subjectId) ? 'ticket' : undefined;
    },
  });
  const OpenTicket = observer(function OpenTicket() {
    const ticket = openedTickets.get(steps.place.subjectId!)!;
    return <TicketDetailsView key={ticket.id} ticket={ticket} />;
  });
  return {
    steps,
    open(ticket: Ticket) {
      openedTickets.set(ticket.id, ticket);
      void steps.open(ticket.id, 'ticket');
    },
    connect: (place: Place) => steps.connect(place),
  };
}
