import { inject } from '@vandrel/framework/injector';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { PayrollState } from '../state/payroll-state';
import type { Key } from '../texts/en';

/** Time administration, of a company's own people and of the firm's staff. Nobody has both. */
const time = ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'];

interface Target {
  activeTab: 'TIME_CARDS' | 'TIME_OFF';
  text: Key;
}
function ToTime({ activeTab, text }: Target) {
  const { startDate, endDate } = inject(PayrollState).selectedPayPeriod ?? {};
  const context = { activeTab, fromDate: startDate?.day, toDate: endDate?.day };
  const props = { from: 'payroll.center.title', context, kind: 'tertiary', size: 'small', text } as const;
  return time.map((app) => <QelAppButton key={app} app={app} {...props} />);
}

/** To those of the open payroll, for whoever has to approve hours first. */
export const TimeCardsButton = () => <ToTime activeTab="TIME_CARDS" text="payroll.start.toTimeCards" />;
export const TimeOffButton = () => <ToTime activeTab="TIME_OFF" text="payroll.start.toTimeOff" />;
