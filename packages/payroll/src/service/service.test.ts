import { CalendarDate } from '@vandrel/framework/calendar-date';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { type UserInfo, UserInfoHelper } from '@vandrel/framework/user';
import { beforeEach, expect, test, vi } from 'vitest';
import { awaitPaidPayees, deleteCheck, type PayPeriodWithTotals } from '../saving/saving';
import {
  allPages,
  answerMessagesOf,
  payPeriodStatusOf,
  payrollService,
  recordsIn,
} from './service';

const key = { clientId: '0071 4482', payPeriodId: '7' };
const serviceAnswers = (answer: (address: string) => unknown) =>
  vi.stubGlobal('fetch', async (address: string) => Response.json(answer(address)));
beforeEach(() => {
  provide(LocaleService, { getLocaleId: () => 'en' });
  UserInfoHelper.helper = new UserInfoHelper({ clients: [] as ClientSelectionItem[] } as UserInfo);
  inject(ClientEntitlementsService).setComponentPermissions({});
});

test('Hidden values are read as null and listed as masked, and IDs are read as text at any depth', () => {
  const contract = (...attrs: object[]) => ({ ns: 'com.vandrel.Line', attrs });
  const line = contract(
    { name: 'amount', value: 0, partialMaskType: 1 },
    { name: 'id', value: 12 },
    { name: 'hours', value: 8 },
  );
  const check = contract({ name: 'lines', value: [line, null] });
  expect(recordsIn([check])).toEqual([
    { lines: [{ amount: null, id: '12', hours: 8, masked: ['amount'] }] },
  ]);
});

test.each([
  [{ payPeriodId: 7, payPeriodStatusId: 'ENTRY', checkDate: '2026-12-24' }],
  [
    {
      primaryId: { entityKey: '7' },
      payPeriodStatusType: { id: 'ENTRY' },
      checkDate: { ns: CalendarDate.ns, year: 2026, month: 12, date: 24 },
    },
  ],
])('A pay period is read the same way from %j', async (data) => {
  serviceAnswers(() => ({ data }));
  const found = await payrollService.payPeriod(key);
  expect(found).toMatchObject({
    primaryId: { entityKey: '7' },
    payPeriodStatusType: { id: 'ENTRY' },
    checkDate: { date: 24 },
  });
});

test.each([
  [{ id: 'ENTRY' }, 'ENTRY'],
  [{ id: 'entry' }, 'ENTRY'],
  [{ id: 1007, convertedValue: 'RELEASED' }, 'RELEASED'],
  [{ id: 1009, value: 'ARCHIVED' }, undefined],
])(
  'A payroll status sent as %j is recognized by its name, not its number',
  async (payPeriodStatusType, status) => {
    serviceAnswers(() => ({ data: { primaryId: { entityKey: '7' }, payPeriodStatusType } }));
    const found = await payrollService.payPeriod(key);
    expect(payPeriodStatusOf(found)).toEqual(status);
    expect(found.payPeriodStatusType?.id).toEqual(`${payPeriodStatusType.id}`);
  },
);

test.each([
  [{}],
  [{ frequencyType: { id: 1009999, value: 'FREQUENCY_UNDEFINED', name: 'Undefined' } }],
  [{ frequencyId: 1009999, frequency: 'FREQUENCY_UNDEFINED' }],
])(
  'A bonus payroll counts as off-schedule if the service sends %j, so no regular wages are added',
  async (frequency) => {
    serviceAnswers(() => ({
      data: { payPeriodId: 7, payPeriodStatusId: 'INITIAL', ...frequency },
    }));
    expect((await payrollService.payPeriod(key)).frequencyType).toBeUndefined();
  },
);

test.each([{ last: false }, { totalPages: 2 }, { totalElements: 2 }])(
  'A list is loaded until an empty page, although every page says %j',
  async (pagination) => {
    serviceAnswers((address) => {
      const page = Number(new URL(address, 'http://localhost').searchParams.get('page'));
      if (page > 2) throw new Error('The page after the empty one was loaded.');
      return { data: page < 2 ? [{ payPeriodId: page }] : [], metadata: { pagination } };
    });
    const payPeriods = await allPages((page) =>
      payrollService.payPeriods({ clientId: '1', size: 1, page }),
    );
    expect(payPeriods.map(({ primaryId }) => primaryId.entityKey)).toEqual(['0', '1']);
  },
);

