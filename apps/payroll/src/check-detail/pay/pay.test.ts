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
  lineDescriptionOf as describeLine,
  getPayComponentAdditionalRateAmount,
  getPayComponentOvertimeFactor,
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
    { edited: () => undefined },
  );
};
const hour = { payRateTypeId: 'HOUR' } as const;
const amount = { payRateTypeId: 'AMOUNT' } as const;
const overtime = { ...hour, reportCode: '2', overtimeFactor: 1.5 };

test.each([
  ['the worker’s', { hours: 8 }, 160],
  ['none, where the service has worked out an amount', { hours: 8, amount: 170 }, 170],
])('A line that comes without a rate is paid at this rate: %s', (_, sent, total) => {
  const record = { ...line(hour).toRecord(), rate: null, id: '5', ...sent };
  expect(
    new PayComponent(record, {
      getWorker: () => worker,
      edited: () => undefined,
    }).total?.asNumber(),
  ).toBe(total);
});

test.each([
  ['its rate', hour, { amount: 160, rate: 20 }, 80],
  ['what the hours have come to', hour, { amount: 160 }, 80],
  ['that, at another rate than the worker’s', hour, { amount: 170 }, 85],
  ['neither, and no factor', overtime, { overtimeFactor: null }, 120],
])(
  'Hours can be changed and cleared on a line for which the service sends %s',
  (_, component, sent, half) => {
    const record = { ...line(component).toRecord(), id: '5', hours: 8, rate: null, ...sent };
    const getClientComponent = () => component as ClientPayComponent;
    const changed = new PayComponent(record, {
      getWorker: () => worker,
      getClientComponent,
      edited: () => undefined,
    });
    changed.enter('hours', '4');
    expect(changed.total?.asNumber()).toBe(half);
    if (component === overtime) {
      changed.enter('overrideOvertimeFactor', '2');
      expect(changed.total?.asNumber()).toBe(160);
    }
    changed.enter('hours', '');
    expect(changed.total?.asNumber()).toBe(0);
    expect(changed.hasEntry).toBe(false);
  },
);

test.each([
  ['more an hour', hour, { amount: 188, additionalRate: 1.5 }, 94],
  [
    'a shift with its part',
    hour,
    { amount: 193.6, shiftDifferential: { diffAmount: null, diffPercentage: 10 } },
    96.8,
  ],
  ['another factor', overtime, { amount: 352, overrideOvertimeFactor: 2 }, 176],
  ['a rate of the check’s own', hour, { amount: 200, overrideRate: 25 }, 100],
  ['hours that are only noted', hour, { amount: 176, memoOnly: true }, 0],
])(
  'Halving the hours halves the pay, even if the line isn’t paid at the worker’s rate: %s',
  (_, kind, sent, half) => {
    const record = {
      ...line(kind).toRecord(),
      id: '5',
      hours: 8,
      rate: null,
      ...sent,
    } as PayComponentRecord;
    const check = { getWorker: () => worker, edited: () => undefined };
    const changed = new PayComponent(record, check);
    expect(changed.total?.asNumber()).toBe(half * 2);
    changed.enter('hours', '4');
    expect(
      [changed, new PayComponent(changed.toRecord(), check)].map((one) => one.total?.asNumber()),
    ).toEqual([half, half]);
  },
);

test('Overtime without its own factor uses the company’s, at the worker’s or the department’s rate', () => {
  const record = { ...line(overtime).toRecord(), overtimeFactor: null };
  const rated = {
    ...worker,
    organizationRates: [{ organization: { id: '7' }, rates: { HOUR: 24 } }],
  };
  const getClientComponent = () => overtime as unknown as ClientPayComponent;
  const found = new PayComponent(record, {
    getWorker: () => rated,
    getClientComponent,
    edited: () => undefined,
  });
  expect(found.workerRates).toEqual(['30', '36']);
  expect(getPayComponentOvertimeFactor(found)?.figure?.toString()).toBe('1.5');
});

