import { expect, test } from 'vitest';
import { timeAccount } from '../account/account';
import { signIn } from '../for-tests/for-tests';
import {
  type AvailableRange,
  entriesOf,
  isReversed,
  loadAvailability,
  overlappingRanges,
  saveAvailability,
  withAllDayToggled,
  withRange,
} from './availability';

const range = (start: string, end: string): AvailableRange => ({ id: 0, start, end });

test.each<[ranges: [string, string][], wrong: number[], reversed: number[]]>([
  [
    [
      ['09:00', '12:00'],
      ['12:00', '15:00'],
    ],
    [0, 1],
    [],
  ],
  [
    [
      ['13:00', '15:00'],
      ['09:00', '12:00'],
    ],
    [],
    [],
  ],
  [
    [
      ['08:00', '18:00'],
      ['09:00', '10:00'],
      ['19:00', '20:00'],
    ],
    [0, 1],
    [],
  ],
  [
    [
      ['17:00', '00:00'],
      ['22:00', '23:00'],
    ],
    [0, 1],
    [],
  ],
  [[['17:00', '00:00']], [], []],
  [[['09:00', '09:00']], [], [0]],
  [[['22:00', '06:00']], [], [0]],
])(
  'In the time ranges %j, those at %j overlap and those at %j end too soon',
  (given, wrong, reversed) => {
    const ranges = given.map(([start, end]) => range(start, end));
    expect([...overlappingRanges(ranges)].map((one) => ranges.indexOf(one))).toEqual(wrong);
    expect(ranges.filter(isReversed).map((one) => ranges.indexOf(one))).toEqual(reversed);
  },
);

test('Switching a day from or to all-day availability suggests the usual hours', () => {
  const usual = range('04:00', '12:30');
  const none = { weekday: 1, isAllDay: false, ranges: [] };
  const allDay = withAllDayToggled({ ...none, ranges: [range('09:00', '10:00')] }, usual);
  expect(entriesOf([allDay])).toMatchObject([
    { DayIndex: 1, StartDateTime: '1900-01-01T00:00:00+00:00', EmployeeAvailabilityID: 0 },
  ]);
  expect(withAllDayToggled(allDay, usual).ranges).toEqual([range('09:00', '10:00')]);
  expect(
    withAllDayToggled({ ...none, isAllDay: true, ranges: [range('00:00', '00:00')] }, usual).ranges,
  ).toEqual([usual]);
  expect(withRange(allDay, usual).ranges).toEqual([usual]);
});

test.each([
  ['is done', true, 'is saved'],
  ['is not done', false, 'is not saved'],
])(
  'When a save that %s returns an unexpected response, it counts as successful: %s',
  async (_what, isDone) => {
    const { company, conditions } = signIn('employee');
    const account = timeAccount(company);
    const { days, ...others } = await loadAvailability(account);
    conditions.add({ address: 'UPDATE_EMPLOYEE_AVAILABILITY', body: {}, isDone });
    const saving = saveAvailability(account, {
      ...others,
      days: days.map((day) => withAllDayToggled(day, others.usualRange)),
    });
    await (isDone ? expect(saving).resolves.toBeUndefined() : expect(saving).rejects.toThrow());
  },
);

test.each([
  ['says null for them', { WorkerEmployeeAvailability: null }],
  ['leaves them out', {}],
  ['has hours without a person', { WorkerEmployeeAvailability: { EmployeeAvailability: [] } }],
])(
  'When the service %s, saving an employee’s availability fails and leaves the manager’s unchanged',
  async (_, answer) => {
    const { company, conditions } = signIn('supervisor');
    const account = timeAccount(company);
    const before = (await loadAvailability(account)).days;
    conditions.add({
      address: 'GET_WORKER_AVAILABILITY_BY_WEID',
      body: { Success: true, StatusCode: 200, ...answer },
    });
    const theirs = await loadAvailability(account, { weid: 'W1000', workerId: '1' });
    await expect(
      saveAvailability(account, {
        ...theirs,
        days: theirs.days.map((day) => withRange(day, theirs.usualRange)),
      }),
    ).rejects.toThrow();
    expect((await loadAvailability(account)).days).toEqual(before);
  },
);

test('Employees and their managers see and change the same availability', async () => {
  const own = timeAccount(signIn('employee').company);
  const { days, usualRange } = await loadAvailability(own);
  expect(days[0]!.weekday).toBe(1);
  expect(days[1]!.isAllDay).toBe(true);
  expect(usualRange).toEqual(range('04:00', '12:30'));
  await saveAvailability(own, {
    usualRange,
    days: days.map((day) => (day.weekday === 1 ? withRange(day, usualRange) : day)),
  });
  expect((await loadAvailability(own)).days[0]!.ranges).toMatchObject([
    { start: '04:00', end: '12:30' },
  ]);

  const managed = timeAccount(signIn('admin').company);
  const worker = { weid: 'W1000', workerId: '1' };
  const seen = await loadAvailability(managed, worker);
  await saveAvailability(managed, {
    ...seen,
    days: seen.days.map((day) => ({ ...day, isAllDay: false, ranges: [] })),
  });
  expect((await loadAvailability(managed, worker)).days.flatMap(({ ranges }) => ranges)).toEqual(
    [],
  );
});
