import type { TaxCalculationMethod, WithholdingRecord } from '@vandrel/payroll/records';
import { expect, test } from 'vitest';
import { Withholding } from '../../model/withholding';
import { idOf, TaxRow } from './tax-row';
import {
  canAdd,
  canBlock,
  displayWithholding,
  isMethodLocked,
  showFlyout,
  sortStateTaxes,
  type TaxCardName,
  type TaxSetting,
  usualFigureKinds,
} from './tax-rules';

const normal = { type: 'NORMAL', rate: null } as const satisfies TaxCalculationMethod;
const custom = { type: 'OVERRIDE', rate: null } as const satisfies TaxCalculationMethod;
const nameless: TaxCalculationMethod = { type: null as never, rate: null };
const supplemental = (rate: number | null): TaxCalculationMethod => ({
  type: 'SUPPLEMENTAL',
  rate,
});

const taxOf = (record: Partial<WithholdingRecord>, isManual = false) =>
  new Withholding(
    {
      name: 'Tax',
      regulationType: 'INCOME_TAX',
      selectedCalculationMethod: normal,
      availableCalculationMethods: [custom, normal],
      ...record,
    } as WithholdingRecord,
    { afterEdit: () => undefined, getIsManual: () => isManual },
  );

const settingOf = (
  card: TaxCardName,
  more: { kind?: string } & Partial<Omit<TaxSetting, 'check'>> = {},
): TaxSetting => {
  const { kind = 'REGULAR', ...setting } = more;
  const check = {
    isOnPaper: false,
    getIsManual: () => kind === 'MANUAL',
    getIsPrecalc: () => kind === 'PRE_CALCD',
    getIsVoid: () => kind === 'VOID',
    getIsOtherCheck: () => kind === 'VOID' || kind === 'DISABILITY',
  };
  return {
    card,
    check,
    isPEO: false,
    isEditable: true,
    stateCount: 1,
    isActive: () => false,
    ...setting,
  };
};
const switchedOn = { isActive: () => true };

/**
 * Returns whether the method can be changed, then the forms of a custom tax, and then the options in
 * the menu.
 */
const offeredChanges = (tax: Withholding, setting: TaxSetting) => {
  const method = isMethodLocked(tax, setting) ? 'locked' : 'open';
  const customKinds = new TaxRow(tax, setting).choices.flatMap((choice) => choice.custom ?? []);
  const menu = [
    canBlock(tax, setting) && 'block',
    canAdd('amount', tax, setting) && '+amount',
    canAdd('percent', tax, setting) && '+percent',
  ];
  const shownMenu = showFlyout(tax, setting) ? menu : ['no menu'];
  return [method, ...customKinds, ...shownMenu].filter(Boolean).join(' ');
};

