import { inject } from '@vandrel/framework/injector';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { PayrollState } from '../state/payroll-state';

/** Time administration, of a company's own people and of the firm's staff. Nobody has both. */
const time = ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'];

/** To those of the open payroll, for whoever has to approve hours first. */
export function TimeCardsButton() {
  const { startDate, endDate } = inject(PayrollState).selectedPayPeriod ?? {};
  const context = { activeTab: 'TIME_CARDS', fromDate: startDate?.day, toDate: endDate?.day };
  const props = { from: 'payroll.center.title', context, kind: 'tertiary', size: 'small', text: 'payroll.start.toTimeCards' } as const;
  return time.map((app) => <QelAppButton key={app} app={app} {...props} />);
}
