import { CalendarDate } from '@vandrel/framework/calendar-date';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import type {
  ClientHoliday,
  ClientPayrollProduct,
  PaymentMethod,
  PayrollHold,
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
  [
    'nothing else is named',
    [product(directDeposit)],
    { hasDirectDeposit: true, method: undefined },
  ],
  [
    'a later product names another way',
    [product(1, realTime), product(2, sameDay)],
    { hasDirectDeposit: false, method: 'SDACH' },
  ],
  [
    'one product names both',
    [product(1, realTime, sameDay), product(3)],
    { hasDirectDeposit: false, method: 'RTP' },
  ],
])('A company’s usual payment method comes from its products: %s', (_, products, usual) => {
  expect(usualPayment(products)).toEqual(usual);
});

const opened = { sameDay: [2021, false], realTime: [2022, false] } as const;
const blocked = {
  sameDay: [2021, true],
  realTime: [2022, true],
  directDeposit: [2001, true],
} as const;
test.each<
  [string, readonly (readonly [number, boolean])[], PaymentMethod, PaymentMethod, boolean?]
>([
  ['no exception keeps the usual way', [], 'RTP', 'RTP'],
  ['real-time wins, whatever the order', [opened.realTime, opened.sameDay], 'ACH', 'RTP'],
  ['one that is blocked keeps the usual way', [blocked.sameDay], 'SDACH', 'SDACH'],
  [
    'two that are blocked leave the standard way',
    [blocked.sameDay, blocked.realTime],
    'SDACH',
    'ACH',
  ],
  ['direct deposit is blocked', [blocked.directDeposit], 'ACH', 'ACH', true],
])(
  'A pay period’s payment method follows its overrides: %s',
  (_, overrides, usual, method, isDirectDepositBlocked = false) => {
    const all = overrides.map(([productComponentId, isBlocked]) => ({
      productComponentId,
      isBlocked,
    }));
    expect(paymentAfter(all, usual)).toEqual({ method, isDirectDepositBlocked });
  },
);

test.each<[PaymentMethod, isRtpDisabled: boolean, isSdachDisabled: boolean, PaymentMethod]>([
  ['RTP', false, true, 'RTP'],
  ['RTP', true, false, 'SDACH'],
  ['RTP', true, true, 'ACH'],
  ['SDACH', false, true, 'ACH'],
  ['ACH', true, true, 'ACH'],
])(
  'Payment method %s, with real-time disabled %s and same-day disabled %s, becomes %s',
  (method, isRtpDisabled, isSdachDisabled, allowed) => {
    expect(allowedPayment(method, { isRtpDisabled, isSdachDisabled })).toBe(allowed);
  },
);

const holiday = (text: string, StandardHolidayIndicator = true): ClientHoliday => {
  const [year = 0, month = 0, date = 0] = text.split('-').map(Number);
  return { StandardHolidayIndicator, clientHolidayObservedDate: { month, date, year } };
};
test.each<[string, today: string, checkDate: string, holidays: string[], days: number]>([
  ['a weekend and a holiday between', '2026-11-02', '2026-11-12', ['2026-11-11'], 7],
  ['a holiday on a Saturday takes nothing more', '2026-07-01', '2026-07-07', ['2026-07-04'], 4],
  [
    'holidays today and on the check date are not between',
    '2026-12-24',
    '2026-12-28',
    ['2026-12-24', '2026-12-28'],
    2,
  ],
  ['the day before', '2026-10-08', '2026-10-09', [], 1],
  ['over the end of a month with a leap day', '2028-02-28', '2028-03-02', [], 3],
  ['over the end of a year', '2026-12-30', '2027-01-04', ['2027-01-01'], 2],
  ['over the day on which clocks go forward', '2026-03-06', '2026-03-13', [], 5],
  ['over the day on which they go back', '2026-10-30', '2026-11-02', [], 1],
  ['today', '2026-10-09', '2026-10-09', [], 0],
  ['long ago', '2026-10-09', '2026-09-29', ['2026-10-01'], -10],
])(
  'Business days until the check date are counted without weekends and holidays: %s',
  (_, today, checkDate, holidays, days) => {
    const company = holiday('2026-11-04', false);
    expect(
      businessDaysUntil(checkDate, today, [...holidays.map((one) => holiday(one)), company]),
    ).toBe(days);
  },
);

