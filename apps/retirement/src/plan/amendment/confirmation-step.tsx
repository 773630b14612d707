import { today } from '@vandrel/core/day';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLocalize } from '@vandrel/framework/kit/localize';
import { useText } from '@vandrel/framework/locale';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import { useLayoutEffect, useRef } from 'react';
import { retirementApps, simplePlans } from '../../shared/codes';
import type { CurrentSelection } from '../../shared/current-selection';
import type { ApprovedAmendment } from '../../shared/plan-records';
import { ids } from '../ids';
import type { Key } from '../texts/en';

const id = ids.AMENDMENT_APPROVAL.CONFIRMATION.STEP;

const profitSharingPlans = ['PSP', 'profitSharingPlan'];
function planTypeText(planType = ''): Key {
  if (simplePlans.includes(planType)) return 'retirement.planType.SMP';
  if (profitSharingPlans.includes(planType)) return 'retirement.planType.PSP';
  return 'retirement.planType.K401';
}

interface ConfirmationStepProps {
  current: CurrentSelection;
  approval: ApprovedAmendment;
  planType: string | undefined;
}

export function ConfirmationStep({
  current: { plan, company },
  approval: { confirmationNumber },
  planType,
}: ConfirmationStepProps) {
  const text = useText<Key>();
  const dates = useDates();
  const place = useRef<HTMLElementTagNameMap['quon-illustrated-message']>(null);
  // The button that had the focus is gone, so the confirmation takes the focus.
  useLayoutEffect(() => place.current?.focus(), []);
  const day = dates.day(today(), 'long');
  return (
    <div className="zrt-container">
      <QuonIllustratedMessage ref={place} tabIndex={-1} className="retirement-amendment-approved">
        <span slot="top">
          <QelIcon name="notification-checked" />
        </span>
        <h2 slot="caption" data-testid={id.CAPTION}>
          {confirmationNumber ? (
            <QelLocalize
              text="retirement.amendment.confirmation.step.caption"
              args={[confirmationNumber]}
            />
          ) : (
            text('retirement.amendment.approved')
          )}
        </h2>
        <div slot="description" data-testid={id.DESCRIPTION}>
          <p>
            {text(
              'retirement.amendment.confirmation.step.description',
              company.companyName,
              text(planTypeText(planType)),
              day,
            )}
          </p>
          <Facts>
            <Fact label="retirement.plan.id">{plan.id}</Fact>
            <Fact label="retirement.amendment.branch">{company.branch}</Fact>
            <Fact label="retirement.plan.number">{company.clientPrNumber}</Fact>
          </Facts>
        </div>
        {isAppAvailable(retirementApps.planSummary) && (
          <QelButton
            kind="primary"
            autoId={id.CONFIRMATION_BUTTON}
            text="retirement.confirmationPage.button"
            onClick={() => openApp(retirementApps.planSummary, {})}
          />
        )}
      </QuonIllustratedMessage>
    </div>
  );
}
