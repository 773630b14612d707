import { inject } from '@vandrel/framework/injector';
import type { ClientPayComponent, PayComponentRecord } from '@vandrel/payroll/records';
import { expect, test } from 'vitest';
import { addableTo } from '../../model/addable';
import { newPayComponent, PayComponent } from '../../model/pay-component';
import type { PayrollCheck } from '../../model/payroll-check';
import { CheckEntries } from '../../pay-entry/check-entries';
import { openPayroll } from '../../payroll-for-tests';
import { CheckProcessingQueue } from '../../services/check-processing-queue';
import { AddPayPeriodCheckService } from '../../services/pay-entry-services';
import { PayEntryStateManager } from '../../state/pay-entry-state-manager';
import {
  getPayComponentAdditionalRateAmount,
  getPayComponentOvertimeFactor,
  lineDescriptionOf,
  mayEnterQuantity,
} from './descriptions';
import { PayLinesController } from './pay-lines-controller';
import {
  checkKinds,
  isNetPayAmountDisabled,
  setGrossUpToCheckEarning,
  showDirectDepositDeductionWarning,
} from './pay-rules';

const worker = { allPayRates: { HOUR: 20, UNIT: 30, AMOUNT: 2000 } } as any;
const line = (kind: Partial<ClientPayComponent>, changes: Partial<PayComponentRecord> = {}) => {
  const component = {
    clientPayComponentId: { entityKey: '1' },
    name: 'Row',
    kind: 'earning',
    reportCode: '1',
    overtimeFactor: 1,
    ...kind,
  };
  return new PayComponent(
    { ...newPayComponent(component as ClientPayComponent, 'line', worker), ...changes },
    { afterEdit: () => undefined },
  );
};
const hour = { payRateTypeId: 'HOUR' } as const;
const amount = { payRateTypeId: 'AMOUNT' } as const;
const overtime = { ...hour, reportCode: '2', overtimeFactor: 1.5 };

test.each([
  ['the worker’s rate', { hours: 8 }, 160],
  ['the service’s amount', { hours: 8, amount: 170 }, 170],
])('A line that the service sends without a rate pays %s', (_, sent, total) => {
  const record = { ...line(hour).toRecord(), rate: null, id: '5', ...sent };
  const received = new PayComponent(record, {
    getWorker: () => worker,
    afterEdit: () => undefined,
  });
  expect(received.total?.asNumber()).toBe(total);
});

test.each([
  {
    title: 'a rate',
    component: hour,
    sentFields: { amount: 160, rate: 20 },
    expectedPayForHalf: 80,
  },
  { title: 'only an amount', component: hour, sentFields: { amount: 160 }, expectedPayForHalf: 80 },
  {
    title: 'only an amount, at another rate than the worker’s',
    component: hour,
    sentFields: { amount: 170 },
    expectedPayForHalf: 85,
  },
  {
    title: 'neither rate, amount nor factor',
    component: overtime,
    sentFields: { overtimeFactor: null },
    expectedPayForHalf: 120,
  },
])(
  'Hours can be changed and cleared on a line for which the service sends $title',
  ({ component, sentFields, expectedPayForHalf }) => {
    const record = { ...line(component).toRecord(), id: '5', hours: 8, rate: null, ...sentFields };
    const getClientComponent = () => component as ClientPayComponent;
    const changedLine = new PayComponent(record, {
      getWorker: () => worker,
      getClientComponent,
      afterEdit: () => undefined,
    });
    changedLine.enter('hours', '4');
    expect(changedLine.total?.asNumber()).toBe(expectedPayForHalf);
    if (component === overtime) {
      changedLine.enter('overrideOvertimeFactor', '2');
      expect(changedLine.total?.asNumber()).toBe(160);
    }
    changedLine.enter('hours', '');
    expect(changedLine.total?.asNumber()).toBe(0);
    expect(changedLine.hasEntry).toBe(false);
  },
);

