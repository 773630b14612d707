import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { partition, sortBy, sumBy } from 'es-toolkit';
import {
  entryFormats,
  entryTypes,
  jobCostingLevel,
  laborDistributionLevel,
  payTypes,
  punchSources,
  punchTypes,
  type TimesheetError,
  timesheetErrors,
  unassigned,
} from '../../src/codes/codes';
import type { TimesheetOperations } from '../../src/operations/timesheet';
import type {
  ShiftLaborLevelModel,
  TimesheetDetail,
  TimesheetPayType,
  TimesheetPreferences,
} from '../../src/timesheets/timesheets';
import type { Shift, TimeBook } from '../book';
import { ownPersonOf, type RequestContext, type TimeHandlers } from '../handlers';
import { unitIdOf, workDetailsOfBooking } from '../people/labor-levels';
import { instantOf, usualStartTimeOf } from '../schedules/usual';
import { isLocked, lockedDayText, timeUserOf } from '../settings';
import { enterDayOff, exceedsBalance, removeEnteredDayOff } from '../time-off/entered-days-off';
import { timeOffTypes } from '../time-off/ledger';
import { dayIn, timeOfDay } from '../wall-clock';
import { forgetApprovals } from './approvals';
import { stretchesOf, workName } from './worked-stretches';

const texts = {
  overlap: {
    en: 'Two of your entries overlap on {0}.',
    es: 'Dos de sus entradas se superponen el {0}.',
  },
  request: {
    en: 'Request {0} before you enter it.',
    es: '{0}: debe solicitarse antes de registrarse.',
  },
} as const;

const always = {
  StartDateTime: '2020-01-01T00:00:00',
  EndDateTime: '2099-12-31T23:59:59',
  IsOvertimeType: false,
  IsLLRequired: false,
};

const preferencesOf = (context: RequestContext): TimesheetPreferences => {
  const isTyped = context.book.fillsTimesheet(ownPersonOf(context));
  return {
    EntryFormatType: formatOf(context.book),
    EntryType: entryTypes.BOTH,
    HasRegOTEntry: false,
    ActionSection: 'TIMESHEET',
    WorkTimeSheetSubmitEnabled: isTyped,
    NonWorkTimeSheetSubmitEnabled: isTyped,
    LunchAllowed: false,
    BreakAllowed: false,
  };
};
/**
 * Returns what employees enter: start and end times in small companies, hours in larger ones, and a
 * start time with hours in the largest.
 */
function formatOf({ company: { headcount } }: TimeBook) {
  if (headcount > 100) return entryFormats.HOURSSTART;
  return headcount > 30 ? entryFormats.HOURSENTRY : entryFormats.STARTSTOP;
}

const payTypesOf = ({ language }: RequestContext): TimesheetPayType[] => [
  { ...always, PayTypeID: payTypes.WORK, PayTypeName: workName[language], IsWorkType: true },
  ...timeOffTypes.map(({ id, name }) => ({
    ...always,
    PayTypeID: id,
    PayTypeName: name[language],
    IsWorkType: false,
  })),
];

