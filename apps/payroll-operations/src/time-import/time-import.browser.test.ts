import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject, provide } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { ImportResult } from '@vandrel/payroll/launch';
import type { PayComponentRecord } from '@vandrel/payroll/records';
import { payrollService, recordsIn } from '@vandrel/payroll/service';
import { quon } from '@vandrel/quon/quon';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ImportController, leaveOutOption } from './import-controller';
import { buildEarningsLayout } from './smart-layout';

const switchedOff: string[] = [];

const [regular, holiday, bonus] = ['1001', '1003', '1006'] as const;
let count = 0;
const line = (clientPayCompId: string, changes: Partial<PayComponentRecord>) => ({
  id: null,
  correlationId: `line-${++count}`,
  changes: { clientPayCompId, ...changes },
});
type Entered = Parameters<typeof payrollService.saveChecks>[1]['payees'][0]['checks'][0];
const check = (
  payComponents: Entered['payComponents'],
  changes: Entered['changes'] = {},
): Entered => ({
  id: { correlationId: `check-${++count}` },
  changes,
  payComponents,
});

/**
 * Opens the import for the caterer. Its employee Bea Abara has a salary, the others are paid by the
 * hour.
 */
function importHours({ payroll = 'Weekly', username = 'admin' } = {}) {
  const submitPayrollFn = vi.fn<(result: ImportResult) => Promise<void>>();
  const visitor = signInToSandbox(username);
  provide(FeatureSwitchService, { isActive: (name) => !switchedOff.includes(name) });
  onTestFinished(() => void switchedOff.splice(0));
  const book = visitor.world.book('payroll', 'A10088');
  const payPeriod = book.payPeriods.find(
    (one) => one.payPeriodStatusType.id === 'INITIAL' && one.description === payroll,
  )!;
  const client = UserInfoHelper.helper.getAllClients().find(({ caid }) => caid === 'A10088')!;
  const open = () => {
    const isDirty = { current: false };
    const props = {
      client,
      caid: client.caid,
      payPeriodId: payPeriod.primaryId.entityKey,
      submitPayrollFn,
    };
    const controller = new ImportController(props, (flag) => (isDirty.current = flag));
    const ends = controller.connect();
    onTestFinished(() => {
      for (const end of ends) end();
    });
    const entry = (name: string) =>
      controller.rowImport.rows.find(({ value }) => value.writtenName === name)!;
    const read = (...lines: string[]) =>
      controller.rowImport.read(new File([lines.join('\n')], 'hours.csv'));
    return { controller, isDirty, entry, read };
  };
  const key = { clientId: '0088 1720', payPeriodId: payPeriod.primaryId.entityKey };
  const payeeOf = (name: string) =>
    book
      .payeesOf(payPeriod)
      .find(({ worker }) => worker?.demographics.partyName?.lastName === name)!;
  const checksOf = (name: string) => book.checksOf(payPeriod, payeeOf(name));
  /** Enters pay for Tomas Brandt by hand. */
  const enterPay = (...checks: Entered[]) =>
    payrollService.saveChecks(key, { payees: [{ pk: payeeOf('Brandt').pk, checks }] });
  /** Returns for each check of an employee the hours by earning, such as `{ Regular: 40 }`. */
  const hoursOf = (name: string) =>
    checksOf(name).map(({ payComponents }) => {
      const linesWithHours = payComponents.filter(({ hours }) => hours);
      return Object.fromEntries(linesWithHours.map((one) => [one.name, one.hours]));
    });
  return {
    ...visitor,
    book,
    payPeriod,
    key,
    open,
    submitPayrollFn,
    payeeOf,
    checksOf,
    hoursOf,
    enterPay,
  };
}

