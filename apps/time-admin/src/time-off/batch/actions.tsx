import { addDays, type Day, type DayRange } from '@vandrel/core/day';
import { dates } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { isValidDayRange } from '@vandrel/framework/kit/day-range';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { dayIn, displayDuration } from '@vandrel/time/clock';
import {
  type ManyPeopleEnvironment,
  manyAction,
  type ReviewLine,
} from '@vandrel/time/many-people-frame';
import { intersection } from 'es-toolkit';
import { type Holidays, readHolidays } from '../month-days';
import { DaysFields } from '../person/days-fields';
import { ScheduledDays } from '../person/scheduled-days';
import {
  type EnteredDays,
  itemsOf,
  latestTimeOffDay,
  maxTimeOffDays,
  nothingPlanned,
  scheduledDaysOf,
  secondsOf,
} from '../person/scheduled-hours';
import { type PayType, PlainTypeField } from '../person/type-field';
import type { Key as TimeOffKey } from '../texts/en';
import { Balances } from './balances';
import { AnchorField, firstType, NoteField, readTypes, typeName } from './fields';
import { adjustedHours, adjustFault } from './figures';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const testIdPrefix = 'vandrel.app.time.timeoff.batchaction';

type Types = readonly PayType[];

const sharedOptions = {
  way: ['details', 'people', 'review'],
  hasOnlyNames: true,
  load: readTypes,
  hint: ({ type }: { type: string }, types: Types) => ({
    header: `${textPrefix}.batch.only`,
    text: `${textPrefix}.batch.only.text`,
    args: [typeName(types, type)],
  }),
} as const;

/** Loads the employees who have this type of time off on this day. */
async function loadPeopleWith(
  type: string,
  SelectedDate: Day,
  { account }: ManyPeopleEnvironment,
  { AnchorPointValidation = false } = {},
) {
  const params = {
    SelectedDate,
    PayTypeID: Number(type),
    AnchorPointValidation,
    ReturnHomeOrgs: false,
  };
  const { EmployeeList } = await account.call('GETEMPLOYEELIST', params);
  return EmployeeList ?? [];
}

const typeLine = (types: Types, { type }: { type: string }): ReviewLine => [
  `${textPrefix}.batch.type` satisfies Key,
  typeName(types, type),
];
const dayLine = (day: Day): ReviewLine => [
  `${textPrefix}.batch.date` satisfies Key,
  dates.day(day, 'weekday'),
];
const daysLine = ({ from: startDate, to: endDate }: DayRange): ReviewLine => [
  `${textPrefix}.batch.date` satisfies Key,
  dates.period({ startDate, endDate }),
];
const hoursLine = (hours: string): ReviewLine => [
  `${textPrefix}.batch.totalHours` satisfies Key,
  hours,
];
const noteLine = ({ note }: { note: string }): ReviewLine => [
  `${textPrefix}.batch.note` satisfies Key,
  note.trim(),
];

interface Adjustment {
  type: string;
  /** Empty for today. */
  day: Day;
  /** The hours as the user typed them. A negative number is subtracted from the balance. */
  hours: string;
  isAnchor: boolean;
  note: string;
}

