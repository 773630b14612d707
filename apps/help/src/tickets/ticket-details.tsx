import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { codeText, useText } from '@vandrel/framework/locale';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { ticketTypes } from '../records/codes';
import type { Ticket, TicketDetails } from '../records/tickets';
import { useTicketApp } from './app-context';
import { TicketChatBanner } from './chat-banner';
import { TicketDetailsError } from './errors';
import type { Key } from './texts/en';
import { ticketService } from './ticket-service';
import { TicketStatus } from './ticket-status';

/**
 * How long a ticket's details stay valid, in milliseconds. Support may answer while the user waits
 * on this page.
 */
const freshFor = 30_000;

function detailsLoad(ticket: Ticket) {
  const details = new RefreshingLoad(() => ticketService.details(ticket), freshFor);
  return { load: details.load, connect: () => details.start() };
}

/** The page of one ticket. It shows the data of the list until the details are loaded. */
export const TicketDetailsView = observer(function TicketDetailsView({
  ticket,
}: {
  ticket: Ticket;
}) {
  const { load } = useController(() => detailsLoad(ticket));
  const { visitDetails } = useTicketApp();
  useEffect(visitDetails, []);
  const { value: details, error } = load;
  const detailsPlaceholder = () =>
    error ? (
      <TicketDetailsError error={error} onRetry={load.reload} />
    ) : (
      <QelSkeleton className="zrt-container" rows={2} />
    );
  return (
    <div className="tickets-details">
      <TicketFacts ticket={details ?? ticket} />
      {details?.supportHistory && <SupportHistory history={details.supportHistory} />}
      {!details && detailsPlaceholder()}
      <TicketChatBanner />
    </div>
  );
});

const fileDownload = new Action(ticketService.saveFile);

function TicketFacts({ ticket }: { ticket: Ticket & Partial<TicketDetails> }) {
  const text = useText<Key>();
  const dates = useDates();
  const { title, ticketNumber, type, createdBy, createdDate, associatedClient } = ticket;
  const { employees = [], year, deliveryMethod, address, additionalDetails, files = [] } = ticket;
  return (
    <QelCard header={title} headerActions={<TicketStatus row={ticket} />}>
      <Facts>
        <Fact label="tickets.number">{ticketNumber}</Fact>
        <Fact label="tickets.type">
          {type && ticketTypes.includes(type) ? text(`tickets.type.${type}`) : type}
        </Fact>
        <Fact label="tickets.createdBy">{createdBy}</Fact>
        <Fact label="tickets.createdOn">{dates.moment(createdDate)}</Fact>
        <Fact label="tickets.client">{associatedClient?.name}</Fact>
        <Fact label="tickets.employees">{employees.map(({ name }) => name).join(', ')}</Fact>
        <Fact label="tickets.employeesNumber">{employees.length > 1 && employees.length}</Fact>
        <Fact label="tickets.year">{year}</Fact>
        <Fact label="tickets.deliveryMethod">
          {deliveryMethod && codeText('tickets.delivery.', deliveryMethod)}
        </Fact>
        <Fact label="tickets.address">{address}</Fact>
        <Fact label="tickets.details">
          {additionalDetails && <span className="tickets-written">{additionalDetails}</span>}
        </Fact>
        <Fact label="tickets.files">
          {files.length > 0 &&
            files.map((file) => (
              <QelButton
                key={file.id}
                kind="tertiary"
                size="small"
                text={file.name}
                onClick={() => void fileDownload.run(ticket, file)}
              />
            ))}
        </Fact>
      </Facts>
    </QelCard>
  );
}

function SupportHistory({ history }: { history: TicketDetails['supportHistory'] }) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <QelCard header="tickets.history">
      {history.length === 0 && <p className="tickets-note">{text('tickets.history.none')}</p>}
      <ol className="tickets-history">
        {history.map(({ id, from, date, text: message }) => (
          <li key={id}>
            <strong>{from}</strong>{' '}
            <span className="tickets-note">{dates.moment(date, 'medium')}</span>
            <p className="tickets-written">{message}</p>
          </li>
        ))}
      </ol>
    </QelCard>
  );
}
