import { measuredTransactions, punchSources } from '@vandrel/time/codes';

const stage = {
  name: 'Time & Attendance',
  source: punchSources.EMPLOYEE_STAGE,
  transaction: measuredTransactions.EE_ADD_STAGE_PUNCH,
  load: 'Load [QuonTime PunchWidget] Time and Attendance Home',
  tag: 'stage',
  toast: 'app.time.employee.punchwidget.successfulpunch.eestage',
  /** How long the service takes to add a punch to the day's total, in milliseconds. */
  countsAfter: 0,
} as const;

const dashboard = {
  name: 'Dashboard',
  source: punchSources.EMPLOYEE_DASHBOARD,
  transaction: measuredTransactions.EE_ADD_DASHBOARD_PUNCH,
  load: 'Load [QuonTime PunchWidget] Quon Landing Dashboard',
  tag: 'dashboard',
  toast: 'app.time.employee.punchwidget.successfulpunch.eedash',
  countsAfter: 25_000,
} as const;

/** Returns the settings for the clock. Analytics and messages depend on the screen. */
export function punchClockSettingsFor(placeId: string) {
  if (placeId === 'punchWidgetTile') return dashboard;
  if (placeId === 'TAHTML_EMP' || placeId === 'TAA_INTERNAL') return stage;
  return {
    ...dashboard,
    name: '',
    source: punchSources.UNKNOWN,
    toast: stage.toast,
    countsAfter: 0,
  };
}
export type PunchClockSettings = ReturnType<typeof punchClockSettingsFor>;