test('Names and columns match in any spelling, and unmatched entries have to be resolved before saving', async () => {
  const { open, bodiesSentTo, submitPayrollFn } = importHours();
  const { controller, entry, read, isDirty } = open();
  await read(
    '\uFEFFNo.;Employee;Department;Regular hours;Reg. OT;Bonus',
    ';"Brandt, Tomas";Kitchen;38.5;2;$50.00',
    ';Celia Duart;Service;7:30;;',
    '128;R. Iyer;Service;4O;;',
    '129;Mina Park;Events;20;;',
    ';PARK MINA;Events;12.25;;',
    ';Jude Sayer;Events;400;;',
    ';Bea Abara;Events;-3;;',
  );
  expect(
    controller.rowImport.rows.map(({ value, faults }) => [
      value.worker?.refNbr,
      faults.map(({ text }) => text.split('.').at(-1)),
    ]),
  ).toEqual([
    ['126', []],
    [undefined, ['worker']],
    ['128', ['number']],
    ['129', []],
    ['130', ['tooMany']],
    // A salary doesn't depend on hours.
    ['125', []],
  ]);
  const tomas = entry('Brandt, Tomas');
  const payComponents = tomas.value.payComponents.map((one) => ({ ...one, value: '-38' }));
  expect(controller.rowImport.check(tomas, { ...tomas.value, payComponents })).toMatchObject([
    { text: 'timeImport.fault.negative' },
  ]);
  expect(controller.unknownColumns).toEqual(['Reg. OT']);
  expect(controller.issueCount).toBe(4);
  expect(isDirty.current).toBe(true);
  expect(controller.earningsFor('Reg. OT').map(({ name }) => name)).toContain('Overtime');

  const celia = entry('Celia Duart');
  const [mostSimilar] = controller.availableFor(celia);
  expect(mostSimilar!.workerName).toBe('Celia Duarte');
  celia.change({ ...celia.value, worker: mostSimilar! });
  const jude = entry('Jude Sayer');
  jude.change({ ...jude.value, worker: mostSimilar! });
  expect(celia.faults[0]!.text).toBe('timeImport.fault.twice');
  expect(jude.faults[0]!.text).toBe('timeImport.fault.twice');
  jude.leaveOut();
  expect(celia.faults).toEqual([]);
  expect(controller.resolvedIssues.length).toBe(2);
  expect(controller.initialIssues.length).toBe(3);
  expect(bodiesSentTo('/checks/')).toEqual([]);
  expect(submitPayrollFn.mock.calls).toEqual([]);
});

test('Repeated imports save each employee’s hours only once, and a corrected file replaces the first', async () => {
  const {
    open,
    submitPayrollFn,
    loseNextAnswer,
    hoursOf,
    checksOf,
    conditions,
    bodiesSentTo,
    book,
  } = importHours();
  const { controller, read, isDirty } = open();
  await read('Name,Regular,Overtime', 'Tomas Brandt,40,20', 'Bea Abara,40,', 'Ravi Iyer,30,');
  for (const answer of [
    { status: 503 },
    { body: '<title>Sign in</title>' },
    { body: {} },
    { refusal: 'Not now.' },
  ]) {
    conditions.add({ address: '/save', times: 1, ...answer });
    await controller.completeDataReview();
    expect(controller.saveError).toBeDefined();
    expect(isDirty.current).toBe(true);
    expect(submitPayrollFn.mock.calls).toEqual([]);
  }
  const { fetch } = globalThis;
  let isSaving = false;
  vi.stubGlobal('fetch', (address: string, init?: RequestInit) => {
    isSaving ||= `${address}`.includes('/save?');
    if (isSaving) loseNextAnswer();
    return fetch(address, init);
  });
  await controller.completeDataReview();
  vi.stubGlobal('fetch', fetch);
  expect(controller.rowImport.rows.map(({ state }) => state)).toEqual(['sent', 'sent', 'sent']);

  submitPayrollFn.mockRejectedValueOnce(new Error('Offline'));
  await Promise.all([controller.completeDataReview(), controller.completeDataReview()]);
  const saveCount = bodiesSentTo('/save?').length;
  await controller.completeDataReview();
  expect(bodiesSentTo('/save?')).toHaveLength(saveCount);
  expect(bodiesSentTo('/earningslayouts').length).toBe(1);
  expect(submitPayrollFn.mock.calls.length).toBe(2);
  expect(controller.saveError).toBeUndefined();
  expect(isDirty.current).toBe(false);
  expect(hoursOf('Brandt')).toEqual([{ Regular: 40, Overtime: 20 }]);
  expect(hoursOf('Iyer')).toEqual([{ Regular: 30 }]);
  // A salary doesn't depend on hours.
  expect(checksOf('Abara')).toMatchObject([{ grossAmount: 2692.31 }]);

  const [{ tempLayoutId, tempFilterId }] = submitPayrollFn.mock.lastCall!;
  const layout = book.earningsLayouts.find(({ id }) => id === tempLayoutId)!;
  expect(layout.pay_components.map(({ pk }) => pk)).toEqual(['1001', '1002']);
  expect(book.filterGroups.some(({ id }) => id.entityKey === tempFilterId)).toBe(true);

  const correctedImport = open();
  await correctedImport.read('Name,Regular,Overtime', 'Tomas Brandt,40,');
  await correctedImport.controller.completeDataReview();
  expect(hoursOf('Brandt')).toEqual([{ Regular: 40 }]);
});

