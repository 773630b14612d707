import { inject } from '@vandrel/framework/injector';
import { sum } from '@vandrel/payroll/figures';
import type { PayPeriodStatus } from '@vandrel/payroll/records';
import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { reaction } from 'mobx';
import { expect, test, vi } from 'vitest';
import { bakery, catering } from './companies-for-tests';
import type { PayrollCheck } from './model/payroll-check';

import { CheckEntries } from './pay-entry/check-entries';
import { GridViewRouterController } from './pay-entry/grid-view-router-controller';
import { payAll } from './payees/pay-all';
import { saveElsewhere } from './payroll-for-tests';
import { CheckProcessingQueue } from './services/check-processing-queue';
import { CheckUtility } from './services/check-utility';
import {
  AddPayPeriodCheckService,
  CheckPreviewService,
  QuickPayService,
} from './services/pay-entry-services';
import { PayrollAnalytics } from './services/payroll-analytics';
import { PayrollGroupTotalsHelper } from './services/payroll-group-totals-helper';
import { UnsavedPayMessage } from './services/unsaved-pay-message';
import { WorkerNotesService } from './services/worker-notes-service';
import { CheckDetailStateManager } from './state/check-detail-state-manager';
import { EarningLayouts } from './state/earning-layouts';
import { sections } from './state/pay-entry-state-manager';
import { PayrollDataService } from './state/payroll-data-service';
import { SinglePayrollInitializeManager } from './state/single-payroll-initialize-manager';
import { viewFor } from './steps/views';
import { signInToPayroll } from './visit-for-tests';

/** Opens the company's first payroll with this status. By default, it hasn't been started. */
async function openPayroll({
  client = bakery,
  status = 'INITIAL' as PayPeriodStatus,
  withChecks = true,
} = {}) {
  const [payPeriod] = await inject(PayrollDataService).getPayPeriods(client.displayId, [status]);
  const manager = inject(SinglePayrollInitializeManager);
  const { payrollState: state, payEntryStateManager: entry } = manager;
  await manager.open(client, payPeriod!.primaryId.entityKey);
  if (withChecks) await entry.loadChecks(state.payeeList);
  const checkOf = (name: string): PayrollCheck =>
    state.payeeList.find((payee) => payee.getFullNameV2().includes(name))!.checks![0]!;
  const queue = inject(CheckProcessingQueue);
  /** Saves all unsaved checks, and returns those that were refused. */
  const refusedOnSave = async () => {
    const { refusedChecks } = await queue.save(state.dirtyChecks);
    return refusedChecks;
  };
  return { state, entry, checkOf, queue, refusedOnSave };
}
const lineOf = (check: PayrollCheck, name: string) =>
  check.payComponents.find((line) => line.name === name)!;

test('Pay is entered for all payees, refusals appear on the right checks, and saved pay is there on reopening', async () => {
  const { requestsTo } = signInToPayroll('admin');
  const { state, entry, checkOf, queue } = await openPayroll();
  const shownTotals: string[] = [];
  const stopWatching = reaction(
    () => `${entry.payPeriodTotals.amount}`,
    (amount) => shownTotals.push(amount),
  );

  lineOf(checkOf('Alvarez'), 'Regular').enter('hours', '80');
  lineOf(checkOf('Alvarez'), 'Overtime').enter('hours', '3.25');
  lineOf(checkOf('Farouk'), 'Contract work').enter('units', '7');
  lineOf(checkOf('Bennett'), 'Salary').enter('overrideAmount', '2,884.62');
  lineOf(checkOf('Dubois'), 'Regular').enter('hours', '400');
  lineOf(checkOf('Grant'), 'Regular').enter('hours', '80');
  lineOf(checkOf('Grant'), 'Regular').enter('overrideRate', '7.25');
  lineOf(checkOf('Haas'), 'Bonus').enter('overrideAmount', '12x');
  checkOf('Harbor').enter('amount', '310.10');
  stopWatching();
  // The totals follow each entry. The manager's allowance counts only once her check has another
  // entry.
  expect(shownTotals).toEqual([
    '1960',
    '2079.44',
    '2527.44',
    '5452.06',
    '14552.06',
    '16904.06',
    '15132.06',
    '15442.16',
  ]);

  const { savedChecks, refusedChecks } = await queue.save(state.dirtyChecks);
  expect(requestsTo('/save?')).toHaveLength(1);
  const grossPay = (check: PayrollCheck) => `${check.payee.getFullNameV2()}: ${check.grossAmount}`;
  expect(savedChecks.map(grossPay)).toEqual([
    'Alvarez, Marisol: 2079.44',
    'Farouk, Samir: 448',
    'Bennett, Cole: 2924.62',
    'Harbor Savings: 310.1',
  ]);
  expect(savedChecks.flatMap((check) => check.messages)).toEqual([]);
  const errors = (check: PayrollCheck) =>
    check.messages.map(({ messageText }) => `${check.payee.getFullNameV2()}: ${messageText}`);
  expect(refusedChecks.flatMap(errors)).toEqual([
    'Dubois, Mathieu: 400 hours is more than this pay period has (336).',
    'Grant, Imani: $7.25 an hour is below the minimum wage of $10.45.',
    'Haas, Luca: payroll.message.faultyEntries',
  ]);
  expect(state.dirtyChecks).toHaveLength(refusedChecks.length);
  expect(refusedChecks.every((check) => check.isUIDirty())).toBe(true);
  expect(lineOf(checkOf('Haas'), 'Bonus').faultOf('overrideAmount')).toEqual({
    text: '12x',
    fault: 'number',
  });
  expect(entry.areTotalsConfirmed).toBe(false);
  expect(`${entry.payPeriodTotals.amount}`).toBe('15442.16');

  for (const check of refusedChecks) check.discardChanges();
  expect(entry.areTotalsConfirmed).toBe(true);
  expect(`${entry.payPeriodTotals.amount}`).toBe('5762.16');
  expect(state.selectedPayPeriod?.checkCount).toBe(4);
  const analytics = inject(PayrollAnalytics);
  analytics.countPayees(state.payeeList);
  expect(analytics.counts).toMatchObject({
    editedCheckCount: 4,
    workerTypeCount: { hourlyCount: 19, salaryCount: 3, otherCount: 2, vendorCount: 3 },
    checkTypeCount: { getTotalRegularChecks: 3, getTotalVendorChecks: 1 },
    employeeStatusCount: { activeCount: 22, inActiveCount: 2 },
  });

  const { entry: later, checkOf: laterCheckOf } = await openPayroll({ status: 'ENTRY' });
  const alvarez = laterCheckOf('Alvarez');
  expect(`${later.payPeriodTotals.amount}`).toBe('5762.16');
  expect(`${lineOf(alvarez, 'Overtime').hours}`).toBe('3.25');
  const { grossAmount, taxAmount, deductionAmount, netPayAmount } = alvarez;
  expect(grossAmount!.minus(taxAmount!).minus(deductionAmount!).equals(netPayAmount!)).toBe(true);
});

test('The start page opens only while nobody is paid', async () => {
  signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  const startOrEntry = () =>
    viewFor(state.selectedPayPeriod!, state.savedTotals.checkCount > 0, 'START_PAYROLL_VIEW');
  expect(startOrEntry()).toBe('START_PAYROLL_VIEW');
  lineOf(checkOf('Alvarez'), 'Regular').enter('hours', '80');
  await queue.save(state.dirtyChecks);
  expect(startOrEntry()).toBe('PAYROLL_ENTRY_VIEW');
});

