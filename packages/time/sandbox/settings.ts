import { addDays, type Day, dayOf, daysBetween, weekStart } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Company, Person } from '@vandrel/sandbox/world';
import {
  type CustomerFeature,
  durationTypes,
  payPeriodTypes,
  timeFormats,
} from '../src/codes/codes';
import type { PayPeriod } from '../src/operations/hub';
import type { PayrollPolicy, TimePreference, TimeUser } from '../src/records/records';
import type { TimeBook } from './book';
import { ownPersonOf, type RequestContext } from './handlers';
import { shiftMinutes, userIdOf, usualStartTimeOf } from './schedules/usual';
import { locksOf } from './time-cards/locks';
import { dayIn, lastSecondWallClock, midnightWallClock } from './wall-clock';

const isAtHarborMarket = ({ unit }: Person) => unit.above?.name === 'Harbor Market';

const newScreens = [
  'DEFAULTTOQUONEXPERIENCE',
  'COMPTIME',
  'TIMEOFFACCRUALS',
  'ADVANCEDSCHEDULING',
  'ADMINUNIFICATIONHUBINDEVELOPMENT',
  'ADMINUNIFICATIONADVHUBR2',
  'ADMINUNIFICATIONADVHUBEEDETAILS',
];
const newTimeCardScreens = [
  'ADMINUNIFICATIONTIMECARDSUMMARY',
  'ADMINUNIFICATIONTIMECARDDETAILEDIT',
];
/** The classic time cards, but with the new pay adjustments. */
const olderTimeCardScreens = ['ADMINUNIFICATIONTIMECARDPAYADJUSTMENTADDEDITDELETE'];
const olderScreens = ['BLENDEDEXPERIENCE'];
const administration = [
  'VIEWADMINTIMECARDSINQUON',
  'VIEWADMINSCHEDULESINQUON',
  'VIEWADMINTIMEOFFMANAGEMENTINQUON',
];
const companyWithOlderScreens = 'A10140';
const companyWithOlderTimeCards = 'A10120';
function screensOf(caid: string): readonly string[] {
  if (caid === companyWithOlderScreens) return olderScreens;
  const timeCards = caid === companyWithOlderTimeCards ? olderTimeCardScreens : newTimeCardScreens;
  return [...newScreens, ...timeCards];
}

export const approvalLevelCountOf = ({ caid }: Company): number =>
  caid === companyWithOlderScreens || caid === companyWithOlderTimeCards ? 2 : 0;

export function featuresOf({ caid, features }: Company): CustomerFeature[] {
  const isFeatureOn = new Map<string, boolean>();
  for (const name of [...administration, ...screensOf(caid)]) isFeatureOn.set(name, true);
  // The company's own settings replace the defaults.
  for (const [name, isOn] of features) isFeatureOn.set(name, isOn);
  const names = [...isFeatureOn.keys()] as CustomerFeature[];
  return names.filter((name) => isFeatureOn.get(name));
}

export const preferenceOf = (person: Person | undefined, company: Company): TimePreference => ({
  PreferenceID: 1,
  TimeFormatType: timeFormats.AMPM,
  TimeDurationType:
    company.caid === companyWithOlderScreens ? durationTypes.MINUTES : durationTypes.DECIMAL,
  ScheduleEnabled: true,
  TimeOffEnabled: true,
  DisplayedOrgUnit: 0,
  LLDetailDisplayType: 0,
  LLLabel: company.headcount > 100 ? 'Location' : '',
  QuonTimeShowLLCollapsed: company.headcount > 100,
  PunchPromptEnabled: true,
  PunchPromptQuestionGrpID: 1,
  PunchLLPromptEnabled: true,
  // Employees at Harbor Market also help in the other shop, so they choose the unit when they clock
  // in.
  ClockInLLPromptEnabled: person !== undefined && isAtHarborMarket(person),
  StartMealLLPromptEnabled: false,
  EndMealLLPromptEnabled: false,
  StartBreakLLPromptEnabled: false,
  EndBreakLLPromptEnabled: false,
  TimeCardDefaultPeriodType: 1,
  EmpGroupShiftsByTransactionDate: false,
  TimeCardApprovalsEnabled: true,
  TimeCardApprovalButtonEnabled: true,
  TimeCardMessageEnabled: true,
  TimeCardMessage: null,
  TimeCardMessageButtonText: null,
  TimeCardApprovalMessageEnabled: false,
  TimeCardApprovalMessage: '',
  AllowMgrApprovedPunchEdit: false,
  AllowNonTimesheetPunchEdit: false,
  RestrictAddDeleteTimeSheetEntry: false,
  EmpHomePayAdjustmentsLabel: '',
  LimitPayAdjustmentTypes: true,
  EmpNoteRequiredForTOR: company.headcount > 100,
  ActionItemTasksSortBy: company.headcount > 100 ? 'DUE_DATE_MP_PA_EX' : '',
  ...sandboxOnly({
    RequireTimeSheetEditNote: company.headcount > 100,
    EmpAvailabilityEditEnabled: true,
  }),
});

