import './compliance.css';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useChildTracker } from '@vandrel/quon/hooks';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { ComplianceReports } from '../form5500/filing/compliance-reports';
import { FILINGS_CHANGED, loadFilings } from '../form5500/filing/filings';
import { DueReturn, Form5500Dashboard } from '../form5500/filing/form5500-dashboard';
import { filingsRel, pooledReportRel } from '../form5500/records';
import { rels } from '../shared/codes';
import type { Compliance } from '../shared/contribution-records';
import type { CurrentSelection } from '../shared/current-selection';
import { KeptPageContext } from '../shared/kept-page-context';
import { OnlyLinked } from '../shared/only-linked';
import { PageFinder } from '../shared/page-finder';
import { RetirementPageFrame } from '../shared/page-frame';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { BackToClassic, ClassicFormsPanel } from './classic-forms-panel';
import { type CompliancePageContext, hasResults, priorYearIn } from './compliance';
import { ComplianceDashboard } from './dashboard';
import { EmployeeDataBanner } from './employee-data-banner';
import { Form8955SsaTile } from './form8955-ssa-tile';
import { ids } from './ids';
import { SpecialistProvider } from './notices';
import { QnecFundingBanner } from './qnec-funding-banner';
import { ReportErrorMessage } from './report-error-message';
import { YearSection } from './year-section';

const hasReturns = (company: PlanCompany) =>
  can(company, filingsRel) || can(company, pooledReportRel);

/** The page with the yearly tests and returns of a plan. */
export const RetirementComplianceApp = observer(function RetirementComplianceApp() {
  const { pageContext } = useController(
    () => new KeptPageContext<CompliancePageContext>('retirement.compliance'),
  );
  return (
    <RetirementPageFrame
      actions={() => (
        <>
          <PageFinder testId={ids.COMPLIANCE_APP.FIND_A_FEATURE} />
          <BackToClassic />
        </>
      )}
    >
      {(current) => {
        const grid = pageContext && <MainGrid current={current} caller={pageContext.caller} />;
        const { company } = current;
        if (hasReturns(company)) return grid;
        return (
          <OnlyLinked record={company} rel={rels.compliance}>
            {grid}
          </OnlyLinked>
        );
      }}
    </RetirementPageFrame>
  );
});

const MainGrid = observer(function MainGrid({
  current,
  caller,
}: CompliancePageContext & { current: CurrentSelection }) {
  const { plan, company } = current;
  const { load } = useController(() => new ComplianceDashboard(company, caller));
  const { load: filings } = useController(() =>
    loadOnce(() => loadFilings(company), { follows: FILINGS_CHANGED }),
  );
  const [reports] = useState(() => new ComplianceReports());
  const compliance = load.value;
  const priorYear = compliance?.previousYearComplianceParams;
  const needsEmployeeData =
    !plan.isPooledEmployerPlan || (compliance !== undefined && hasResults(compliance));
  return (
    <SpecialistProvider company={company}>
      <div className="quon-layout-macro-col-one" data-testid={ids.COMPLIANCE_APP.MAIN_GRID}>
        {compliance && <PageAnalytics {...compliance} />}
        {priorYear && !priorYear.testsRunning && <QnecFundingBanner year={priorYear} />}
        <ReportErrorMessage reportError={reports.hasFailed} />
        {needsEmployeeData && <EmployeeDataBanner current={current} />}
        <DueReturn load={filings} />
        <Form8955SsaTile filings={filings.value} />
        {!hasReturns(company) && <ClassicFormsPanel plan={plan} year={priorYear} />}
        {can(company, rels.compliance) && (
          <QelLoad
            load={load}
            className="quon-layout-macro-col-one"
            skeleton={<QelSkeleton className="zrt-container" />}
          >
            {(value) =>
              hasResults(value) ? (
                <Years compliance={value} reports={reports} />
              ) : (
                <NoTests isPooled={plan.isPooledEmployerPlan} />
              )
            }
          </QelLoad>
        )}
        {hasReturns(company) && (
          <Form5500Dashboard company={company} load={filings} reports={reports} />
        )}
      </div>
    </SpecialistProvider>
  );
});

/** Sends the status of the tests to analytics when the page is opened. */
function PageAnalytics({
  previousYearComplianceParams: previous,
  currentYearComplianceParams: current,
}: Compliance) {
  const [tracker] = useChildTracker({
    previousYearAdpAcpStatus: previous?.adpAcpStatus,
    previousYearTopHeavyStatus: previous?.topHeavyStatus,
    currentYearAdpAcpStatus: current?.adpAcpStatus,
  });
  useEffect(() => tracker.event('Retirement Compliance Dashboard Load', { heap: true }), [tracker]);
  return null;
}

function Years({ compliance, reports }: { compliance: Compliance; reports: ComplianceReports }) {
  const priorYear = priorYearIn(compliance);
  const currentYear = compliance.currentYearComplianceParams;
  return (
    <>
      {priorYear && <YearSection year={priorYear} reports={reports} />}
      {currentYear && <YearSection year={currentYear} reports={reports} />}
    </>
  );
}

const NoTests = ({ isPooled }: { isPooled: boolean | undefined }) => (
  <QelEmptyStateMessage
    className="zrt-container"
    icon="quon-i-document-note-01"
    title={isPooled ? 'retirement.compliance.pooled' : 'retirement.compliance.none'}
    description={isPooled ? 'retirement.compliance.pooledText' : 'retirement.compliance.noneText'}
  />
);
