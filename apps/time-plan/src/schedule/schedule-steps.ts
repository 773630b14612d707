import { measuredTransactions } from '@vandrel/time/codes';
import { startStep } from '@vandrel/time/step';

/**
 * The measured steps by user action: the name of the step, the name of its requests, and its label.
 */
const steps = {
  load: ['Load', measuredTransactions.ADMIN_SCHEDULE_INITIALIZE, 'load admin basic schedule'],
  navigateDay: [
    'NavigateDay',
    measuredTransactions.ADMIN_SCHEDULE_DAY_NAVIGATION,
    'navigate day admin basic schedule',
  ],
  navigateWeek: [
    'NavigateWeek',
    measuredTransactions.ADMIN_SCHEDULE_WEEK_NAVIGATION,
    'navigate week admin basic schedule',
  ],
  toDay: [
    'SwitchToDay',
    measuredTransactions.ADMIN_SCHEDULE_SWITCH_TO_DAY,
    'switch to day admin basic schedule',
  ],
  toWeek: [
    'SwitchToWeek',
    measuredTransactions.ADMIN_SCHEDULE_SWITCH_TO_WEEK,
    'switch to week admin basic schedule',
  ],
} as const;
export type ScheduleStep = keyof typeof steps;

export function startScheduleStep(what: ScheduleStep) {
  const [kind, transaction, tag] = steps[what];
  const { step, stop } = startStep(`${kind} [TimeApp AdminBasicSchedules]`, transaction, [
    'admin',
    'AdminBasicSchedules',
  ]);
  return { step, stop: () => stop({ category: 'TimeApp', tags: ['admin', tag] }) };
}
