import { today } from '@vandrel/core/day';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { codeText, useText } from '@vandrel/framework/locale';
import { QuonStatus } from '@vandrel/quon/react/status';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { percentText } from '../account/account';
import type { ComplianceReports } from '../form5500/filing/compliance-reports';
import { retirementApps } from '../shared/codes';
import { type ComplianceParams, testStatuses } from '../shared/contribution-records';
import { downloadLinkedFile } from '../shared/downloads';
import type { StatusVariant } from '../shared/records';
import { can } from '../shared/remote';
import {
  type ComplianceTestName,
  canBeCorrected,
  complianceTests,
  deadlineOf,
  isFailed,
  isTooLate,
} from './compliance';
import { ids } from './ids';
import {
  CorrectionDeadlineMissedBanner,
  EstimatedBanner,
  QnecDeadlineMissedBanner,
} from './notices';
import type { Key } from './texts/en';
import { TopHeavyShares } from './top-heavy-shares';

const looks: Partial<Record<string, StatusVariant>> = {
  PASSED: 'affirmative',
  FAILED: 'danger',
  QNEC_TO_BE_FUNDED: 'warning',
  CORRECTION_IN_PROGRESS: 'informational',
  CORRECTED: 'affirmative',
};

interface TestProps {
  test: ComplianceTestName;
  year: ComplianceParams;
  reports: ComplianceReports;
}

/** Shows one test with its result, the reason for it, and the possible actions. */
export const TestCard = observer(function TestCard({ test, year, reports }: TestProps) {
  const text = useText<Key>();
  const { statusName, reportRel } = complianceTests[test];
  const status = year[statusName];
  const report = year.links?.find(({ rel }) => rel === reportRel);
  const title = text(`retirement.test.${test}`);
  const { planYear } = year.clientInfo;
  return (
    <QelCard
      header={
        <>
          {title} <span className="sr-only">{planYear}</span>
        </>
      }
      description={`retirement.test.${test}.text` satisfies Key}
      headerActions={
        <QuonStatus data-variant={looks[status ?? ''] ?? 'neutral'}>
          {codeText('retirement.test.status.', status)}
        </QuonStatus>
      }
    >
      <div className="compliance-test">
        <ResultExplanation test={test} year={year} />
        {test === 'adpAcp' ? <AdpAcpRates year={year} /> : <TopHeavyShares year={year} />}
        <div className="retirement-actions">
          <CorrectButton test={test} year={year} />
          {report && (
            <QelButton
              kind="tertiary"
              icon="zarnet-i-doc-type-pdf"
              autoId={test === 'adpAcp' ? ids.ADP_ACP.REPORT : ids.TOP_HEAVY.REPORT}
              text="retirement.test.report"
              loading={reports.isSaving(report.href)}
              onClick={() =>
                reports.save(report.href, () =>
                  downloadLinkedFile(report, `${title} ${planYear}.pdf`),
                )
              }
            >
              <span className="sr-only">
                {title} {planYear}
              </span>
            </QelButton>
          )}
        </div>
      </div>
    </QelCard>
  );
});

/** Explains the result, and until when the test can be corrected. */
function ResultExplanation({ test, year }: Pick<TestProps, 'test' | 'year'>) {
  const text = useText<Key>();
  const dates = useDates();
  const [now] = useState(today);
  const { statusName, isEstimatedName } = complianceTests[test];
  const status = year[statusName];
  const isEstimated = year[isEstimatedName] === true;
  if (status === testStatuses.CORRECTION_IN_PROGRESS)
    return <p>{text('retirement.test.onItsWay')}</p>;
  if (!isFailed(year, test)) return isEstimated && <p>{text('retirement.test.estimate')}</p>;
  if (isTooLate(year, now))
    return status === testStatuses.QNEC_TO_BE_FUNDED ? (
      <QnecDeadlineMissedBanner />
    ) : (
      <CorrectionDeadlineMissedBanner />
    );
  if (isEstimated) return <EstimatedBanner test={test} />;
  const deadline = deadlineOf(year, now);
  return deadline && <p>{text('retirement.test.correctBy', dates.day(deadline, 'long'))}</p>;
}

function AdpAcpRates({ year: { adpAcpDetails } }: Pick<TestProps, 'year'>) {
  if (!adpAcpDetails) return null;
  const { hcePercent, nonHcePercent, allowedPercent } = adpAcpDetails;
  const rate = (percent: number | undefined) => percent !== undefined && percentText(percent);
  return (
    <Facts align="end">
      <Fact label="retirement.test.adpAcp.hce">{rate(hcePercent)}</Fact>
      <Fact label="retirement.test.adpAcp.nonHce">{rate(nonHcePercent)}</Fact>
      <Fact label="retirement.test.adpAcp.allowed">{rate(allowedPercent)}</Fact>
    </Facts>
  );
}

const correctionPages = {
  adpAcp: { app: retirementApps.correction, testId: ids.ADP_ACP.MAKE_CORRECTIONS_BTN },
  topHeavy: { app: retirementApps.topHeavyCorrection, testId: ids.TOP_HEAVY.MAKE_CORRECTIONS_BTN },
} as const;

function CorrectButton({ test, year }: Pick<TestProps, 'test' | 'year'>) {
  const [now] = useState(today);
  const { app, testId } = correctionPages[test];
  const isAllowed = can(year, complianceTests[test].correctionRel) && isAppAvailable(app);
  if (!canBeCorrected(year, test, now) || !isAllowed) return null;
  return (
    <QelButton
      kind="primary"
      autoId={testId}
      text="retirement.compliance.collapse.section.corrections"
      onClick={() => openApp(app)}
    />
  );
}