test('A payroll in progress reopens in pay entry, even if its payees come without totals', async () => {
  const { alter } = signInToPayroll('admin');
  const { state: begun, checkOf, queue } = await openPayroll();
  lineOf(checkOf('Alvarez'), 'Regular').enter('hours', '80');
  await queue.save(begun.dirtyChecks);
  alter('/payees/', ({ data }) => {
    for (const payee of data) delete payee.totals;
  });
  const { state, entry } = await openPayroll({ status: 'ENTRY', withChecks: false });
  expect(viewFor(state.selectedPayPeriod!, state.savedTotals.checkCount > 0)).toBe(
    'PAYROLL_ENTRY_VIEW',
  );
  await entry.loadChecks(state.payeeList.slice(0, 1));
  // Checks that aren't loaded yet must not look like deleted ones.
  expect(entry.areTotalsConfirmed).toBe(true);
});

test('Payees without a check count as zero, even if the service sends no figure', async () => {
  const { alter } = signInToPayroll('admin');
  alter('/payees/', ({ data }) => {
    for (const { totals } of data)
      if (totals.checkCount === 0) Object.assign(totals, { amount: null, hours: null });
  });
  const { entry } = await openPayroll({ withChecks: false });
  expect(`${entry.payPeriodTotals.amount}`).toBe('0');
  expect(`${entry.payPeriodTotals.hours}`).toBe('0');
});

test.each([
  ['what it usually pays', 2, ['Regular', 'Overtime']],
  [
    'every earning that takes an entry',
    0,
    ['Regular', 'Overtime', 'Holiday', 'Paid time off', 'Salary', 'Bonus'],
  ],
])('Without layouts, pay entry offers %s', async (_, usual, expected) => {
  const { alter } = signInToPayroll('admin');
  alter('/clientpayrolldata', ({ data }) =>
    Object.assign(data, {
      earningsLayouts: null,
      defaultClientPayComponents: data.clientPayComponents.slice(0, usual),
    }),
  );
  const { checkOf } = await openPayroll();
  const names = checkOf('Alvarez').payComponents.flatMap(({ name, kind, recurring }) =>
    kind === 'earning' && !recurring ? name : [],
  );
  expect(names.slice(0, 6)).toEqual(expected);
});

test('Employees in a layout without any remaining earnings still get a field for regular hours', async () => {
  const { alter } = signInToPayroll('admin');
  alter('/clientpayrolldata', ({ data }) => {
    for (const layout of data.earningsLayouts)
      if (layout.id === 'HOURLY')
        layout.pay_components = [{ ...layout.pay_components[0], pk: 'gone' }];
  });
  const { checkOf } = await openPayroll();
  expect(checkOf('Alvarez').payComponents.map(({ name }) => name)).toContain('Regular');
});

test('Overtime pays one and a half times the rate including the night shift’s extra pay', async () => {
  signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  const overtime = lineOf(checkOf('Alvarez'), 'Overtime');
  Object.assign(overtime, {
    shift: 'Night',
    shiftDifferential: { diffAmount: '1.50', diffPercentage: null },
  });
  overtime.enter('hours', '8');
  // The rate is 24.50, plus 1.50 for the shift.
  expect(`${checkOf('Alvarez').total}`).toBe('312');
  await queue.save(state.dirtyChecks);
  expect(`${checkOf('Alvarez').grossAmount}`).toBe('312');
});

test('A double click sends one save, and pay typed during it is kept for the next save', async () => {
  const { requestsTo, holdNextAnswer } = signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  const [regular, overtime, bonus] = ['Regular', 'Overtime', 'Bonus'].map((name) =>
    lineOf(checkOf('Alvarez'), name),
  );
  regular!.enter('hours', '40');
  bonus!.enter('overrideAmount', '100');
  const releaseAnswer = holdNextAnswer('/save');
  const firstSave = queue.save(state.dirtyChecks);
  expect(queue.save(state.dirtyChecks)).toBe(firstSave);
  await expect.poll(() => requestsTo('/save?').length).toBe(1);
  expect(queue.save(state.dirtyChecks)).not.toBe(firstSave);
  regular!.enter('hours', '41');
  overtime!.enter('hours', '2');
  checkOf('Alvarez').removePayComponent(bonus!);
  const secondSave = queue.save(state.dirtyChecks);
  releaseAnswer();
  await firstSave;
  expect(`${regular!.hours}`).toBe('41');
  expect(`${overtime!.hours}`).toBe('2');
  expect(state.dirtyChecks).toEqual([checkOf('Alvarez')]);
  await secondSave;
  expect(requestsTo('/save?')).toHaveLength(2);
  expect(state.dirtyChecks).toEqual([]);
  expect(`${checkOf('Alvarez').grossAmount}`).toBe('1078');
});

test.each([
  {
    title: 'keeps their own hours',
    changedField: 'hours',
    colleaguesFigure: '40',
    keepsOwn: true,
    expectedGross: '1960',
    expectedHours: '80',
  },
  {
    title: 'takes the colleague’s hours',
    changedField: 'hours',
    colleaguesFigure: '40',
    keepsOwn: false,
    expectedGross: '980',
    expectedHours: '40',
  },
  {
    title: 'keeps their own hours instead of an amount',
    changedField: 'overrideAmount',
    colleaguesFigure: '500',
    keepsOwn: true,
    expectedGross: '1960',
    expectedHours: '80',
  },
] as const)(
  'A user who has entered other pay than a colleague decides which to keep: the user $title',
  async ({ changedField, colleaguesFigure, keepsOwn, expectedGross, expectedHours }) => {
    signInToPayroll('admin');
    const colleaguesCheck = (await openPayroll()).checkOf('Alvarez');
    lineOf(colleaguesCheck, 'Regular').enter(changedField, colleaguesFigure);
    const { state, checkOf, queue } = await openPayroll();
    const alvarez = checkOf('Alvarez');
    lineOf(alvarez, 'Regular').enter('hours', '80');
    lineOf(checkOf('Dubois'), 'Regular').enter('hours', '80');
    await saveElsewhere(colleaguesCheck);

    const { savedChecks, refusedChecks } = await queue.save(state.dirtyChecks);
    expect(savedChecks).toEqual([checkOf('Dubois')]);
    expect(refusedChecks).toEqual([alvarez]);
    const [conflict, ...otherConflicts] = alvarez.conflicts;
    expect(otherConflicts).toEqual([]);
    expect(conflict!.part).toBe(lineOf(alvarez, 'Regular'));
    expect(conflict!.name).toBe(changedField);
    expect(`${conflict!.savedValue}`).toBe(colleaguesFigure);
    expect(`${lineOf(alvarez, 'Regular').hours}`).toBe('80');

    alvarez.resolveConflicts({ keepsOwn });
    await queue.save(state.dirtyChecks);
    expect(`${alvarez.grossAmount}`).toEqual(expectedGross);
    expect(`${lineOf(alvarez, 'Regular').hours}`).toEqual(expectedHours);
    expect(state.dirtyChecks).toEqual([]);
  },
);