test.each([
  {
    title: 'an additional rate',
    kind: hour,
    sentFields: { amount: 188, additionalRate: 1.5 },
    expectedPayForHalf: 94,
  },
  {
    title: 'a shift with extra pay',
    kind: hour,
    sentFields: { amount: 193.6, shiftDifferential: { diffAmount: null, diffPercentage: 10 } },
    expectedPayForHalf: 96.8,
  },
  {
    title: 'another overtime factor',
    kind: overtime,
    sentFields: { amount: 352, overrideOvertimeFactor: 2 },
    expectedPayForHalf: 176,
  },
  {
    title: 'a rate entered on the check',
    kind: hour,
    sentFields: { amount: 200, overrideRate: 25 },
    expectedPayForHalf: 100,
  },
  {
    title: 'unpaid hours',
    kind: hour,
    sentFields: { amount: 176, memoOnly: true },
    expectedPayForHalf: 0,
  },
])(
  'Halving the hours halves the pay, even if the line isn’t paid at the worker’s rate: $title',
  ({ kind, sentFields, expectedPayForHalf }) => {
    const record = {
      ...line(kind).toRecord(),
      id: '5',
      hours: 8,
      rate: null,
      ...sentFields,
    } as PayComponentRecord;
    const check = { getWorker: () => worker, afterEdit: () => undefined };
    const changed = new PayComponent(record, check);
    expect(changed.total?.asNumber()).toBe(expectedPayForHalf * 2);
    changed.enter('hours', '4');
    expect(changed.total?.asNumber()).toBe(expectedPayForHalf);
    const received = new PayComponent(changed.toRecord(), check);
    expect(received.total?.asNumber()).toBe(expectedPayForHalf);
  },
);

test('Overtime without its own factor uses the company’s, at the worker’s or the department’s rate', () => {
  const record = { ...line(overtime).toRecord(), overtimeFactor: null };
  const workerWithDepartmentRate = {
    ...worker,
    organizationRates: [{ organization: { id: '7' }, rates: { HOUR: 24 } }],
  };
  const getClientComponent = () => overtime as unknown as ClientPayComponent;
  const received = new PayComponent(record, {
    getWorker: () => workerWithDepartmentRate,
    getClientComponent,
    afterEdit: () => undefined,
  });
  expect(received.workerRates).toEqual(['30', '36']);
  expect(getPayComponentOvertimeFactor(received)?.figure?.toString()).toBe('1.5');
});

test.each([
  ['zero, if the service has repeated it as `amount`', { amount: 250 }, 0],
  ['the recurring amount', { amount: 2000 }, 2000],
  ['the recurring amount, even if that was the same', { amount: 250, recurring: true }, 250],
])('An entered amount that the user clears becomes %s', (_, sent, total) => {
  const record = { ...line(amount).toRecord(), id: '5', overrideAmount: 250, ...sent };
  const emptied = new PayComponent(record, { afterEdit: () => undefined });
  emptied.enter('overrideAmount', '');
  expect(emptied.total?.asNumber()).toEqual(total);
  expect(emptied.hasEntry).toEqual(total > 0);
});

test.each([
  { title: 'the usual hourly rate', kind: hour, changes: {}, expected: ['rate', '20.00', 'hr'] },
  {
    title: 'a unit rate',
    kind: { payRateTypeId: 'UNIT' },
    changes: { rate: 12.123456 },
    expected: ['rate', '12.1235', 'unit'],
  },
  {
    title: 'a rate entered on the check',
    kind: hour,
    changes: { overrideRate: 25 },
    expected: ['customRate'],
  },
  {
    title: 'a shift and an additional rate',
    kind: hour,
    changes: { shift: 'Night', additionalRate: 1.5 },
    expected: ['calcRate', '21.50', 'hr', 'shift Night', 'additionalRate $1.50'],
  },
  {
    title: 'overtime',
    kind: overtime,
    changes: {},
    expected: ['calcRate', '30.00', 'hr', 'overtimeFactor 1.5'],
  },
  {
    title: 'overtime at another factor',
    kind: overtime,
    changes: { overrideOvertimeFactor: 2 },
    expected: ['calcRate', '40.00', 'hr', 'overtimeFactor 2'],
  },
  {
    title: 'an amount that depends on hours',
    kind: hour,
    changes: { calcTypeId: 'RATE_X_HOURS' },
    expected: ['rate', '20.00', 'hr', 'RATE_X_HOURS'],
  },
  {
    title: 'a recurring amount',
    kind: amount,
    changes: { amount: 40 },
    expected: ['amount', '40.00'],
  },
  {
    title: 'an amount instead of the recurring one',
    kind: amount,
    changes: { amount: 40, overrideAmount: 50 },
    expected: ['customAmount'],
  },
  {
    title: 'an amount instead of hours',
    kind: hour,
    changes: { hours: 8, overrideAmount: 50 },
    expected: ['customAmount'],
  },
  {
    title: 'a reduced amount',
    kind: amount,
    changes: { amount: 40, additionalAmount: 5, calcAdjTypeId: 'SUBTRACT' },
    expected: ['calcAmount', '40.00', 'additionalAmount.SUBTRACT $5.00'],
  },
  {
    title: 'a multiplied amount',
    kind: amount,
    changes: { amount: 40, additionalAmount: 3, calcAdjTypeId: 'MULTIPLY' },
    expected: ['calcAmount', '40.00', 'additionalAmount.MULTIPLY 3'],
  },
  {
    title: 'the gross-up earning',
    kind: hour,
    changes: { rate: 20, grossUpToEarningIndicator: true },
    expected: ['grossUpTo'],
  },
  { title: 'unpaid hours', kind: hour, changes: { hours: 8, memoOnly: true }, expected: [] },
  { title: 'an empty line', kind: amount, changes: {}, expected: [] },
] as const)(
  'The pay of a line is described next to its name: $title',
  ({ kind, changes, expected }) => {
    const {
      payRateLabel,
      payRate,
      per,
      modifiers = [],
    } = lineDescriptionOf(line(kind, changes)) ?? {};
    const modifierTexts = modifiers.map(({ label, value }) =>
      value ? `${label} ${value}` : label,
    );
    expect([payRateLabel, payRate, per, ...modifierTexts].filter(Boolean)).toEqual(expected);
  },
);

