import { inject } from '@vandrel/framework/injector';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { PayrollState } from '../state/payroll-state';

/**
 * The application for time administration: one id for clients, one for the firm's staff. No user
 * has both.
 */
const timeApps = ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'];

/** Opens the time cards of the open payroll, for users who have to approve hours first. */
export function TimeCardsButton() {
  const { startDate, endDate } = inject(PayrollState).selectedPayPeriod ?? {};
  const context = { activeTab: 'TIME_CARDS', fromDate: startDate?.day, toDate: endDate?.day };
  return timeApps.map((app) => (
    <QelAppButton
      key={app}
      app={app}
      from="payroll.center.title"
      context={context}
      kind="tertiary"
      size="small"
      text="payroll.start.toTimeCards"
    />
  ));
}