test('Dates, unsaved checks and missing lists in a save response are read as in any other response', async () => {
  const payPeriod = { payPeriodId: 7, payPeriodStatusId: 'ENTRY', checkDate: '2026-12-24' };
  const check = {
    id: { entityKey: null, correlationId: 'a' },
    addsToPayEarnings: null,
    deductions: [{ correlationId: 'b' }],
  };
  serviceAnswers(() => ({ data: { payPeriod, payPeriodChecks: [check] } }));
  const answer = await payrollService.saveChecks(key, { payees: [] });
  expect(answer.payPeriod?.checkDate?.day).toBe('2026-12-24');
  const [saved] = answer.payPeriodChecks ?? [];
  expect(saved?.id.entityKey).toBeUndefined();
  expect(saved?.payComponents).toMatchObject([{ id: null, kind: 'deduction' }]);
});

test.each([
  ['an unpaid check has no lines', { grossAmount: null }, []],
  ['a paid check is incomplete', { grossAmount: 1960 }, undefined],
  ['a vendor’s check has no lines', { checkType: { value: 'VENDOR' }, grossAmount: 310.1 }, []],
])('If the response contains no lists of lines, %s', async (_, amounts, lines) => {
  serviceAnswers(() => ({
    data: [{ pk: 1, checks: [{ id: { correlationId: 'a' }, ...amounts }] }],
  }));
  const [payee] = await payrollService.checks(key, { pks: ['1'] });
  expect(payee?.checks?.[0]?.payComponents).toEqual(lines);
});

test('Check IDs sent beside the other fields are read, and a line with only an ID is identified by it', async () => {
  const saved = { id: 5, correlationId: 'a', payEarnings: [{ id: 6 }] };
  const unsaved = { correlationId: 'b', payEarnings: [] };
  serviceAnswers(() => ({ data: [{ pk: 1, checks: [saved, unsaved] }] }));
  const [payee] = await payrollService.checks(key, { pks: ['1'] });
  expect(payee?.checks?.map(({ id }) => id)).toEqual([
    { entityKey: '5', correlationId: 'a' },
    { correlationId: 'b' },
  ]);
  expect(payee?.checks?.[0]?.payComponents).toMatchObject([{ id: '6', correlationId: '6' }]);
});

test('A payee without a check can come with null instead of a list, or with no list', async () => {
  serviceAnswers(() => ({
    data: [{ checks: null }, {}, { checks: null, totals: { checkCount: 1 } }],
  }));
  const payees = await payrollService.checks(key, { pks: ['1', '2', '3'] });
  expect(payees.map(({ checks }) => checks)).toEqual([[], [], undefined]);
});

test('Imported hours can be numbers, and a person without hours can come without a list', async () => {
  const components = [{ cltPcId: null, name: 'Travel', value: 3 }, { cltPcId: 1001 }];
  const workerChecks = [{ id: 1, payComponents: components }, { id: 2 }];
  serviceAnswers(() => ({ data: { status: 'DONE', preview: { workerChecks } } }));
  const { preview } = await payrollService.timeAnalysis({ ...key, id: '5' });
  expect(preview!.workerChecks.map(({ payComponents }) => payComponents)).toEqual([
    [
      { cltPcId: undefined, name: 'Travel', value: '3' },
      { cltPcId: '1001', value: null },
    ],
    [],
  ]);
});

test.each([{}, { messages: [] }, { messages: [{ messageId: '200 OK' }] }])(
  'A pay distribution is saved if the service responds with %j',
  async (answer) => {
    serviceAnswers(() => answer);
    const saving = payrollService.saveDistribution(key, {
      pk: '1',
      correlationId: 'a',
      shares: [],
    });
    expect(answerMessagesOf(await saving)).toEqual([]);
  },
);

