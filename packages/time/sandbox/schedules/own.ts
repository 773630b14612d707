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
import type { DayOff } from '../time-off/book';
import { blackoutDays, holidays } from '../time-off/holidays';
import { dayIn, midnight } from '../wall-clock';
import { stretchesOf } from './detail';
import { swapsOf } from './swaps';
import { shiftMinutes, workdaySeconds } from './usual';

const minute = 60_000;
const pageSize = 25;

const daysOf = ({ StartDate, EndDate }: { StartDate: string; EndDate: string }) =>
  daysFrom(dayIn(StartDate), dayIn(EndDate));

function timeOffOn(day: Day, who: RequestContext): ScheduleDetail[] {
  const types: Partial<Record<DayOff['status'], number>> = {
    approved: eventTypes.TIMEOFF_APPROVED,
    requested: eventTypes.TIMEOFF_REQUESTED,
  };
  return who.book.timeOff
    .daysOffBetween(ownPersonOf(who), day, day)
    .flatMap(({ type, name, start, end, seconds, status }) =>
      types[status] === undefined
        ? []
        : {
            ScheduleID: 0,
            EventType: types[status],
            PayTypeID: type,
            PayTypeName: name[who.language],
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
          },
    );
}

function shiftsOfOthers(day: Day, who: RequestContext): ColleaguesShift[] {
  const { book } = who;
  const swaps = swapsOf(book);
  const open = swaps.openTo(ownPersonOf(who), day).map(({ id, start }) => ({
    StartDateTime: book.wallClock(start),
    EndDateTime: book.wallClock(start + shiftMinutes * minute),
    DurationSeconds: workdaySeconds,
    LaborLevelDetailName: book.laborLevels.homeOf(ownPersonOf(who)).DetailName,
    Notes: '',
    ScheduleID: 0,
    AdvancedScheduleCapacityDetailID: id,
    IsOpenShift: true,
    ...sandboxOnly({ IsPostedShift: false }),
  }));
  const toTake = new Set(swaps.availableTo(ownPersonOf(who), day, day).map(({ id }) => id));
  const others = book.people.flatMap((person): ColleaguesShift[] =>
    person === who.person
      ? []
      : book.roster.shiftsOn(person, day).map((shift) => ({
          ...book.nameOf(person),
          StartDateTime: shift.start,
          EndDateTime: shift.end,
          DurationSeconds: book.roster.paidOf(shift),
          LaborLevelDetailName: book.laborLevels.unitFor(person, shift.where).DetailName,
          Notes: '',
          ScheduleID: shift.id,
          AdvancedScheduleCapacityDetailID: 0,
          IsOpenShift: false,
          ...sandboxOnly({ IsPostedShift: toTake.has(shift.id) }),
        })),
  );
  return sortBy<ColleaguesShift>(
    [...open, ...others],
    [(one) => !(one.IsOpenShift || one.IsPostedShift), 'StartDateTime', ({ LastName }) => LastName],
  );
}

const page = <T>(rows: readonly T[], skip = 0) => ({
  value: rows.slice(skip, skip + pageSize),
  '@odata.count': rows.length,
});

export const wageOf = ({ pay }: Person, seconds: number) =>
  pay.type === 'hourly' ? Math.round((Number(pay.rate) * 100 * seconds) / 3600) / 100 : 0;

