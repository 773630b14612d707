import { parseServiceTime } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { isValid } from 'date-fns';
import { compact, uniq } from 'es-toolkit';
import { ticketStatuses, ticketTypes } from '../records/codes';
import type { Ticket } from '../records/tickets';
import { TICKETS_CHANGED, ticketService } from './ticket-service';
import { TicketStatus } from './ticket-status';

/** Returns the text keys of codes, such as `{ OPEN: 'tickets.status.OPEN' }`. */
const textKeysOf = <Code extends string>(codes: readonly Code[], prefix: string) =>
  Object.fromEntries(codes.map((code) => [code, `${prefix}.${code}`])) as Record<Code, string>;

/** Returns `undefined` if the date is missing, as in old tickets. */
function createdOn({ createdDate }: Ticket): Date | undefined {
  const moment = new Date(parseServiceTime(createdDate ?? ''));
  return isValid(moment) ? moment : undefined;
}

const ticketList = () => {
  let creators: readonly string[] = [];
  return list<Ticket>()({
    key: ({ id }) => id,
    load: async () => {
      const tickets = await ticketService.tickets();
      const names = compact(tickets.map(({ createdBy }) => createdBy));
      creators = uniq(names).toSorted();
      return tickets;
    },
    columns: {
      createdDate: {
        text: 'tickets.createdOn',
        value: createdOn,
        date: 'medium',
        draw: CreationDate,
        sort: 'desc',
      },
      createdBy: { text: 'tickets.createdBy', search: true },
      ticketNumber: { text: 'tickets.number', draw: TicketName, search: true },
      title: { text: 'tickets.title', search: true, hidden: true },
      associatedClient: {
        text: 'tickets.client',
        value: ({ associatedClient }) => associatedClient?.name,
        search: true,
      },
      type: { text: 'tickets.type', search: true },
      ticketStatus: { text: 'tickets.status', draw: TicketStatus },
    },
    filters: {
      type: optionsFilter(textKeysOf(ticketTypes, 'tickets.type')),
      ticketStatus: optionsFilter(textKeysOf(ticketStatuses, 'tickets.status')),
      createdBy: loadedOptionsFilter(async () => creators.map((name) => ({ id: name, name }))),
    },
    size: 50,
    remember: 'tickets',
    follows: TICKETS_CHANGED,
  });
};

/** The tickets of all companies of the user. */
export function TicketList({ onView }: { onView(ticket: Ticket): void }) {
  const tickets = useController(ticketList);
  return (
    <QelList
      list={tickets}
      label="tickets.all"
      autoId={`${testId}.table`}
      onOpen={onView}
      narrowRow={(row) => <TicketCard row={row} />}
      empty={
        <QelEmptyStateMessage
          icon="ico_document_list_pen"
          title="tickets.none"
          description="tickets.noneText"
        />
      }
      ids={ids}
    />
  );
}

const testId = 'component.ticketList';
const ids = {
  onlyAttribute: 'data-testid',
  head: (column: string) =>
    column === 'createdDate' ? `${testId}.sortButton` : `${testId}.${column}`,
  row: (index: number) => `${testId}.tableContent.${index}`,
  search: `${testId}.input.filterTickets`,
} as const;

/**
 * The date opens the ticket. Screen readers also get the title, because a date alone doesn't tell
 * what it opens.
 */
function CreationDate({ row }: { row: Ticket }) {
  const dates = useDates();
  const created = createdOn(row);
  return (
    <>
      {created ? dates.day(created) : '—'}
      <span className="sr-only"> {row.title}</span>
    </>
  );
}

const TicketName = ({ row: { ticketNumber, title } }: { row: Ticket }) => (
  <span className="tickets-name">
    {title}
    <small>{ticketNumber}</small>
  </span>
);

/** A ticket as a card, for narrow screens without room for a table. */
function TicketCard({ row }: { row: Ticket }) {
  const dates = useDates();
  const { title, associatedClient } = row;
  const created = createdOn(row);
  return (
    <>
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <span className="qel-list-name">{title}</span>
        </button>
        <p>{compact([dates.day(created), associatedClient?.name]).join(' · ')}</p>
      </div>
      <div className="qel-list-beside">
        <TicketStatus row={row} />
      </div>
    </>
  );
}
