import { CalendarDate } from '@vandrel/framework/calendar-date';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import type {
  ClientHoliday,
  ClientPayrollProduct,
  PaymentMethod,
  PayrollHold,
  PayrollOverride,
  PayrollTotalsRecord,
} from '@vandrel/payroll/records';
import { beforeEach, expect, test, vi } from 'vitest';
import { submitBannerCase } from './banner-cases';
import { getPackageAndDeliveryData } from './delivery-package';
import { allowedPayment, paymentAfter, usualPayment } from './payment/payment-methods';
import { dynamicPersonText } from './review-alerts';
import {
  businessDaysUntil,
  type DeadlineFacts,
  shouldShowPremiumProcessingDeadlines,
} from './review-deadlines';
import { reviewTotalsOf } from './totals';
import { WireThresholdDrawerMessageHelper } from './wire-messages';

beforeEach(() => void vi.stubEnv('TZ', 'America/New_York'));

const product = (id: number, ...configurationOptions: number[]): ClientPayrollProduct => ({
  id: `${id}`,
  configurationOptions,
});
const directDeposit = 2001;
const sameDay = 2011;
const realTime = 2012;
test.each([
  ['only direct deposit', [product(directDeposit)], { hasDirectDeposit: true, method: undefined }],
  [
    'the last product with a method applies',
    [product(1, realTime), product(2, sameDay)],
    { hasDirectDeposit: false, method: 'SDACH' },
  ],
  [
    'if one product has both, the faster method applies',
    [product(1, realTime, sameDay), product(3)],
    { hasDirectDeposit: false, method: 'RTP' },
  ],
])('A company’s usual payment method comes from its products: %s', (_, products, usual) => {
  expect(usualPayment(products)).toEqual(usual);
});

const allowed = {
  sameDay: { productComponentId: 2021, isBlocked: false },
  realTime: { productComponentId: 2022, isBlocked: false },
};
const blocked = {
  sameDay: { productComponentId: 2021, isBlocked: true },
  realTime: { productComponentId: 2022, isBlocked: true },
  directDeposit: { productComponentId: 2001, isBlocked: true },
};
test.each<{
  title: string;
  overrides: readonly PayrollOverride[];
  usualMethod: PaymentMethod;
  expectedMethod: PaymentMethod;
  isDirectDepositBlocked?: boolean;
}>([
  {
    title: 'without overrides, the usual method applies',
    overrides: [],
    usualMethod: 'RTP',
    expectedMethod: 'RTP',
  },
  {
    title: 'real-time wins, whatever the order',
    overrides: [allowed.realTime, allowed.sameDay],
    usualMethod: 'ACH',
    expectedMethod: 'RTP',
  },
  {
    title: 'with one blocked method, the usual one applies',
    overrides: [blocked.sameDay],
    usualMethod: 'SDACH',
    expectedMethod: 'SDACH',
  },
  {
    title: 'with two blocked methods, the standard one applies',
    overrides: [blocked.sameDay, blocked.realTime],
    usualMethod: 'SDACH',
    expectedMethod: 'ACH',
  },
  {
    title: 'direct deposit is blocked',
    overrides: [blocked.directDeposit],
    usualMethod: 'ACH',
    expectedMethod: 'ACH',
    isDirectDepositBlocked: true,
  },
])(
  'A pay period’s payment method follows its overrides: $title',
  ({ overrides, usualMethod, expectedMethod, isDirectDepositBlocked = false }) => {
    expect(paymentAfter(overrides, usualMethod)).toEqual({
      method: expectedMethod,
      isDirectDepositBlocked,
    });
  },
);

test.each<{
  method: PaymentMethod;
  isRtpDisabled: boolean;
  isSdachDisabled: boolean;
  expectedMethod: PaymentMethod;
}>([
  { method: 'RTP', isRtpDisabled: false, isSdachDisabled: true, expectedMethod: 'RTP' },
  { method: 'RTP', isRtpDisabled: true, isSdachDisabled: false, expectedMethod: 'SDACH' },
  { method: 'RTP', isRtpDisabled: true, isSdachDisabled: true, expectedMethod: 'ACH' },
  { method: 'SDACH', isRtpDisabled: false, isSdachDisabled: true, expectedMethod: 'ACH' },
  { method: 'ACH', isRtpDisabled: true, isSdachDisabled: true, expectedMethod: 'ACH' },
])(
  'Payment method $method, with real-time disabled $isRtpDisabled and same-day disabled $isSdachDisabled, becomes $expectedMethod',
  ({ method, isRtpDisabled, isSdachDisabled, expectedMethod }) => {
    expect(allowedPayment(method, { isRtpDisabled, isSdachDisabled })).toBe(expectedMethod);
  },
);

