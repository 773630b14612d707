import { inject } from '@vandrel/framework/injector';
import type { PayrollInsight } from '@vandrel/payroll/records';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { exitsFor } from './exits';
import { HealthService } from './health-service';
import { aggregateInsightsWithWorkers, issuesOf } from './insight-groups';
import { payRateOf, standardPayOf } from './remote-records';

const asSent = (value: unknown) => JSON.parse(JSON.stringify(value));
const company = { caid: 'A10122', displayId: '0122 3318' } as never;

test('A new pay rate and an approved bank change update existing checks and clear their issues', async () => {
  const { world } = signInToSandbox('group');
  const book = world.book('payroll', 'A10122');
  const health = inject(HealthService);
  const issueTypes = async () => {
    const insightGroups = await health.loadInsightGroups('A10122');
    return insightGroups.map(({ type }) => type);
  };
  expect(await issueTypes()).toEqual(['MISSING_PAY_RATE', 'DIRECT_DEPOSIT_APPROVAL']);

  const payees = [...book.payees.values()];
  const payee = payees.find(({ worker }) => worker && !worker.rate)!;
  const payPeriod = book.payPeriods.find(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  )!;
  const check = structuredClone(book.checksOf(book.payPeriods[0]!, payee)[0]!);
  Object.assign(check.id, { entityKey: undefined, correlationId: 'new' });
  const [hours] = check.payComponents;
  Object.assign(hours!, { hours: 10, rate: null, amount: null });
  check.payComponents = [hours!];
  book.storeCheck(payPeriod, payee, check);

  const rate = { targetPayType: 'HOURLY', amount: '21.50' } as const;
  const weid = payee.worker!.partyID!;
  await health.saveRate('A10122', weid, rate);
  // Sends the same rate again, as the page does after a lost response.
  await health.saveRate('A10122', weid, rate);
  expect(book.checksOf(payPeriod, payee)[0]).toMatchObject({ grossAmount: 215 });

  const [{ change }] = (await health.loadBankChanges('A10122')) as [any];
  await health.decideBankChange(company, change, 'APPROVE');
  expect(await health.decideBankChange(company, change, 'DECLINE')).toBe('APPROVE');
  const payeeWithNewAccount = payees.find(({ worker }) => worker?.partyID === change.weid);
  expect(payeeWithNewAccount?.deposits).toEqual([
    expect.objectContaining({ name: change.wished[0].accountNumber }),
  ]);
  expect(await issueTypes()).toEqual([]);
});

test('A bank change is approved with its original ID, even if that is a number', async () => {
  const { conditions, bodiesSentTo } = signInToSandbox('group');
  conditions.add({ inOtherForms: true });
  const health = inject(HealthService);
  const [{ change }] = (await health.loadBankChanges('A10122')) as [any];
  await health.decideBankChange(company, change, 'APPROVE');
  const [{ params }] = bodiesSentTo('approveDirectDeposit');
  expect(params[0].attrs).toContainEqual({
    name: 'changeRequestId',
    value: Number(change.changeRequestId),
    changed: true,
  });
});

test('After a lost response, the result is the rate or decision already saved, not a later choice', async () => {
  const { world, loseConnection } = signInToSandbox('group');
  const payroll = world.book('payroll', 'A10122');
  const { weid } = payroll.health.insights().find(({ type }) => type === 'MISSING_PAY_RATE')!;
  const health = inject(HealthService);
  const [{ change }] = (await health.loadBankChanges('A10122')) as [any];
  const rate = (amount: string) =>
    health.saveRate('A10122', weid!, { targetPayType: 'HOURLY', amount });

  const reconnectAfterRate = loseConnection('savePayRate');
  await expect(rate('21.50')).rejects.toThrow();
  await expect(rate('25')).rejects.toThrow();
  reconnectAfterRate();
  expect(await rate('25')).toMatchObject({ amount: '21.50' });

  const reconnectAfterApproval = loseConnection('approveDirectDeposit');
  await expect(health.decideBankChange(company, change, 'APPROVE')).rejects.toThrow();
  reconnectAfterApproval();
  expect(await health.decideBankChange(company, change, 'DECLINE')).toBe('APPROVE');
});

