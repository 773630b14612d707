import type { DayRange } from '@vandrel/core/day';
import { RestOperationError } from '@vandrel/framework/errors';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimeCardEmployee } from '@vandrel/time/operations';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { delay, range } from 'es-toolkit';
import { when } from 'mobx';
import { expect, onTestFinished, test, vi } from 'vitest';
import { type DetailsStart, TimeCardDetails } from './details';
import { startFrom } from './hand-over';

const period: ShownPeriod = { from: '2026-03-02', to: '2026-03-15', selection: 'PayPeriod' };
const person = (
  UserID: number,
  LastName: string,
  more: Partial<TimeCardEmployee> = {},
): TimeCardEmployee => ({
  UserID,
  LastName,
  FirstName: 'Ana',
  Status: 1,
  ...more,
});
const cruz = person(1, 'Cruz', { HasMissingPunches: true });
const adams = person(2, 'Adams');
const brook = person(3, 'Brook', { HasMissingPunches: true });

/** Brook is paid monthly, the others every two weeks. */
const payPeriodOf = (id: number, day: string) => {
  if (id === brook.UserID)
    return { FromDate: `${day.slice(0, 7)}-01T00:00:00`, ToDate: `${day.slice(0, 7)}-31T00:00:00` };
  const [from, to] = day < '2026-03-16' ? ['02', '15'] : ['16', '29'];
  return { FromDate: `2026-03-${from}T00:00:00`, ToDate: `2026-03-${to}T00:00:00` };
};

function details(
  start: Partial<DetailsStart> = {},
  { people = [cruz, adams, brook], cardDelay = 0 } = {},
) {
  const requests: string[] = [];
  const call = vi.fn(
    async (name: string, { UserID, FromDate, filterID, referenceDate, employeeId }: any) => {
      if (name.includes('PAY_PERIOD')) return payPeriodOf(employeeId, referenceDate.slice(0, 10));
      if (name.includes('GET_EMPLOYEE_LIST')) {
        requests.push(`list ${filterID}`);
        return { Employees: people };
      }
      requests.push(`${UserID} ${FromDate.slice(0, 10)}`);
      await delay(cardDelay);
      return { TimeCard: { UserID } };
    },
  );
  const askToLeave = vi.fn(async () => undefined);
  const onNavigate = vi.fn();
  const onLateChange = vi.fn();
  const host = {
    account: { call } as unknown as TimeAccount,
    askToLeave,
    onNavigate,
    onLateChange,
  };
  const model = new TimeCardDetails(host, { period, ...start });
  const ends = model.connect();
  const leave = () => {
    for (const end of ends) end();
  };
  onTestFinished(leave);
  const settled = () =>
    when(
      () =>
        model.card.state === 'loaded' &&
        model.people.state === 'loaded' &&
        model.card.value !== undefined,
    );
  return { model, requests, askToLeave, onNavigate, onLateChange, leave, settled, call };
}

test('An employee without an id is left out and doesn’t keep time cards from opening', async () => {
  const { model, settled } = details(
    {},
    { people: [{ LastName: 'Aaronson' } as TimeCardEmployee, cruz, adams, brook] },
  );
  await settled();
  expect(model.person).toEqual(model.everybody[0]);
  expect(model.everybody).toHaveLength(3);
  expect(model.person!.UserID).toBeGreaterThan(0);
});

test('A link opens the first employee, and the user can then step through the filtered ones in order', async () => {
  const { model, settled } = details();
  await settled();
  expect(model.person?.LastName).toBe('Adams');
  model.filters.edit({ data: ['missingPunches'] });
  model.filters.apply();
  // She no longer matches the filter, so the next employee is the one who came after her.
  expect(model.person?.LastName).toBe('Adams');
  expect(model.currentIndex).toBe(0);
  expect(model.peopleToStepThrough.map(({ LastName }) => LastName)).toEqual([
    'Adams',
    'Brook',
    'Cruz',
  ]);
  await model.step(1);
  await model.step(1);
  await model.step(1);
  await settled();
  expect(model.person?.LastName).toBe('Cruz');
  expect(model.card.value?.UserID).toBe(1);
});

test('A list of unapproved employees limits stepping to them until the user clears it', async () => {
  const { model, settled, onNavigate } = details({
    person: cruz,
    only: [cruz.UserID, brook.UserID],
  });
  await settled();
  expect(model.peopleToStepThrough.map(({ LastName }) => LastName)).toEqual(['Brook', 'Cruz']);
  expect(onNavigate).toHaveBeenLastCalledWith(expect.objectContaining({ only: [1, 3] }));
  model.clearOnlyUserIds();
  expect(model.peopleToStepThrough).toHaveLength(3);
});