const holiday = (text: string, StandardHolidayIndicator = true): ClientHoliday => {
  const [year = 0, month = 0, date = 0] = text.split('-').map(Number);
  return { StandardHolidayIndicator, clientHolidayObservedDate: { month, date, year } };
};
test.each<{
  title: string;
  today: string;
  checkDate: string;
  holidays: string[];
  expectedDays: number;
}>([
  {
    title: 'a weekend and a holiday between',
    today: '2026-11-02',
    checkDate: '2026-11-12',
    holidays: ['2026-11-11'],
    expectedDays: 7,
  },
  {
    title: 'a holiday on a Saturday takes nothing more',
    today: '2026-07-01',
    checkDate: '2026-07-07',
    holidays: ['2026-07-04'],
    expectedDays: 4,
  },
  {
    title: 'holidays today and on the check date are not between',
    today: '2026-12-24',
    checkDate: '2026-12-28',
    holidays: ['2026-12-24', '2026-12-28'],
    expectedDays: 2,
  },
  {
    title: 'the day before',
    today: '2026-10-08',
    checkDate: '2026-10-09',
    holidays: [],
    expectedDays: 1,
  },
  {
    title: 'over the end of a month with a leap day',
    today: '2028-02-28',
    checkDate: '2028-03-02',
    holidays: [],
    expectedDays: 3,
  },
  {
    title: 'over the end of a year',
    today: '2026-12-30',
    checkDate: '2027-01-04',
    holidays: ['2027-01-01'],
    expectedDays: 2,
  },
  {
    title: 'over the day on which clocks go forward',
    today: '2026-03-06',
    checkDate: '2026-03-13',
    holidays: [],
    expectedDays: 5,
  },
  {
    title: 'over the day on which they go back',
    today: '2026-10-30',
    checkDate: '2026-11-02',
    holidays: [],
    expectedDays: 1,
  },
  { title: 'today', today: '2026-10-09', checkDate: '2026-10-09', holidays: [], expectedDays: 0 },
  {
    title: 'long ago',
    today: '2026-10-09',
    checkDate: '2026-09-29',
    holidays: ['2026-10-01'],
    expectedDays: -10,
  },
])(
  'Business days until the check date are counted without weekends and holidays: $title',
  ({ today, checkDate, holidays, expectedDays }) => {
    const bankHolidays = holidays.map((date) => holiday(date));
    const isBankHoliday = false;
    const companyHoliday = holiday('2026-11-04', isBankHoliday);
    expect(businessDaysUntil(checkDate, today, [...bankHolidays, companyHoliday])).toBe(
      expectedDays,
    );
  },
);

test.each<[string, Partial<DeadlineFacts>, boolean]>([
  ['a check date tomorrow', {}, true],
  ['today', { checkDate: '2026-10-08' }, false],
  ['no check date', { checkDate: undefined }, false],
  ['feature switched off', { isPremiumProcessingDeadlinesActive: false }, false],
  ['accounts still loading', { nationalAccounts: undefined }, false],
  [
    'accounts that aren’t needed',
    { nationalAccounts: undefined, isNationalAccountsCodeCheckActive: false },
    true,
  ],
  [
    'a company with its own deadlines',
    { nationalAccounts: [{ code: '7' }, { code: '412' }] },
    false,
  ],
  ['a company whose people the firm employs', { isAdministered: true }, false],
])(
  'Premium processing deadlines show only for payrolls that they apply to: %s',
  (_, facts, isShown) => {
    const allFacts: DeadlineFacts = {
      isPremiumProcessingDeadlinesActive: true,
      isNationalAccountsCodeCheckActive: true,
      nationalAccounts: [],
      isAdministered: false,
      checkDate: '2026-10-09',
      currentDate: '2026-10-08',
      ...facts,
    };
    expect(shouldShowPremiumProcessingDeadlines(allFacts)).toBe(isShown);
  },
);