const allChanges = 'open amount percent block +amount +percent';
test.each<{
  title: string;
  record: Partial<WithholdingRecord>;
  setting: TaxSetting;
  expected: string;
}>([
  { title: 'an income tax', record: {}, setting: settingOf('state'), expected: allChanges },
  {
    title: 'a tax without a type, with a method without a name',
    record: {
      regulationType: null as never,
      selectedCalculationMethod: nameless,
      availableCalculationMethods: [nameless, custom, normal],
    },
    setting: settingOf('state'),
    expected: 'open amount percent block',
  },
  {
    title: 'social security',
    record: { isSocialSecurity: true, regulationType: 'SOCIAL_SECURITY' },
    setting: settingOf('federal'),
    expected: 'open amount block +amount +percent',
  },
  {
    title: 'an exempt federal tax',
    record: { exempt: true },
    setting: settingOf('federal'),
    expected: 'locked amount percent no menu',
  },
  {
    title: 'a blocked tax',
    record: { doNotWithhold: true },
    setting: settingOf('local'),
    expected: 'locked amount percent block',
  },
  {
    title: 'a tax whose maximum is reached',
    record: { metPeriodToDateMaximum: true },
    setting: settingOf('federal'),
    expected: 'locked amount percent no menu',
  },
  {
    title: 'Colorado’s head tax',
    record: { state: 'COLORADO', regulationType: 'OCCUPATIONAL_PRIVILEGE_TAX' },
    setting: settingOf('local'),
    expected: 'open amount block',
  },
  {
    title: 'Pennsylvania’s local services tax',
    record: { state: 'PA', regulationType: 'LOCAL_SERVICES_TAX' },
    setting: settingOf('local'),
    expected: 'open amount block +amount +percent',
  },
  {
    title: 'Washington’s workers’ compensation',
    record: { state: 'WASHINGTON', regulationType: 'WORKERS_COMPENSATION' },
    setting: settingOf('state'),
    expected: 'open amount block',
  },
  {
    title: 'New York’s commuter tax',
    record: { state: 'NEW_YORK', regulationType: 'MISCELLANEOUS_PAYROLL_TAX' },
    setting: settingOf('local'),
    expected: 'locked amount percent block',
  },
  {
    title: 'New Jersey’s payroll tax',
    record: { state: 'NEW_JERSEY', regulationType: 'MISCELLANEOUS_PAYROLL_TAX' },
    setting: settingOf('local'),
    expected: 'locked amount percent block +amount +percent',
  },
  {
    title: 'Missouri’s payroll tax',
    record: { state: 'MISSOURI', regulationType: 'MISCELLANEOUS_PAYROLL_TAX' },
    setting: settingOf('local'),
    expected: 'locked amount percent block +amount +percent',
  },
  {
    title: 'Oregon’s transit tax',
    record: {
      state: 'OREGON',
      regulationType: 'MISCELLANEOUS_PAYROLL_TAX',
      regulationName: 'Oregon Statewide Transit Tax',
    },
    setting: settingOf('state'),
    expected: 'open amount block +amount',
  },
  {
    title: 'a city tax in Ohio',
    record: { state: 'OHIO' },
    setting: settingOf('local'),
    expected: 'open amount percent block +amount',
  },
  {
    title: 'Washington’s long-term care, once it is fixed',
    record: { state: 'WASHINGTON', regulationName: 'Washington Long-Term Care' },
    setting: settingOf('state', switchedOn),
    expected: 'locked amount percent no menu',
  },
  {
    title: 'an income tax, if an employer organization handles taxes',
    record: {},
    setting: settingOf('federal', { isPEO: true }),
    expected: 'open +amount',
  },
  {
    title: 'social security, if an employer organization handles taxes',
    record: { isSocialSecurity: true, regulationType: 'SOCIAL_SECURITY' },
    setting: settingOf('federal', { isPEO: true }),
    expected: 'locked no menu',
  },
  {
    title: 'a tax on a manual check',
    record: { selectedCalculationMethod: custom },
    setting: settingOf('state', { kind: 'MANUAL' }),
    expected: 'open amount',
  },
  {
    title: 'a tax on a voiding check',
    record: {},
    setting: settingOf('state', { kind: 'VOID' }),
    expected: 'locked amount percent no menu',
  },
  {
    title: 'a tax that the user may not change',
    record: {},
    setting: settingOf('state', { isEditable: false }),
    expected: 'locked amount percent no menu',
  },
  {
    title: 'a backup withholding',
    record: { regulationType: 'BACKUP_WITHHOLDING' },
    setting: settingOf('state'),
    expected: 'open amount percent no menu',
  },
])('Only the allowed changes are offered for this tax: $title', ({ record, setting, expected }) => {
  expect(offeredChanges(taxOf(record), setting)).toBe(expected);
});

