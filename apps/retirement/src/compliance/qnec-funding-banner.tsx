import { today } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { tabStorage } from '@vandrel/framework/local-storage';
import { useText } from '@vandrel/framework/locale';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDismissBehavior } from '@vandrel/zarnet/react/dismiss-behavior';
import { useState } from 'react';
import { type ComplianceParams, testStatuses } from '../shared/contribution-records';
import { deadlineOf } from './compliance';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.COMPLIANCE_APP.QNEC_TO_BE_FUNDED_BANNER;
const elementId = 'qnec-to-be-funded-banner';

/** Returns the key under which the browser stores that the user has closed the banner. */
const flagOf = ({ clientInfo: { caseNumber, clientId, planYear } }: ComplianceParams) =>
  ['vandrel.retirement.hideFundQnecNowBanner', caseNumber, clientId, planYear].join('.');

/**
 * Reminds the user to send the contribution that corrects last year's test. Hidden after the
 * deadline.
 */
export function QnecFundingBanner({ year }: { year: ComplianceParams }) {
  const text = useText<Key>();
  const dates = useDates();
  const [now] = useState(today);
  const deadline = deadlineOf(year, now);
  const flag = flagOf(year);
  const isDue = year.adpAcpStatus === testStatuses.QNEC_TO_BE_FUNDED;
  if (!isDue || !deadline || now > deadline || tabStorage.get(flag)) return null;
  return (
    <QuonNotificationBanner id={elementId} data-variant="monetary" data-testid={id.BANNER}>
      <h2 slot="caption" className="quon-heading-04">
        {text('retirement.compliance.fundQnecNotification.caption')}
      </h2>
      <span slot="description">
        {text(
          'retirement.compliance.fundQnecNotification.description',
          dates.day(deadline, 'long'),
        )}
      </span>
      <ZrtButton
        slot="top-end"
        data-variant="compact-nobg"
        aria-controls={elementId}
        data-testid={id.DISMISS_BUTTON}
        onClick={() => tabStorage.set(flag, true)}
      >
        <ZrtDismissBehavior />
      </ZrtButton>
    </QuonNotificationBanner>
  );
}
