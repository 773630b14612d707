import './summary.css';
import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { PlanSummary } from '../../shared/plan-records';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';
import { ManualAgreementBanner, PendingChangeBanner } from './banners';
import { EmployerCard } from './employer-card';
import { ParticipantCard } from './participant-card';
import { WithdrawalsCard } from './withdrawals-card';

/** The page that explains the rules of a plan in plain words. */
export function PlanSummaryApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.planSummary}>
      {({ company }) => <Summary company={company} />}
    </RetirementPageFrame>
  );
}

function Summary({ company }: { company: PlanCompany }) {
  const { load } = useController(() =>
    loadOnce(() => ask.record<PlanSummary>(company, rels.planSummary)),
  );
  return (
    <QelLoad
      className="quon-layout-macro-col-one"
      load={load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {(summary) => (
        <>
          {summary.futurePlanChangeEffectiveDate && (
            <PendingChangeBanner day={summary.futurePlanChangeEffectiveDate} />
          )}
          {summary.hasManualAdoptionAgreement && <ManualAgreementBanner company={company} />}
          <ParticipantCard summary={summary} />
          <EmployerCard allowed={summary.contributionAndVesting} />
          <WithdrawalsCard withdrawals={summary.withdrawals} />
        </>
      )}
    </QelLoad>
  );
}