test.each([
  {
    title: 'the same earning',
    earningName: 'Bonus',
    displaySeq: 0,
    changedField: 'overrideAmount',
    colleaguesEntry: '500',
    ownEntry: '500',
    expectedGross: '2460',
  },
  {
    title: 'the same hours in a second row',
    earningName: 'Regular',
    displaySeq: 1,
    changedField: 'hours',
    colleaguesEntry: '8',
    ownEntry: '8',
    expectedGross: '2156',
  },
  {
    title: 'other hours in a second row',
    earningName: 'Regular',
    displaySeq: 1,
    changedField: 'hours',
    colleaguesEntry: '8',
    ownEntry: '4',
    expectedGross: '2254',
  },
] as const)(
  'If two users enter $title, the payee is paid what both mean',
  async ({ earningName, displaySeq, changedField, colleaguesEntry, ownEntry, expectedGross }) => {
    const { bodiesSentTo } = signInToPayroll('admin');
    const { state, entry, checkOf, queue } = await openPayroll();
    const alvarez = checkOf('Alvarez');
    lineOf(alvarez, 'Regular').enter('hours', '80');
    await queue.save(state.dirtyChecks);
    const { clientPayCompId } = lineOf(alvarez, earningName);
    const line = {
      id: null,
      correlationId: 'a colleague’s',
      changes: { clientPayCompId, displaySeq, [changedField]: colleaguesEntry },
    };
    await saveElsewhere(alvarez, { payComponents: [line] });
    alvarez
      .findOrAddLineAt(alvarez.getClientComponent(clientPayCompId)!, displaySeq)
      .enter(changedField, ownEntry);
    await queue.save(state.dirtyChecks);
    await entry.reload();
    expect(`${alvarez.grossAmount}`).toEqual(expectedGross);
    expect(state.dirtyChecks).toEqual([]);
    expect(bodiesSentTo('/save')).toHaveLength(3);
  },
);

test('A user who can’t see a colleague’s amount still decides whether their hours replace it', async () => {
  const { withdrawRights, bodiesSentTo } = signInToPayroll('admin');
  const colleaguesCheck = (await openPayroll()).checkOf('Alvarez');
  lineOf(colleaguesCheck, 'Regular').enter('overrideAmount', '500');
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const { state, checkOf, queue, refusedOnSave } = await openPayroll();
  const alvarez = checkOf('Alvarez');
  lineOf(alvarez, 'Regular').enter('hours', '80');
  await saveElsewhere(colleaguesCheck);
  expect(await refusedOnSave()).toEqual([alvarez]);
  expect(alvarez.conflicts.map(({ name, savedValue }) => [name, savedValue])).toEqual([
    ['overrideAmount', null],
  ]);
  alvarez.resolveConflicts({ keepsOwn: true });
  await queue.save(state.dirtyChecks);
  const [line] = bodiesSentTo('/save').at(-1).payees[0].checks[0].payComponents;
  expect(line.changes).toEqual({ hours: '80', overrideAmount: null });
  expect(state.dirtyChecks).toEqual([]);
});

test('Entering hours keeps a hidden amount as a colleague has last changed it', async () => {
  const { withdrawRights, bodiesSentTo } = signInToPayroll('admin');
  const { state, checkOf: colleaguesCheckOf, queue, refusedOnSave } = await openPayroll();
  const colleaguesCheck = colleaguesCheckOf('Alvarez');
  lineOf(colleaguesCheck, 'Regular').enter('overrideAmount', '500');
  await queue.save(state.dirtyChecks);
  lineOf(colleaguesCheck, 'Regular').enter('overrideAmount', '600');
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const { checkOf } = await openPayroll({ status: 'ENTRY' });
  lineOf(checkOf('Alvarez'), 'Regular').enter('hours', '80');
  await saveElsewhere(colleaguesCheck);
  for (const check of await refusedOnSave()) check.resolveConflicts({ keepsOwn: true });
  await queue.save(state.dirtyChecks);
  const [line] = bodiesSentTo('/save').at(-1).payees[0].checks[0].payComponents;
  expect(line.changes).toEqual({ hours: '80' });
  expect(state.dirtyChecks).toEqual([]);
});

test.each([
  { title: 'restored', keepsOwn: true, expectedAmounts: ['600'], expectedGross: '2560' },
  { title: 'deleted', keepsOwn: false, expectedAmounts: [], expectedGross: '1960' },
])(
  'An earning that a colleague has deleted is $title if the user chooses that',
  async ({ keepsOwn, expectedAmounts, expectedGross }) => {
    signInToPayroll('admin');
    const { state, checkOf, queue, refusedOnSave } = await openPayroll();
    const alvarez = checkOf('Alvarez');
    lineOf(alvarez, 'Regular').enter('hours', '80');
    lineOf(alvarez, 'Bonus').enter('overrideAmount', '500');
    await queue.save(state.dirtyChecks);
    const { id, correlationId } = lineOf(alvarez, 'Bonus');
    await saveElsewhere(alvarez, {
      payComponents: [{ id, correlationId, changes: { deleted: true } }],
    });
    lineOf(alvarez, 'Bonus').enter('overrideAmount', '600');
    expect(await refusedOnSave()).toEqual([alvarez]);
    alvarez.resolveConflicts({ keepsOwn });
    await queue.save(state.dirtyChecks);
    expect(`${alvarez.grossAmount}`).toEqual(expectedGross);
    expect(state.dirtyChecks).toEqual([]);
    const bonuses = alvarez.payComponents.filter((line) => line.name === 'Bonus');
    expect(bonuses.map((line) => `${line.overrideAmount}`)).toEqual(expectedAmounts);
  },
);

test.each([
  {
    payeeName: 'Alvarez',
    earningName: 'Regular',
    savedEntries: { hours: '80', overrideRate: '30' },
    newEntries: { hours: '70' },
    expectedGross: '2100',
  },
  {
    payeeName: 'Bennett',
    earningName: 'Salary',
    savedEntries: {},
    newEntries: { organization: { id: '111', name: 'Main Street / Bakery' } },
    expectedGross: '2924.62',
  },
])(
  'After a colleague deletes a line for $payeeName, restoring it pays the earlier values',
  async ({ payeeName, earningName, savedEntries, newEntries, expectedGross }) => {
    signInToPayroll('admin');
    const { state, entry, checkOf, queue, refusedOnSave } = await openPayroll();
    const { payee } = checkOf(payeeName);
    await entry.receivePaidPayees(
      await inject(QuickPayService).payStandard(state.selectedPayPeriod!, [payee.id]),
    );
    await entry.loadChecks([payee]);
    const check = checkOf(payeeName);
    Object.assign(lineOf(check, earningName), savedEntries);
    await queue.save(state.dirtyChecks);
    const { id, correlationId } = lineOf(check, earningName);
    await saveElsewhere(check, {
      payComponents: [{ id, correlationId, changes: { deleted: true } }],
    });
    Object.assign(lineOf(check, earningName), newEntries);
    expect(await refusedOnSave()).toEqual([check]);
    check.resolveConflicts({ keepsOwn: true });
    await queue.save(state.dirtyChecks);
    expect(`${check.grossAmount}`).toBe(expectedGross);
  },
);