test('After a rate change within the pay period, the new rate is labeled as new', () => {
  const workerPay = { defaultSplitPayRate: { payRateTypeId: 'HOUR', rate: 18 } } as const;
  const labelFor = (rate: number) =>
    lineDescriptionOf(line(hour, { rate }), workerPay)?.payRateLabel;
  expect(labelFor(20)).toBe('newRate');
  expect(labelFor(18)).toBe('rate');
});

test('A line offers its additional amount for editing before its additional rate', () => {
  const entryOf = (changes: Partial<PayComponentRecord>) => {
    const { name, figure, showEditor } =
      getPayComponentAdditionalRateAmount(line(amount, changes)) ?? {};
    return [name, figure?.toString(), showEditor];
  };
  // An additional amount has priority over a rate, and the check's own has priority over the
  // recurring one.
  expect(entryOf({ additionalRate: 1, additionalAmount: 5 })).toEqual([
    'additionalAmountOverride',
    '5',
    true,
  ]);
  expect(entryOf({ additionalAmount: 5, additionalAmountOverride: 0 })).toEqual([
    'additionalAmountOverride',
    '0',
    true,
  ]);
  expect(entryOf({ additionalAmount: 5, calcAdjTypeId: 'DIVIDE' })).toEqual([
    'additionalAmountOverride',
    '5',
    false,
  ]);
  expect(entryOf({ additionalRate: 1 })).toEqual(['additionalRate', '1', true]);
  expect(entryOf({})).toEqual([undefined, undefined, undefined]);
  expect(getPayComponentOvertimeFactor(line(overtime))?.figure?.toString()).toBe('1.5');
  expect(getPayComponentOvertimeFactor(line(hour))).toBeUndefined();
  const kinds = [
    { ...hour, recurring: true },
    { kind: 'deduction' },
    { kind: 'deduction', calcTypeId: 'RATE_X_HOURS' },
    hour,
  ] as const;
  expect(kinds.map((kind) => mayEnterQuantity(line(kind)))).toEqual([false, false, true, true]);
});

test.each([
  { hidden: 'nothing', calculated: false, manual: false },
  { hidden: 'earningDeductionsPermissions', calculated: true, manual: false },
  { hidden: 'payRateSalaryAmountsPermissions', calculated: true, manual: false },
  { hidden: 'payrollOverridesPermissions', calculated: true, manual: true },
])(
  'With hidden $hidden, net pay is locked on calculated checks: $calculated, on manual ones: $manual',
  ({ hidden, calculated, manual }) => {
    const permissionsOf = (name: string) =>
      ({ visible: true, enabled: true, masked: name === hidden }) as any;
    const security = {
      payrollOverridesPermissions: permissionsOf('payrollOverridesPermissions'),
      earningDeductionsPermissions: permissionsOf('earningDeductionsPermissions'),
      payRateSalaryAmountsPermissions: permissionsOf('payRateSalaryAmountsPermissions'),
      isEnabled: ({ enabled }: { enabled: boolean }) => enabled,
    };
    expect(isNetPayAmountDisabled({ getIsManual: () => false }, security)).toBe(calculated);
    expect(isNetPayAmountDisabled({ getIsManual: () => true }, security)).toBe(manual);
  },
);

