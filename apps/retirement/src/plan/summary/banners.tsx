import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { agentChatAction } from '@vandrel/quon/agent';
import { quon } from '@vandrel/quon/quon';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { loadSpecialist } from '../../shared/contacts';
import type { PlanCompany } from '../../shared/records';
import { ids } from '../ids';
import type { Key } from '../texts/en';

export function PendingChangeBanner({ day }: { day: Day }) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <QuonNotificationBanner
      data-variant="benefits"
      data-testid={ids.PLAN_SUMMARY.PENDING_PLAN_CHANGE_NOTIFICATION}
    >
      <h2 slot="caption" className="quon-heading-04">
        {text('retirement.planSummary.pendingPlanChange.banner.caption', dates.day(day, 'long'))}
      </h2>
      <span slot="description">{text('retirement.planSummary.pendingPlanChange.banner.desc')}</span>
    </QuonNotificationBanner>
  );
}

/** Tells the user whom to ask for the plan's adoption agreement, as it only exists on paper. */
export const ManualAgreementBanner = observer(function ManualAgreementBanner({
  company,
}: {
  company: PlanCompany;
}) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => loadSpecialist(company)));
  if (load.state === 'loading') return null;
  const { type, name, email, phoneNumber } = load.value ?? {};
  // The spaces don't break, so that the number stays on one line.
  const phone = phoneNumber && quon.formats.phone.display(phoneNumber).replaceAll(' ', '\u00a0');
  const contact = type === 'STRATEGIC' ? compact([name, email, phone]) : [];
  return (
    <QuonNotificationBanner
      data-variant="monetary"
      data-testid={ids.RETIREMENT_DASHBOARD.ADOPTION_AGREEMENT_BANNER}
    >
      <h2 slot="caption" className="quon-heading-04">
        {text('retirement.planSummary.manual.aa.banner.title')}
      </h2>
      <span slot="description">
        {contact.length > 0 ? (
          text('retirement.planSummary.manual.aa.banner.strategic.desc', contact.join(', '))
        ) : (
          <>
            {text('retirement.planSummary.manual.aa.banner.everyone.desc.start')}{' '}
            <ZrtButton role="link" onClick={() => void agentChatAction.run()}>
              {text('retirement.planSummary.manual.aa.banner.everyone.desc.hyperlink')}
            </ZrtButton>{' '}
            {text('retirement.planSummary.manual.aa.banner.everyone.desc.end')}
          </>
        )}
      </span>
    </QuonNotificationBanner>
  );
});