test.each<{
  title: string;
  record: Partial<WithholdingRecord>;
  setting: TaxSetting;
  expected: string[];
}>([
  {
    title: 'both on a regular check',
    record: {},
    setting: settingOf('federal'),
    expected: ['amount', 'percent'],
  },
  {
    title: 'the amount of backup withholding',
    record: { regulationType: { value: 'BACKUP_WITHHOLDING' } },
    setting: settingOf('federal'),
    expected: ['amount'],
  },
  {
    title: 'both on a disability check',
    record: {},
    setting: settingOf('state', { kind: 'DISABILITY' }),
    expected: ['amount', 'percent'],
  },
  {
    title: 'neither on a manual check',
    record: {},
    setting: settingOf('federal', { kind: 'MANUAL' }),
    expected: [],
  },
  {
    title: 'neither for a custom tax',
    record: { selectedCalculationMethod: custom },
    setting: settingOf('federal'),
    expected: [],
  },
])(
  'Standard withholding shows its amount and percentage where they apply: $title',
  ({ record, setting, expected }) => {
    const tax = taxOf({ amount: 50, percent: 2, ...record });
    expect(usualFigureKinds(tax, setting)).toEqual(expected);
  },
);

test('Tax methods are listed from standard to custom, with the current one selected', () => {
  const availableCalculationMethods = [
    custom,
    supplemental(37),
    supplemental(22),
    supplemental(null),
    normal,
  ];
  const row = new TaxRow(
    taxOf({ availableCalculationMethods, selectedCalculationMethod: supplemental(22) }),
    settingOf('federal'),
  );
  expect(row.choices.map(idOf)).toEqual([
    'NORMAL',
    'SUPPLEMENTAL',
    'SUPPLEMENTAL 22',
    'SUPPLEMENTAL 37',
    'OVERRIDE amount',
    'OVERRIDE percent',
  ]);
  expect(idOf(row.selected!)).toBe('SUPPLEMENTAL 22');
});

test('A custom tax isn’t sent without a figure, and keeps its type while the user types', () => {
  const tax = taxOf({});
  const row = new TaxRow(tax, settingOf('federal'));
  row.choose('OVERRIDE percent');
  expect(row.custom).toBe('percent');
  expect(tax.hasFaults).toBe(true);
  row.enterCustom('percent', '101');
  expect(tax.faultOf('percent')?.fault).toBe('maxValue');
  row.enterCustom('percent', '12.5');
  row.enterCustom('percent', '');
  expect(row.custom).toBe('percent');
  row.enterCustom('percent', '12.5');
  expect(tax.hasFaults).toBe(false);
  expect(`${tax.percent}`).toBe('12.5');
  row.choose('NORMAL');
  expect(tax.percent).toBeUndefined();
  expect(tax.isChanged).toBe(false);
});

test('A cleared additional tax amount counts as zero instead of the recurring amount', () => {
  const tax = taxOf({ additionalAmount: 25 });
  const row = new TaxRow(tax, settingOf('federal'));
  expect(row.isAdding('amount')).toBe(false);
  row.add('amount');
  row.enterAddition('amount', '-3');
  expect(tax.faultOf('overrideAdditionalAmount')?.fault).toBe('minValue');
  row.enterAddition('amount', '');
  row.leaveAddition('amount');
  expect(`${tax.overrideAdditionalAmount}`).toBe('0');
  expect(row.isAdding('amount')).toBe(true);

  // When the user leaves the field a second time, it is removed, because it already has zero.
  row.leaveAddition('amount');
  expect(`${tax.overrideAdditionalAmount}`).toBe('0');
  expect(row.isAdding('amount')).toBe(false);
});

test('State taxes are listed in order, and backup withholding only if the state has an income tax', () => {
  const tax = (name: string, more: Partial<WithholdingRecord> = {}) =>
    taxOf({ name, regulationType: 'DISABILITY', ...more });
  const taxes = [
    tax('Oregon'),
    tax('Leave', { resident: true }),
    tax('Colorado'),
    tax('Income', { resident: true, regulationType: 'INCOME_TAX' }),
  ];
  expect(sortStateTaxes(taxes).map(({ name }) => name)).toEqual([
    'Income',
    'Leave',
    'Colorado',
    'Oregon',
  ]);
  const backupWithholding = (regulationName: string) =>
    taxOf({ regulationType: 'BACKUP_WITHHOLDING', nonIncomeTaxState: true, regulationName });
  expect(displayWithholding(backupWithholding('Backup Withholding'))).toBe(false);
  expect(displayWithholding(backupWithholding('Pennsylvania Backup Withholding'))).toBe(true);
});
