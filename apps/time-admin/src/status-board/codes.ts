import {
  type PunchType,
  punchTypes,
  type StatusType,
  statusTypes,
  transactionSources,
} from '@vandrel/time/codes';
import { mapValues } from 'es-toolkit';
import type { Key } from './texts/en';

const board = 'vandrel.app.time.admin.components.adminEmployeeStatusBoard';
const status = `${board}.adminEmployeeStatusCard.card.table.data.status` as const;
const source = `${board}.adminPunchLogCard.card.table.data.status.transactionSource` as const;
const type = 'vandrel.app.time.admin.transactionType';

export const textsOf = <Id extends string>(table: Record<Id, { text: Key }>) =>
  mapValues(table, ({ text }) => text);

/** The statuses of employees, in the order in which users usually look for them. */
export const statuses = {
  in: { code: statusTypes.WORKING, text: `${status}.in.label`, look: 'AFFIRMATIVE' },
  absent: { code: statusTypes.ABSENT, text: `${status}.absent.label`, look: 'DANGER' },
  meal: { code: statusTypes.AT_MEAL, text: `${status}.meal.label`, look: 'INFORMATION' },
  break: { code: statusTypes.ON_BREAK, text: `${status}.break.label`, look: 'INFORMATION' },
  clockedOut: { code: statusTypes.OUT, text: `${status}.clockedOut.label`, look: 'NEUTRAL' },
} as const satisfies Record<string, { code: StatusType; text: Key; look: string }>;
export type StatusId = keyof typeof statuses;
export const statusIds = Object.keys(statuses) as StatusId[];
export const statusIdOf = (code: StatusType | undefined): StatusId | undefined =>
  statusIds.find((id) => statuses[id].code === code);

/**
 * The types of punches. Types that split a day or a week are left out, as only the service uses
 * them.
 */
export const filterablePunchTypes = {
  startNonWork: { code: punchTypes.START_NON_WORK, text: `${type}.startNonWork` },
  endNonWork: { code: punchTypes.END_NON_WORK, text: `${type}.endNonWork` },
  clockIn: { code: punchTypes.CLOCK_IN, text: `${type}.clockIn` },
  clockOut: { code: punchTypes.CLOCK_OUT, text: `${type}.clockOut` },
  beginMeal: { code: punchTypes.BEGIN_MEAL, text: `${type}.beginMeal` },
  endMeal: { code: punchTypes.END_MEAL, text: `${type}.endMeal` },
  beginBreak: { code: punchTypes.BEGIN_BREAK, text: `${type}.beginBreak` },
  endBreak: { code: punchTypes.END_BREAK, text: `${type}.endBreak` },
  transfer: { code: punchTypes.TRANSFER, text: `${type}.transfer` },
  swipeAndGo: { code: punchTypes.SWIPE_AND_GO, text: `${type}.swipeAndGo` },
  callBack: { code: punchTypes.CALLBACK, text: `${type}.callBack` },
} as const satisfies Record<string, { code: PunchType; text: Key }>;
const splitTypes = {
  workDaySplit: { code: punchTypes.WORK_DAY_SPLIT, text: `${type}.workDaySplit` },
  workWeekSplit: { code: punchTypes.WORK_WEEK_SPLIT, text: `${type}.workWeekSplit` },
} as const;
export const punchTypeText = (code: PunchType | undefined): Key | undefined =>
  Object.values({ ...filterablePunchTypes, ...splitTypes }).find((type) => type.code === code)
    ?.text;

export const sourceTexts: Readonly<Record<number, Key>> = {
  [transactionSources.TIME_CARD_ENGINE]: `${source}.timeCardEngine.label`,
  [transactionSources.WEB]: `${source}.desktop.label`,
  [transactionSources.WEB_SERVICES]: `${source}.desktop.label`,
  [transactionSources.HARDWARE]: `${source}.hardware.label`,
  [transactionSources.IVR]: `${source}.ivr.label`,
  [transactionSources.FILE]: `${source}.file.label`,
  [transactionSources.HOLIDAY_ENGINE]: `${source}.holidayEngine.label`,
  [transactionSources.RETRO_PAY_ENGINE]: `${source}.retroPayEngine.label`,
  [transactionSources.FORECAST_ENGINE]: `${source}.forecastEngine.label`,
  [transactionSources.RECONCILE_ENGINE]: `${source}.reconcileEngine.label`,
  [transactionSources.IMPORT]: `${source}.import.label`,
  [transactionSources.MOBILE]: `${source}.mobile.label`,
  [transactionSources.WEB_KIOSK]: `${source}.webKiosk.label`,
  [transactionSources.JOB]: `${source}.job.label`,
};
