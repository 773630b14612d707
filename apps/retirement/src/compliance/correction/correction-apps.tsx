import '../compliance.css';
import { type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DataError } from '@vandrel/framework/errors';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { loadOnce } from '@vandrel/framework/load';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { useCallback, useState } from 'react';
import { rels, retirementApps } from '../../shared/codes';
import type { ComplianceParams, CorrectionOffer } from '../../shared/contribution-records';
import { OnlyLinked } from '../../shared/only-linked';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { PlanCompany } from '../../shared/records';
import { ask, can } from '../../shared/remote';
import {
  type ComplianceTestName,
  canBeCorrected,
  complianceTests,
  deadlineOf,
  isFailed,
  isTooLate,
  loadCompliance,
} from '../compliance';
import { CorrectionDeadlineMissedBanner, SpecialistProvider } from '../notices';
import { CorrectionConfirmation } from './confirmation';
import { Corrections, type FailedTest } from './corrections';
import { choicesIn } from './methods';
import { CorrectionWizard, WizardContext } from './wizard';

/** The page that corrects a failed ADP/ACP test. */
export function VerifyStepPageApp() {
  return <CorrectionPage test="adpAcp" />;
}
/** The page that corrects a failed top-heavy test. */
export function TopHeavyVerifyStepApp() {
  return <CorrectionPage test="topHeavy" />;
}

function CorrectionPage({ test }: { test: ComplianceTestName }) {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.compliance}>
      {({ company }) => (
        <SpecialistProvider company={company}>
          <Correction company={company} test={test} />
        </SpecialistProvider>
      )}
    </RetirementPageFrame>
  );
}

interface YearWithOffer {
  year: ComplianceParams;
  /** Missing if the test can't be corrected. */
  offer: CorrectionOffer | undefined;
}

/** Returns last year's tests with the possible corrections. Returns null if there are no tests. */
async function loadOffer(
  company: PlanCompany,
  test: ComplianceTestName,
  now: Day,
): Promise<YearWithOffer | null> {
  const { previousYearComplianceParams: year } = await loadCompliance(company);
  if (!year) return null;
  const { correctionRel } = complianceTests[test];
  if (!canBeCorrected(year, test, now) || !can(year, correctionRel))
    return { year, offer: undefined };
  const offer = await ask.record<CorrectionOffer>(year, correctionRel);
  if (choicesIn(offer).length === 0)
    throw new DataError('The service offers no way to correct the test.');
  return { year, offer };
}

function Correction({ company, test }: Pick<FailedTest, 'company' | 'test'>) {
  const [now] = useState(today);
  const { load } = useController(() => loadOnce(() => loadOffer(company, test, now)));
  return (
    <QelLoad
      load={load}
      className="quon-layout-macro-col-one"
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {(found) =>
        found ? (
          <CorrectionState
            failed={{ company, test, year: found.year }}
            offer={found.offer}
            now={now}
          />
        ) : (
          <NothingToCorrect />
        )
      }
    </QelLoad>
  );
}

interface CorrectionStateProps {
  failed: FailedTest;
  offer: CorrectionOffer | undefined;
  now: Day;
}

/** Shows the form for the correction, or the reason why there is none. */
const CorrectionState = observer(function CorrectionState({
  failed,
  offer,
  now,
}: CorrectionStateProps) {
  const { year, test } = failed;
  const [corrections] = useState(() => inject(Corrections));
  const forget = useCallback(() => corrections.forget(failed), []);
  const sentMethod = corrections.methodFor(failed);
  if (sentMethod)
    return (
      <CorrectionConfirmation
        displayType={sentMethod}
        qnecOptionDeadline={deadlineOf(year, now)}
        onRead={forget}
      />
    );
  if (offer) return <Wizard failed={failed} offer={offer} />;
  if (year.testsRunning) return <NothingToCorrect isRunning />;
  if (!isFailed(year, test)) return <NothingToCorrect />;
  if (isTooLate(year, now)) return <CorrectionDeadlineMissedBanner />;
  return (
    <OnlyLinked record={year} rel={complianceTests[test].correctionRel}>
      <NothingToCorrect />
    </OnlyLinked>
  );
});

const NothingToCorrect = ({ isRunning = false }) => (
  <QelEmptyStateMessage
    className="zrt-container"
    icon="quon-i-document-note-01"
    title={isRunning ? 'retirement.correction.running' : 'retirement.correction.none'}
    description={isRunning ? 'retirement.correction.runningText' : 'retirement.correction.noneText'}
  >
    <QelButton
      kind="primary"
      text="retirement.correction.back"
      onClick={() => openApp(retirementApps.compliance)}
    />
  </QelEmptyStateMessage>
);

const Wizard = observer(function Wizard({
  failed,
  offer,
}: {
  failed: FailedTest;
  offer: CorrectionOffer;
}) {
  const wizard = useController(() => new CorrectionWizard(failed, offer));
  return (
    <WizardContext value={wizard}>
      <QelSteps className="correction-steps" steps={wizard.steps} />
    </WizardContext>
  );
});
