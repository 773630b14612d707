import { addDays } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { payrollService } from '@vandrel/payroll/service';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { PayrollRelease, releasePayroll } from './release';
import { payrollTileService } from './tile-service';

const caterer = { caid: 'A10088', clientId: '0088 1720' };
const bakery = { caid: 'A10071', clientId: '0071 4482' };

/**
 * Submits a company's next payroll. The caterer's payroll is then held because of an unpaid
 * invoice.
 */
async function submitNextPayroll({ caid, clientId }: typeof caterer) {
  const visitor = signInToSandbox('admin');
  const { payPeriodId } = (await payrollTileService.current(caid))!;
  const key = { clientId, payPeriodId: `${payPeriodId}` };
  const payees = await payrollService.payees(key);
  await payrollService.payStandard(key, { workerPKs: payees.map(({ pk }) => pk) });
  await payrollService.submitPayroll(key, { submissionId: 'first' });
  const { invoice } = visitor.world.book('payroll', caid).health;
  return {
    ...visitor,
    key,
    payInvoice: () => Object.assign(invoice!, { paidAt: new Date(Date.now() + 1).toISOString() }),
  };
}
const holdTypesOf = async ({ caid }: typeof caterer) => {
  const payPeriod = await payrollTileService.current(caid);
  return payPeriod?.holds?.map(({ type }) => type) ?? [];
};

test('A payroll can be released after its invoice is paid, and only once even if a response is lost', async () => {
  const { key, payInvoice, fetch, conditions, requestsTo, loseNextAnswer } =
    await submitNextPayroll(caterer);
  expect(await holdTypesOf(caterer)).toEqual(['INVOICE']);
  const releases = inject(PayrollRelease);
  await expect(releases.release(key)).rejects.toMatchObject({
    message: 'Critical error releasing payroll',
    messageGroup: {
      messages: [
        { messageText: 'One of our invoices is unpaid. Pay it so we can release your payroll.' },
      ],
    },
  });
  payInvoice();
  expect(await holdTypesOf(caterer)).toEqual(['RELEASE']);

  fetch.mockClear();
  // A colleague may have released it, so nothing is sent until its status is known.
  conditions.add({ address: '/payperiods', status: 500 });
  await expect(releases.release(key)).rejects.toThrow();
  expect(releases.phaseOf(key)).toBeUndefined();
  expect(requestsTo('/release')).toHaveLength(0);
  conditions.clear();

  loseNextAnswer('/release');
  await Promise.all([releases.release(key), releases.release(key)]);
  expect(releases.phaseOf(key)).toBeUndefined();
  expect(requestsTo('/release')).toHaveLength(1);
  const released = await payrollTileService.current(caterer.caid);
  expect(released?.payPeriodStatusId).toBe('RELEASED');
  expect(await holdTypesOf(caterer)).toEqual([]);
  // A payroll that a colleague has already released isn't released again.
  await releases.release(key);
  expect(requestsTo('/release')).toHaveLength(1);
});

test('A payroll without holds is released at its deadline and replaced by the next one after payday', async () => {
  const { key, world } = await submitNextPayroll(bakery);
  const current = () => payrollTileService.current(bakery.caid);
  const { submitDateTime, checkDate, payPeriodStatusId } = (await current())!;
  expect(payPeriodStatusId).toBe('SUBMITTED');
  world.setClock(new Date(submitDateTime!));
  expect(await current()).toMatchObject({
    payPeriodId: key.payPeriodId,
    payPeriodStatusId: 'RELEASED',
  });
  world.setClock(`${addDays(checkDate!, 1)}T12:00Z`);
  expect(await current()).toMatchObject({ payPeriodStatusId: 'INITIAL' });
});

test.each([
  [
    { estimatedAmount: 0, paymentOverride: 'ACH' },
    'payPeriodId=7&clientId=C&skipCheck=true&estimated=0',
  ],
  [{ paymentOverride: 'RTP' }, 'payPeriodId=7&clientId=C&skipCheck=true&paymentOver=RTP'],
] as const)('%j is asked for as %s', async (given, query) => {
  const { fetch } = signInToSandbox('admin');
  fetch.mockResolvedValueOnce(Response.json({}));
  const request = {
    payPeriodId: { entityKey: '7' },
    clientAcctNum: 'C',
    skipTloAndClientSiteCheckVerification: true,
    submitResumeOptions: {},
  };
  await releasePayroll({ ...request, ...given });
  expect(`${fetch.mock.lastCall?.[0]}`.split('?')[1]).toBe(query);
});