test('Importing hours doesn’t change a payroll that a colleague has already submitted', async () => {
  const { open, payPeriod, bodiesSentTo } = importHours();
  const { controller, read, isDirty } = open();
  await read('Name,Regular', 'Tomas Brandt,40');
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  await controller.completeDataReview();
  expect(bodiesSentTo('/save?')).toEqual([]);
  expect(controller.saveError).toBeDefined();
  expect(isDirty.current).toBe(true);
});

test('The review names employees whose pay a corrected file replaces or leaves unchanged', async () => {
  const { open, hoursOf } = importHours();
  const first = open();
  await first.read(
    'Name,Regular,Overtime',
    'Tomas Brandt,40,20',
    'Ravi Iyer,30,',
    'Celia Duarte,20,',
    'Bea Abara,40,',
  );
  await first.controller.completeDataReview();
  const { controller, entry, read } = open();
  await read('Name,Regular', 'Tomas Brandt,38', 'Celia Duarte,20');
  await expect
    .poll(() => controller.peopleKeepingPay)
    .toEqual(['Tomas Brandt (Overtime)', 'Ravi Iyer (Regular)']);
  expect(controller.peopleWithReplacedPay).toEqual(['Tomas Brandt (Regular)']);
  entry('Celia Duarte').leaveOut();
  expect(controller.peopleKeepingPay).toContain('Celia Duarte (Regular)');
  await controller.completeDataReview();
  expect(hoursOf('Brandt')).toEqual([{ Regular: 38, Overtime: 20 }]);
  expect(hoursOf('Iyer')).toEqual([{ Regular: 30 }]);
});

test('The user is warned before an import replaces pay entered since the file was read', async () => {
  const { open, hoursOf } = importHours();
  const showWarning = vi
    .spyOn(quon.api.dialogs, 'launchWarningDialog')
    .mockResolvedValue(undefined as never);
  const { controller, read } = open();
  await read('Name,Regular', 'Celia Duarte,36', 'Ravi Iyer,30');
  const colleaguesImport = open();
  await colleaguesImport.read('Name,Regular', 'Celia Duarte,20');
  await colleaguesImport.controller.completeDataReview();
  await controller.completeDataReview();
  expect(hoursOf('Duarte')).toEqual([{ Regular: 20 }]);
  expect(showWarning).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ title: 'timeImport.payEnteredDialog.caption' }),
  );
  await controller.completeDataReview();
  expect(hoursOf('Duarte')).toEqual([{ Regular: 36 }]);
  expect(hoursOf('Iyer')).toEqual([{ Regular: 30 }]);
});

test('Importing bonuses into a bonus payroll doesn’t pay salaries again', async () => {
  const { open, checksOf } = importHours({ payroll: 'Bonuses' });
  const { controller, read } = open();
  await read('Name,Bonus', 'Bea Abara,500');
  await expect.poll(() => controller.gross.value).toEqual({ amount: 500 });
  await controller.completeDataReview();
  expect(checksOf('Abara')).toMatchObject([{ grossAmount: 500 }]);
});

test.each<[what: string, typed: Partial<PayComponentRecord>[]]>([
  ['a second line of that earning', [{ hours: 30 }, { hours: 10, displaySeq: 1 }]],
  ['a typed amount', [{ overrideAmount: 500 }]],
  ['a typed rate', [{ hours: 40, overrideRate: 50 }]],
])(
  'Importing hours for a check with %s replaces its pay, and the review says so',
  async (_what, typed) => {
    const { open, enterPay, checksOf, hoursOf } = importHours();
    await enterPay(check(typed.map((changes) => line(regular, changes))));
    const { controller, read } = open();
    await read('Name,Regular', 'Tomas Brandt,40');
    await expect.poll(() => controller.gross.value).toEqual({ amount: 920 });
    await expect.poll(() => controller.peopleWithReplacedPay).toEqual(['Tomas Brandt (Regular)']);
    await controller.completeDataReview();
    expect(hoursOf('Brandt')).toEqual([{ Regular: 40 }]);
    expect(checksOf('Brandt').map(({ grossAmount }) => grossAmount)).toEqual([920]);
  },
);

test('Importing hours for an employee with only a manual check creates one regular check', async () => {
  const { open, enterPay, checksOf } = importHours();
  const byHand = {
    checkType: { value: 'MANUAL' },
    checkParameters: { checkEntryMethod: 'ENTERED' },
  } as const;
  await enterPay(check([line(bonus, { overrideAmount: 100 })], byHand));
  for (const hours of [30, 40]) {
    const { controller, read } = open();
    await read('Name,Regular', `Tomas Brandt,${hours}`);
    await controller.completeDataReview();
    expect(controller.messages).toEqual([]);
  }
  expect(checksOf('Brandt').map(({ grossAmount }) => grossAmount)).toEqual([920, 100]);
});