export const timesheetHandlers: TimeHandlers<TimesheetOperations> = {
  'EMPLOYEE.TIMESHEET.GET_TIMESHEET_PREFERENCES': (_, context) => preferencesOf(context),
  'EMPLOYEE.TIMESHEET.GET_TIMESHEET_PAY_TYPES': (_, context) => ({ value: payTypesOf(context) }),

  'EMPLOYEE.TIMESHEET.SUBMIT_TIMESHEET_ENTRIES': ({ TimeSheetDetails: details }, context) => {
    const { book, language } = context;
    const person = ownPersonOf(context);
    const refusal = (error: TimesheetError, reason: string) => ({
      Success: false,
      Value: reason,
      ErrorCode: error,
      ErrorCodes: [error],
    });
    if (!book.fillsTimesheet(person))
      return refusal(timesheetErrors.TIMESLICEPRETIMESHEETSUBMITDISABLED, '');
    const timeUser = timeUserOf(person, book);
    if (details.some((one) => isLocked(dayIn(one.ApplyToDate), timeUser)))
      return refusal(timesheetErrors.INVALIDENTRY, lockedDayText[language]);

    const [timeOffEntries, workEntries] = partition(details, (one) =>
      timeOffTypes.some(({ id }) => id === one.PayTypeID),
    );
    const enteredTimeOff = timeOffEntries.filter((one) => !one.IsDeleted);
    // Time off that needs notice has to be requested. It can't be entered in a timesheet.
    const rejectedTypes = timeOffTypes.filter(
      ({ id, notice }) => notice?.isRequired && enteredTimeOff.some((one) => one.PayTypeID === id),
    );
    if (rejectedTypes.length > 0) {
      const names = rejectedTypes.map(({ name }) => name[language]).join(', ');
      const reason = texts.request[language].replace('{0}', names);
      return {
        ...refusal(timesheetErrors.INVALIDENTRY, reason),
        RejectedNonWorkTypes: rejectedTypes.map(({ id }) => id),
      };
    }
    const secondsOf = (id: number) =>
      sumBy(enteredTimeOff, (one) => (one.PayTypeID === id ? one.TimeDurationSeconds : 0));
    if (timeOffTypes.some((type) => exceedsBalance(type, secondsOf(type.id), person, book)))
      return refusal(timesheetErrors.MAXIMUMNEGATIVEBALANCE, '');

    const days = [...new Set(workEntries.map((one) => dayIn(one.ApplyToDate)))];
    const changedDays = days.map((day) => {
      const detailsOfDay = workEntries.filter((one) => one.ApplyToDate.startsWith(day));
      return { day, shifts: shiftsAfterChanges(detailsOfDay, day, person, book) };
    });
    const overlappingDay = changedDays.find(({ shifts }) =>
      shifts.some((shift, index) => overlaps(shift, shifts[index + 1])),
    );
    if (overlappingDay) {
      const day = new Date(overlappingDay.day).toLocaleDateString(language, {
        timeZone: 'UTC',
        weekday: 'long',
        month: 'long',
        day: 'numeric',
      });
      return refusal(timesheetErrors.INVALIDENTRY, texts.overlap[language].replace('{0}', day));
    }

    for (const { day, shifts } of changedDays) book.replaceShifts(person, day, shifts);
    for (const one of timeOffEntries) saveDayOff(one, person, book);
    forgetApprovals(
      person,
      book,
      details.map((one) => one.TimeSlicePostID),
    );
    return { Success: true };
  },

  'EMPLOYEE.LABORLEVEL.VALIDATE_LABORLEVELS': ({ LaborLevelValidation }, context) => {
    const models = LaborLevelValidation.ShiftLaborLevelModels.map((model) =>
      validLaborLevels(model, context),
    );
    return {
      HasChanges: models.some((model) => model.IsModified),
      LaborLevelValidation: { ...LaborLevelValidation, ShiftLaborLevelModels: models },
    };
  },
};

const startOf = ({ punches }: Shift) => punches[0]!.at;
const endOf = ({ punches }: Shift) => punches.at(-1)!.at;
/** Identical entries aren't an error, as they may be intended. Both are saved. */
const overlaps = (shift: Shift, nextShift: Shift | undefined) =>
  nextShift !== undefined &&
  endOf(shift) > startOf(nextShift) &&
  !(startOf(shift) === startOf(nextShift) && endOf(shift) === endOf(nextShift));

/** Returns the shifts of a day after the timesheet's changes. */
function shiftsAfterChanges(
  details: readonly TimesheetDetail[],
  day: Day,
  person: Person,
  book: TimeBook,
): Shift[] {
  const changedIds = new Set(details.map((one) => one.TimeSlicePostID));
  const stretches = book.shiftsOf(person, day).flatMap((shift) => stretchesOf(shift));
  const shifts = stretches.flatMap(({ start, end }): Shift[] => {
    if (!start || !end || changedIds.has(start.id)) return [];
    const punches = [
      { ...start, type: punchTypes.CLOCK_IN },
      { ...end, type: punchTypes.CLOCK_OUT },
    ];
    return [{ day, punches }];
  });
  for (const detail of details)
    if (!detail.IsDeleted) shifts.push(shiftFrom(detail, day, shifts, person, book));
  const sortedShifts = sortBy(shifts, [startOf]);
  return formatOf(book) === entryFormats.HOURSENTRY ? oneAfterTheOther(sortedShifts) : sortedShifts;
}