test('A colleague’s saved change is reported as a conflict, even if the page has already reloaded it', async () => {
  signInToPayroll('admin');
  const colleaguesCheck = (await openPayroll()).checkOf('Alvarez');
  lineOf(colleaguesCheck, 'Regular').enter('hours', '40');
  const { entry, checkOf, refusedOnSave } = await openPayroll();
  lineOf(checkOf('Alvarez'), 'Regular').enter('hours', '80');
  await saveElsewhere(colleaguesCheck);
  await entry.reload();
  expect(await refusedOnSave()).toEqual([checkOf('Alvarez')]);
});

test('Pay saved despite a lost response counts as saved', async () => {
  const { loseNextAnswer, bodiesSentTo } = signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  lineOf(checkOf('Alvarez'), 'Regular').enter('hours', '8');
  loseNextAnswer('/save');
  expect((await queue.save(state.dirtyChecks)).savedChecks).toEqual([checkOf('Alvarez')]);
  expect(state.dirtyChecks).toEqual([]);
  expect(state.selectedPayPeriod?.checkCount).toBe(1);
  expect(bodiesSentTo('/save')).toHaveLength(1);
});

test('The user’s own pay, saved while the connection was lost, isn’t reported as a colleague’s change', async () => {
  const { loseConnection } = signInToPayroll('admin');
  const { state, checkOf, queue, refusedOnSave } = await openPayroll();
  const regular = lineOf(checkOf('Alvarez'), 'Regular');
  regular.enter('hours', '40');
  const reconnect = loseConnection('/save');
  await queue.save(state.dirtyChecks);
  reconnect();
  regular.enter('hours', '41');
  expect(await refusedOnSave()).toEqual([]);
  expect(`${checkOf('Alvarez').grossAmount}`).toBe('1004.5');
});

test('A user who restores the earlier figure after a lost save is told of a colleague’s later change', async () => {
  const { loseConnection } = signInToPayroll('admin');
  const { state, checkOf, queue, refusedOnSave } = await openPayroll();
  const check = checkOf('Alvarez');
  const regular = lineOf(check, 'Regular');
  regular.enter('hours', '10');
  await queue.save(state.dirtyChecks);
  regular.enter('hours', '12');
  const reconnect = loseConnection('/save');
  await queue.save(state.dirtyChecks);
  reconnect();
  const { id, correlationId } = regular;
  await saveElsewhere(check, { payComponents: [{ id, correlationId, changes: { hours: '14' } }] });
  regular.enter('hours', '10');
  expect(await refusedOnSave()).toEqual([check]);
  check.resolveConflicts({ keepsOwn: true });
  await queue.save(state.dirtyChecks);
  expect(state.dirtyChecks).toEqual([]);
  expect(`${check.totalHours}`).toBe('10');
});

test.each([423, 200])(
  'After a lost response and a rejected retry (%i), changing the hours back still saves them',
  async (status) => {
    const { conditions, loseConnection } = signInToPayroll('admin');
    const { state, checkOf, queue, refusedOnSave } = await openPayroll();
    const check = checkOf('Alvarez');
    const regular = lineOf(check, 'Regular');
    regular.enter('hours', '10');
    await queue.save(state.dirtyChecks);
    regular.enter('hours', '12');
    const reconnect = loseConnection('/save');
    await queue.save(state.dirtyChecks);
    reconnect();
    const messages = [
      {
        messageId: 'X1',
        messageText: 'Not now.',
        messageStatus: 'ERROR',
        entityIdList: [check.id],
      },
    ];
    conditions.add({
      address: '/save',
      status,
      body: { data: { payPeriodChecks: [] }, messages },
      times: 1,
    });
    expect(await refusedOnSave()).toEqual([check]);
    regular.enter('hours', '10');
    await queue.save(state.dirtyChecks);
    const [payee] = await inject(PayrollDataService).getChecks(state.key, [check.payee.id]);
    const savedLine = payee!.checks![0]!.payComponents.find(({ name }) => name === 'Regular')!;
    expect(savedLine.hours).toBe(10);
  },
);

test('A stored line that the service returns with only its ID isn’t paid twice', async () => {
  const { alter } = signInToPayroll('admin');
  const { state, checkOf, refusedOnSave } = await openPayroll();
  const withIdsOnly = (checks: any[]) => {
    for (const line of checks.flatMap(({ payComponents }) => payComponents))
      if (line.id) delete line.correlationId;
  };
  alter('/save?', ({ data }) => withIdsOnly(data.payPeriodChecks));
  alter('/checks?', ({ data }) => withIdsOnly(data.flatMap((payee: any) => payee.checks)));
  const check = checkOf('Alvarez');
  for (const hours of ['40', '41']) {
    lineOf(check, 'Regular').enter('hours', hours);
    expect(await refusedOnSave()).toEqual([]);
    expect(state.dirtyChecks).toEqual([]);
    expect(`${check.totalHours}`).toEqual(hours);
  }
});

test('A saved check that the service returns with only its key isn’t paid twice', async () => {
  const { alter } = signInToPayroll('admin');
  const { state, checkOf, refusedOnSave } = await openPayroll();
  alter('/checks?', ({ data }) => {
    for (const { id } of data.flatMap((payee: any) => payee.checks))
      if (id.entityKey) delete id.correlationId;
  });
  for (const hours of ['40', '41']) {
    lineOf(checkOf('Alvarez'), 'Regular').enter('hours', hours);
    expect(await refusedOnSave()).toEqual([]);
  }
  expect(state.savedTotals.checkCount).toBe(1);
  expect(`${state.savedTotals.hours}`).toBe('41');
});

test.each([
  ['whether a colleague has submitted the payroll', '/payperiods/'],
  ['which taxes a colleague has changed', '/withholdings'],
])('Pay isn’t sent if the page can’t load %s, and the next save works', async (_, address) => {
  const { conditions, requestsTo } = signInToPayroll('admin');
  const { state, checkOf, queue, refusedOnSave } = await openPayroll();
  const taxes = await inject(CheckDetailStateManager).getWithholdingsData(checkOf('Alvarez'));
  taxes!.federalWithholdings[0]!.doNotWithhold = true;
  lineOf(checkOf('Alvarez'), 'Regular').enter('hours', '40');
  conditions.add({ address, status: 503 });
  const { failure } = await queue.save(state.dirtyChecks);
  expect(failure).toBeDefined();
  expect(requestsTo('/save?')).toHaveLength(0);

  conditions.clear();
  expect(await refusedOnSave()).toEqual([]);
  expect(state.dirtyChecks).toEqual([]);
});

test('Payees without a check can be paid even if the service creates one only on request', async () => {
  const { alter } = signInToPayroll('admin');
  alter('/checks?', ({ data }) => {
    for (const payee of data)
      if (payee.worker) payee.checks = payee.checks.filter(({ id }: any) => id.entityKey);
  });
  const { state, checkOf, refusedOnSave } = await openPayroll();
  for (const hours of ['40', '41']) {
    lineOf(checkOf('Alvarez'), 'Regular').enter('hours', hours);
    expect(await refusedOnSave()).toEqual([]);
  }
  expect(`${state.savedTotals.hours}`).toBe('41');
});