test('Imported hours replace the employee’s standard hours and leave a bonus on its own check', async () => {
  const { open, key, payeeOf, enterPay, checksOf } = importHours();
  const { pk } = payeeOf('Brandt');
  const [payee] = await payrollService.checks(key, { pks: [pk] });
  await enterPay({ ...check([line(bonus, { overrideAmount: 100 })]), id: payee!.checks![0]!.id });
  await payrollService.payStandard(key, { workerPKs: [pk], isForUnpaid: true });
  const { controller, read } = open();
  await read('Name,Regular', 'Tomas Brandt,30');
  await controller.completeDataReview();
  expect(checksOf('Brandt').map(({ grossAmount }) => grossAmount)).toEqual([690, 100]);
});

test('Imported hours replace the same earning on all of an employee’s checks', async () => {
  const { open, enterPay, hoursOf } = importHours();
  const half = () => check([line(regular, { hours: 20 }), line(holiday, { hours: 4 })]);
  await enterPay(half(), half());
  const { controller, read } = open();
  await read('Name,Regular', 'Tomas Brandt,30');
  await expect.poll(() => controller.peopleKeepingPay).toEqual(['Tomas Brandt (Holiday)']);
  await controller.completeDataReview();
  expect(hoursOf('Brandt')).toEqual([{ Regular: 30, Holiday: 4 }, { Holiday: 4 }]);
});

test('A user without pay access can import hours without changing hidden pay', async () => {
  const { open, enterPay, checksOf, withdrawRights } = importHours();
  await enterPay(
    check([line(regular, { hours: 30, overrideRate: 50 }), line(bonus, { overrideAmount: 500 })]),
  );
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const { controller, read } = open();
  await read('Name,Regular,Bonus', 'Tomas Brandt,40,');
  await controller.completeDataReview();
  expect(checksOf('Brandt')).toMatchObject([{ grossAmount: 2500 }]);

  await read('Name,Regular,Bonus', 'Tomas Brandt,40,900', 'Ravi Iyer,30,');
  expect(controller.rowImport.rows.map(({ faults }) => faults.map(({ text }) => text))).toEqual([
    ['timeImport.fault.noAmounts'],
    [],
  ]);
});

test('Hours that a hidden amount keeps from being paid aren’t reported as imported', async () => {
  const { open, enterPay, withdrawRights } = importHours();
  await enterPay(check([line(regular, { overrideAmount: 500 })]));
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const { controller, read } = open();
  await read('Name,Regular', 'Tomas Brandt,40', 'Ravi Iyer,30');
  await controller.completeDataReview();
  expect(controller.rowImport.rows).toMatchObject([
    { state: 'open', faults: [{ text: 'timeImport.fault.hiddenAmount' }] },
    { state: 'saved', faults: [] },
  ]);
});

test('An unmatched entry gets a placeholder name if the service doesn’t return the one from the file', async () => {
  const { open, conditions } = importHours();
  conditions.add({ withoutSandboxOnly: true });
  const { controller, read } = open();
  await read('Name,Regular', 'Celia Duart,20');
  expect(controller.rowImport.rows.map(({ value }) => value.writtenName)).toEqual([
    'timeImport.workerSelector.blankWorkerName',
  ]);
});

test('A warning about a hidden amount is passed on to the payroll with the imported hours', async () => {
  const { open, book, payPeriod, payeeOf, submitPayrollFn } = importHours({ username: 'advisor' });
  book.payStandard(payPeriod, payeeOf('Brandt')).payComponents[0]!.overrideAmount = 500;
  const { controller, read } = open();
  await read('Name,Regular', 'Tomas Brandt,30', 'Ravi Iyer,30');
  await controller.completeDataReview();
  const [{ messages }] = submitPayrollFn.mock.lastCall!;
  expect(messages).toMatchObject([
    { severity: 'warning', title: 'Tomas Brandt' },
    { severity: 'info' },
  ]);
});

