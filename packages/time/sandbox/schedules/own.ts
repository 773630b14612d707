import { type Day, daysFrom } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { eventTypes, payTypes, unassigned } from '../../src/codes/codes';
import type {
  ColleagueOff,
  ColleaguesShift,
  OwnScheduleOperations,
} from '../../src/operations/own-schedule';
import type { ScheduleDetail } from '../../src/operations/schedule-detail';
import type { TimeBook } from '../book';
import { shiftInWords } from '../days-in-words';
import { ownPersonOf, type RequestContext, type TimeHandlers } from '../handlers';
import { colorOf } from '../people/labor-levels';
import { blackoutDaysBetween, holidaysBetween } from '../time-off/holidays';
import { dayIn, midnightWallClock } from '../wall-clock';
import { scheduleDetailsOf } from './detail';
import { swapsOf } from './swaps';
import { shiftMinutes, workdaySeconds } from './usual';

const minute = 60_000;
const pageSize = 25;

const daysOf = ({ StartDate, EndDate }: { StartDate: string; EndDate: string }) =>
  daysFrom(dayIn(StartDate), dayIn(EndDate));

function timeOffOn(day: Day, context: RequestContext): ScheduleDetail[] {
  const daysOff = context.book.timeOff
    .daysOffBetween(ownPersonOf(context), day, day)
    .filter(({ status }) => status === 'approved' || status === 'requested');
  return daysOff.map(({ type, name, start, end, seconds, status }) => ({
    ScheduleID: 0,
    EventType: status === 'approved' ? eventTypes.TIMEOFF_APPROVED : eventTypes.TIMEOFF_REQUESTED,
    PayTypeID: type,
    PayTypeName: name[context.language],
    StartDateTime: start,
    EndDateTime: end,
    DurationSeconds: seconds,
    LaborLevelDetailName: '',
    LaborLevelHierarchyIDs: [],
    LaborLevelHierarchyDisplayNames: [],
    JobCostingID: unassigned,
    JobCostingDisplayName: '',
    LaborDistributionID: unassigned,
    LaborDistributionDisplayName: '',
    Notes: '',
  }));
}

function shiftsOfOthers(day: Day, context: RequestContext): ColleaguesShift[] {
  const { book } = context;
  const employee = ownPersonOf(context);
  const swaps = swapsOf(book);
  const openShifts = swaps.openShiftsFor(employee, day).map(({ id, start }) => ({
    StartDateTime: book.wallClock(start),
    EndDateTime: book.wallClock(start + shiftMinutes * minute),
    DurationSeconds: workdaySeconds,
    LaborLevelDetailName: book.laborLevels.homeOf(employee).DetailName,
    Notes: '',
    ScheduleID: 0,
    AdvancedScheduleCapacityDetailID: id,
    IsOpenShift: true,
    ...sandboxOnly({ IsPostedShift: false }),
  }));
  const offeredIds = new Set(swaps.offeredShiftsFor(employee, day, day).map(({ id }) => id));
  const colleagues = book.people.filter((person) => person !== employee);
  const shifts = colleagues.flatMap((person) =>
    book.roster.shiftsOn(person, day).map((shift) => ({
      ...book.nameOf(person),
      StartDateTime: shift.start,
      EndDateTime: shift.end,
      DurationSeconds: book.roster.paidSecondsOf(shift),
      LaborLevelDetailName: book.laborLevels.unitFor(person, shift.workDetails).DetailName,
      Notes: '',
      ScheduleID: shift.id,
      AdvancedScheduleCapacityDetailID: 0,
      IsOpenShift: false,
      ...sandboxOnly({ IsPostedShift: offeredIds.has(shift.id) }),
    })),
  );
  // Shifts that the employee can take over come first.
  return sortBy<ColleaguesShift>(
    [...openShifts, ...shifts],
    [(one) => !(one.IsOpenShift || one.IsPostedShift), 'StartDateTime', ({ LastName }) => LastName],
  );
}