const restoreHours = (check: PayrollCheck) => {
  lineOf(check, 'Regular').enter('hours', '10');
};
const removeBonus = (check: PayrollCheck) => check.removePayComponent(lineOf(check, 'Bonus'));
const undoBoth = (check: PayrollCheck) => {
  restoreHours(check);
  removeBonus(check);
};
test.each<[string, hasArrived: boolean, (check: PayrollCheck) => void]>([
  ['the user restores the hours', true, restoreHours],
  ['the user removes the new bonus', true, removeBonus],
  ['the user does both', true, undoBoth],
  ['the user does both, and the save had not arrived', false, undoBoth],
])(
  'After a save without a response, the payroll pays what the screen shows: %s',
  async (_, hasArrived, change) => {
    const { conditions, loseNextAnswer } = signInToPayroll('admin');
    const { state, entry, checkOf, queue, refusedOnSave } = await openPayroll();
    const check = checkOf('Alvarez');
    lineOf(check, 'Regular').enter('hours', '10');
    await queue.save(state.dirtyChecks);
    lineOf(check, 'Regular').enter('hours', '12');
    lineOf(check, 'Bonus').enter('overrideAmount', '250');
    if (hasArrived) loseNextAnswer('/save', 502);
    else conditions.add({ address: '/save', status: 502, times: 1 });
    await queue.save(state.dirtyChecks);
    change(check);
    expect(state.dirtyChecks).toEqual([check]);
    expect(await refusedOnSave()).toEqual([]);
    const [payee] = await inject(PayrollDataService).getChecks(state.key, [check.payee.id]);
    const entriesIn = (
      lines: readonly { name: string; hours?: unknown; overrideAmount?: unknown }[],
    ) => {
      const filledLines = lines.filter(({ hours, overrideAmount }) => hours || overrideAmount);
      const entries = filledLines.map(
        (line) => `${line.name} ${line.hours || line.overrideAmount}`,
      );
      return entries.sort();
    };
    expect(entriesIn(payee!.checks![0]!.payComponents)).toEqual(entriesIn(check.payComponents));
    expect(entry.areTotalsConfirmed).toBe(true);
    expect(check.payComponents.some(({ deleted }) => deleted)).toBe(false);
  },
);

/** The ways in which a message of the service can refer to a check. */
type Reference = (check: PayrollCheck) => object;
const references: [by: string, reference: Reference][] = [
  ['the id of the check', ({ id }) => ({ entityIdList: [{ correlationId: id.correlationId }] })],
  [
    'the id of a line',
    (check) => ({ entityIdList: [{ correlationId: lineOf(check, 'Union dues').correlationId }] }),
  ],
  ['the id of the payee', ({ payee }) => ({ entityIdList: [{ entityKey: payee.id }] })],
  ['the list of unsaved payees', () => ({ messageId: 'PAYENTRY407' })],
];
const messageAbout = (check: PayrollCheck, reference: Reference) => ({
  messageId: 'X1',
  messageText: 'Too much.',
  ...reference(check),
});

test.each(references)(
  'If the service refuses all checks because of one that it names by %s, the others are saved',
  async (_, reference) => {
    const { fetch } = signInToPayroll('admin');
    const { state, checkOf, queue } = await openPayroll();
    const [alvarez, dubois] = ['Alvarez', 'Dubois'].map(checkOf) as [PayrollCheck, PayrollCheck];
    for (const check of [alvarez, dubois]) lineOf(check, 'Regular').enter('hours', '80');
    const answer = fetch.getMockImplementation()!;
    fetch.mockImplementation(async (address, init) => {
      const isRefused =
        `${address}`.includes('/save?') &&
        `${init?.body}`.includes(`"${alvarez.id.correlationId}"`);
      const body = {
        data: { payEntry407Data: { workerPks: [alvarez.payee.id] } },
        messages: [messageAbout(alvarez, reference)],
      };
      return isRefused ? Response.json(body, { status: 422 }) : answer(address, init);
    });
    const outcome = await queue.save(state.dirtyChecks);
    expect(outcome.failure).toBeUndefined();
    expect(outcome.savedChecks).toEqual([dubois]);
    expect(outcome.refusedChecks).toEqual([alvarez]);
    expect(alvarez.messages.map(({ messageText }) => messageText)).toEqual(['Too much.']);
    expect(`${lineOf(alvarez, 'Regular').hours}`).toBe('80');
  },
);

test('Service messages reach the checks they concern, and all others are passed on', async () => {
  const { alter } = signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  const alvarez = checkOf('Alvarez');
  lineOf(alvarez, 'Regular').enter('hours', '80');
  const messagesAboutAlvarez = references.map(([by, reference]) => ({
    ...messageAbout(alvarez, reference),
    messageText: by,
    messageStatus: 'WARNING',
  }));
  alter('/save?', (answer) => {
    answer.data.payEntry407Data = { workerPks: [alvarez.payee.id] };
    answer.messages = [
      { messageId: '200 OK', messageText: 'Fine.' },
      ...messagesAboutAlvarez,
      { messageId: 'X2', messageText: 'Banks are closed.' },
    ];
  });
  const { savedChecks, messages } = await queue.save(state.dirtyChecks);
  expect(savedChecks).toEqual([alvarez]);
  expect(alvarez.messages.map(({ messageText }) => messageText)).toEqual(
    references.map(([by]) => by),
  );
  expect(messages?.map(({ messageText }) => messageText)).toEqual(['Banks are closed.']);
});

test('A save that is still waiting never reaches another payroll opened since', async () => {
  const { requestsTo, holdNextAnswer } = signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  const regular = lineOf(checkOf('Alvarez'), 'Regular');
  regular.enter('hours', '40');
  const releaseAnswer = holdNextAnswer('/save');
  const firstSave = queue.save(state.dirtyChecks);
  await expect.poll(() => requestsTo('/save?').length).toBe(1);
  regular.enter('hours', '41');
  const secondSave = queue.save(state.dirtyChecks);
  const { entry } = await openPayroll({ status: 'RELEASED' });
  const before = state.selectedPayPeriod;
  releaseAnswer();
  expect((await firstSave).savedChecks.length).toBe(1);
  expect((await secondSave).refusedChecks.length).toBe(1);
  expect(requestsTo('/save?').length).toBe(1);
  expect(state.selectedPayPeriod === before).toBe(true);
  expect(entry.areTotalsConfirmed).toBe(true);
  expect(state.dirtyChecks).toEqual([]);
});

test('Checks load when they are viewed, once each, and again after a failure', async () => {
  const { fetch, conditions } = signInToPayroll('admin');
  const { state, entry } = await openPayroll({ client: catering, withChecks: false });
  const [first, second, third] = state.payeeList;
  conditions.add({ address: '/checks', status: 503, times: 1 });
  await expect(entry.loadChecks([first!])).rejects.toMatchObject({ name: 'RemoteOperationError' });
  fetch.mockClear();
  await Promise.all([entry.loadChecks([first!, second!]), entry.loadChecks([second!, third!])]);
  await entry.loadChecks([first!]);
  const requestedIds = fetch.mock.calls.map(([, init]) =>
    JSON.parse(String(init?.body)).pks.map(String),
  );
  expect(requestedIds).toEqual([[first!.id, second!.id], [third!.id]]);
  expect(state.payeeList.filter((payee) => payee.checks)).toEqual([first, second, third]);
});