test('A lost response doesn’t make a retry overwrite a colleague’s pay rate', async () => {
  const { world, conditions, bodiesSentTo } = signInToSandbox('group');
  const payroll = world.book('payroll', 'A10122');
  const { weid } = payroll.health.insights().find(({ type }) => type === 'MISSING_PAY_RATE')!;
  conditions.add({ address: 'savePayRate', status: 504, times: 1, delay: 200 });
  const saved = inject(HealthService).saveRate('A10122', weid!, {
    targetPayType: 'HOURLY',
    amount: '21.50',
  });
  await expect.poll(() => bodiesSentTo('savePayRate')).toHaveLength(1);
  payroll.health.enterRate(weid!, 'HOURLY', '12.15');
  await saved;
  const payee = [...payroll.payees.values()].find(({ worker }) => worker?.partyID === weid);
  expect(payee?.person?.pay.rate).toBe('12.15');
});

test('A pay rate is sent with all its attributes in order, and changed ones are marked', () => {
  const record = asSent(payRateOf({ targetPayType: 'HOURLY', amount: '21.50' }));
  const changedNamesIn = (attrs: any[]) =>
    attrs.filter(({ changed }) => changed).map(({ name }) => name);
  const attributeValue = (name: string) =>
    record.attrs.find((attr: any) => attr.name === name).value;
  expect(record.attrs.map(({ name }: any) => name).join()).toBe(
    'isDefault,payRateType,organizationId,timePeriodType,amount,description,shift,lastRaiseDate,splitRate,nextRaiseDate,nextReviewDate,' +
      'standardPay,rateStdHours,rateStdOTHours,useRateStandardHoursIndicator,projectedNextRaiseDate',
  );
  expect(changedNamesIn(record.attrs)).toEqual(['timePeriodType', 'amount', 'splitRate']);
  expect(changedNamesIn(attributeValue('splitRate').attrs)).toEqual(['validateSplitRate']);
  expect(attributeValue('amount')).toBe(21.5);
  expect(attributeValue('lastRaiseDate')).toBe(null);
  expect(attributeValue('splitRate').attrs).toHaveLength(19);
});

test.each([
  [undefined, '1009913'],
  ['1010035', '1010035'],
])('A salary with the pay frequency %s is sent with %s', (payFrequencyId, sentId) => {
  const salary = { targetPayType: 'SALARY', amount: '1', payFrequencyId } as const;
  const { attrs } = asSent(standardPayOf(salary));
  const payFrequency = attrs.find(({ name }: any) => name === 'payFrequency');
  expect(payFrequency.value.id).toBe(sentId);
});

test('Payroll issues appear in order and once per type, and unknown types are left out', () => {
  const insight = (type: string, subtype?: string): PayrollInsight => ({
    insightId: `${type}${subtype}`,
    type,
    subtype,
    weid: 'W1',
    details: {},
  });
  const found = [
    'DIRECT_DEPOSIT_APPROVAL',
    'toString',
    'MISSING_PAY_RATE',
    'DIRECT_DEPOSIT_APPROVAL',
  ].map((type) => insight(type));
  const groups = aggregateInsightsWithWorkers(
    [...found, insight('MISSING_PAY_RATE', 'CONTRACTOR')],
    new Map(),
  );
  expect(issuesOf(groups).map(({ title }) => title)).toEqual([
    'health.issue.banks',
    'health.issue.rate',
    'health.issue.rate',
  ]);
});

test.each([
  [{}, false, ['dashboard']],
  [{ isFromIntelligentDashboardView: true }, false, ['dashboard', 'payroll']],
  [{ isFromPayrollHealthEmailView: true }, false, ['dashboard']],
  [{ isFromPayrollTileView: true }, false, ['payroll']],
  [{ isFromPayrollTileView: true }, true, ['dashboard']],
  [{ isFromPayrollTileView: true, isFromPayrollHealthEmailView: true }, false, []],
])(
  'With no issues left, a user who came with %o (staff: %s) can go on to %o',
  (flags, isInternal, exits) => {
    expect(exitsFor(flags, isInternal)).toEqual(exits);
  },
);