test('Stepping quickly through employees loads few time cards and soon shows the last one', async () => {
  const many = range(500).map((index) => person(index + 1, `P${`${index}`.padStart(3, '0')}`));
  const { model, requests, settled } = details(
    { person: many[0] },
    { people: many, cardDelay: 400 },
  );
  await settled();
  for (let count = 0; count < 40; count++) {
    await model.step(1);
    expect(model.card.value).toBeUndefined();
    await delay(10);
  }
  const since = Date.now();
  await settled();
  expect(model.card.value?.UserID).toBe(41);
  expect(Date.now() - since).toBeLessThan(1000);
  expect(requests.length).toBeLessThan(6);
});

test('Each employee’s time card uses their own pay period, around the date being viewed', async () => {
  const secondHalfOfMarch = { ...period, from: '2026-03-16', to: '2026-03-29' };
  const { model } = details({ person: adams, period: secondHalfOfMarch });
  const expectCard = async (lastName: string, { from, to }: DayRange) => {
    await when(() => model.card.state === 'loaded' && model.period.from === from);
    expect(model.person?.LastName).toBe(lastName);
    expect(model.period.to).toBe(to);
  };
  await expectCard('Adams', { from: '2026-03-16', to: '2026-03-29' });
  await model.step(1);
  await expectCard('Brook', { from: '2026-03-01', to: '2026-03-31' });
  await model.step(1);
  await expectCard('Cruz', { from: '2026-03-16', to: '2026-03-29' });
});

test('Stepping from the current period opens the next employee’s current period', async () => {
  vi.setSystemTime('2026-03-20T12:00:00');
  const { model, settled } = details({
    person: brook,
    period: { ...period, from: '2026-03-01', to: '2026-03-31' },
  });
  await settled();
  await model.step(1);
  await when(() => model.card.state === 'loaded' && model.period.to === '2026-03-29');
  expect(model.person?.LastName).toBe('Cruz');
});

test('Unsaved changes need a confirmation before leaving, and staying keeps everything as it was', async () => {
  const { model, askToLeave, settled } = details({ person: cruz });
  await settled();
  await model.edit({ day: '2026-03-03' });
  askToLeave.mockClear();
  askToLeave.mockRejectedValue(new Error('stays'));
  const nextPeriod = { ...period, from: '2026-03-16', to: '2026-03-29' };
  const waysToLeave = [
    () => model.select(adams),
    () => model.step(1),
    () => model.turnTo(nextPeriod),
    () => model.turnView('totals'),
  ];
  for (const leave of waysToLeave) expect(await leave()).toBe(false);
  expect(askToLeave).toHaveBeenCalledTimes(waysToLeave.length);
  expect(model.person).toEqual(cruz);
  expect(model.period).toEqual(period);
  expect(model.view).toBe('entries');
  expect(model.editing).toEqual({ day: '2026-03-03' });
  askToLeave.mockResolvedValue(undefined);
  await model.turnTo(nextPeriod);
  expect(model.person).toEqual(cruz);
  expect(model.period).toEqual(nextPeriod);
  expect(model.editing).toBeUndefined();
});

test('Another period or custom filter reloads the employees, but other filters don’t', async () => {
  const { model, requests, onNavigate, settled } = details({ person: cruz });
  await settled();
  const change = (values: Parameters<typeof model.filters.edit>[0]) => {
    model.filters.edit(values);
    model.filters.apply();
  };
  change({ status: [] });
  change({ custom: [{ id: '7', name: 'Night shift' }] });
  await settled();
  await model.turnTo({ ...period, from: '2026-03-16', to: '2026-03-29' });
  await settled();
  expect(requests.toSorted()).toEqual([
    '1 2026-03-02',
    '1 2026-03-16',
    'list 0',
    'list 7',
    'list 7',
  ]);
  expect(onNavigate).toHaveBeenLastCalledWith(
    expect.objectContaining({
      person: cruz,
      period: expect.objectContaining({ from: '2026-03-16' }),
    }),
  );
});

test('If the service has no single time cards, the page stays empty without an error', async () => {
  const { model, call } = details({ person: cruz });
  call.mockRejectedValue(
    new RestOperationError('Not found', { causedBy: { status: 404 } } as never),
  );
  await model.reloadAfterChange();
  expect(model.card.state).toBe('loaded');
  expect(model.card.value).toBeUndefined();
});

test('A save that finishes after the user has left is reported to the next screen', async () => {
  const { model, settled, leave, onLateChange } = details();
  await settled();
  await model.reloadAfterChange();
  expect(onLateChange).not.toHaveBeenCalled();
  leave();
  await model.reloadAfterChange();
  expect(onLateChange).toHaveBeenCalledOnce();
});

test('A time card starts with the filters of its host, even if their codes come as one text', () => {
  const days = { fromDate: '2026-03-01', toDate: '2026-03-07', navigationMode: 'Week' } as const;
  const context = { ...days, appliedFilters: { timeCardDataFilter: '1,3' } };
  expect(startFrom(context).filters).toMatchObject({ data: ['missingPunches', 'withData'] });
});