test('Standard pay filled in despite a lost response appears in place of the earlier entries', async () => {
  const { loseNextAnswer } = signInToPayroll('admin');
  const { state, checkOf } = await openPayroll();
  const { payee } = checkOf('Haas');
  lineOf(checkOf('Haas'), 'Regular').enter('hours', '10');
  await inject(CheckProcessingQueue).save(state.dirtyChecks);
  loseNextAnswer('/paystandard', 502);
  await expect(
    inject(QuickPayService).payStandard(state.selectedPayPeriod!, [payee.id]),
  ).rejects.toThrow();
  await expect.poll(() => `${payee.totals.hours}`).toBe('80');
});

test('Totals stay unconfirmed until it is known whether standard pay was filled in', async () => {
  const { conditions, loseNextAnswer } = signInToPayroll('admin');
  const { state, entry, checkOf } = await openPayroll();
  const { payee } = checkOf('Haas');
  loseNextAnswer('/paystandard', 502);
  conditions.add({ address: '/payees', status: 502 });
  await expect(
    inject(QuickPayService).payStandard(state.selectedPayPeriod!, [payee.id]),
  ).rejects.toThrow();
  await expect
    .poll(() => [`${payee.totals.hours}`, entry.areTotalsConfirmed])
    .toEqual(['0', false]);
  conditions.clear();
  await entry.reload();
  expect(`${payee.totals.hours}`).toBe('80');
  expect(entry.areTotalsConfirmed).toBe(true);
});

test('Automatic checks are created once and paid exactly', async () => {
  signInToPayroll('admin');
  const { state, entry, checkOf } = await openPayroll();
  const quickPay = inject(QuickPayService);
  const payPeriod = state.selectedPayPeriod!;
  const { id } = checkOf('Alvarez').payee;
  const createChecks = async () =>
    entry.receivePaidPayees(await quickPay.getQuickPayData({ payPeriod }));
  await createChecks();
  await createChecks();
  entry.receivePaidPayees(await quickPay.payStandard(payPeriod, [id]));
  // The service may not have returned whose checks it created.
  await entry.loadChecks(state.payeeList);
  expect(entry.payPeriodTotals.checkCount).toBe(4);
  expect(`${entry.payPeriodTotals.amount}`).toBe('10557.7');
  expect(entry.areTotalsConfirmed).toBe(true);

  const salariedRequest = {
    clientAcctNbr: bakery.displayId,
    payPeriodId: state.selectedPayPeriod!.primaryId,
    refreshTotals: true,
    payType: 'SALARY',
    getWorkers: true,
    getVendors: false,
  };
  const salariedTotals = await inject(PayrollGroupTotalsHelper).loadGroupTotals(salariedRequest);
  expect(salariedTotals).toEqual(entry.totals.SALARY);

  const alvarez = checkOf('Alvarez');
  const taxes = await inject(CheckDetailStateManager).getWithholdingsData(alvarez);
  const taxAmounts = alvarez.withholdings.map((tax) => tax.taxAmount!);
  expect(`${sum(taxAmounts)}`).toBe(`${alvarez.taxAmount}`);
  taxes!.federalWithholdings[0]!.doNotWithhold = true;
  const { previewedCheck } = await inject(CheckPreviewService).previewCheck(
    bakery.displayId,
    state.selectedPayPeriod!.primaryId,
    alvarez,
  );
  expect(previewedCheck!.netPayAmount!.isGreaterThan(alvarez.netPayAmount!)).toBe(true);
});

test('An additional check can be created from a template, saved and deleted', async () => {
  signInToPayroll('admin');
  const { state, entry, checkOf, queue } = await openPayroll();
  const { payee } = checkOf('Alvarez');
  const payPeriodId = state.selectedPayPeriod!.primaryId.entityKey;
  const request = { payPeriodId, additionalRegularCheckWorkerIds: [payee.id], templateId: 'T1' };
  const [record] = await inject(AddPayPeriodCheckService).addChecks(request);
  const addedCheck = payee.addCheck(record!.checks![0]!);
  expect(payee.checks!).toHaveLength(2);
  expect(entry.payPeriodTotals.checkCount).toBe(0);
  expect(state.dirtyChecks).toEqual([]);
  inject(EarningLayouts).offerEarnings([payee]);
  expect(new CheckEntries(addedCheck).lines.map(({ name }) => name)).toEqual([
    'Bonus',
    'Regular',
    'Overtime',
  ]);

  lineOf(addedCheck, 'Bonus').enter('overrideAmount', '250');
  await queue.save(state.dirtyChecks);
  expect(addedCheck.templateId).toEqual({ entityKey: 'T1' });
  expect(entry.payPeriodTotals.checkCount).toBe(1);
  expect(entry.areTotalsConfirmed).toBe(true);

  state.receivePayPeriodWithTotals(
    await inject(PayrollDataService).deleteCheck(
      { clientId: bakery.displayId, payPeriodId },
      payee.id,
      addedCheck.getId()!,
    ),
  );
  payee.removeCheck(addedCheck);
  expect(entry.payPeriodTotals.checkCount).toBe(0);
  expect(entry.areTotalsConfirmed).toBe(true);

  payee.removeCheck(payee.checks![0]!);
  await entry.loadChecks([payee]);
  const [newCheck, ...otherChecks] = payee.checks!;
  expect(otherChecks).toEqual([]);
  expect(newCheck!.isNewCheck()).toBe(true);
  expect(newCheck!.isEmpty).toBe(true);
});

test('Standard pay goes on the check with hours, not on the bonus check before it', async () => {
  signInToPayroll('admin');
  const { checkOf } = await openPayroll();
  const bonus = checkOf('Alvarez');
  const wages = (await inject(CheckUtility).addCheck({ workerChecksItem: bonus.payee }))!;
  lineOf(bonus, 'Bonus').enter('overrideAmount', '300');
  expect(bonus.takesStandardPay).toBe(true);
  expect(wages.takesStandardPay).toBe(false);
  lineOf(wages, 'Regular').enter('hours', '80');
  expect(bonus.takesStandardPay).toBe(false);
  expect(wages.takesStandardPay).toBe(true);
});

test('A check shows the medical deduction that it takes over from a deleted check', async () => {
  signInToPayroll('admin');
  const { checkOf } = await openPayroll();
  const utility = inject(CheckUtility);
  const first = checkOf('Alvarez');
  lineOf(first, 'Regular').enter('hours', '80');
  await utility.saveChecks();
  const second = (await utility.addCheck({ workerChecksItem: first.payee }))!;
  lineOf(second, 'Regular').enter('hours', '40');
  await utility.saveChecks();
  expect(`${second.deductionAmount}`).toBe('39.2');
  await utility.deletePayPeriodCheck(first);
  expect(`${second.deductionAmount}`).toBe('94.85');
  expect(first.payee.checks).toEqual([second]);
});

test('A check isn’t deleted until the user has seen a colleague’s latest entries', async () => {
  signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  const check = checkOf('Alvarez');
  lineOf(check, 'Regular').enter('hours', '8');
  await queue.save(state.dirtyChecks);
  const { id, correlationId } = lineOf(check, 'Regular');
  await saveElsewhere(check, { payComponents: [{ id, correlationId, changes: { hours: '70' } }] });
  const utility = inject(CheckUtility);
  expect(await utility.deletePayPeriodCheck(check)).toBe(false);
  expect(`${lineOf(check, 'Regular').hours}`).toBe('70');
  expect(await utility.deletePayPeriodCheck(check)).toBe(true);
});