const loadTaxes = () =>
  payrollService.withholdings(key, { pk: '1', correlationId: 'a', isPrecalculated: false });

test('Taxes without IDs are identified by their state and name', async () => {
  const tax = (name: string, state: unknown = 'OHIO') => ({ state, name });
  const ohio = { id: '39', value: 'OHIO', name: 'Ohio' };
  serviceAnswers(() => ({
    data: { localWithholdings: [tax('Columbus'), tax('Dayton', ohio)], stateWithholdings: null },
  }));
  const { localWithholdings, stateWithholdings } = await loadTaxes();
  expect(localWithholdings.map(({ id }) => id)).toEqual(['OHIO Columbus', 'OHIO Dayton']);
  expect(stateWithholdings).toEqual([]);
});

const line = { clientPayCompId: '1', hours: 8 };
test.each<{ title: string; data: object; load: () => Promise<unknown>; expected: object }>([
  {
    title: 'a tax',
    data: { federalWithholdings: [{ name: 'Income' }] },
    load: loadTaxes,
    expected: {
      federalWithholdings: [
        { amount: null, percent: null, selectedCalculationMethod: null, doNotWithhold: false },
      ],
    },
  },
  {
    title: 'a check and its lines',
    data: [{ pk: '1', checks: [{ id: { correlationId: 'a' }, payComponents: [line] }] }],
    load: () => payrollService.checks(key, { pks: ['1'] }),
    expected: [
      {
        checks: [
          {
            netPayAmount: null,
            overdStartDate: null,
            payComponents: [{ ...line, calcTypeId: null, overrideAmount: null }],
          },
        ],
      },
    ],
  },
  {
    title: 'a pay component',
    data: { clientPayComponents: [{ name: 'Regular' }] },
    load: () => payrollService.clientPayrollData(key),
    expected: {
      clientPayComponents: [{ name: 'Regular', calcTypeId: null, overtimeFactor: null }],
    },
  },
  {
    title: 'a distribution without shares',
    data: { isOverridden: false },
    load: () => payrollService.distribution({ ...key, pk: '1', correlationId: 'a' }),
    expected: { shares: [] },
  },
])(
  'Fields missing from the response are read as empty: $title',
  async ({ data, load, expected }) => {
    serviceAnswers(() => ({ data }));
    expect(await load()).toMatchObject(expected);
  },
);

test.each([
  ['may see', true, {}],
  ['may not see', false, null],
])(
  'Missing pay rates are read as none or as hidden, depending on whether the user %s them',
  async (_, visible, rates) => {
    inject(ClientEntitlementsService).setComponentPermissions({
      '': { components: { V1_PAYRATE_SALARY_AMOUNTS: { visible } } },
    });
    serviceAnswers(() => ({
      data: [
        { pk: '1', worker: { allPayRates: null } },
        { pk: '2', worker: {} },
      ],
    }));
    const payees = await payrollService.payees(key);
    expect(payees.map(({ worker }) => worker?.allPayRates)).toEqual([rates, rates]);
  },
);

test.each([
  ['IN_PROGRESS', 'STARTED'],
  ['Ready', 'COMPLETE'],
  ['ERROR', 'FAILED'],
])('A report status sent as %s is read as %s', async (status, expected) => {
  serviceAnswers(() => ({ data: { reports: [{ report: 'PYRJRN_PDF', status }] } }));
  const answer = await payrollService.processingStatus({ ...key, reports: 'PYRJRN_PDF' });
  expect(answer.reports).toMatchObject([{ status: expected }]);
});

