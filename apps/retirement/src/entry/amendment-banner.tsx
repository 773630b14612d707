import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLocalize } from '@vandrel/framework/kit/localize';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useChildTracker } from '@vandrel/quon/hooks';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { rels, retirementApps } from '../shared/codes';
import type { PlanCompany, PlanElections } from '../shared/records';
import { ask, can } from '../shared/remote';
import { ids } from './ids';
import type { Key } from './texts/en';

/** Returns undefined if no amendment has to be approved by a certain day. */
async function amendmentOf(company: PlanCompany) {
  if (!can(company, rels.elections)) return undefined;
  const elections = await ask.maybe<PlanElections>(company, rels.elections);
  const { doesPlanHaveAmendment, amendmentApprovalDeadlineDate: deadline } = elections ?? {};
  if (doesPlanHaveAmendment !== true || !deadline) return undefined;
  return {
    deadline,
    context: approvalOf(company, deadline, elections!),
    canApprove: can(elections, rels.amendmentApproval),
  };
}

/**
 * Returns the context for the approval page. Returns undefined if any part is missing, as the page
 * needs all of them.
 */
function approvalOf(company: PlanCompany, deadline: string, elections: PlanElections) {
  const context = {
    companyId: `${company.companyId}`,
    amendmentApprovalDeadlineDate: deadline,
    effectiveDate: elections.effectiveDate,
    planElectionsRetirementPlanId: elections.retirementPlanId,
    planElectionsPlanType: elections.planType,
    planElectionsStatus: elections.status,
    planElectionsCreatedDate: elections.createdDate,
    planAmendmentLink: elections.links?.find(({ rel }) => rel === rels.amendment)?.href,
  };
  return Object.values(context).every(Boolean) ? context : undefined;
}

/**
 * Tells the user that an amendment of the plan has to be approved. Hidden if the service doesn't
 * send one.
 */
export const AmendmentBanner = observer(function AmendmentBanner({
  company,
}: {
  company: PlanCompany;
}) {
  const { load } = useController(() => loadOnce(() => amendmentOf(company)));
  return load.value ? <Banner company={company} {...load.value} /> : null;
});

interface BannerProps extends NonNullable<Awaited<ReturnType<typeof amendmentOf>>> {
  company: PlanCompany;
}

function Banner({ company: { companyId }, deadline, context, canApprove }: BannerProps) {
  const text = useText<Key>();
  const dates = useDates();
  const [tracker] = useChildTracker({ companyId });
  useEffect(
    () => tracker.event('Draft Adoption Agreement Banner Rendering', { heap: true }),
    [tracker],
  );
  return (
    <QuonNotificationBanner
      data-variant="benefits"
      data-testid={ids.RETIREMENT_DASHBOARD.ADOPTION_AGREEMENT_BANNER}
    >
      <span slot="top-start">
        <QelIcon name="quon-i-document-signature-01" />
      </span>
      <h2 slot="caption" className="quon-heading-04">
        {text(canApprove ? 'retirement.amendment' : 'retirement.amendment.others')}
      </h2>
      <span slot="description">
        <QelLocalize
          text={canApprove ? 'retirement.amendment.text' : 'retirement.amendment.others.text'}
          args={[dates.day(deadline, 'long')]}
        />
      </span>
      {context && isAppAvailable(retirementApps.amendmentApproval) && (
        <ZrtButton
          data-variant="primary"
          data-testid={ids.AMENDMENT_APPROVAL.ADOPTION_AGREEMENT_BANNER_REVIEW_DRAFT_BUTTON}
          onClick={() => openApp(retirementApps.amendmentApproval, context)}
        >
          {text('retirement.amendment.review')}
        </ZrtButton>
      )}
    </QuonNotificationBanner>
  );
}
