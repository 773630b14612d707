import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { observer } from 'mobx-react-lite';
import type { Ticket } from '../records/tickets';
import { TicketDetailsView } from './ticket-details';
import { ticketService } from './ticket-service';

/** The navigation between the list of tickets and a single ticket. */
export function ticketSteps() {
  const known = new Map<string, Ticket>();
  const steps = new Steps<'ticket'>({
    address: 'tickets',
    views: { ticket: { load: async () => Active } },
    way: () => [],
    async enter(_, { subjectId }) {
      if (subjectId === undefined) return undefined;
      // After a reload or by a direct link, the ticket isn't known from the list yet.
      if (!known.has(subjectId))
        for (const ticket of await ticketService.tickets()) known.set(ticket.id, ticket);
      return known.has(subjectId) ? 'ticket' : undefined;
    },
  });
  const Active = observer(function Active() {
    const ticket = known.get(steps.place.subjectId!)!;
    return <TicketDetailsView key={ticket.id} ticket={ticket} />;
  });
  return {
    steps,
    open(ticket: Ticket) {
      known.set(ticket.id, ticket);
      void steps.open(ticket.id, 'ticket');
    },
    connect: (place: Place) => steps.connect(place),
  };
}