const holds = (...messages: string[]): PayrollHold[] =>
  messages.map((message, id) => ({ id, message }));
test.each([
  {
    title: 'no delay',
    needsWireTransfer: false,
    payrollHolds: [],
    payPeriod: {},
    expectedCase: '',
  },
  {
    title: 'missing money comes first',
    needsWireTransfer: true,
    payrollHolds: holds('A', 'B'),
    payPeriod: { hasTimeDelay: true },
    expectedCase: 'WIRE_TRANSFER',
  },
  {
    title: 'two holds with the same reason count as one',
    needsWireTransfer: false,
    payrollHolds: holds('A', 'A'),
    payPeriod: { hasTimeDelay: true },
    expectedCase: 'SINGLE_PAYROLL_HOLD',
  },
  {
    title: 'several reasons',
    needsWireTransfer: false,
    payrollHolds: holds('A', 'A', 'B'),
    payPeriod: {},
    expectedCase: 'MULTI_PAYROLL_HOLD',
  },
  {
    title: 'a time delay',
    needsWireTransfer: false,
    payrollHolds: [],
    payPeriod: { timeDelayHold: true },
    expectedCase: 'TIME_HOLD',
  },
  {
    title: 'no time delay after a refusal',
    needsWireTransfer: false,
    payrollHolds: [],
    payPeriod: undefined,
    expectedCase: '',
  },
])(
  'The submit banner says what happens next: $title',
  ({ needsWireTransfer, payrollHolds, payPeriod, expectedCase }) => {
    expect(submitBannerCase({ needsWireTransfer, holds: payrollHolds, payPeriod })).toBe(
      expectedCase,
    );
  },
);

const totals = (
  more: Partial<PayrollTotalsRecord>,
  checkTotals: Partial<PayrollTotalsRecord['checkTotals']> = {},
) =>
  reviewTotalsOf({
    hasVendors: true,
    vendorTotalDecimal: '0.20',
    payrollTotal: { earningsDecimal: '0.10' },
    ...more,
    checkTotals: {
      hours: [],
      miscellaneous: [],
      totalHours: 0,
      totalEarnings: 1,
      totalMiscellaneous: 1,
      ...checkTotals,
    },
  });

test('Totals are exact, and hidden if any part of them is hidden', () => {
  const hours = ['2.5', '1.5', '8'].map((text, index) => ({
    payComponentName: `H${index}`,
    hours: text,
    isMemoHours: index < 2,
  }));
  const withMemo = totals({}, { hours });
  expect(withMemo.hours.map((one) => `${one.payComponentName} ${one.hours}`)).toEqual([
    'H0 2.5',
    'H1 1.5',
    'H2 8',
    'payroll.review.totals.memoHours 4',
  ]);
  expect(withMemo.totalCheckCount).toBe(0);
  expect(`${withMemo.totalEarningsAmount}`).toBe('0.3');
  for (const hidden of [{ vendorTotalDecimal: null }, { payrollTotal: { earningsDecimal: null } }])
    expect(totals(hidden)).toMatchObject({
      totalEarningsAmount: null,
      earnings: null,
      vendors: null,
      payForHours: null,
    });
  expect(`${totals({ hasVendors: false, vendorTotalDecimal: null }).totalEarningsAmount}`).toBe(
    '0.1',
  );
});

test.each([
  { title: 'earnings, if there are hours', given: { totalHours: 8 }, earnings: null, bonus: '1' },
  { title: 'nothing, if there are no hours', given: { totalHours: 0 }, earnings: '5', bonus: '1' },
  {
    title: 'other earnings without a total',
    given: { totalHours: 0, totalMiscellaneous: null },
    earnings: '5',
    bonus: null,
  },
])(
  'A total that the service withholds shows as hidden, not as zero: $title',
  ({ given, earnings, bonus }) => {
    const record = {
      hours: [],
      totalMiscellaneous: 1,
      miscellaneous: [{ payComponentName: 'Bonus', amount: 1 }],
      ...given,
    };
    const shown = reviewTotalsOf({
      checkTotals: record,
      payrollTotal: { earningsDecimal: 5 },
      hasVendors: false,
      vendorTotalDecimal: 0,
    });
    expect(shown.earnings?.toString() ?? null).toBe(earnings);
    expect(shown.miscellaneous[0]!.amount?.toString() ?? null).toBe(bonus);
  },
);