/**
 * If employees enter only hours, they can't see the times. So overlapping shifts are moved to a
 * later time.
 */
function oneAfterTheOther(shifts: readonly Shift[]): Shift[] {
  let lastEnd = 0;
  return shifts.map((shift) => {
    const delay = Math.max(0, lastEnd - startOf(shift));
    lastEnd = endOf(shift) + delay;
    return {
      ...shift,
      punches: shift.punches.map((punch) => ({ ...punch, at: punch.at + delay })),
    };
  });
}

/**
 * Converts an entry to a shift. If hours are entered, the end follows from them. Without a start,
 * it is the planned one, or the end of the shift before.
 */
function shiftFrom(
  detail: TimesheetDetail,
  day: Day,
  otherShifts: readonly Shift[],
  person: Person,
  book: TimeBook,
): Shift {
  const { zone } = book.company;
  const instant = (time: string) => instantOf(dayIn(time), timeOfDay(time), zone);
  const usualStart = instantOf(day, usualStartTimeOf(person, book.company), zone);
  const start = detail.ActualDateTimeIn
    ? instant(detail.ActualDateTimeIn)
    : Math.max(usualStart, ...otherShifts.map(endOf));
  const isTimed = formatOf(book) === entryFormats.STARTSTOP && detail.ActualDateTimeOut;
  const end = isTimed
    ? instant(detail.ActualDateTimeOut)
    : start + detail.TimeDurationSeconds * 1000;
  const source = detail.ActualDateTimeIn ? punchSources.EMPLOYEE_STAGE : punchSources.UNKNOWN;
  const punch = { ...workDetailsOfBooking(detail), source };
  const id = detail.TimeSlicePostID > 0 ? detail.TimeSlicePostID : book.newId();
  return {
    day,
    punches: [
      {
        ...punch,
        id,
        at: start,
        type: punchTypes.CLOCK_IN,
        ...(detail.EmpNoteIn && { note: detail.EmpNoteIn }),
      },
      { ...punch, id: book.newId(), at: end, type: punchTypes.CLOCK_OUT },
    ],
  };
}

function saveDayOff(detail: TimesheetDetail, person: Person, book: TimeBook): void {
  removeEnteredDayOff(person, book, detail.TimeSlicePostID);
  if (detail.IsDeleted) return;
  enterDayOff(person, book, {
    day: dayIn(detail.ApplyToDate),
    start: timeOfDay(detail.ActualDateTimeIn) || usualStartTimeOf(person, book.company),
    seconds: detail.TimeDurationSeconds,
    note: detail.EmpNoteIn,
    type: detail.PayTypeID,
    isOwn: true,
  });
}

/** Replaces units that don't exist or that the employee can't work in with their usual one. */
function validLaborLevels(
  model: ShiftLaborLevelModel,
  { book, ...context }: RequestContext,
): ShiftLaborLevelModel {
  const { laborLevels } = book;
  const { LLDetailID14: job, LLDetailID15: distribution } = model.ShiftLaborLevels;
  const home = laborLevels.homeOf(ownPersonOf({ book, ...context }));
  const unit = unitIdOf(model.ShiftLaborLevels);
  const isKnown = (level: number, id: number) => id <= 0 || laborLevels.hasDetail(level, id);
  const isRight =
    laborLevels.hasUnit(unit) &&
    isKnown(jobCostingLevel, job) &&
    isKnown(laborDistributionLevel, distribution);
  if (isRight) return { ...model, IsModified: false };
  const ShiftLaborLevels = {
    ...laborLevels.detailsOf(home.LLDetailID),
    LLDetailID14: unassigned,
    LLDetailID15: unassigned,
  };
  return { ...model, IsModified: true, ShiftLaborLevels, LLDetailName: home.DetailName };
}
