import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { observer } from 'mobx-react-lite';
import type { Ticket } from '../records/tickets';
import { TicketDetailsView } from './ticket-details';
import { ticketService } from './ticket-service';

/** Beside the list, with which everybody begins: the ticket that is opened from it in its place. */
export function ticketSteps() {
  const known = new Map<string, Ticket>();
  const steps = new Steps<'ticket'>({
    address: 'tickets',
    views: { ticket: { load: async () => Active } },
    way: () => [],
    async enter(_, { subjectId }) {
      if (subjectId === undefined) return undefined;
      // After a reload, or by a link, nobody has pressed it in the list.
      if (!known.has(subjectId)) for (const ticket of await ticketService.tickets()) known.set(ticket.id, ticket);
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