const item = { reportCode: 'CHECKS', deliveryMediumType: 'PAPER', quantity: 1 };
test.each([
  {
    title: 'all packages are electronic',
    addresses: ['ELECTRONIC', 'ELECTRONIC'],
    items: [],
    expectedPackageId: undefined,
  },
  {
    title: 'the second package has checks',
    addresses: ['POSTAL', 'POSTAL'],
    items: [[{ ...item, reportCode: 'PYRJRN' }], [item]],
    expectedPackageId: 2,
  },
  {
    title: 'no package has printed checks',
    addresses: ['POSTAL'],
    items: [[{ ...item, deliveryMediumType: 'ELECTRONIC' }]],
    expectedPackageId: undefined,
  },
  {
    title: 'the package with checks has no id',
    addresses: ['POSTAL'],
    items: [[item]],
    expectedPackageId: undefined,
    packageId: '',
  },
])(
  'The delivery package that contains the checks is found: $title',
  async ({ addresses, items, expectedPackageId, packageId = undefined }) => {
    const contents = vi.fn(async () =>
      items.map((deliveryItems, index) => ({
        packageId: packageId ?? `${index + 1}`,
        deliveryItems,
      })),
    );
    const overrides = async () =>
      addresses.map((addressType, index) => ({
        deliveryPackageId: index + 1,
        deliveryAddress: { addressType },
      }));
    const delivery = await getPackageAndDeliveryData(
      { key: {}, checkDay: '' } as never,
      { overrides, contents } as never,
    );
    expect(delivery?.deliveryPackageId).toEqual(expectedPackageId);
    expect(contents.mock.calls).toHaveLength(addresses.includes('POSTAL') ? 1 : 0);
  },
);

test('The wire transfer message says who sends the money and on what day', () => {
  provide(LocaleService, { text: (key) => `${key} {0} {0}`, getLocaleId: () => 'en' });
  const helper = new WireThresholdDrawerMessageHelper();
  const messageOf = (name: string) =>
    helper.mapWireTransferMessageForQuickPayroll({
      wireTransferType: { name },
      wireTransferDate: new CalendarDate(2026, 12, 24),
    });
  const prefix = 'payroll.review.payrollSubmitWireTransfer';
  const day = 'Thursday, December 24 {0}';
  const sentByClient = `${prefix}ClientInitializedGeneral ${day}`;
  expect(messageOf('CLIENT_INIT_ASO')).toBe(sentByClient);
  expect(messageOf('CLIENT_INIT_PEO_NON_KDS_WIRE')).toBe(sentByClient);
  expect(messageOf('CLIENT_INIT_PEO_KDS_WIRE')).toBe(`${prefix}ClientInitializedPEOKDS ${day}`);
  expect(messageOf('VNDL_INIT_CORE')).toBe(`${prefix}VandrelInitialized ${day}`);
  expect(
    helper.isCollectedByFirm({
      wireTransferType: { value: 'VNDL_INIT_CORE', name: 'We start it' },
    }),
  ).toBe(true);
  Logger.get('vandrel.app.payroll.drawer.wireThreshold.wireThresholdDrawerMessageHelper').level =
    'OFF';
  for (const name of ['toString', 'OTHER'])
    expect(() => messageOf(name)).toThrow('invalid wire transfer type');
  expect(() => helper.mapWireTransferMessageForQuickPayroll(undefined)).toThrow(
    'without submit response',
  );
});

test('Messages about pending changes use singular or plural wording', () => {
  const isAboutVerification = true;
  expect(dynamicPersonText(1, isAboutVerification)).toBe('payroll.review.alerts.PERSON');
  expect(dynamicPersonText(1, !isAboutVerification)).toBe('payroll.review.alerts.PERSON_NEEDS');
  for (const count of [0, 2]) {
    expect(dynamicPersonText(count, isAboutVerification)).toBe(
      'payroll.review.alerts.PEOPLE_COUNT',
    );
    expect(dynamicPersonText(count, !isAboutVerification)).toBe(
      'payroll.review.alerts.PEOPLE_NEED',
    );
  }
});