test('A rejected entry names the right employee and can be corrected here or in the payroll', async () => {
  const { open, submitPayrollFn, alter, hoursOf } = importHours();
  const { controller, read } = open();
  const lines = ['Name,Regular', 'Tomas Brandt,40', 'Ravi Iyer,30'] as const;
  await read(...lines);
  alter('/save?', (answer) => {
    answer.data = recordsIn(answer.data);
    const [{ id }] = answer.data.payPeriodChecks.splice(1);
    answer.messages = [
      {
        messageId: 'X',
        messageText: 'Ask the county first.',
        messageStatus: 'ERROR',
        entityIdList: [id],
      },
    ];
  });
  await controller.completeDataReview();
  expect(controller.rowImport.rows.map(({ state }) => state)).toEqual(['saved', 'open']);
  expect(submitPayrollFn).not.toHaveBeenCalled();
  const [message] = controller.messages;
  expect(message).toMatchObject({
    severity: 'error',
    title: 'Ravi Iyer',
    description: 'Ask the county first.',
    actionable: true,
  });
  expect(controller.initialIssues.map(({ value }) => value.writtenName)).toEqual(['Ravi Iyer']);
  controller.goTo(message!);
  const [dialog] = inject(IVandrelDialogService).dialogs;
  expect(dialog!.definition.data.entry.value.writtenName).toBe('Ravi Iyer');
  dialog!.end({ by: 'dismissal' });

  switchedOff.push('PAYROLL_ITT_REVIEW_SAVED_CHECKS', 'PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT');
  const other = open();
  await other.read(...lines);
  await other.controller.completeDataReview();
  const [{ messages, ...arrangement }] = submitPayrollFn.mock.lastCall!;
  expect(messages[0]).toMatchObject({ title: 'Ravi Iyer' });
  expect(arrangement).toEqual({ view: 'PAYROLL_ENTRY_VIEW' });
  expect(hoursOf('Brandt')).toEqual([{ Regular: 40 }]);
});

test('Daily time clock rows are added up, and dollar columns aren’t read as hours', async () => {
  const { open } = importHours();
  const { controller, read } = open();
  await read(
    'Name,Overtime hours,Overtime amount,Bonus',
    'Tomas Brandt,0:20,11.50,"$1,000.00"',
    'Tomas Brandt,0:40,23.00,$250.50',
  );
  const [{ value, faults }] = controller.rowImport.rows as [(typeof controller.rowImport.rows)[0]];
  expect(value.payComponents.map(({ name, value }) => [name, value])).toEqual([
    ['Overtime', '1'],
    ['Overtime amount', '34.5'],
    ['Bonus', '1250.5'],
  ]);
  expect(faults).toEqual([]);
  expect(controller.unknownColumns).toEqual(['Overtime amount']);
});

test('An excluded column isn’t paid, and a column mapped to an earning is', async () => {
  const { open, hoursOf } = importHours();
  const { controller, read } = open();
  await read('Name,Normal,Driving', 'Tomas Brandt,40,3');
  controller.setEarningFor('Driving', leaveOutOption);
  controller.setEarningFor('Normal', '1001');
  expect(controller.earningsFor('Driving').map(({ name }) => name)).not.toContain('Regular');
  await expect.poll(() => controller.gross.value).toEqual({ amount: 920 });
  await controller.completeDataReview();
  expect(hoursOf('Brandt')).toEqual([{ Regular: 40 }]);
});

test('An unknown column is found even if the service leaves out empty cells', async () => {
  const { open } = importHours();
  const { controller, read } = open();
  const analysis = payrollService.timeAnalysis;
  vi.spyOn(payrollService, 'timeAnalysis').mockImplementation(async (key) => {
    const found = await analysis(key);
    for (const check of found.preview?.workerChecks ?? [])
      check.payComponents = check.payComponents.filter(({ value }) => value);
    return found;
  });
  await read('Name,Regular,Driving', 'Tomas Brandt,40,', 'Celia Duarte,,3');
  expect(controller.unknownColumns).toEqual(['Driving']);
  expect(controller.earningsFor('Driving').map(({ name }) => name)).not.toContain('Regular');
});

test('A layout lists each pay component once, with its columns numbered consecutively', () => {
  const payComponents = [{ cltPcId: 12 }, {}, { cltPcId: '7' }, { cltPcId: 12 }];
  const { pay_components, ...rest } = buildEarningsLayout({
    earningsLayoutId: 'L',
    name: 'N',
    payComponents,
    owner: 'O',
  });
  expect(rest).toEqual({ id: 'L', name: 'N', shared: true, default_rows: 1, owner: 'O' });
  expect(
    pay_components.map(({ pk, sequence_collection }) => [
      pk,
      sequence_collection.map(({ sequence }) => sequence),
    ]),
  ).toEqual([
    ['12', [1, 2, 3]],
    ['7', [4, 5, 6]],
  ]);
});
