import './reports.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelList } from '@vandrel/framework/kit/list';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { testId } from '@vandrel/quon/test-ids';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { rels } from '../../shared/codes';
import { Downloads, downloadLinkedFile } from '../../shared/downloads';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { ClientReport } from '../../shared/plan-records';
import type { PlanCompany } from '../../shared/records';
import { ids } from '../ids';
import { PeriodMenu } from './period-menu';
import { nameOf, reportList } from './report-list';

/** The page with the reports about a company's plan. */
export function ClientReportResultsApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.reports}>
      {({ company }) => <Reports company={company} />}
    </RetirementPageFrame>
  );
}

const Reports = observer(function Reports({ company }: { company: PlanCompany }) {
  const reports = useController(() => reportList(company, { Name, RunDate }));
  const [downloads] = useState(() => new Downloads());
  const save = (report: ClientReport) => {
    const [link] = report.links ?? [];
    if (!link) return undefined;
    return downloads.save(report.id, () => downloadLinkedFile(link, `${nameOf(report)}.pdf`));
  };
  // Saves the files one after the other, as browsers block several downloads at once.
  const { selected } = reports;
  const saveSelected = async () => {
    for (const report of selected) await save(report);
  };
  return (
    <QelList
      list={reports}
      label="retirement.clientReports.results"
      ids={{
        onlyAttribute: 'data-testid',
        row: (index) => testId(ids.CLIENT_REPORTS.ROW, reports.rows[index]?.id ?? ''),
      }}
      tools={<PeriodMenu filters={reports.filters} />}
      narrowRow={(row) => <Card row={row} />}
      onOpen={(report) => void save(report)}
      actions={
        <QelButton
          kind="primary"
          size="small"
          autoId={ids.CLIENT_REPORTS.DOWNLOAD}
          icon="disk-downloading"
          text="retirement.clientReports.results.download"
          loading={selected.some(({ id }) => downloads.isSaving(id))}
          onClick={() => void saveSelected()}
        />
      }
      empty={
        <QelEmptyStateMessage
          icon="ico_document_list"
          title="retirement.clientReports.results.none"
          description="retirement.clientReports.results.noneText"
        />
      }
    />
  );
});

const Name = ({ row }: { row: ClientReport }) => (
  <span className="retirement-report">
    <QelIcon name="document-note" />
    <span className="qel-list-name">{nameOf(row)}</span>
    {row.description && <small>{row.description}</small>}
  </span>
);

const Card = ({ row }: { row: ClientReport }) => (
  <div className="qel-list-main">
    <button type="button" className="qel-list-open">
      <Name row={row} />
    </button>
    <p>
      <RunDate row={row} />
    </p>
  </div>
);

function RunDate({ row: { runDate } }: { row: ClientReport }) {
  const dates = useDates();
  return dates.moment(runDate, 'medium') || '—';
}