test.each([
  ['is nothing, where the service repeats it', { amount: 250 }, 0],
  ['is the standing amount', { amount: 2000 }, 2000],
  ['is the standing amount, also where that was the same', { amount: 250, recurring: true }, 250],
])('An entered amount that the user clears %s', (_, sent, total) => {
  const record = { ...line(amount).toRecord(), id: '5', overrideAmount: 250, ...sent };
  const emptied = new PayComponent(record, { edited: () => undefined });
  emptied.enter('overrideAmount', '');
  expect(emptied.total?.asNumber()).toEqual(total);
  expect(emptied.hasEntry).toEqual(total > 0);
});

test.each([
  ['a usual rate', hour, {}, ['rate', '20.00', 'hr']],
  ['a rate of a unit', { payRateTypeId: 'UNIT' }, { rate: 12.123456 }, ['rate', '12.1235', 'unit']],
  ['a rate of the check’s own', hour, { overrideRate: 25 }, ['customRate']],
  [
    'a shift and more an hour',
    hour,
    { shift: 'Night', additionalRate: 1.5 },
    ['calcRate', '21.50', 'hr', 'shift Night', 'additionalRate $1.50'],
  ],
  ['overtime', overtime, {}, ['calcRate', '30.00', 'hr', 'overtimeFactor 1.5']],
  [
    'overtime at another factor',
    overtime,
    { overrideOvertimeFactor: 2 },
    ['calcRate', '40.00', 'hr', 'overtimeFactor 2'],
  ],
  [
    'what the hours decide',
    hour,
    { calcTypeId: 'RATE_X_HOURS' },
    ['rate', '20.00', 'hr', 'RATE_X_HOURS'],
  ],
  ['a standing amount', amount, { amount: 40 }, ['amount', '40.00']],
  ['an amount in its place', amount, { amount: 40, overrideAmount: 50 }, ['customAmount']],
  ['an amount in place of hours', hour, { hours: 8, overrideAmount: 50 }, ['customAmount']],
  [
    'less than usual',
    amount,
    { amount: 40, additionalAmount: 5, calcAdjTypeId: 'SUBTRACT' },
    ['calcAmount', '40.00', 'additionalAmount.SUBTRACT $5.00'],
  ],
  [
    'a multiple',
    amount,
    { amount: 40, additionalAmount: 3, calcAdjTypeId: 'MULTIPLY' },
    ['calcAmount', '40.00', 'additionalAmount.MULTIPLY 3'],
  ],
  [
    'what makes up the gross pay',
    hour,
    { rate: 20, grossUpToEarningIndicator: true },
    ['grossUpTo'],
  ],
  ['hours that are only noted', hour, { hours: 8, memoOnly: true }, []],
  ['nothing yet', amount, {}, []],
] as const)('%s is described', (_, kind, changes, expected) => {
  const { payRateLabel, payRate, per, modifiers = [] } = describeLine(line(kind, changes)) ?? {};
  const said = modifiers.map(({ label, value }) => (value ? `${label} ${value}` : label));
  expect([payRateLabel, payRate, per, ...said].filter(Boolean)).toEqual(expected);
});

