import { punchTypes } from '@vandrel/time/codes';
import type { MissingPunchDay, PredictedPunch, RecordedShift } from '@vandrel/time/missing-punches';
import { expect, test } from 'vitest';
import {
  buildShiftSummary,
  canSave,
  employeePunchesRequest,
  hasSuggestions,
  initialMissingPunchEntries,
  isComplete,
  type MissingPunchEntry,
  managerPunchesRequest,
  predictionsToEntries,
  previousPunchTime,
  stillMissing,
  withTime,
} from './worker-day';

const { CLOCK_IN, CLOCK_OUT, END_MEAL } = punchTypes;
const row = (more: Partial<RecordedShift> = {}): RecordedShift => ({
  PayTypeID: -1,
  PayTypeName: 'Work',
  RoundedDateTimeIn: '2026-03-05T22:00:00',
  RoundedDateTimeOut: '',
  LLDetailID1: 4,
  MissingPunchTypeIn: 0,
  MissingPunchTypeOut: 2,
  TimeSlicePreIDIn: 41,
  TimeSlicePreIDOut: 42,
  ...more,
});
const day = (
  more: Partial<MissingPunchDay['dayData']> = {},
  predictions: PredictedPunch[] = [],
): MissingPunchDay => ({
  insightId: 'a',
  date: '2026-03-05',
  clientData: { tellruntimecaid: 'T1' },
  predictions,
  dayData: {
    timeCard: { TimeCardShifts: [row()], ApplyToDate: '2026-03-05T00:00:00' },
    tellrunUserId: 7,
    ...more,
  },
});
const predicted = (
  punchType: string,
  punchInOut: string,
  datetime = '2026-03-06T06:00:00',
): PredictedPunch => ({
  punchType,
  punchInOut,
  datetime,
});

test('The missing out punch of a night shift falls on the next morning unless its time is in the evening', () => {
  const night = day({}, [predicted('Work', 'OUT')]);
  const [entry] = initialMissingPunchEntries(night);
  const requestFor = (one: MissingPunchEntry) =>
    managerPunchesRequest(night, [{ ...one, note: 'Forgot' }], { caid: 'A1', guid: 'g' });
  expect(requestFor(entry!)).toMatchObject({
    caid: 'A1',
    insightId: 'a',
    qelssouserguid: 'g',
    tellrunCaid: 'T1',
    userId: 7,
    applyToDate: '2026-03-05T00:00:00',
    punches: [
      {
        TransactionLocalDateTime: '2026-03-06T06:00:00',
        TransactionType: CLOCK_OUT,
        MgrNote: 'Forgot',
        LaborLevelDetailID: 4,
      },
    ],
  });
  const sentTimeFor = (time: string) => {
    const [punch] = requestFor(withTime(entry!, time, night)).punches;
    return punch!.TransactionLocalDateTime;
  };
  expect(sentTimeFor('05:30')).toBe('2026-03-06T05:30:00');
  expect(sentTimeFor('23:30')).toBe('2026-03-05T23:30:00');
  // A typing mistake, as the shift begins at 22:00. The service refuses it. It must not become a
  // shift of 24 hours.
  expect(sentTimeFor('22:00')).toBe('2026-03-05T22:00:00');
});

test('A missing punch follows the last punch before it, in any shift of the day', () => {
  const shift = (RoundedDateTimeIn: string, RoundedDateTimeOut = '') =>
    row({
      RoundedDateTimeIn,
      RoundedDateTimeOut,
      MissingPunchTypeOut: RoundedDateTimeOut ? 0 : CLOCK_OUT - 1,
    });
  const twice = day({
    timeCard: {
      TimeCardShifts: [
        shift('2026-03-05T06:00:00', '2026-03-05T10:00:00'),
        shift('2026-03-05T16:00:00'),
      ],
      ApplyToDate: '',
    },
  });
  const [entry] = predictionsToEntries([predicted('work', 'out')]);
  expect(previousPunchTime(entry!, twice)).toBe('2026-03-05T16:00:00');
  expect(withTime(entry!, '20:30', twice).day).toBe('2026-03-05');
  expect(withTime(entry!, '00:30', twice).day).toBe('2026-03-06');
  expect(previousPunchTime({ ...entry!, punchType: CLOCK_IN }, twice)).toBeUndefined();
});