export const adjustBalancesAction = (hasAnchors: boolean) =>
  manyAction<Adjustment, Types>({
    ...sharedOptions,
    title: `${textPrefix}.adjust`,
    text: `${textPrefix}.batch.adjust.text`,
    doneText: `${textPrefix}.adjust.done`,
    icon: 'editing-pencil',
    testId: `${testIdPrefix}.adjustbalances`,
    initialDetails: (types, { now }) => ({
      type: firstType(types),
      day: dayIn(now),
      hours: '',
      isAnchor: false,
      note: '',
    }),
    Fields: ({ edit, details: { hours, isAnchor }, options, host: { preference } }) => {
      const faultOf = (typed: string) => adjustFault(typed, { isAnchor, preference });
      return (
        <div className="days-off-batch">
          <PlainTypeField
            {...edit.field('type')}
            types={options}
            autoId={`${testIdPrefix}.adjustbalances.type`}
          />
          <DayField
            {...edit.field('day')}
            label={`${textPrefix}.day`}
            autoId={`${testIdPrefix}.adjustbalances.day`}
          />
          <QelFigureField
            {...edit.field('hours')}
            name="numbers"
            label={`${textPrefix}.${isAnchor ? 'balance' : 'adjustedBy'}` satisfies TimeOffKey}
            required
            read={(typed) => (faultOf(typed) ? undefined : typed)}
            // The numeric keyboard of some phones has no minus sign.
            inputMode="text"
            error={`${textPrefix}.batch.adjustFault.${faultOf(hours) ?? 'missing'}` satisfies Key}
            autoId={`${testIdPrefix}.adjustbalances.hours`}
          />
          {hasAnchors && (
            <AnchorField
              {...edit.field('isAnchor')}
              testId={`${testIdPrefix}.adjustbalances.anchorpoint`}
            />
          )}
          <NoteField {...edit.field('note')} testId={`${testIdPrefix}.adjustbalances`} />
        </div>
      );
    },
    people: (host, { type, day }) =>
      loadPeopleWith(type, day || dayIn(host.now), host, { AnchorPointValidation: true }),
    reviewLines: (details, types) => [
      typeLine(types, details),
      dayLine(details.day),
      hoursLine(adjustedHours(details.hours).toFixed(2)),
      noteLine(details),
      [
        `${textPrefix}.batch.anchor` satisfies Key,
        `${textPrefix}.batch.${details.isAnchor ? 'yes' : 'no'}` satisfies Key,
      ],
    ],
    Review: ({ details, people, host }) => (
      <Balances
        people={people}
        host={host}
        type={details.type}
        change={{
          title: `${textPrefix}.batch.${details.isAnchor ? 'balanceThen' : 'added'}`,
          hours: adjustedHours(details.hours).toFixed(2),
        }}
        testId={`${testIdPrefix}.adjustbalances`}
      />
    ),
    send: (to, details, _, { account }) =>
      account.call('ADMIN.BATCHACTION.ADJUST_BALANCES', {
        ...to,
        PayTypeID: Number(details.type),
        Date: details.day,
        Hours: adjustedHours(details.hours),
        IsAnchorPoint: details.isAnchor,
        Note: details.note.trim(),
      }),
  });

interface TimeOff extends EnteredDays {
  type: string;
  hasUsualStart: boolean;
  note: string;
  holidays: Holidays;
}
/** The start time that is proposed for all employees. It doesn't depend on their shifts. */
const usualStart = '09:00';
function scheduledDaysIn(details: TimeOff) {
  if (!isValidDayRange(details, maxTimeOffDays)) return [];
  const starts = details.hasUsualStart ? {} : details.starts;
  return scheduledDaysOf({ ...details, starts }, { ...nothingPlanned, holidays: details.holidays });
}
const totalOf = (details: TimeOff) => displayDuration(secondsOf(scheduledDaysIn(details)));

export const scheduleTimeOffAction = manyAction<TimeOff, { types: Types; holidays: Holidays }>({
  ...sharedOptions,
  load: async (host) => {
    const today = dayIn(host.now);
    const [types, holidays] = await Promise.all([
      readTypes(host),
      readHolidays(host.account, { from: today, to: addDays(today, 365) }),
    ]);
    return { types, holidays };
  },
  hint: (details, { types }) => sharedOptions.hint(details, types),
  title: `${textPrefix}.schedule`,
  text: `${textPrefix}.batch.schedule.text`,
  doneText: `${textPrefix}.schedule.done`,
  icon: 'calendar-event',
  testId: `${testIdPrefix}.scheduletimeoff`,
  initialDetails: ({ types, holidays }, { now }) => {
    const today = dayIn(now);
    return {
      from: today,
      to: today,
      type: firstType(types),
      hours: {},
      starts: {},
      usualStart,
      hasUsualStart: true,
      note: '',
      holidays,
    };
  },
  // Proposes a single day, as most holidays last one day.
  proposed: ({ from }) => ({ to: from }),
  Fields: ({ edit, details, options: { types }, host }) => (
    <div className="days-off-batch">
      <PlainTypeField
        {...edit.field('type')}
        types={types}
        autoId={`${testIdPrefix}.scheduletimeoff.type`}
      />
      <DaysFields
        edit={edit}
        days={details}
        mostDays={maxTimeOffDays}
        latest={latestTimeOffDay(dayIn(host.now))}
        testId={`${testIdPrefix}.scheduletimeoff`}
      />
      <QelCheck
        {...edit.field('hasUsualStart')}
        label={`${textPrefix}.batch.usualStart`}
        autoId={`${testIdPrefix}.scheduletimeoff.usedefaultstarttime`}
      />
      <ScheduledDays
        entered={details}
        days={scheduledDaysIn(details)}
        preference={host.preference}
        hasUsualStart={details.hasUsualStart}
        onChange={edit.change}
      />
      <NoteField {...edit.field('note')} testId={`${testIdPrefix}.scheduletimeoff`} />
    </div>
  ),
  people: (host, { type, from }) => loadPeopleWith(type, from, host),
  daysOff: (details) =>
    itemsOf(scheduledDaysIn(details)).map((one) => dayIn(one.TimeOffRequestedDate)),
  reviewLines: (details, { types }) => [
    typeLine(types, details),
    daysLine(details),
    hoursLine(totalOf(details)),
    noteLine(details),
  ],
  Review: ({ details, people, host }) => (
    <Balances
      people={people}
      host={host}
      type={details.type}
      change={{ title: `${textPrefix}.batch.taken`, hours: totalOf(details) }}
      testId={`${testIdPrefix}.scheduletimeoff`}
    />
  ),
  send: (to, details, _, { account }, peopleOff) =>
    account.call('ADMIN.BATCHACTION.SCHEDULE_TIMEOFF', {
      ...to,
      PayTypeID: Number(details.type),
      MgrNotes: details.note.trim(),
      UseDefaultStartTime: details.hasUsualStart,
      AddTimeOffRequestsItem: itemsOf(scheduledDaysIn(details)).map((item) => ({
        ...item,
        ExceptUserIDs: intersection(to.UserIDs, peopleOff[dayIn(item.TimeOffRequestedDate)] ?? []),
      })),
    }),
});

