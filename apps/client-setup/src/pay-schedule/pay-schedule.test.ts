import { addDays, type Day, today } from '@vandrel/core/day';
import type { PaySchedule } from '@vandrel/payroll/pay-schedule';
import { createSandbox } from '@vandrel/sandbox';
import { askAs, signInToSandbox } from '@vandrel/sandbox/for-tests';
import { range } from 'es-toolkit';
import { expect, test } from 'vitest';
import { loadCompanySchedules, ScheduleEditor } from './schedule-editor';
import {
  earliestPayday,
  earliestStart,
  fieldsOf,
  firstPeriodEndBounds,
  isAmbiguousMonthEnd,
  noSchedule,
  type ScheduleFields,
  scheduleOf,
} from './schedule-fields';
import { scheduleService } from './schedule-service';

const floor = '2027-01-01';
const monthly: ScheduleFields = {
  ...noSchedule,
  frequency: 'MONTHLY',
  firstPeriodStartDate: '2027-04-01',
  firstCheckDate: '2027-04-30',
};
const halfMonths: ScheduleFields = {
  ...noSchedule,
  frequency: 'SEMI_MONTHLY',
  firstPeriodStartDate: '2027-01-01',
  firstPeriodEndDate: '2027-01-15',
  firstCheckDate: '2027-01-15',
  secondCheckDate: '2027-01-31',
};

/** The expected cycles: start, payday, and whether paydays are always on the last day. */
type ExpectedCycle = [start: Day, payday: Day, isLastDay: boolean | undefined];

test.each<[what: string, fields: ScheduleFields, cycles: ExpectedCycle[] | undefined]>([
  [
    'on the last day of a shorter month, later paydays are on the last day, too',
    monthly,
    [['2027-04-01', '2027-04-30', true]],
  ],
  [
    'or always on the same day, if the user has chosen that',
    { ...monthly, firstCheckDateEachMonth: 'sameDay' },
    [['2027-04-01', '2027-04-30', false]],
  ],
  [
    'two periods a month: the second begins the day after the first',
    halfMonths,
    [
      ['2027-01-01', '2027-01-15', undefined],
      ['2027-01-16', '2027-01-31', true],
    ],
  ],
  [
    'the second period is paid before the first',
    { ...halfMonths, secondCheckDate: '2027-01-14' },
    undefined,
  ],
  [
    '… or after that of the next month',
    { ...halfMonths, secondCheckDate: '2027-02-15' },
    undefined,
  ],
  ['a second payday is missing', { ...halfMonths, secondCheckDate: '' }, undefined],
  [
    'the first of two periods can’t last a month',
    { ...halfMonths, firstPeriodEndDate: '2027-02-10' },
    undefined,
  ],
  [
    'a payday outside of its bounds, since the period has moved',
    { ...monthly, firstPeriodStartDate: '2027-08-01' },
    undefined,
  ],
  [
    'the payday is too early',
    { ...monthly, firstPeriodStartDate: '2026-12-01', firstCheckDate: '2026-12-31' },
    undefined,
  ],
])('Converts the entered pay schedule: %s', (_, fields, expected) => {
  const schedule = scheduleOf(fields, floor);
  expect(
    schedule?.scheduleDetails.map((cycle) => [
      cycle.initialStartDate,
      cycle.initialCalculatedCheckDate,
      cycle.forceEndOfMonthCheckDateRule,
    ]),
  ).toEqual(expected);
  if (schedule) expect(scheduleOf(fieldsOf(schedule), floor)).toEqual(schedule);
});

test.each([
  ['BI_WEEKLY', '2026-12-05'],
  ['MONTHLY', '2026-11-03'],
] as const)(
  'the first period (%s) begins on %s at the earliest, or no payday would be left for it',
  (frequency, earliest) => {
    expect(earliestStart({ ...noSchedule, frequency }, floor)).toBe(earliest);
  },
);