test('Punches sent by the employee replace predicted ones, and unreadable predictions are left out', () => {
  const likely = [
    predicted('work', 'in'),
    predicted('nap', 'in'),
    predicted('meal', 'out'),
    predicted('work', 'out', 'soon'),
  ];
  expect(predictionsToEntries(likely)).toMatchObject([
    { id: 'ai-punch-1', punchType: CLOCK_IN },
    { id: 'ai-punch-3', punchType: END_MEAL },
  ]);
  const own = day(
    {
      MissingPunches: [
        {
          TransactionType: 3,
          TransactionLocalDateTime: '2026-03-06T06:10:00',
          EmployeeNote: 'Sorry',
        },
      ],
    },
    likely,
  );
  const entries = initialMissingPunchEntries(own);
  expect(entries).toMatchObject([{ id: 'emp-punch-1', time: '06:10', employeeNote: 'Sorry' }]);
  expect(canSave(entries)).toBe(false);
  expect(canSave([{ ...entries[0]!, note: ' ' }])).toBe(false);
  expect(canSave([{ ...entries[0]!, note: 'Yes' }])).toBe(true);
  expect(employeePunchesRequest(own, entries, 'A1')).toMatchObject({
    timeSlicePreId: 42,
    punches: [{ TransactionType: '3' }],
  });
});

test('The summary of a day marks which start, meal or end has a missing punch', () => {
  const lunch = row({
    PayTypeID: 4,
    PayTypeName: 'Lunch',
    RoundedDateTimeIn: '',
    MissingPunchTypeIn: 3,
    MissingPunchTypeOut: 0,
    RoundedDateTimeOut: '2026-03-06T02:00:00',
  });
  const summary = buildShiftSummary([row({ MissingPunchTypeOut: 0 }), lunch, row()], {
    start: 'Start',
    end: 'End',
  });
  expect(summary).toMatchObject([
    { label: 'Start', icon: 'start', missing: undefined },
    { label: 'Lunch', icon: 'meal', missing: 'left' },
    { label: 'End', icon: 'end', missing: 'right' },
  ]);
  expect(buildShiftSummary([], { start: '', end: '' })).toEqual([]);
});

test('If a colleague has added one of two missing punches, only the other one is sent', () => {
  const seenDay = day({ timeCard: { TimeCardShifts: [row({ MissingPunchTypeIn: 1 })] } }, [
    predicted('Work', 'IN'),
    predicted('Work', 'OUT'),
  ]);
  const entries = initialMissingPunchEntries(seenDay);
  const typesToSend = (currentDay: MissingPunchDay) =>
    stillMissing(entries, { seenDay, currentDay }).map(({ punchType }) => punchType);
  expect(typesToSend(seenDay)).toEqual([CLOCK_IN, CLOCK_OUT]);
  expect(typesToSend(day())).toEqual([CLOCK_OUT]);
});

test('After a lost response, the reloaded day shows whether the punches were saved', () => {
  const unchanged = day();
  const withSuggestion = day({
    MissingPunches: [{ TransactionType: 3, TransactionLocalDateTime: '2026-03-06T06:10:00' }],
  });
  const complete = day({
    timeCard: { TimeCardShifts: [row({ MissingPunchTypeOut: 0 })], ApplyToDate: '' },
  });
  const withoutCard = day({ timeCard: undefined });
  const entries = initialMissingPunchEntries(withSuggestion);
  expect(hasSuggestions(unchanged, entries)).toBe(false);
  expect(hasSuggestions(withSuggestion, entries)).toBe(true);
  expect(hasSuggestions(complete, entries)).toBe(false);
  expect(hasSuggestions(withoutCard, entries)).toBe(false);
  expect(isComplete(unchanged)).toBe(false);
  expect(isComplete(withSuggestion)).toBe(false);
  expect(isComplete(complete)).toBe(true);
  expect(isComplete(withoutCard)).toBe(false);
});
