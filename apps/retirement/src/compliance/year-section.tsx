import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import type { ComplianceReports } from '../form5500/filing/compliance-reports';
import type { ComplianceParams } from '../shared/contribution-records';
import { type ComplianceTestName, isRequired } from './compliance';
import { ids } from './ids';
import { TestCard } from './test-card';
import type { Key } from './texts/en';

const id = ids.COMPLIANCE_APP;
const tests: readonly ComplianceTestName[] = ['adpAcp', 'topHeavy'];

interface YearSectionProps {
  year: ComplianceParams;
  reports: ComplianceReports;
}

/** Shows the tests of one year, or that they are running. */
export function YearSection({ year, reports }: YearSectionProps) {
  const text = useText<Key>();
  const { isCurrentYear, testsRunning, clientInfo } = year;
  const requiredTests = tests.filter((test) => isRequired(year, test));
  if (!testsRunning && requiredTests.length === 0) return null;
  const texts = isCurrentYear
    ? 'retirement.compliance.current'
    : 'retirement.compliance.container.previous.year';
  return (
    <section
      className="compliance-year"
      data-testid={isCurrentYear ? id.CURRENT_YEAR_SECTION : id.PRIOR_YEAR_SECTION}
    >
      <header className="compliance-year-head">
        <h2>{text(`${texts}.header`, `${clientInfo.planYear}`)}</h2>
        <p>{text(testsRunning ? 'retirement.compliance.running' : `${texts}.description`)}</p>
      </header>
      {testsRunning ? (
        <div aria-busy="true" data-testid={isCurrentYear ? undefined : id.PRIOR_YEAR_PENDING}>
          <QelSkeleton className="zrt-container" />
        </div>
      ) : (
        <div className="compliance-tests">
          {requiredTests.map((test) => (
            <TestCard key={test} test={test} year={year} reports={reports} />
          ))}
        </div>
      )}
    </section>
  );
}
