import type { Day } from '@vandrel/core/day';
import { ours } from '@vandrel/sandbox/area';
import type { Person, World } from '@vandrel/sandbox/world';
import { type EmploymentStatus, employmentStatuses, payTypes, statusCodes } from '../src/codes/codes';
import type { TimeCardFilterOperations } from '../src/operations/time-card-filters';
import type { CustomLayoutColumn } from '../src/operations/time-card-summary';
import type { WallClock } from '../src/records/records';
import { bookFor, byName } from './administrators';
import { cardsOf, hasException, isUnapproved } from './cards';
import { done, rangeAsked, refuse, type TimeHandlers, type Who } from './handlers';
import { kept } from './kept';
import { employmentOf, peopleAsked } from './status-board';
import { timeOffTypes } from './time-off-ledger';
import { missesPunch } from './worked-stretches';

const { LEAVE_OF_ABSENCE, FMLA, INACTIVE } = employmentStatuses;

/** For time cards all kinds of leave are one. */
export function hasStatus(person: Person, wanted: readonly EmploymentStatus[]): boolean {
  const status = employmentOf(person);
  const isAway = status === FMLA || status === INACTIVE;
  return wanted.length === 0 || wanted.includes(status) || (isAway && wanted.includes(LEAVE_OF_ABSENCE));
}

// ---- layouts

const total = (TypeID: CustomLayoutColumn['TypeID']) => ({ TypeID, EntityID: '0', Name: '', IsTotal: true });
const figure = (EntityID: '1' | '2' | '3' | '4') => ({ TypeID: 6, EntityID, Name: '', IsTotal: false }) as const;
const status = { TypeID: 7, EntityID: 'Status', Name: 'Status', IsTotal: false } as const;
const daysOff = (id: number) =>
  ({ TypeID: 2, EntityID: `${id}`, Name: timeOffTypes.find((type) => type.id === id)!.name.en, IsTotal: false }) as const;

interface Layout {
  name: string;
  columns: readonly Omit<CustomLayoutColumn, 'OrdinalPosition'>[];
}
/** What every administrator has put together. Its place in the list, from 1 on, is its id. */
const layouts: readonly Layout[] = [
  { name: 'Payday check', columns: [total(1), total(3), daysOff(payTypes.VACATION), daysOff(payTypes.SICK), total(5), status] },
  { name: 'Overtime', columns: [figure('1'), total(3), figure('3'), status] },
  { name: 'Labor cost', columns: [figure('3'), figure('2'), total(5)] },
  { name: 'Time off', columns: [total(2), ...timeOffTypes.slice(0, 3).map(({ id }) => daysOff(id)), status] },
];

/** By user. 0 for no default. */
const choices = kept(() => ({ default: 0, used: new Map<number, WallClock>() }));
const choicesOf = ({ book, user }: Who) => choices(book, user.guid);

/** The columns of a layout, which counts as used now. None of the standard one. */
export function layoutOf(who: Who, id: number): readonly CustomLayoutColumn[] | undefined {
  const layout = layouts[id - 1];
  if (!layout) return undefined;
  choicesOf(who).used.set(id, who.book.wallClock(who.book.now));
  return layout.columns.map((column, at) => ({ ...column, OrdinalPosition: at + 1 }));
}

const longAgo = (today: Day, at: number): WallClock => `${Number(today.slice(0, 4)) - 1}-0${9 - at}-01T09:00:00`;

export const timeCardFilters = (world: World): TimeHandlers<TimeCardFilterOperations> => ({
  'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST': ({ fromDate, toDate, filterID }, who) => {
    const book = bookFor(who);
    const [from, to] = rangeAsked(who, fromDate, toDate);
    const people = peopleAsked(who, { UserSearchString: '', CustomFilterIDs: filterID ? [filterID] : [] });
    return {
      Employees: cardsOf(byName(people, who.language), from, to, book, world).map((card) => ({
        ...book.nameOf(card.person),
        Status: employmentOf(card.person),
        LLDetailIDs: book.laborLevels.pathTo(book.laborLevels.homeOf(card.person).LLDetailID).map(({ LLDetailID }) => LLDetailID),
        HasMissingPunches: card.days.some(missesPunch),
        HasExceptions: card.days.some(hasException),
        HasTimeCardData: card.days.length > 0,
        ...ours({ IsUnapproved: isUnapproved(card, who) }),
      })),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL': (_, who) => ({ value: bookFor(who).laborLevels.all() }),
  'ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES': (_, who) => ({
    PayrollPolicies: [
      {
        PayrollPolicyID: 1,
        PayrollPolicyName: bookFor(who).company.pays === 'BI_WEEKLY' ? 'Every two weeks' : 'Weekly',
      },
    ],
  }),
  GETALLTIMEOFFPAYTYPES: (_, who) => ({
    TimeOffPolicyTypes: bookFor(who) && timeOffTypes.map(({ id, name }) => ({ PayTypeID: id, PayTypeName: name[who.language] })),
  }),

  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER': (_, who) => {
    const { today } = bookFor(who);
    const own = choicesOf(who);
    return {
      CustomLayouts: layouts.map(({ name }, at) => ({
        CustomLayoutID: at + 1,
        Name: name,
        IsDefault: own.default === at + 1,
        LastUsed: own.used.get(at + 1) ?? longAgo(today, at),
      })),
    };
  },
  'ADMIN.TIMECARD.SET_DEFAULT_LAYOUT': ({ CustomLayoutID }, who) => {
    bookFor(who);
    if (CustomLayoutID > 0 && !layouts[CustomLayoutID - 1]) refuse(statusCodes.INVALID_REQUEST);
    choicesOf(who).default = Math.max(0, CustomLayoutID);
    return done;
  },
});
