import { criticalTransaction, startMeasure } from '@vandrel/framework/measured';
import { Tracker } from '@vandrel/framework/tracking';
import { transactions } from '@vandrel/time/codes';

/** What is measured, by what somebody does: the name of the step, that of its requests, and how it is told. */
const steps = {
  load: ['Load', transactions.ADMIN_SCHEDULE_INITIALIZE, 'load admin basic schedule'],
  navigateDay: ['NavigateDay', transactions.ADMIN_SCHEDULE_DAY_NAVIGATION, 'navigate day admin basic schedule'],
  navigateWeek: ['NavigateWeek', transactions.ADMIN_SCHEDULE_WEEK_NAVIGATION, 'navigate week admin basic schedule'],
  toDay: ['SwitchToDay', transactions.ADMIN_SCHEDULE_SWITCH_TO_DAY, 'switch to day admin basic schedule'],
  toWeek: ['SwitchToWeek', transactions.ADMIN_SCHEDULE_SWITCH_TO_WEEK, 'switch to week admin basic schedule'],
} as const;
export type Step = keyof typeof steps;

/** `options` go along with the requests of the step. */
export function startStep(step: Step) {
  const [kind, transaction, tag] = steps[step];
  const txid = Tracker.generateUUID();
  const stop = startMeasure(`${kind} [TimeApp AdminBasicSchedules]`, {
    category: 'TimeApp',
    tags: ['admin', 'AdminBasicSchedules'],
    criticalTransaction: criticalTransaction(transaction, txid),
  });
  return { options: { transaction, txid }, stop: () => stop({ category: 'TimeApp', tags: ['admin', tag] }) };
}
