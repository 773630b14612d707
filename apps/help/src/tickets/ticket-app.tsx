import './tickets.css';
import { useController } from '@vandrel/framework/controller';
import { type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useChildTracker } from '@vandrel/quon/hooks';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { type ReactNode, useState } from 'react';
import { TicketAppContext, useTicketApp } from './app-context';
import { TicketChatBanner } from './chat-banner';
import { CreateTicketBanner, type CreateTicketBannerProps } from './create/create-ticket-banner';
import { TicketErrorBoundary } from './errors';
import { currentTicketOrigin } from './origin';
import { TicketList } from './ticket-list';
import { ticketSteps } from './ticket-steps';

function TicketAppFrame({ children }: { children?: ReactNode }) {
  const [, ChildTracker] = useChildTracker({ root: 'TicketManagementApp' });
  const [origin] = useState(currentTicketOrigin);
  const [detailsVisited, setDetailsVisited] = useState(false);
  const [autoOpen, setAutoOpen] = useState(origin.isAboutReprint);
  const app = {
    origin,
    detailsVisited,
    visitDetails: () => setDetailsVisited(true),
    autoOpen,
    endAutoOpen: () => setAutoOpen(false),
  };
  return (
    <ChildTracker>
      <TicketErrorBoundary>
        <TicketAppContext value={app}>{children}</TicketAppContext>
      </TicketErrorBoundary>
    </ChildTracker>
  );
}

function Tickets({ company }: Pick<CreateTicketBannerProps, 'company'>) {
  const { origin, detailsVisited } = useTicketApp();
  const { steps, open } = useController(ticketSteps);
  const { returnApp } = origin;
  const wayBack = returnApp && !detailsVisited && (
    <BackLink text="tickets.helpCenter" onClick={() => hashQuery.replace({ app: returnApp })} />
  );
  const list = (
    <div className="tickets">
      <QelUnifiedHeader titleKey="tickets.all" breadcrumb={wayBack} />
      <div className="tickets-banners">
        <CreateTicketBanner company={company} />
        <TicketChatBanner />
      </div>
      <TicketList onView={open} />
    </div>
  );
  const header = (
    <QelUnifiedHeader
      titleKey="tickets.ticket"
      breadcrumb={<BackLink text="tickets.all" onClick={() => void steps.open()} />}
    />
  );
  return <QelSteps steps={steps} header={header} otherwise={list} />;
}

export const TicketManagementApp = withLazyloadBoundary(Tickets, {
  Frame: TicketAppFrame,
  mapLoadToProps: ({ proposed }: StateChange) => ({
    company: workingCompany(proposed),
  }),
});
