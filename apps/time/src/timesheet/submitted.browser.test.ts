import { addDays, type Day } from '@vandrel/core/day';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import type { ServiceCondition } from '@vandrel/sandbox/conditions';
import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { timeAccount } from '@vandrel/time/account';
import { payTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { orgDetailsOf } from '@vandrel/time/labor-levels';
import { YesNoMessage } from '@vandrel/time/messages';
import { onNotice } from '@vandrel/time/notices';
import type { EntryFields, TimesheetDetail } from '@vandrel/time/timesheets';
import { expect, onTestFinished, test, vi } from 'vitest';
import { TimeCardController } from '../time-card/time-card-controller';
import { timesheetFormId } from '../time-card/timesheet-editing';
import { TimesheetController } from './timesheet-controller';

const submit = 'SUBMIT_TIMESHEET';
/** In the sandbox, a company with this number of employees uses start and end times. */
const employeeCountForTimes = 24;
/** In the sandbox, a company with this number of employees only uses hours. */
const employeeCountForHours = 40;

/** Opens the bookkeeper's timesheet on the day after `day`. */
async function openTimesheet(day: Day, employeeCount = employeeCountForTimes) {
  const page = signIn('bookkeeper');
  page.world.company('A10071')!.setHeadcount(employeeCount);
  page.world.setClock(`${addDays(day, 1)}T23:00:00Z`);
  const account = timeAccount(page.company);
  const host = new TimeCardController(account, day);
  const connect = (controller: TimeCardController | TimesheetController) => {
    const ends = controller.connect();
    const leave = () => {
      for (const end of ends) end();
    };
    onTestFinished(leave);
    return leave;
  };
  connect(host);
  const open = async () => {
    await host.reload();
    const { timesheet, ...card } = host.shownCard!;
    const controller = new TimesheetController(
      host,
      { ...card, timesheet: timesheet! },
      { isReload: false },
    );
    const leave = connect(controller);
    await expect.poll(() => controller.sheet.state).toBe('loaded');
    const sheet = controller.sheet.value!;
    return { controller, leave, sheet, day: sheet.days.find((one) => one.day === day)! };
  };
  const readHours = async () => {
    const opened = await open();
    return opened.day.entries.map((one) => one.seconds! / 3600);
  };
  /** Stores an entry directly with the service, as another window or a manager would. */
  const store = (from: string, to: string, hours: number) =>
    account.call('EMPLOYEE.TIMESHEET.SUBMIT_TIMESHEET_ENTRIES', {
      StartDate: day,
      EndDate: day,
      SectionType: '',
      TimeSheetDetails: [
        {
          ...orgDetailsOf({}),
          TimeSlicePostID: -1,
          TimeSlicePreIDIn: 0,
          TimeSlicePreIDOut: 0,
          ApplyToDate: `${day}T00:00:00`,
          PayTypeID: payTypes.WORK,
          ActualDateTimeIn: from,
          ActualDateTimeOut: to,
          TimeDurationSeconds: hours * 3600,
          EmpNoteIn: '',
          JCDetailID: -1,
          LDDetailID: -1,
          IsDeleted: false,
        },
      ],
    });
  /**
   * Submits a timesheet whose response is lost. From then on, the stored entries can't be loaded
   * either, until the conditions are cleared.
   */
  const submitAndLoseConnection = async (controller: TimesheetController, isDone = true) => {
    const sentBefore = page.requestsTo(submit).length;
    page.conditions.add({ address: submit, status: 502, isDone, times: 1 });
    const release = page.holdNextAnswer(submit);
    const submitting = controller.submit();
    await expect.poll(() => page.requestsTo(submit).length).toBe(sentBefore + 1);
    page.conditions.add({ address: 'GET_TIMECARDS', status: 503 });
    release();
    await submitting;
  };
  return { ...page, account, open, hours: readHours, store, submitAndLoseConnection };
}
const textOf = ({
  ActualDateTimeIn: from,
  ActualDateTimeOut: to,
  TimeDurationSeconds: seconds,
}: TimesheetDetail) => `${from.slice(5, 16) || '-'} ${to.slice(5, 16) || '-'} ${seconds / 3600}`;

const monday = '2026-03-09';
const tuesday = '2026-03-10';
/** The clocks change in the nights after these two days. */
const spring = '2026-03-07';
const autumn = '2026-10-31';
const nightShift = [`${monday}T22:00:00`, `${tuesday}T06:00:00`, 8] as const;
const shortNight = [`${spring}T22:00:00`, '2026-03-08T06:00:00', 7] as const;
const longNight = [`${autumn}T22:00:00`, '2026-11-01T06:00:00', 9] as const;
const workday = [`${monday}T09:00:00`, `${monday}T17:00:00`, 8] as const;
const morning = [`${monday}T08:58:00`, `${monday}T13:00:00`, 4] as const;

interface Case {
  day?: Day;
  employeeCount?: number;
  stored?: readonly [from: string, to: string, hours: number];
  typed: Partial<EntryFields>;
}
test.each<[what: string, entry: Case, sent: string, hours: number]>([
  ['by day', { typed: { start: '09:00', end: '17:30' } }, '03-09T09:00 03-09T17:30 8.5', 8.5],
  ['until midnight', { typed: { start: '16:00', end: '00:00' } }, '03-09T16:00 03-10T00:00 8', 8],
  ['at night', { typed: { start: '22:00', end: '06:00' } }, '03-09T22:00 03-10T06:00 8', 8],
  [
    'at night, corrected to begin after midnight',
    { stored: nightShift, typed: { start: '00:30' } },
    '03-10T00:30 03-10T06:00 5.5',
    5.5,
  ],
  [
    'the same, where it counts for the day on which it ends',
    { day: tuesday, stored: nightShift, typed: { start: '00:30' } },
    '03-10T00:30 03-10T06:00 5.5',
    5.5,
  ],
  [
    'in the shortest night',
    { day: spring, typed: { start: '22:00', end: '06:00' } },
    '03-07T22:00 03-08T06:00 8',
    7,
  ],
  [
    'the same, with a note',
    { day: spring, stored: shortNight, typed: { note: 'Alone' } },
    '03-07T22:00 03-08T06:00 7',
    7,
  ],
  [
    'in the longest night',
    { day: autumn, typed: { start: '22:00', end: '06:00' } },
    '10-31T22:00 11-01T06:00 8',
    9,
  ],
  [
    'the same, with a note',
    { day: autumn, stored: longNight, typed: { note: 'Alone' } },
    '10-31T22:00 11-01T06:00 9',
    9,
  ],
  [
    'hours alone',
    { employeeCount: employeeCountForHours, typed: { hours: '7.5' } },
    '- - 7.5',
    7.5,
  ],
  [
    'hours alone, corrected',
    { employeeCount: employeeCountForHours, stored: morning, typed: { hours: '3.5' } },
    '03-09T08:58 03-09T12:28 3.5',
    3.5,
  ],
  [
    'hours alone in the shortest night, corrected',
    {
      day: spring,
      employeeCount: employeeCountForHours,
      stored: shortNight,
      typed: { hours: '6.5' },
    },
    '03-07T22:00 03-08T04:30 6.5',
    6.5,
  ],
])(
  'Sends and stores the correct times for work %s',
  async (_what, { day = monday, employeeCount, stored, typed }, sent, hours) => {
    const page = await openTimesheet(day, employeeCount);
    if (stored) await page.store(...stored);
    const { day: shown, controller } = await page.open();
    shown.entries[0]!.change(typed);
    await controller.submit();
    const { TimeSheetDetails } = page.bodiesSentTo(submit).at(-1);
    expect(TimeSheetDetails.map(textOf)).toEqual([sent]);
    expect(await page.hours()).toEqual([hours]);
  },
);

test('Hours are booked to the department that the employee belonged to on that day', async () => {
  const page = await openTimesheet(monday);
  const shop = 113;
  const rows = page.account.rows.bind(page.account);
  vi.spyOn(page.account, 'rows').mockImplementation(async (name, params, ...options) => {
    const assignments = await rows(name, params, ...options);
    const isForMonday =
      name === 'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE' &&
      JSON.stringify(params).includes(monday);
    const inShop = (one: any) => ({
      ...one,
      IsHomeLaborLevel: one.OrdinalPosition === 3 ? one.DetailID === shop : one.IsHomeLaborLevel,
    });
    return isForMonday ? assignments.map(inShop) : assignments;
  });
  const { day, controller } = await page.open();
  day.entries[0]!.change({ start: '09:00', end: '17:00' });
  await controller.submit();
  expect(page.bodiesSentTo(submit).at(-1).TimeSheetDetails).toMatchObject([{ LLDetailID3: shop }]);
});

const signInPage = '<!doctype html><title>Sign in</title>';
test.each<[what: string, answer: ServiceCondition]>([
  ['comes too late', { status: 504, isDone: true }],
  ['is a page', { body: signInPage, isDone: true }],
  ['is a page, and nothing was done', { body: signInPage }],
  ['is empty, and nothing was done', { body: {} }],
  ['never comes, since nothing was done', { status: 503 }],
])(
  'A timesheet whose response %s is stored once, and reported as saved only when it is',
  async (_what, answer) => {
    const page = await openTimesheet(monday);
    await page.store(...workday);
    const { sheet, day, controller } = await page.open();
    // An identical entry replaces the stored one, as if the user had filled in the week again.
    sheet.remove(day.entries[0]!);
    const entry = sheet.create(day);
    sheet.add(entry);
    entry.change({ start: '09:00', end: '17:00' });
    const onSaved = vi.fn();
    onTestFinished(onNotice('MY_PLANS_CHANGED', onSaved));
    page.conditions.add({ address: submit, ...answer, times: 1 });
    await controller.submit();
    expect(onSaved).toHaveBeenCalledTimes(answer.isDone ? 1 : 0);
    if (!answer.isDone) await controller.submit();
    expect(onSaved).toHaveBeenCalledTimes(1);
    expect(await page.hours()).toEqual([8]);
  },
);

type OpenedTimesheet = Awaited<ReturnType<Awaited<ReturnType<typeof openTimesheet>>['open']>>;
const type = ({ sheet, day }: OpenedTimesheet, start: string, end: string) => {
  const entry = sheet.create(day);
  sheet.add(entry);
  entry.change({ start, end });
};
test.each<
  [
    what: string,
    first: (shown: OpenedTimesheet) => void,
    then: (shown: OpenedTimesheet) => void,
    hours: number[],
  ]
>([
  [
    'a new entry is longer',
    (shown) => type(shown, '18:00', '22:00'),
    ({ day }) => day.entries[1]!.change({ end: '23:00' }),
    [8, 5],
  ],
  [
    'a new entry is gone',
    (shown) => type(shown, '18:00', '22:00'),
    ({ sheet, day }) => sheet.remove(day.entries[1]!),
    [8],
  ],
  [
    'there is one more',
    (shown) => type(shown, '18:00', '20:00'),
    (shown) => type(shown, '20:00', '23:00'),
    [8, 2, 3],
  ],
  [
    'of two that are alike the second is longer',
    (shown) => {
      type(shown, '18:00', '20:00');
      type(shown, '20:00', '22:00');
    },
    ({ day }) => day.entries[2]!.change({ end: '23:00' }),
    [8, 2, 3],
  ],
  [
    'a change is taken back',
    ({ day }) => day.entries[0]!.change({ end: '16:00' }),
    ({ day }) => day.entries[0]!.change({ end: '17:00' }),
    [8],
  ],
])(
  'After a lost response, the timesheet is stored as it was last entered: %s',
  async (_what, first, then, hours) => {
    for (const isDone of [true, false]) {
      const page = await openTimesheet(monday);
      await page.store(...workday);
      const shown = await page.open();
      first(shown);
      await page.submitAndLoseConnection(shown.controller, isDone);
      page.conditions.clear();
      then(shown);
      expect(shown.controller.isDirty).toBe(true);
      await shown.controller.submit();
      expect(await page.hours()).toEqual(hours);
    }
  },
);

test('Hours that were also entered in another window are added again only after a confirmation', async () => {
  const page = await openTimesheet(monday);
  const { day, controller } = await page.open();
  day.entries[0]!.change({ start: '09:00', end: '17:00' });
  await page.store(...workday);
  for (const [answer, hours] of [
    [YesNoMessage.NO, [8]],
    [YesNoMessage.YES, [8, 8]],
  ] as const) {
    answerDialogsWith(answer);
    await controller.submit();
    expect(await page.hours()).toEqual(hours);
  }
});

test.each<[what: string, others: (shown: OpenedTimesheet) => void, left: number[]]>([
  ['corrected', ({ day }) => day.entries[0]!.change({ end: '15:00' }), [6]],
  ['deleted', ({ sheet, day }) => sheet.remove(day.entries[0]!), []],
])(
  'An entry that was %s in another window is replaced only after a confirmation',
  async (_what, others, left) => {
    const page = await openTimesheet(monday);
    await page.store(...workday);
    const { day, controller } = await page.open();
    const other = await page.open();
    others(other);
    await other.controller.submit();
    day.entries[0]!.change({ end: '16:30' });
    for (const [answer, hours] of [
      [YesNoMessage.NO, left],
      [YesNoMessage.YES, [7.5]],
    ] as const) {
      answerDialogsWith(answer);
      await controller.submit();
      const storedHours = await page.hours();
      expect(storedHours.filter(Boolean)).toEqual(hours);
    }
  },
);

test('Adding a note to hours that a manager has corrected keeps the correction without a question', async () => {
  const page = await openTimesheet(monday);
  await page.store(...workday);
  const { day, controller } = await page.open();
  const manager = await page.open();
  manager.day.entries[0]!.change({ end: '15:00' });
  await manager.controller.submit();
  day.entries[0]!.change({ note: 'Inventory' });
  const onQuestion = answerDialogsWith(YesNoMessage.NO);
  await controller.submit();
  expect(onQuestion).not.toHaveBeenCalled();
  const reopened = await page.open();
  expect(reopened.day.entries).toHaveLength(1);
  expect(reopened.day.entries[0]!.fields).toMatchObject({ end: '15:00', note: 'Inventory' });
});

test.each<[what: string, of: Case, corrected: Partial<EntryFields>]>([
  ['a new entry', { employeeCount: employeeCountForHours, typed: { hours: '8' } }, { hours: '6' }],
  ['a changed one', { stored: workday, typed: { end: '18:00' } }, { end: '15:00' }],
])(
  'After a lost response and a correction elsewhere, %s is sent again only after a confirmation',
  async (_what, of, corrected) => {
    const page = await openTimesheet(monday, of.employeeCount);
    if (of.stored) await page.store(...of.stored);
    const { day, controller } = await page.open();
    day.entries[0]!.change(of.typed);
    await page.submitAndLoseConnection(controller);
    page.conditions.clear();
    const other = await page.open();
    other.day.entries[0]!.change(corrected);
    await other.controller.submit();
    answerDialogsWith(YesNoMessage.NO);
    await controller.submit();
    expect(await page.hours()).toEqual([6]);
  },
);

test('A timesheet saved despite a lost response is on the time card after the employee leaves the form', async () => {
  const page = await openTimesheet(monday);
  const { day, controller } = await page.open();
  day.entries[0]!.change({ start: '09:00', end: '17:00' });
  await page.submitAndLoseConnection(controller);
  page.conditions.clear();
  answerDialogsWith(DirtyPromptMessage.LEAVE);
  await inject(FormManager).dirtyPrompt(timesheetFormId);
  await expect
    .poll(() => controller.host.shownCard!.range.days.find((one) => one.day === monday)!.total)
    .toBe(8 * 3600);
});

test('An employee who has left the timesheet isn’t asked whether to fill it in', async () => {
  const page = await openTimesheet(monday);
  await page.store(...workday);
  const onQuestion = answerDialogsWith(YesNoMessage.NO);
  const { controller, leave } = await page.open();
  await controller.filling.run('schedule');
  expect(onQuestion).toHaveBeenCalledTimes(1);
  const filling = controller.filling.run('schedule');
  leave();
  await filling;
  expect(onQuestion).toHaveBeenCalledTimes(1);
});