test('A net-to-gross check grosses up only one earning, and a manual check keeps its entered net pay', async () => {
  const { state, withdrawRights } = await openPayroll();
  const components = state.clientPayrollData!.clientPayComponents;
  const componentOf = (name: string) => components.find((one) => one.name === name)!;
  const [payee] = state.payeeList;
  await inject(PayEntryStateManager).loadChecks([payee!]);
  const add = async (kind: keyof typeof checkKinds) => {
    const request = {
      payPeriodId: state.key.payPeriodId,
      additionalRegularCheckWorkerIds: [payee!.id],
      ...checkKinds[kind],
    };
    const [record] = await inject(AddPayPeriodCheckService).addChecks(request);
    return payee!.addCheck(record!.checks![0]!);
  };

  const check = await add('NET_TO_GROSS');
  check.addPayComponent(componentOf('Salary'));
  for (const name of ['Bonus', 'Salary', 'Bonus'])
    setGrossUpToCheckEarning(check, componentOf(name));
  expect(check.addsToPayEarnings).toHaveLength(1);
  expect(check.addsToPayEarnings[0]!.name).toBe('Bonus');
  expect(check.addsToPayEarnings[0]!.grossUpToEarningIndicator).toBe(true);

  check.enter('netPayAmount', '0');
  expect(check.faultOf('netPayAmount')?.fault).toBe('minValue');
  check.enter('netPayAmount', '1,000');
  const manual = await add('MANUAL_PRE_CALC_CHECK');
  manual.addPayComponent(componentOf('Bonus')).enter('overrideAmount', '250');
  manual.enter('netPayAmount', '250');
  const { refusedChecks } = await inject(CheckProcessingQueue).save(state.dirtyChecks);
  expect(refusedChecks).toEqual([]);
  expect(`${check.netPayAmount}`).toBe('1000');
  expect(`${manual.netPayAmount}`).toBe('250');
  expect(check.grossAmount!.minus(check.taxAmount!).toString()).toBe('1000');
  const canEnterAmount = (one: PayrollCheck) => {
    const isOpen = true;
    const line = one.addsToPayEarnings[0]!;
    return new CheckEntries(one).cellOf(line, ['overrideAmount'], isOpen)?.isField;
  };
  expect(canEnterAmount(check)).toBe(false);
  expect(canEnterAmount(manual)).toBe(true);

  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await inject(PayEntryStateManager).reloadPayeesChecks([payee!]);
  expect(manual.netPayAmount).toBeNull();
  const pay = new PayLinesController(manual, {} as never);
  pay.enterNetPay('210');
  expect(`${manual.netPayAmount}`).toBe('210');
  // Clearing the field again changes nothing.
  pay.enterNetPay('');
  expect(manual.netPayAmount).toBe(null);
  expect(manual.changedValues).toEqual({});
});

test('Employer pickup payees can be added only to manual checks, and an unpaid check warns of deposits', async () => {
  const { state } = await openPayroll();
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const alvarez = state.payeeList.find((payee) => payee.getFullNameV2().startsWith('Alvarez'))!;
  const check = alvarez.checks![0]!;
  const components = state.clientPayrollData!.clientPayComponents.map((one) => ({
    ...one,
    directDepositIndicator: one.name === 'Medical plan',
  }));
  const pickUp = {
    ...components.find(({ kind }) => kind === 'otherItem')!,
    reportCode: '188',
    name: 'Leave',
  };
  const switchedOff = () => false;
  const switchedOn = () => true;
  expect(addableTo(check, 'otherItem', [pickUp], switchedOff)).toEqual([pickUp]);
  expect(addableTo(check, 'otherItem', [pickUp], switchedOn)).toEqual([]);
  check.checkType = { value: 'MANUAL' };
  expect(addableTo(check, 'otherItem', [pickUp], switchedOn)).toEqual([pickUp]);

  expect(showDirectDepositDeductionWarning(check, components)).toBe(false);
  check.checkParameters = { ...check.checkParameters, printContentType: { value: 'REPORTS_ONLY' } };
  expect(showDirectDepositDeductionWarning(check, components)).toBe(true);
  for (const deduction of check.deductions) deduction.blocked = true;
  expect(showDirectDepositDeductionWarning(check, components)).toBe(false);
});
