import './partners.css';
import { useController } from '@vandrel/framework/controller';
import { sendEvent } from '@vandrel/framework/eventing';
import { followLink } from '@vandrel/framework/follow-link';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { loadOnce } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import { pageVariables } from '@vandrel/framework/page';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { mayCheckRightToWork } from '@vandrel/people/right-to-work';
import { compact } from 'es-toolkit';
import type { ReactNode } from 'react';
import { issueStatuses } from '../data/partner-codes';
import type { ConnectIssue, ReportingClient } from '../data/partners';
import { siteOf } from '../data/sites';
import { loadIssues, loadIssuesSummary, loadReportingClients } from './partners-service';
import { inReportingOrder } from './reporting-order';
import type { Key } from './texts/en';

interface PageProps<T> {
  title: Key;
  load(company: ClientSelectionItem): Promise<T>;
  children(found: T): ReactNode;
}

/** A partner's page, with a link back to the HR Center. */
function Page<T>({ title, load: loadContent, children }: PageProps<T>) {
  useSubappRegistration();
  const { load } = useController(() =>
    loadOnce(async (company) => (company ? loadContent(company) : undefined)),
  );
  return (
    <div className="partners-page">
      <QelUnifiedHeader titleKey={title} breadcrumb={<QelBackLink />} />
      <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" />}>
        {(found) => children(found)}
      </QelLoad>
    </div>
  );
}

/** Lists the companies whose employment data is reported together. */
export function CompliancePage() {
  const load = async ({ caid }: ClientSelectionItem) => {
    const clients = await loadReportingClients(caid);
    return inReportingOrder(clients, caid);
  };
  return (
    <Page title="partners.compliance" load={load}>
      {(clients) =>
        clients.length === 0 ? (
          <QelEmptyStateMessage title="partners.compliance.none" />
        ) : (
          <QelCard header="partners.compliance.covers" description="partners.compliance.text">
            <QelCardList>
              {clients.map((client) => (
                <Client key={client.caid} client={client} />
              ))}
            </QelCardList>
          </QelCard>
        )
      }
    </Page>
  );
}

function Client({ client }: { client: ReportingClient }) {
  const { clientName, clientId, locations = [] } = client;
  const locationNames = compact(locations.map(({ name }) => name)).join(', ');
  return (
    <QelRow>
      <span className="zrt-lines">
        {clientName}
        <small>{compact([clientId, locationNames]).join(' · ')}</small>
      </span>
    </QelRow>
  );
}

const { open, inProgress, waiting, resolved } = issueStatuses;
const looks: Readonly<Record<string, string>> = {
  [open]: 'INFORMATION',
  [inProgress]: 'WARNING',
  [waiting]: 'WAITING',
  [resolved]: 'SUCCESS',
};

export function IssuesPage() {
  const load = async (company: ClientSelectionItem) => {
    const summary = await loadIssuesSummary(company);
    return { summary, allIssues: summary?.isSetUp ? await loadIssues(company.caid) : [] };
  };
  return (
    <Page title="partners.issues" load={load}>
      {({ summary, allIssues }) => {
        if (!summary) return <QelEmptyStateMessage title="partners.issues.refused" />;
        return summary.isSetUp ? <Issues issues={allIssues} /> : <NotSetUp />;
      }}
    </Page>
  );
}

/** The firm's staff get no button for contacts, because they are the contacts. */
const NotSetUp = () => (
  <QelEmptyStateMessage title="partners.issues.notSetUp" description="partners.issues.setUpBy">
    {pageVariables.jspVars.isExternalUser && (
      <QelButton
        kind="primary"
        text="partners.issues.contacts"
        onClick={() => sendEvent('toggleHelpOverlay', 'VANDREL_TOGGLE_HELP_OVERLAY')}
      />
    )}
  </QelEmptyStateMessage>
);

function Issues({ issues }: { issues: readonly ConnectIssue[] }) {
  const text = useText<Key>();
  if (issues.length === 0) return <QelEmptyStateMessage title="partners.issues.none" />;
  return (
    <>
      <KeyFigures>
        <KeyFigure label="partners.issues.owned">
          {issues.filter(({ issueOwnerUEId }) => issueOwnerUEId).length}
        </KeyFigure>
        {Object.values(issueStatuses).map((status) => (
          <KeyFigure key={status} label={`partners.issues.${status}`}>
            {issues.filter((issue) => issue.status === status).length}
          </KeyFigure>
        ))}
        <KeyFigure label="partners.issues.attention">
          {issues.filter(({ hasAssignees }) => hasAssignees === false).length}
        </KeyFigure>
      </KeyFigures>
      <QelCard header="partners.issues">
        <QelCardList>
          {issues.map(({ id, title, status, hasAssignees }) => (
            <QelRow key={id}>
              <span className="zrt-lines">
                {title}
                {hasAssignees === false && <small>{text('partners.issues.nobody')}</small>}
              </span>
              <QelStatusIndicator
                statusType={looks[status ?? '']}
                text={codeText('partners.issues.', status)}
              />
            </QelRow>
          ))}
        </QelCardList>
      </QelCard>
    </>
  );
}

interface LeadProps {
  text: Key;
  open: Key;
  /** If undefined, there is no link. */
  address: string | undefined;
}
const Lead = ({ text, open: label, address }: LeadProps) => (
  <QelEmptyStateMessage title={text}>
    {address && (
      <QelButton kind="primary" icon="link-out" text={label} onClick={() => followLink(address)} />
    )}
  </QelEmptyStateMessage>
);

/**
 * Leads to the partner's website where companies check whether new employees may work in the
 * country.
 */
export function FormI9Page() {
  return (
    <Page title="partners.formI9" load={mayCheckRightToWork}>
      {(mayCheck) => (
        <Lead
          text={mayCheck ? 'partners.formI9.text' : 'partners.formI9.refused'}
          open="partners.formI9.open"
          address={mayCheck ? siteOf('formI9') : undefined}
        />
      )}
    </Page>
  );
}
