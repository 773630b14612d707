import { measuredTransactions } from '@vandrel/time/codes';
import { startStep } from '@vandrel/time/step';

/** The measured steps, by user action. */
const steps = {
  load: {
    name: 'Load',
    transaction: measuredTransactions.ADMIN_SCHEDULE_INITIALIZE,
    tag: 'load admin basic schedule',
  },
  navigateDay: {
    name: 'NavigateDay',
    transaction: measuredTransactions.ADMIN_SCHEDULE_DAY_NAVIGATION,
    tag: 'navigate day admin basic schedule',
  },
  navigateWeek: {
    name: 'NavigateWeek',
    transaction: measuredTransactions.ADMIN_SCHEDULE_WEEK_NAVIGATION,
    tag: 'navigate week admin basic schedule',
  },
  toDay: {
    name: 'SwitchToDay',
    transaction: measuredTransactions.ADMIN_SCHEDULE_SWITCH_TO_DAY,
    tag: 'switch to day admin basic schedule',
  },
  toWeek: {
    name: 'SwitchToWeek',
    transaction: measuredTransactions.ADMIN_SCHEDULE_SWITCH_TO_WEEK,
    tag: 'switch to week admin basic schedule',
  },
} as const;
export type ScheduleStep = keyof typeof steps;

export function startScheduleStep(action: ScheduleStep) {
  const { name, transaction, tag } = steps[action];
  const { step, stop } = startStep(`${name} [TimeApp AdminBasicSchedules]`, transaction, [
    'admin',
    'AdminBasicSchedules',
  ]);
  return { step, stop: () => stop({ category: 'TimeApp', tags: ['admin', tag] }) };
}