const daysByDate = new WeakMap<object, Day>();
/** Cached, as this is called for each employee. */
function cachedDayOf(date: { getDate(): Date }): Day {
  const day = daysByDate.get(date) ?? dayOf(date.getDate());
  daysByDate.set(date, day);
  return day;
}

/** Returns the pay period that contains the day. It is counted from a pay period of the payroll. */
function payPeriodOf(
  day: Day,
  { company, world }: TimeBook,
): { firstDay: Day; lastDay: Day; length: number } {
  const length = company.pays === 'BI_WEEKLY' ? 14 : 7;
  const payrollPeriod = world.book('payroll', company)?.payPeriods.find((one) => one.frequencyType);
  const start = payrollPeriod
    ? cachedDayOf(payrollPeriod.startDate)
    : weekStart(day, company.weekStartsOn);
  const periodsSinceStart = Math.floor(daysBetween(start, day) / length);
  const firstDay = addDays(start, periodsSinceStart * length);
  return { firstDay, lastDay: addDays(firstDay, length - 1), length };
}

export function payrollPolicyOn(day: Day, book: TimeBook): PayrollPolicy {
  const { company } = book;
  const { firstDay, lastDay } = payPeriodOf(day, book);
  return {
    PayrollPolicyID: 1,
    PayPeriodType:
      company.pays === 'BI_WEEKLY' ? payPeriodTypes.EVERYTWOWEEKSODD : payPeriodTypes.WEEKLY,
    StartDateTime: midnightWallClock(firstDay),
    EndDateTime: midnightWallClock(lastDay),
    WorkWeekStartDay: company.weekStartsOn,
    DefaultShiftLengthSecs: shiftMinutes * 60,
    PayPeriodMonthlyDay: 1,
    PayPeriodSemiMonthlyDay: 16,
    CustomPayPeriodDateType: 0,
    DisplayDaySplitDayEnabled: false,
    DisplayDaySplitDay: 0,
  };
}

export function payPeriodOn(day: Day, book: TimeBook): PayPeriod {
  const {
    StartDateTime: FromDate,
    EndDateTime: ToDate,
    WorkWeekStartDay,
  } = payrollPolicyOn(day, book);
  return { FromDate, ToDate, WorkWeekStartDay, OutsideCustomDateRange: false };
}

/**
 * By default, the last pay period is locked and the one before it is closed. Administrators can
 * change this for single employees.
 */
export function timeUserOf(person: Person, book: TimeBook): TimeUser {
  const { firstDay, length } = payPeriodOf(book.today, book);
  const companyLocks = { locked: addDays(firstDay, -1), closed: addDays(firstDay, -1 - length) };
  const { locked, closed } = locksOf(person, companyLocks, firstDay, book);
  return {
    UserID: userIdOf(person),
    DefaultClockIn: `${usualStartTimeOf(person, book.company)}:00Z`,
    MobileWebPunchEnabled: person.pay.type === 'hourly',
    TrackAttendanceOnlyEnabled: person.job === 'Shop manager',
    TrackGeolocation: isAtHarborMarket(person),
    TimeCardLockedThru: lastSecondWallClock(locked),
    TimeCardClosedThru: lastSecondWallClock(closed),
  };
}
/** Nobody can change a closed day. */
export const isClosed = (day: Day, { TimeCardClosedThru = '' }: TimeUser): boolean =>
  day <= dayIn(TimeCardClosedThru);
/**
 * Only administrators with a special permission can change a locked day. Closed days are locked,
 * too.
 */
export const isLocked = (day: Day, { TimeCardLockedThru = '' }: TimeUser): boolean =>
  day <= dayIn(TimeCardLockedThru);
/** True if the user can still change their own time on this day. */
export const canChangeOwnDay = (context: RequestContext, day: Day): boolean =>
  !isLocked(day, timeUserOf(ownPersonOf(context), context.book));

export const closedDayText = {
  en: 'This day is closed and can’t be changed.',
  es: 'Este día está cerrado. Ya nadie puede cambiarlo.',
} as const;
export const lockedDayText = {
  en: 'This day is locked. Ask your manager to change it.',
  es: 'Este día está bloqueado. Pida a su gerente que lo cambie.',
} as const;