test.each<[string, Partial<DeadlineFacts>, boolean]>([
  ['a check date tomorrow', {}, true],
  ['today', { checkDate: '2026-10-08' }, false],
  ['no check date', { checkDate: undefined }, false],
  ['switched off', { isPremiumProcessingDeadlinesActive: false }, false],
  ['accounts on their way', { nationalAccounts: undefined }, false],
  [
    'accounts on their way that nobody asks for',
    { nationalAccounts: undefined, isNationalAccountsCodeCheckActive: false },
    true,
  ],
  ['the account of the text "412"', { nationalAccounts: [{ code: '7' }, { code: '412' }] }, false],
  ['a company whose people the firm employs', { isServedOtherwise: true }, false],
])(
  'Premium processing deadlines show only for payrolls that they apply to: %s',
  (_, facts, isShown) => {
    const all: DeadlineFacts = {
      isPremiumProcessingDeadlinesActive: true,
      isNationalAccountsCodeCheckActive: true,
      nationalAccounts: [],
      isServedOtherwise: false,
      checkDate: '2026-10-09',
      currentDate: '2026-10-08',
      ...facts,
    };
    expect(shouldShowPremiumProcessingDeadlines(all)).toBe(isShown);
  },
);

const holds = (...messages: string[]): PayrollHold[] =>
  messages.map((message, id) => ({ id, message }));
test.each([
  ['nothing', false, [], {}, ''],
  ['money first', true, holds('A', 'B'), { hasTimeDelay: true }, 'WIRE_TRANSFER'],
  [
    'the same reason twice is one',
    false,
    holds('A', 'A'),
    { hasTimeDelay: true },
    'SINGLE_PAYROLL_HOLD',
  ],
  ['several reasons', false, holds('A', 'A', 'B'), {}, 'MULTI_PAYROLL_HOLD'],
  ['the clock', false, [], { timeDelayHold: true }, 'TIME_HOLD'],
  ['no clock after a refusal', false, [], undefined, ''],
])('The submit banner says what happens next: %s', (_, needsWireTransfer, all, payPeriod, name) => {
  expect(submitBannerCase({ needsWireTransfer, holds: all, payPeriod })).toBe(name);
});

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
  ['hours without earnings', { totalHours: 8 }, null, '1'],
  ['neither', { totalHours: 0 }, '5', '1'],
  ['other earnings without a sum', { totalHours: 0, totalMiscellaneous: null }, '5', null],
])(
  'A total that the service withholds shows as hidden, not as zero: %s',
  (_, given, earnings, bonus) => {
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
    expect(
      [shown.earnings, shown.miscellaneous[0]!.amount].map((amount) => amount && `${amount}`),
    ).toEqual([earnings, bonus]);
  },
);

const item = { reportCode: 'CHECKS', deliveryMediumType: 'PAPER', quantity: 1 };
test.each([
  ['all of it comes online', ['ELECTRONIC', 'ELECTRONIC'], [], undefined],
  [
    'the second brings checks',
    ['POSTAL', 'POSTAL'],
    [[{ ...item, reportCode: 'PYRJRN' }], [item]],
    2,
  ],
  ['none brings checks', ['POSTAL'], [[{ ...item, deliveryMediumType: 'ELECTRONIC' }]], undefined],
  ['nobody knows which', ['POSTAL'], [[item]], undefined, ''],
])(
  'The delivery package that contains the checks is found: %s',
  async (_, addresses, items, found, packageId = undefined) => {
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
    expect(delivery?.deliveryPackageId).toEqual(found);
    expect(contents.mock.calls).toHaveLength(addresses.includes('POSTAL') ? 1 : 0);
  },
);

test('The wire transfer message says who sends the money and on what day', () => {
  provide(LocaleService, { text: (key) => `${key} {0} {0}`, getLocaleId: () => 'en' });
  const helper = new WireThresholdDrawerMessageHelper();
  const messageOf = (name: string) =>
    helper
      .mapWireTransferMessageForQuickPayroll({
        wireTransferType: { name },
        wireTransferDate: new CalendarDate(2026, 12, 24),
      })
      .split('payrollSubmitWireTransfer')[1];
  const day = 'Thursday, December 24 {0}';
  expect(
    [
      'CLIENT_INIT_ASO',
      'CLIENT_INIT_PEO_NON_KDS_WIRE',
      'CLIENT_INIT_PEO_KDS_WIRE',
      'VNDL_INIT_CORE',
    ].map(messageOf),
  ).toEqual([
    `ClientInitializedGeneral ${day}`,
    `ClientInitializedGeneral ${day}`,
    `ClientInitializedPEOKDS ${day}`,
    `VandrelInitialized ${day}`,
  ]);
  expect(
    helper.isFetched({ wireTransferType: { value: 'VNDL_INIT_CORE', name: 'We start it' } }),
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
  const names = [0, 1, 2].flatMap((count) =>
    [true, false].map((toggle) => dynamicPersonText(count, toggle).split('.').at(-1)),
  );
  expect(names).toEqual([
    'PEOPLE_COUNT',
    'PEOPLE_NEED',
    'PERSON',
    'PERSON_NEEDS',
    'PEOPLE_COUNT',
    'PEOPLE_NEED',
  ]);
});
