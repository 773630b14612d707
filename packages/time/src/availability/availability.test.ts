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

test.each([
  { hours: ['09:00-12:00', '12:00-15:00'], overlapping: ['09:00-12:00', '12:00-15:00'] },
  { hours: ['13:00-15:00', '09:00-12:00'], overlapping: [] },
  {
    hours: ['08:00-18:00', '09:00-10:00', '19:00-20:00'],
    overlapping: ['08:00-18:00', '09:00-10:00'],
  },
  { hours: ['17:00-00:00', '22:00-23:00'], overlapping: ['17:00-00:00', '22:00-23:00'] },
])('Of the hours $hours, those that overlap or touch are $overlapping', (example) => {
  const ranges = example.hours.map((text) => {
    const [start, end] = text.split('-');
    return range(start!, end!);
  });
  const overlapping = [...overlappingRanges(ranges)].map(({ start, end }) => `${start}-${end}`);
  expect(overlapping).toEqual(example.overlapping);
});

test('Hours must end after they start, at midnight at the latest', () => {
  expect(isReversed(range('09:00', '12:00'))).toBe(false);
  expect(isReversed(range('17:00', '00:00'))).toBe(false);
  expect(isReversed(range('09:00', '09:00'))).toBe(true);
  expect(isReversed(range('22:00', '06:00'))).toBe(true);
});

test('Switching a day from or to all-day availability suggests the usual hours', () => {
  const usual = range('04:00', '12:30');
  const morning = range('09:00', '10:00');
  const allDay = withAllDayToggled({ weekday: 1, isAllDay: false, ranges: [morning] }, usual);
  expect(entriesOf([allDay])).toMatchObject([
    { DayIndex: 1, StartDateTime: '1900-01-01T00:00:00+00:00', EmployeeAvailabilityID: 0 },
  ]);
  expect(withAllDayToggled(allDay, usual).ranges).toEqual([morning]);

  const savedAllDay = { weekday: 1, isAllDay: true, ranges: [range('00:00', '00:00')] };
  expect(withAllDayToggled(savedAllDay, usual).ranges).toEqual([usual]);
  expect(withRange(allDay, usual).ranges).toEqual([usual]);
});

test('After an unexpected response, a save counts as successful only if the service has saved it', async () => {
  const { company, conditions } = signIn('employee');
  const account = timeAccount(company);
  const before = await loadAvailability(account);
  const days = before.days.map((day) => withAllDayToggled(day, before.usualRange));
  const save = () => saveAvailability(account, { ...before, days });
  const address = 'UPDATE_EMPLOYEE_AVAILABILITY';

  conditions.add({ address, body: {}, isDone: false });
  await expect(save()).rejects.toThrow();
  conditions.clear();
  conditions.add({ address, body: {}, isDone: true });
  await expect(save()).resolves.toBeUndefined();
});

test.each([
  ['says null for them', { WorkerEmployeeAvailability: null }],
  ['leaves them out', {}],
  ['has hours without a person', { WorkerEmployeeAvailability: { EmployeeAvailability: [] } }],
])(
  'When the service %s, saving an employee’s availability fails and leaves the manager’s unchanged',
  async (_, answer) => {
    const { company, conditions } = signIn('supervisor');
    const account = timeAccount(company);
    const ownBefore = await loadAvailability(account);
    conditions.add({
      address: 'GET_WORKER_AVAILABILITY_BY_WEID',
      body: { Success: true, StatusCode: 200, ...answer },
    });
    const theirs = await loadAvailability(account, { weid: 'W1000', workerId: '1' });
    const changedDays = theirs.days.map((day) => withRange(day, theirs.usualRange));
    await expect(saveAvailability(account, { ...theirs, days: changedDays })).rejects.toThrow();
    const ownAfter = await loadAvailability(account);
    expect(ownAfter.days).toEqual(ownBefore.days);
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
  const saved = await loadAvailability(own);
  expect(saved.days[0]!.ranges).toMatchObject([{ start: '04:00', end: '12:30' }]);

  const managed = timeAccount(signIn('admin').company);
  const worker = { weid: 'W1000', workerId: '1' };
  const seen = await loadAvailability(managed, worker);
  await saveAvailability(managed, {
    ...seen,
    days: seen.days.map((day) => ({ ...day, isAllDay: false, ranges: [] })),
  });
  const afterRemoval = await loadAvailability(managed, worker);
  expect(afterRemoval.days.flatMap(({ ranges }) => ranges)).toEqual([]);
});
