import { dayOf } from '@vandrel/core/day';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import type { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { QuonStatus } from '@vandrel/quon/react/status';
import { testId } from '@vandrel/quon/test-ids';
import { observer } from 'mobx-react-lite';
import { retirementApps } from '../../shared/codes';
import type { PlanCompany } from '../../shared/records';
import { can } from '../../shared/remote';
import { openForm5500, openForm8955 } from '../entry';
import { type Filing, filingRels, pooledReportRel } from '../records';
import type { ComplianceReports } from './compliance-reports';
import { Form5500Banner } from './form5500-banner';
import { ids } from './ids';
import { download5500Report, downloadPooledReport } from './reports';
import { AskSpecialist } from './specialist';
import { determineStatusIconVariant, displayFilingStatus, displayFormType } from './status';
import type { Key } from './texts/en';

const id = ids.COMPLIANCE;

interface ReturnsProps {
  company: PlanCompany;
  reports: ComplianceReports;
}
interface LoadProps {
  load: Load<Filing[], any>;
}

/** Shows the oldest return that isn't filed yet. */
export const DueReturn = observer(function DueReturn({ load }: LoadProps) {
  const due = load.value?.findLast(
    (filing) => filing.status !== 'FILED' && can(filing, filingRels.save),
  );
  return due && <Form5500Banner {...due} open5500={() => openForm5500(due)} />;
});

/** The list of a company's yearly returns. */
export const Form5500Dashboard = ({ company, reports, load }: ReturnsProps & LoadProps) => (
  <QelLoad
    load={load}
    className="compliance-part"
    skeleton={<QelSkeleton className="zrt-container" />}
  >
    {(filings) => (
      <>
        {can(company, pooledReportRel) && <PooledReturn company={company} reports={reports} />}
        {(filings.length > 0 || !can(company, pooledReportRel)) && (
          <Filings company={company} filings={filings} reports={reports} />
        )}
      </>
    )}
  </QelLoad>
);

/**
 * Employers in a pooled plan have no return of their own. They can download the plan's return here.
 */
const PooledReturn = observer(function PooledReturn({ company, reports }: ReturnsProps) {
  return (
    <QelCard header="form5500.pooled" description="form5500.pooledText">
      <QelButton
        icon="zarnet-i-doc-type-pdf"
        autoId={id.POOLED_REPORT}
        text="form5500.pooledReport"
        loading={reports.isSaving(pooledReportRel)}
        onClick={() => reports.save(pooledReportRel, () => downloadPooledReport(company))}
      />
    </QelCard>
  );
});

function Filings({ company, filings, reports }: ReturnsProps & { filings: readonly Filing[] }) {
  if (filings.length === 0)
    return (
      <QelEmptyStateMessage
        className="zrt-container"
        icon="ico_document_list"
        title="form5500.noFilings"
        description="form5500.noFilingsText"
      />
    );
  return (
    <QelCard header="form5500.filings">
      <QelCardList>
        {filings.map((filing) => (
          <FilingRow key={filing.ffhId} filing={filing} reports={reports} />
        ))}
      </QelCardList>
      {filings.some(({ status }) => status === 'FILED') && (
        <div className="compliance-amending">
          <AskSpecialist company={company} reasonText={'form5500.amend' satisfies Key} />
        </div>
      )}
    </QelCard>
  );
}

const FilingRow = observer(function FilingRow({
  filing,
  reports,
}: {
  filing: Filing;
  reports: ComplianceReports;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { ffhId, filingYear, formType, status, dueDate, submissionDate } = filing;
  const key = `${ffhId}`;
  const year = <span className="sr-only">{filingYear}</span>;
  const dateText = () => {
    if (status === 'FILED')
      return submissionDate && text('form5500.filedOn', dates.day(dayOf(submissionDate)));
    return dueDate && text('form5500.dueOn', dates.day(dueDate));
  };
  return (
    <li className="compliance-filing">
      <div>
        <strong>{text('form5500.filingOf', filingYear, displayFormType(formType))}</strong>
        <p>{dateText()}</p>
      </div>
      {status && (
        <QuonStatus data-variant={determineStatusIconVariant(status)}>
          {displayFilingStatus(status)}
        </QuonStatus>
      )}
      <div className="compliance-ways">
        {can(filing, filingRels.form) && isAppAvailable(retirementApps.form5500) && (
          <QelButton
            kind="tertiary"
            autoId={testId(id.OPEN, key)}
            text="form5500.openReturn"
            onClick={() => openForm5500(filing)}
          >
            {year}
          </QelButton>
        )}
        {can(filing, filingRels.report) && (
          <QelButton
            kind="tertiary"
            autoId={testId(id.REPORT, key)}
            text="form5500.report"
            loading={reports.isSaving(key)}
            onClick={() => reports.save(key, () => download5500Report(filing))}
          >
            {year}
          </QelButton>
        )}
        {can(filing, filingRels.form8955) && isAppAvailable(retirementApps.form8955) && (
          <QelButton
            kind="tertiary"
            autoId={testId(id.FORM_8955, key)}
            text="retirement.page.form8955"
            onClick={() => openForm8955(filing)}
          >
            {year}
          </QelButton>
        )}
      </div>
    </li>
  );
});