const pageOf = <T>(rows: readonly T[], skip = 0) => ({
  value: rows.slice(skip, skip + pageSize),
  '@odata.count': rows.length,
});

export const wageOf = ({ pay }: Person, seconds: number) =>
  pay.type === 'hourly' ? Math.round((Number(pay.rate) * 100 * seconds) / 3600) / 100 : 0;

export const ownScheduleHandlers: TimeHandlers<OwnScheduleOperations> = {
  'EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR': (range, context) => {
    const days = daysOf(range);
    const from = days[0] ?? context.book.today;
    const to = days.at(-1) ?? context.book.today;
    const { timeOff } = context.book;
    const daysOff = timeOff.daysOffBetween(ownPersonOf(context), from, to);
    const approvedDays = daysOff.filter(({ status }) => status === 'approved');
    const requestedDays = daysOff.filter(({ status }) => status === 'requested');
    return {
      TimeOffApprovals: approvedDays.map(({ id, name, start, end }) => ({
        TimeSlicePostID: id,
        ActualDateTimeIn: start,
        ActualDateTimeOut: end,
        PayTypeName: name[context.language],
        EventType: eventTypes.TIMEOFF_APPROVED,
      })),
      TimeOffRequests: requestedDays.map(({ id, name, start, end }) => ({
        TimeOffRequestDetailID: id,
        StartDateTime: start,
        EndDateTime: end,
        PayTypeName: name[context.language],
        EventType: eventTypes.TIMEOFF_REQUESTED,
      })),
      ...sandboxOnly({
        BlackOutDates: blackoutDaysBetween(from, to).map((day) => midnightWallClock(day)),
        Holidays: holidaysBetween(from, to).map(({ day, name }) => ({
          Date: midnightWallClock(day),
          Name: name[context.language],
        })),
      }),
    };
  },
  'EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE': ({ StartDate, EndDate }, context) => {
    const { roster, laborLevels } = context.book;
    const person = ownPersonOf(context);
    return {
      value: roster
        .shiftsBetween(person, dayIn(StartDate), dayIn(EndDate))
        .map(({ id, start, end, workDetails }) => {
          const unit = laborLevels.unitFor(person, workDetails);
          return {
            ScheduleID: id,
            ScheduleDetailID: id,
            PayTypeID: payTypes.WORK,
            EventType: eventTypes.SCHEDULE,
            StartDateTime: start,
            EndDateTime: end,
            LaborLevelName: unit.DetailName,
            ColorCode: `#${colorOf(unit.LLDetailID)}`,
          };
        }),
    };
  },
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': (
    { Date: date, IncludeTimeOffData, IncludeScheduleData },
    context,
  ) => {
    const day = dayIn(date);
    const { book, language } = context;
    const person = ownPersonOf(context);
    const timeOff = IncludeTimeOffData ? timeOffOn(day, context) : [];
    const shifts = IncludeScheduleData ? book.roster.shiftsOn(person, day) : [];
    const details = shifts.flatMap((shift) => scheduleDetailsOf(shift, person, book, language));
    return { value: [...timeOff, ...details] };
  },

  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS': ({ ScheduleIdList }, { book }) => ({
    value: ScheduleIdList.filter(swapsOf(book).isOffered).map((ScheduleID) => ({ ScheduleID })),
  }),
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS': (
    { ScheduleIdList, EmployeeNote },
    context,
  ) => ({
    value: ScheduleIdList.map((ScheduleId) => {
      const offer = swapsOf(context.book).offer(ownPersonOf(context), ScheduleId, EmployeeNote);
      return {
        ScheduleId,
        IsOperationSuccess: offer !== undefined,
        IsAutoApproved: offer?.isApproved ?? false,
      };
    }),
  }),
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': ({ ScheduleIdList }, context) => {
    const { people, roster, world } = context.book;
    for (const id of ScheduleIdList) {
      const requesters = swapsOf(context.book).withdrawOffer(ownPersonOf(context), id);
      const shift = roster.find(id);
      if (!shift) continue;
      for (const { email } of people.filter(({ weid }) => requesters.includes(weid)))
        world.send({
          to: email,
          subject: 'A shift you requested is no longer offered',
          text: shiftInWords(shift.start, shift.end),
        });
    }
    // False for a shift that a colleague has taken over meanwhile.
    return {
      Keys: ScheduleIdList,
      Values: ScheduleIdList.map((id) => roster.find(id)?.weid === ownPersonOf(context).weid),
    };
  },

  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_AVAILABLE_SHIFTS': (range, context) => {
    const { book } = context;
    const swaps = swapsOf(book);
    const person = ownPersonOf(context);
    const days = daysOf(range);
    const openShifts = days
      .flatMap((day) => swaps.openShiftsFor(person, day))
      .map(({ start }) => ({ id: 0, start }));
    const offeredShifts = swaps.offeredShiftsFor(
      person,
      days[0] ?? book.today,
      days.at(-1) ?? book.today,
    );
    return {
      value: sortBy([...openShifts, ...offeredShifts], ['start']).map(({ id, start }) => ({
        ScheduleID: id,
        StartDateTime: book.wallClock(start),
        EventType: eventTypes.SCHEDULE,
      })),
    };
  },
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_REQUESTED_SHIFTS': (
    { ScheduleIdList, OpenShiftIdList },
    context,
  ) => {
    const swaps = swapsOf(context.book);
    const person = ownPersonOf(context);
    const shiftIds = ScheduleIdList.filter((id) =>
      swaps.hasRequested(person, { id, isOpen: false }),
    );
    const openShiftIds = OpenShiftIdList.filter((id) =>
      swaps.hasRequested(person, { id, isOpen: true }),
    );
    return {
      value: [
        ...shiftIds.map((ScheduleID) => ({ ScheduleID, AdvScheduleCapacityDetailID: 0 })),
        ...openShiftIds.map((AdvScheduleCapacityDetailID) => ({
          ScheduleID: 0,
          AdvScheduleCapacityDetailID,
        })),
      ],
    };
  },
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CALCULATE_ESTIMATED_WAGES': ({ ScheduleId }, context) => {
    const { roster } = context.book;
    const shift = roster.find(ScheduleId);
    const seconds = shift ? roster.paidSecondsOf(shift) : workdaySeconds;
    return { value: wageOf(ownPersonOf(context), seconds) };
  },
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.REQUEST_SHIFT': (
    { ShiftID, IsOpenShift, EmployeeNote },
    context,
  ) => {
    const shift = { id: ShiftID, isOpen: IsOpenShift };
    swapsOf(context.book).requestShift(ownPersonOf(context), shift, EmployeeNote);
    return { value: true };
  },
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT': ({ ShiftID, IsOpenShift }, context) => {
    const shift = { id: ShiftID, isOpen: IsOpenShift };
    swapsOf(context.book).withdrawRequest(ownPersonOf(context), shift);
    return { value: true };
  },

  'Employee.GetOtherEmployeeScheduleDetails': ({ Date: date }, context, { skip }) =>
    pageOf(shiftsOfOthers(dayIn(date), context), skip),
  'Employee.GetDayDetailsOfOthers': ({ Date: date }, context, { skip }) =>
    pageOf(colleaguesOffOn(context.book, dayIn(date), context.person), skip),
};

function colleaguesOffOn(book: TimeBook, day: Day, employee: Person | undefined): ColleagueOff[] {
  const colleagues = book.people.filter((person) => person !== employee);
  const daysOff = colleagues.flatMap((person) =>
    book.timeOff
      .daysOffBetween(person, day, day)
      .filter(({ status }) => status === 'approved')
      .map(({ start, end, seconds }) => ({
        ...book.nameOf(person),
        StartDateTime: start,
        EndDateTime: end,
        DurationSeconds: seconds,
      })),
  );
  return sortBy(daysOff, ['StartDateTime', 'LastName']);
}