const maxPauseDays = 5 * 366;

export const pauseAccrualsAction = manyAction<DayRange & { type: string }, Types>({
  ...sharedOptions,
  title: `${textPrefix}.pause`,
  text: `${textPrefix}.batch.pause.text`,
  doneText: `${textPrefix}.pause.done`,
  icon: 'cross-minus',
  testId: `${testIdPrefix}.pauseaccruals`,
  initialDetails: (types, { now }) => ({ type: firstType(types), from: dayIn(now), to: '' }),
  Fields: ({ edit, details, options }) => (
    <div className="days-off-batch">
      <PlainTypeField
        {...edit.field('type')}
        types={options}
        autoId={`${testIdPrefix}.pauseaccruals.type`}
      />
      <DaysFields
        edit={edit}
        days={details}
        mostDays={maxPauseDays}
        testId={`${testIdPrefix}.pauseaccruals`}
      />
    </div>
  ),
  people: (host, { type, from }) => loadPeopleWith(type, from, host),
  reviewLines: (details, types) => [typeLine(types, details), daysLine(details)],
  Review: ({ details, people, host }) => (
    <Balances
      people={people}
      host={host}
      type={details.type}
      testId={`${testIdPrefix}.pauseaccruals`}
    />
  ),
  send: (to, { type, from: FromDate, to: ToDate }, _, { account }) =>
    account.call('ADMIN.BATCHACTION.PAUSE_ACCRUALS', {
      ...to,
      PayTypeID: Number(type),
      FromDate,
      ToDate,
    }),
});

export const recalculateBalancesAction = manyAction<{ type: string; from: Day }, Types>({
  ...sharedOptions,
  title: `${textPrefix}.batch.recalculate`,
  text: `${textPrefix}.batch.recalculate.text`,
  doneText: `${textPrefix}.batch.recalculate.done`,
  icon: 'time-repeat',
  testId: `${testIdPrefix}.recalculatebalances`,
  initialDetails: (types, { now }) => ({ type: firstType(types), from: dayIn(now) }),
  Fields: ({ edit, options, host }) => (
    <div className="days-off-batch">
      <PlainTypeField
        {...edit.field('type')}
        types={options}
        autoId={`${testIdPrefix}.recalculatebalances.type`}
      />
      <DayField
        {...edit.field('from')}
        label={`${textPrefix}.recalculate.from`}
        required
        max={dayIn(host.now)}
        autoId={`${testIdPrefix}.recalculatebalances.from`}
      />
    </div>
  ),
  people: (host, { type, from }) => loadPeopleWith(type, from, host),
  reviewLines: (details, types) => [typeLine(types, details), dayLine(details.from)],
  Review: ({ details, people, host }) => (
    <Balances
      people={people}
      host={host}
      type={details.type}
      testId={`${testIdPrefix}.recalculatebalances`}
    />
  ),
  send: (to, { type, from: RecalculateFrom }, _, { account }) =>
    account.call('ADMIN.BATCHACTION.RECALCULATE_BALANCES', {
      ...to,
      PayTypeID: Number(type),
      RecalculateFrom,
    }),
});