test('Hours are entered and paid as hours even if the service sends numeric rate types', async () => {
  inject(ClientEntitlementsService).setComponentPermissions({
    '': { components: { V1_PAYRATE_SALARY_AMOUNTS: { visible: true } } },
  });
  const rate = (payRateTypeId: string, amount: number) => ({ payRateTypeId, rate: amount });
  const checks = [
    {
      id: 'c',
      correlationId: 'c',
      payComponents: [
        { id: '7', payRateTypeId: '1009811' },
        { id: '8', payRateTypeId: 'UNIT' },
      ],
    },
  ];
  serviceAnswers(() => ({
    data: [
      {
        pk: '1',
        checks,
        worker: {
          allPayRates: [rate('1009811', 22.5), rate('1009812', 30), rate('AMOUNT', 900)],
          organizationRates: [{ organization: { id: '3', name: 'Bar' }, rates: { 1009811: 25 } }],
        },
      },
      { pk: '2', workerPayType: 'SALARY', worker: { allPayRates: [rate('1009811', 2500)] } },
    ],
  }));
  const [hourly, salaried] = await payrollService.checks(key, { pks: ['1', '2'] });
  expect(salaried!.worker?.allPayRates).toEqual({ AMOUNT: 2500 });
  expect(hourly!.worker?.allPayRates).toEqual({ HOUR: 22.5, AMOUNT: 900 });
  expect(hourly!.worker?.organizationRates?.[0]?.rates).toEqual({ HOUR: 25 });
  expect(hourly!.checks![0]!.payComponents.map(({ payRateTypeId }) => payRateTypeId)).toEqual([
    'HOUR',
    'UNIT',
  ]);
});

test('Pay rates can also come as a list', async () => {
  inject(ClientEntitlementsService).setComponentPermissions({
    '': { components: { V1_PAYRATE_SALARY_AMOUNTS: { visible: true } } },
  });
  serviceAnswers(() => ({
    data: [{ pk: '1', worker: { allPayRates: [{ payRateTypeId: 'HOUR', rate: 22.5 }] } }],
  }));
  const [payee] = await payrollService.payees(key);
  expect(payee?.worker?.allPayRates).toEqual({ HOUR: 22.5 });
});

test.each([
  { name: 'Terminated' },
  { id: 'TERMINATED' },
  { value: 'TERMINATED', name: 'Ya no trabaja aquí' },
])(
  'A former employee is recognized if the service sends the status as %o',
  async (employmentStatusType) => {
    serviceAnswers(() => ({ data: [{ pk: '1', worker: { employmentStatusType } }] }));
    const [payee] = await payrollService.payees(key);
    expect(payee?.worker?.employmentStatusType?.name).toBe('Terminated');
  },
);

// The change was successful. If the page relied on the missing data, it would fail.
test.each<[string, object, () => Promise<PayPeriodWithTotals>]>([
  [
    'standard pay',
    { payees: [{ pk: '1' }] },
    () => awaitPaidPayees(key, payrollService.autoPay(key, { payPeriod: {} as never })),
  ],
  ['a deletion', { payPeriod: { payPeriodId: 7 } }, () => deleteCheck(key, '1', '5')],
])(
  'Payroll status and totals that are missing from the response are loaded separately: %s',
  async (_, data, change) => {
    serviceAnswers((address) => {
      if (address.includes('/grouptotals')) return { data: { hours: 40 } };
      return {
        data: address.includes('/payperiods')
          ? { payPeriodId: 7, payPeriodStatusId: 'ENTRY' }
          : data,
      };
    });
    expect(await change()).toMatchObject({
      payPeriod: { payPeriodStatusType: { id: 'ENTRY' } },
      totals: { ALL: { hours: 40 } },
    });
  },
);

test.each([
  ['gone', [], true],
  ['still there', [{ id: { entityKey: '5' }, payComponents: [] }], false],
])(
  'If the response doesn’t say whether a check was deleted, the page looks it up: %s',
  async (_, checks, isDeleted) => {
    serviceAnswers((address) => {
      if (address.includes('/delete')) return { messages: [{ messageId: '200 OK' }] };
      if (address.includes('/checks?')) return { data: [{ pk: '1', checks }] };
      return {
        data: {
          primaryId: { entityKey: '7' },
          payPeriodStatusType: { id: 'ENTRY' },
          checkCount: 0,
        },
      };
    });
    const deletion = deleteCheck(key, '1', '5');
    if (isDeleted) await expect(deletion).resolves.toBeDefined();
    else await expect(deletion).rejects.toThrow();
  },
);