export const ownScheduleHandlers: TimeHandlers<OwnScheduleOperations> = {
  'EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR': (range, who) => {
    const days = daysOf(range);
    const from = days[0] ?? who.book.today;
    const to = days.at(-1) ?? who.book.today;
    const { timeOff } = who.book;
    const daysOff = timeOff.daysOffBetween(ownPersonOf(who), from, to);
    const of = (status: DayOff['status']) => daysOff.filter((one) => one.status === status);
    return {
      TimeOffApprovals: of('approved').map(({ id, name, start, end }) => ({
        TimeSlicePostID: id,
        ActualDateTimeIn: start,
        ActualDateTimeOut: end,
        PayTypeName: name[who.language],
        EventType: eventTypes.TIMEOFF_APPROVED,
      })),
      TimeOffRequests: of('requested').map(({ id, name, start, end }) => ({
        TimeOffRequestDetailID: id,
        StartDateTime: start,
        EndDateTime: end,
        PayTypeName: name[who.language],
        EventType: eventTypes.TIMEOFF_REQUESTED,
      })),
      ...sandboxOnly({
        BlackOutDates: blackoutDays(from, to).map((day) => midnight(day)),
        Holidays: holidays(from, to).map(({ day, name }) => ({
          Date: midnight(day),
          Name: name[who.language],
        })),
      }),
    };
  },
  'EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE': ({ StartDate, EndDate }, who) => {
    const { roster, laborLevels } = who.book;
    const person = ownPersonOf(who);
    return {
      value: roster
        .between(person, dayIn(StartDate), dayIn(EndDate))
        .map(({ id, start, end, where }) => {
          const unit = laborLevels.unitFor(person, where);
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
    who,
  ) => {
    const day = dayIn(date);
    const planned = IncludeScheduleData ? who.book.roster.shiftsOn(ownPersonOf(who), day) : [];
    const shifts = planned.flatMap((shift) =>
      stretchesOf(shift, ownPersonOf(who), who.book, who.language),
    );
    return { value: [...(IncludeTimeOffData ? timeOffOn(day, who) : []), ...shifts] };
  },

  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS': ({ ScheduleIdList }, { book }) => ({
    value: ScheduleIdList.filter(swapsOf(book).isOffered).map((ScheduleID) => ({ ScheduleID })),
  }),
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS': (
    { ScheduleIdList, EmployeeNote },
    who,
  ) => ({
    value: ScheduleIdList.map((ScheduleId) => {
      const offer = swapsOf(who.book).offer(ownPersonOf(who), ScheduleId, EmployeeNote);
      return {
        ScheduleId,
        IsOperationSuccess: offer !== undefined,
        IsAutoApproved: offer?.isApproved ?? false,
      };
    }),
  }),
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': ({ ScheduleIdList }, who) => {
    const { people, roster, world } = who.book;
    for (const id of ScheduleIdList) {
      const wishing = swapsOf(who.book).withdraw(ownPersonOf(who), id);
      const shift = roster.find(id);
      if (!shift) continue;
      const letter = {
        subject: 'A shift you requested is no longer offered',
        text: shiftInWords(shift.start, shift.end),
      };
      for (const { email } of people.filter(({ weid }) => wishing.includes(weid)))
        world.send({ ...letter, to: email });
    }
    // False for a shift that a colleague has taken over meanwhile.
    return {
      Keys: ScheduleIdList,
      Values: ScheduleIdList.map((id) => roster.find(id)?.weid === ownPersonOf(who).weid),
    };
  },

  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_AVAILABLE_SHIFTS': (range, who) => {
    const { book } = who;
    const days = daysOf(range);
    const open = days
      .flatMap((day) => swapsOf(book).openTo(ownPersonOf(who), day))
      .map(({ start }) => ({ id: 0, start }));
    const posted = swapsOf(book).availableTo(
      ownPersonOf(who),
      days[0] ?? book.today,
      days.at(-1) ?? book.today,
    );
    return {
      value: sortBy([...open, ...posted], ['start']).map(({ id, start }) => ({
        ScheduleID: id,
        StartDateTime: book.wallClock(start),
        EventType: eventTypes.SCHEDULE,
      })),
    };
  },
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_REQUESTED_SHIFTS': (
    { ScheduleIdList, OpenShiftIdList },
    who,
  ) => {
    const wished = (ids: readonly number[], isOpen: boolean) =>
      ids.filter((id) => swapsOf(who.book).hasWished(ownPersonOf(who), id, isOpen));
    return {
      value: [
        ...wished(ScheduleIdList, false).map((ScheduleID) => ({
          ScheduleID,
          AdvScheduleCapacityDetailID: 0,
        })),
        ...wished(OpenShiftIdList, true).map((AdvScheduleCapacityDetailID) => ({
          ScheduleID: 0,
          AdvScheduleCapacityDetailID,
        })),
      ],
    };
  },
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CALCULATE_ESTIMATED_WAGES': ({ ScheduleId }, who) => {
    const shift = who.book.roster.find(ScheduleId);
    return {
      value: wageOf(ownPersonOf(who), shift ? who.book.roster.paidOf(shift) : workdaySeconds),
    };
  },
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.REQUEST_SHIFT': ({ ShiftID, IsOpenShift, EmployeeNote }, who) => {
    swapsOf(who.book).wish(ownPersonOf(who), ShiftID, IsOpenShift, EmployeeNote);
    return { value: true };
  },
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT': ({ ShiftID, IsOpenShift }, who) => {
    swapsOf(who.book).unwish(ownPersonOf(who), ShiftID, IsOpenShift);
    return { value: true };
  },

  'Employee.GetOtherEmployeeScheduleDetails': ({ Date: date }, who, { skip }) =>
    page(shiftsOfOthers(dayIn(date), who), skip),
  'Employee.GetDayDetailsOfOthers': ({ Date: date }, who, { skip }) =>
    page(offOn(who.book, dayIn(date), who.person), skip),
};

const offOn = (book: TimeBook, day: Day, except: Person | undefined): ColleagueOff[] =>
  sortBy(
    book.people
      .filter((person) => person !== except)
      .flatMap((person) =>
        book.timeOff
          .daysOffBetween(person, day, day)
          .filter(({ status }) => status === 'approved')
          .map(({ start, end, seconds }) => ({
            ...book.nameOf(person),
            StartDateTime: start,
            EndDateTime: end,
            DurationSeconds: seconds,
          })),
      ),
    ['StartDateTime', 'LastName'],
  );