test('A saved payday stays valid until its pay period changes, and an unknown frequency is entered again', () => {
  const schedule = (initialCalculatedCheckDate: string): PaySchedule => ({
    frequency: 'WEEKLY',
    checkDateAdjustment: 'BEFORE',
    scheduleDetails: [
      { cycleNumber: 1, initialStartDate: '2027-01-04', initialCalculatedCheckDate },
    ],
  });
  for (const payday of ['2026-12-18', '2027-02-05']) {
    const stored = fieldsOf(schedule(payday));
    expect(scheduleOf(stored, floor, stored)).toEqual(schedule(payday));
    expect(
      scheduleOf({ ...stored, firstPeriodStartDate: '2027-01-11' }, floor, stored),
    ).toBeUndefined();
  }
  expect(fieldsOf({ ...schedule('2027-01-08'), frequency: 'DAILY' as never })).toEqual(noSchedule);
});

test('The first of two pay periods in a month always leaves a second one, even in February', () => {
  const endBoundsOf = (firstPeriodStartDate: string) =>
    Object.values(firstPeriodEndBounds({ ...halfMonths, firstPeriodStartDate })!);
  expect(['2027-01-01', '2027-01-16', '2027-01-30'].map(endBoundsOf)).toEqual([
    ['2027-01-01', '2027-01-30'],
    ['2027-01-16', '2027-02-14'],
    ['2027-01-31', '2027-02-26'],
  ]);
  expect(isAmbiguousMonthEnd({ ...monthly, frequency: 'WEEKLY' }, '2027-04-30')).toBe(false);
});

test('The service accepts the earliest payday that the form offers, on every day of the year', async () => {
  const sandbox = createSandbox('owner');
  for (const now of range(365).map((index) => addDays('2026-12-21', index))) {
    sandbox.world.setClock(`${now}T17:00:00Z`);
    const sent = { ...schedule('WEEKLY', now, earliestPayday(now)), checkDateAdjustment: 'BEFORE' };
    const answer = await askAs(
      sandbox,
      'owner',
      'POST /payroll-rem/payroll/A10170/payschedules/preview',
      sent,
    );
    expect(answer.status, now).toBe(200);
  }
});

const start = addDays(today(), 10);
const schedule = (
  frequency: PaySchedule['frequency'],
  initialStartDate = start,
  initialCalculatedCheckDate = addDays(start, 6),
): PaySchedule => ({
  frequency,
  checkDateAdjustment: 'AFTER',
  scheduleDetails: [{ cycleNumber: 1, initialStartDate, initialCalculatedCheckDate }],
});

function signIn() {
  const sandbox = signInToSandbox('owner');
  const { caid, displayId: cltAcctNbr } = sandbox.user.clients[0]!;
  return { ...sandbox, company: { caid, cltAcctNbr } };
}
/** Loads what is stored before saving, as the form does. */
async function save(editor: ScheduleEditor, edited: PaySchedule) {
  await editor.read();
  await editor.save(edited);
}

test('Only one pay schedule with its rules is created, despite lost responses and a second window', async () => {
  const { company, conditions } = signIn();
  const ids = { caid: company.caid, cltacctnbrs: company.cltAcctNbr };
  expect(await loadCompanySchedules(company)).toEqual({
    schedules: [],
    hasAppointmentRules: false,
  });
  const editor = new ScheduleEditor(company);
  const secondWindow = new ScheduleEditor(company);

  const nextCreationFails = { method: 'POST', status: 504, times: 1 };
  // The schedule is created, but the response is lost. The rules aren't created.
  conditions.add({ address: '/payschedules?', isDone: true, ...nextCreationFails });
  conditions.add({ address: '/appointmentrules', ...nextCreationFails });
  await save(editor, schedule('WEEKLY')).catch(() => undefined);
  await save(editor, schedule('WEEKLY'));
  expect(await loadCompanySchedules(company)).toMatchObject({
    schedules: [schedule('WEEKLY')],
    hasAppointmentRules: true,
  });

  await expect(save(secondWindow, schedule('BI_WEEKLY'))).rejects.toMatchObject({
    messageGroup: { messages: [{ text: 'qel.core.edit.changedMeanwhile' }] },
  });
  await save(secondWindow, schedule('BI_WEEKLY'));
  const { schedules } = await loadCompanySchedules(company);
  expect(schedules).toMatchObject([schedule('BI_WEEKLY')]);
  expect(await scheduleService.appointmentRules(ids)).toHaveLength(1);
  expect(await scheduleService.preview(ids, schedule('WEEKLY'))).toHaveLength(52);
});