test('After a rate change within the pay period, the new rate is labeled as new', () => {
  const split = { defaultSplitPayRate: { payRateTypeId: 'HOUR', rate: 18 } } as const;
  expect([20, 18].map((rate) => describeLine(line(hour, { rate }), split)?.payRateLabel)).toEqual([
    'newRate',
    'rate',
  ]);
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

const permissions = (isMasked: boolean) =>
  ({ visible: true, enabled: true, masked: isMasked }) as any;
test.each([
  [
    [false, false, false],
    [false, false],
  ],
  [
    [false, true, false],
    [true, false],
  ],
  [
    [false, false, true],
    [true, false],
  ],
  [
    [true, false, false],
    [true, true],
  ],
])(
  'With overrides, earnings and pay masked as %o, net pay is locked on calculated and manual checks: %o',
  (masked, expected) => {
    const [
      payrollOverridesPermissions,
      earningDeductionsPermissions,
      payRateSalaryAmountsPermissions,
    ] = masked.map(permissions);
    const security = {
      payrollOverridesPermissions,
      earningDeductionsPermissions,
      payRateSalaryAmountsPermissions,
      isEnabled: ({ enabled }: { enabled: boolean }) => enabled,
    };
    expect(
      [false, true].map((isManual) =>
        isNetPayAmountDisabled({ getIsManual: () => isManual }, security),
      ),
    ).toEqual(expected);
  },
);

test('A net-to-gross check grosses up only one earning, and a manual check keeps its entered net pay', async () => {
  const { state, withdrawRights } = await openPayroll();
  const components = state.clientPayrollData!.clientPayComponents;
  const componentOf = (name: string) => components.find((one) => one.name === name)!;
  const [item] = state.payeeList;
  await inject(PayEntryStateManager).loadChecks([item!]);
  const add = async (kind: keyof typeof checkKinds) => {
    const wished = {
      payPeriodId: state.key.payPeriodId,
      additionalRegularCheckWorkerIds: [item!.id],
      ...checkKinds[kind],
    };
    const [payee] = await inject(AddPayPeriodCheckService).addChecks(wished);
    return item!.addCheck(payee!.checks![0]!);
  };

  const check = await add('NET_TO_GROSS');
  check.addPayComponent(componentOf('Salary'));
  for (const name of ['Bonus', 'Salary', 'Bonus'])
    setGrossUpToCheckEarning(check, componentOf(name));
  const linesOf = (one: PayrollCheck) =>
    one.addsToPayEarnings.map(({ name, grossUpToEarningIndicator }) => [
      name,
      grossUpToEarningIndicator,
    ]);
  expect(linesOf(check)).toEqual([['Bonus', true]]);

  check.enter('netPayAmount', '0');
  expect(check.faultOf('netPayAmount')?.fault).toBe('minValue');
  check.enter('netPayAmount', '1,000');
  const manual = await add('MANUAL_PRE_CALC_CHECK');
  manual.addPayComponent(componentOf('Bonus')).enter('overrideAmount', '250');
  manual.enter('netPayAmount', '250');
  expect((await inject(CheckProcessingQueue).save(state.dirtyChecks)).refused).toEqual([]);
  expect([check, manual].map(({ netPayAmount }) => `${netPayAmount}`)).toEqual(['1000', '250']);
  expect(check.grossAmount!.minus(check.taxAmount!).toString()).toBe('1000');
  const amountOf = (one: PayrollCheck) =>
    new CheckEntries(one).cellOf(one.addsToPayEarnings[0]!, ['overrideAmount'], true);
  expect([check, manual].map((one) => amountOf(one)?.isField)).toEqual([false, true]);

  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await inject(PayEntryStateManager).reloadPayeesChecks([item!]);
  expect(manual.netPayAmount).toBeNull();
  const pay = new PayLinesController(manual, {} as never);
  pay.enterNetPay('210');
  expect(`${manual.netPayAmount}`).toBe('210');
  // Clearing the field again changes nothing.
  pay.enterNetPay('');
  expect(manual.netPayAmount).toBe(null);
  expect(manual.changedValues).toEqual({});
});

test('Employer pickup items can be added only to manual checks, and an unpaid check warns of deposits', async () => {
  const { state } = await openPayroll();
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const check = state.payeeList.find((item) => item.getFullNameV2().startsWith('Alvarez'))!
    .checks![0]!;
  const components = state.clientPayrollData!.clientPayComponents.map((one) => ({
    ...one,
    directDepositIndicator: one.name === 'Medical plan',
  }));
  const pickUp = {
    ...components.find(({ kind }) => kind === 'otherItem')!,
    reportCode: '188',
    name: 'Leave',
  };
  const namesOf = (isActive: boolean) =>
    addableTo(check, 'otherItem', [pickUp], () => isActive).map(({ name }) => name);
  expect(namesOf(false)).toEqual(['Leave']);
  expect(namesOf(true)).toEqual([]);
  check.checkType = { value: 'MANUAL' };
  expect(namesOf(true)).toEqual(['Leave']);

  expect(showDirectDepositDeductionWarning(check, components)).toBe(false);
  check.checkParameters = { ...check.checkParameters, printContentType: { value: 'REPORTS_ONLY' } };
  expect(showDirectDepositDeductionWarning(check, components)).toBe(true);
  for (const deduction of check.deductions) deduction.blocked = true;
  expect(showDirectDepositDeductionWarning(check, components)).toBe(false);
});