/** Starts an action, and opens the caterer's payroll before the action's first request is answered. */
async function openOtherPayrollDuring<T>(
  { holdNextAnswer }: ReturnType<typeof signInToPayroll>,
  address: string,
  act: () => Promise<T>,
): Promise<T> {
  const sendAnswer = holdNextAnswer(address);
  const running = act();
  running.catch(() => undefined);
  await openPayroll({ client: catering });
  sendAnswer();
  return running;
}

test('A check is deleted from its own payroll, even if another payroll is opened meanwhile', async () => {
  const visitor = signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  const { payPeriodId } = state.key;
  const check = checkOf('Alvarez');
  lineOf(check, 'Regular').enter('hours', '8');
  await queue.save(state.dirtyChecks);
  const deleteCheck = () => inject(CheckUtility).deletePayPeriodCheck(check);
  expect(await openOtherPayrollDuring(visitor, '/payperiods/', deleteCheck)).toBe(true);
  expect(visitor.requestsTo('/delete')).toEqual([
    expect.stringContaining(`/checks/${payPeriodId}/delete`),
  ]);
});

test('Standard pay isn’t sent if another payroll is opened before the current pay is loaded', async () => {
  const visitor = signInToPayroll('admin');
  const { state, checkOf } = await openPayroll();
  const { id } = checkOf('Alvarez').payee;
  const context = { payPeriod: state.selectedPayPeriod!, workerPK: [id], gridLayout: '' };
  const pay = () => payAll('unpaid', [id], context);
  await expect(openOtherPayrollDuring(visitor, '/payees/', pay)).rejects.toThrow();
  expect(visitor.requestsTo('/paystandard')).toEqual([]);
});

test.each([
  ['deletes the check', 0],
  ['discards its changes', 1],
])(
  'An additional check saved despite a lost response isn’t paid unnoticed (the user %s)',
  async (action, savedCount) => {
    const { loseConnection } = signInToPayroll('admin');
    const { state, entry, checkOf } = await openPayroll();
    const utility = inject(CheckUtility);
    const { payee } = checkOf('Alvarez');
    const addedCheck = (await utility.addCheck({
      workerChecksItem: payee,
      selectedCheckTemplate: 'T1',
    }))!;
    lineOf(addedCheck, 'Bonus').enter('overrideAmount', '250');
    const reconnect = loseConnection('/save');
    await utility.saveChecks();
    reconnect();
    expect(addedCheck.isNewCheck()).toBe(true);
    expect(addedCheck.isUIDirty()).toBe(true);
    if (action === 'deletes the check') await utility.deletePayPeriodCheck(addedCheck);
    else {
      answerDialogsWith(UnsavedPayMessage.LEAVE);
      await utility.navigateCheck();
    }
    const [stored] = await inject(PayrollDataService).getChecks(state.key, [payee.id]);
    expect(stored!.checks!.filter(({ id }) => id.entityKey)).toHaveLength(savedCount);
    await entry.loadChecks([payee]);
    expect(payee.checks!.filter((check) => !check.isNewCheck())).toHaveLength(savedCount);
    expect(entry.areTotalsConfirmed).toBe(true);
  },
);

test('Entering a zero creates a check, including the payee’s recurring allowance', async () => {
  signInToPayroll('admin');
  const { state, entry, checkOf, queue } = await openPayroll();
  lineOf(checkOf('Bennett'), 'Salary').enter('overrideAmount', '0');
  expect(`${entry.payPeriodTotals.amount}`).toBe('40');
  expect(entry.payPeriodTotals.checkCount).toBe(1);
  await queue.save(state.dirtyChecks);
  expect(entry.areTotalsConfirmed).toBe(true);
});

test('The current pay period is found even among hundreds of past ones', async () => {
  const { world } = signInToPayroll('admin');
  const { payPeriods } = world.book('payroll', bakery.caid);
  const currentPayPeriod = payPeriods.at(-1)!;
  payPeriods.unshift(...Array.from({ length: 450 }, () => payPeriods[0]!));
  const loaded = await inject(PayrollDataService).getPayPeriods(bakery.displayId);
  expect(loaded).toHaveLength(payPeriods.length);
  expect(loaded.at(-1)).toEqual(currentPayPeriod);
});

type Visitor = ReturnType<typeof signInToPayroll>;
test.each<[string, errorText: string, (visitor: Visitor) => unknown]>([
  [
    'comes from a network’s own sign-in page',
    'notReached',
    ({ conditions }) => conditions.add({ address: '/save', body: '<p>Hi</p>', times: 1 }),
  ],
  [
    'is empty',
    'notReached',
    ({ conditions }) => conditions.add({ address: '/save', body: { data: {} }, times: 1 }),
  ],
  [
    'never comes',
    'tooLong',
    ({ fetch }) => {
      vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(
        AbortSignal.abort(new DOMException('', 'TimeoutError')),
      );
      fetch.mockImplementationOnce((_, init) =>
        init?.signal ? Promise.reject(init.signal.reason) : new Promise(() => undefined),
      );
    },
  ],
])(
  'When a response %s, the typed pay is kept with an error, and a retry saves it only once',
  async (_, errorText, disturb) => {
    const visitor = signInToPayroll('admin', 'es');
    const { state, checkOf, queue } = await openPayroll();
    const check = checkOf('Alvarez');
    lineOf(check, 'Regular').enter('hours', '8');
    disturb(visitor);
    const { failure, refusedChecks } = await queue.save(state.dirtyChecks);
    const messages = [
      { messageId: 'saveNetworkError', messageText: `qel.core.error.${errorText}` },
    ];
    expect(failure).toMatchObject({ name: 'RemoteOperationError', messageGroup: { messages } });
    expect(refusedChecks).toEqual([check]);
    expect(`${lineOf(check, 'Regular').hours}`).toBe('8');
    expect(check.isUIDirty()).toBe(true);
    expect(queue.isCheckProcessing).toBe(false);

    await queue.save(state.dirtyChecks);
    expect(state.dirtyChecks).toEqual([]);
    expect(state.selectedPayPeriod?.checkCount).toBe(1);
  },
);

test('A check that a colleague has printed isn’t changed by a later save', async () => {
  const { world, bodiesSentTo } = signInToPayroll('admin');
  const { state, checkOf, queue, refusedOnSave } = await openPayroll();
  const check = checkOf('Alvarez');
  lineOf(check, 'Regular').enter('hours', '80');
  await queue.save(state.dirtyChecks);
  const book = world.book('payroll', bakery.caid);
  const payPeriod = book.payPeriod(state.key.payPeriodId)!;
  for (const one of book.checksOf(payPeriod, book.payees.get(check.payee.id)!))
    Object.assign(one, { locallyPrintedIndicator: true });
  lineOf(check, 'Regular').enter('hours', '70');
  expect(await refusedOnSave()).toEqual([check]);
  expect(`${lineOf(check, 'Regular').hours}`).toBe('80');
  expect(check.isUIDirty()).toBe(false);
  expect(bodiesSentTo('/save')).toHaveLength(1);
  expect(check.messages).toMatchObject([{ messageText: 'payroll.message.printed' }]);
});