test('Reads a pay schedule with dates in UTC and with the second period of a month first', async () => {
  const { company, alter } = signIn();
  const stored = scheduleOf({ ...halfMonths, firstCheckDateEachMonth: 'sameDay' }, floor)!;
  await save(new ScheduleEditor(company), stored);
  alter('/payschedules?', ({ content }) => {
    for (const cycle of content[0].scheduleDetails.reverse())
      for (const name of ['initialStartDate', 'initialCalculatedCheckDate'])
        cycle[name] += 'T00:00:00Z';
  });
  expect((await loadCompanySchedules(company)).schedules).toMatchObject([stored]);
});

test('A pay schedule without its rules isn’t complete, and each save tries to add them again', async () => {
  const { company, conditions, bodiesSentTo } = signIn();
  const editor = new ScheduleEditor(company);
  conditions.add({ address: '/appointmentrules', method: 'POST', status: 500, times: 1 });
  await expect(save(editor, schedule('WEEKLY'))).rejects.toMatchObject({
    messageGroup: {
      messages: [{ text: 'setup.parts.missing', messageArgs: ['setup.schedule.part.rules'] }],
    },
  });
  expect((await loadCompanySchedules(company)).hasAppointmentRules).toBe(false);
  await save(editor, schedule('WEEKLY'));
  expect((await loadCompanySchedules(company)).hasAppointmentRules).toBe(true);
  expect(bodiesSentTo('/payschedules?')).toHaveLength(1);
});

test('Nothing is saved while the page can’t check whether a pay schedule has its rules', async () => {
  const { company, conditions, bodiesSentTo, world } = signIn();
  await save(new ScheduleEditor(company), schedule('WEEKLY'));
  const { schedules } = await loadCompanySchedules(company);
  const editor = new ScheduleEditor(company, schedules[0]);
  const storedFrequency = () => world.book('paySchedules', company.caid).frequency;
  conditions.add({ address: '/appointmentrules', method: 'GET', status: 500, times: 1 });
  await expect(save(editor, schedule('BI_WEEKLY'))).rejects.toThrow();
  expect(storedFrequency()).toBe('WEEKLY');
  await save(editor, schedule('BI_WEEKLY'));
  expect(storedFrequency()).toBe('BI_WEEKLY');
  expect(bodiesSentTo('/appointmentrules')).toHaveLength(1);
});

test('A first pay schedule gets its rules if the service answers that there are none yet', async () => {
  const { company, conditions } = signIn();
  conditions.add({ address: '/appointmentrules', method: 'GET', status: 404 });
  await save(new ScheduleEditor(company), schedule('WEEKLY'));
  conditions.clear();
  expect((await loadCompanySchedules(company)).hasAppointmentRules).toBe(true);
});

test('The pay frequency can be changed back after a change whose response was lost', async () => {
  const { company, loseNextAnswer, world } = signIn();
  await save(new ScheduleEditor(company), schedule('WEEKLY'));
  const { schedules } = await loadCompanySchedules(company);
  const editor = new ScheduleEditor(company, schedules[0]);
  const storedFrequency = () => world.book('paySchedules', company.caid).frequency;

  loseNextAnswer('/payfrequencies', 504);
  await expect(save(editor, schedule('BI_WEEKLY'))).rejects.toThrow();
  expect(storedFrequency()).toBe('BI_WEEKLY');
  await save(editor, schedule('WEEKLY'));
  expect(storedFrequency()).toBe('WEEKLY');
});