test('A submitted payroll can’t be changed, and users see nothing of another company’s payroll', async () => {
  signInToPayroll('admin', 'es');
  const { state, checkOf, queue } = await openPayroll({ status: 'RELEASED' });
  lineOf(checkOf('Alvarez'), 'Regular').enter('hours', '1');
  const { failure } = await queue.save(state.dirtyChecks);
  expect(failure).toMatchObject({
    name: 'ValidationError',
    messageGroup: { messages: [{ text: 'payroll.message.submitted' }] },
  });

  signInToPayroll('employee');
  await inject(SinglePayrollInitializeManager).open(bakery, '100713');
  expect(state.invalidClient).toBe(true);
  expect(state.payeeList).toEqual([]);
  expect(state.unsavedChecks.size).toBe(0);
});

test('A user without pay access gets no pay figures, and can enter hours without changing pay', async () => {
  signInToPayroll('advisor');
  const { state, entry, checkOf, queue } = await openPayroll({ client: catering });
  expect(entry.areTotalsConfirmed).toBe(true);
  const regular = lineOf(checkOf('Brandt'), 'Regular');
  regular.enter('hours', '40');
  const outcome = await queue.save(state.dirtyChecks);
  expect(outcome.savedChecks).toHaveLength(1);
  expect(state.areTotalsMasked).toBe(true);
  expect(regular.rate).toBe(null);
  expect(entry.payPeriodTotals.amount).toBe(null);
  expect(`${entry.payPeriodTotals.hours}`).toBe('40');
});

test.each([
  ['80', []],
  ['400', ['payroll.message.manyHours']],
  ['-5', ['payroll.message.negativeHours']],
])('%s hours in a two-week period are checked while the user types', async (hours, expected) => {
  signInToPayroll('admin');
  const { checkOf } = await openPayroll();
  const check = checkOf('Alvarez');
  lineOf(check, 'Regular').enter('hours', hours);
  expect(check.messagesToShow.map(({ messageText }) => messageText)).toEqual(expected);
  expect(check.needsAttention).toEqual(expected.length > 0);
});

test('One malformed check doesn’t block the other payees, and loads on a retry', async () => {
  const { alter } = signInToPayroll('admin');
  let isMalformed = true;
  alter('/checks', ({ data: [first, second] }) => {
    if (isMalformed) first.checks[0] = { id: first.checks[0].id };
    // The accounts aren't needed to enter pay.
    delete second?.checks[0].depositInstructions;
  });
  const { state, entry } = await openPayroll({ withChecks: false });
  const payeesWithoutChecks = () => state.payeeList.filter(({ checks }) => checks === undefined);
  await expect(entry.loadChecks(state.payeeList)).rejects.toThrow();
  expect(payeesWithoutChecks()).toEqual([state.payeeList[0]]);
  isMalformed = false;
  await entry.loadChecks(state.payeeList);
  expect(payeesWithoutChecks()).toEqual([]);
});

test('One malformed check in a save response doesn’t mark the other checks as unsaved', async () => {
  const { alter } = signInToPayroll('admin');
  const { state, checkOf, queue } = await openPayroll();
  for (const name of ['Alvarez', 'Dubois']) lineOf(checkOf(name), 'Regular').enter('hours', '8');
  alter('/save', ({ data }) => {
    data.payPeriodChecks[0] = { id: data.payPeriodChecks[0].id, grossAmount: '100.00' };
  });
  const { savedChecks, refusedChecks, failure } = await queue.save(state.dirtyChecks);
  expect(savedChecks).toEqual([checkOf('Dubois')]);
  expect(refusedChecks).toEqual([checkOf('Alvarez')]);
  expect(failure).toBeUndefined();
  expect(checkOf('Alvarez').messages.map((one) => one.messageText)).toEqual([
    'payroll.message.notSaved',
  ]);
});

test('A payee without a key is still listed, and doesn’t block paying the others', async () => {
  const { alter } = signInToPayroll('admin');
  alter('/payees', ({ data: [first] }) => {
    delete first.pk;
  });
  const { state, entry } = await openPayroll({ withChecks: false });
  await expect(entry.loadChecks(state.payeeList)).rejects.toThrow('Not all checks have come');
  expect(state.payeeList.filter(({ checks }) => !checks)).toHaveLength(1);
});

test('Payees with a missing or unknown pay type are still paid and counted', async () => {
  const { alter } = signInToPayroll('admin');
  alter('/payees', ({ data }) => {
    delete data.find(({ workerPayType }: any) => workerPayType === 'HOURLY').workerPayType;
    data.find(({ workerPayType }: any) => workerPayType === 'SALARY').workerPayType = 'PIECEWORK';
  });
  const { state, entry } = await openPayroll();
  const listedPayees = sections.flatMap((section) => entry.workers[section]);
  expect(listedPayees).toHaveLength(state.payeeList.length);
});

test.each([
  ['omits', { masked: undefined, displaySeq: undefined }],
  ['sends null for', { displaySeq: null }],
])('Pay can be entered even if the service %s empty values', async (_, emptyValues) => {
  const { alter } = signInToPayroll('admin');
  alter('/clientpayrolldata', ({ data }) => {
    for (const name of Object.keys(data))
      if (!['clientPayComponents', 'earningsLayouts'].includes(name)) delete data[name];
  });
  alter('/checks', ({ data }) => {
    const lists = data.flatMap(({ checks }: any) =>
      checks.flatMap((check: object) => Object.values(check).filter(Array.isArray)),
    );
    for (const line of lists.flat()) Object.assign(line, emptyValues);
  });
  const { checkOf } = await openPayroll();
  const check = checkOf('Alvarez');
  lineOf(check, 'Regular').enter('hours', '8');
  expect(Number(check.total)).toBeCloseTo(8 * Number(check.getWorker()!.rate), 2);
});

test('A check whose response lacks some taxes keeps the others', async () => {
  const { alter } = signInToPayroll('admin');
  alter('/withholdings', ({ data }) => {
    delete data.localWithholdings;
    data.stateWithholdings = null;
  });
  const { checkOf } = await openPayroll();
  const taxes = await inject(CheckDetailStateManager).getWithholdingsData(checkOf('Alvarez'));
  expect(taxes).toMatchObject({ stateWithholdings: [], localWithholdings: [] });
  expect(taxes?.federalWithholdings).not.toEqual([]);
});

test('A colleague’s new note about an employee appears when pay entry opens again', async () => {
  const { world } = signInToPayroll('admin');
  const { state } = await openPayroll({ withChecks: false });
  const chowdhury = state.payeeList.find((payee) => payee.getFullNameV2().includes('Chowdhury'))!;
  const { partyID } = chowdhury.worker!;
  const expectNotes = (...texts: string[]) =>
    vi.waitFor(() => {
      const notes = inject(WorkerNotesService).lookupWorkerNotes(state.key.clientId, partyID!);
      expect(notes?.map(({ text }) => text)).toEqual(texts);
    });
  new GridViewRouterController().connect()();
  await expectNotes();
  const newNote = 'Take off 8 hours this time.';
  const people = world.book('people', world.company(bakery.caid)!);
  people.notesOf(partyID!).push({ id: '1', text: newNote });
  new GridViewRouterController().connect()();
  await expectNotes(newNote);
});
