import { DrawerManager } from '@vandrel/framework/drawers';
import { onEvent } from '@vandrel/framework/eventing';
import { draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { addManifests } from '@vandrel/framework/manifests';
import type { ClientPayrollProduct } from '@vandrel/payroll/records';
import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { button } from '@vandrel/sandbox/screen-for-tests';
import axe from 'axe-core';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { bakery } from '../../companies-for-tests';
import { PayrollApplicationConstants } from '../../constants';
import { manifest } from '../../manifest';
import { openReview, Review } from '../review-for-tests';
import { reviewedPayroll } from '../reviewed-payroll';
import { PaymentOptions } from './payment-options';

const drawer = page.getByRole('dialog', { name: 'Payment method' });

test('The payment drawer compares the methods and asks before a change is lost', async () => {
  addManifests(manifest);
  const { bodiesSentTo, fetch, conditions, alter, pay } = await openReview();
  // Adds Tove Eriksen, whose bank doesn't accept real-time payments.
  pay('5');
  conditions.add({ address: '/fpaEligibility', status: 503, times: 1 });
  alter('/rtpEligibility', ({ data }) => {
    data.validationErrors = ['LIMIT'];
  });
  draw(
    <>
      <Review />
      <DrawerArea />
    </>,
  );
  await button('Compare').click();
  await drawer.getByRole('button', { name: /Check again which banks/ }).click();
  await expect.element(drawer.getByText('1 of 2 can get real-time payments')).toBeVisible();
  expect(
    fetch.mock.calls.some(([url]) => /sdachEligibility.*fastpaymentawareness=true/.test(`${url}`)),
  ).toBe(true);
  await expect.element(drawer.getByRole('radio', { name: /Real-time/ })).toBeDisabled();
  await drawer.getByRole('radio', { name: /Same-day/ }).click();
  await userEvent.keyboard('{Escape}');
  await button('Stay').click();
  await expect.element(drawer.getByRole('radio', { name: /Same-day/ })).toBeChecked();
  const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);

  await button('Update').click();
  await expect.poll(() => inject(DrawerManager).isOpen).toBe(false);
  await expect.element(page.getByRole('radio', { name: /Same-day/ })).toBeChecked();
  await expect.poll(() => bodiesSentTo('generate')).toMatchObject([{ paymentOverride: 'SDACH' }]);
});

test('Retrying keeps the payment method chosen since, unless it is no longer available', async () => {
  const { conditions, alter } = await openReview(bakery, (visitor) =>
    visitor.alter('/clientpayrolldata', ({ data }) => {
      data.clientPayrollProducts = [{ id: '2001', configurationOptions: [2011] }];
    }),
  );
  const makeUnavailable = (address: string) =>
    alter(address, ({ data }) => {
      data.validationErrors = ['AMOUNT'];
    });
  conditions.add({ address: '/rtpEligibility', status: 503 });
  const loadMethods = async (payment: PaymentOptions) => {
    await payment.load();
    return { shown: payment.selection, submitted: payment.submittedQpoSelection };
  };
  const payment = new PaymentOptions(reviewedPayroll(), () => undefined);
  expect(await loadMethods(payment)).toEqual({ shown: 'SDACH', submitted: undefined });
  payment.choose('ACH');
  conditions.clear();
  expect(await loadMethods(payment)).toEqual({ shown: 'ACH', submitted: 'ACH' });
  payment.choose('RTP');
  makeUnavailable('/rtpEligibility');
  expect(await loadMethods(payment)).toEqual({ shown: 'SDACH', submitted: 'SDACH' });

  const paymentWithoutChoice = new PaymentOptions(reviewedPayroll(), () => undefined);
  expect(await loadMethods(paymentWithoutChoice)).toEqual({ shown: 'SDACH', submitted: 'SDACH' });
  makeUnavailable('/sdachEligibility');
  expect(await loadMethods(paymentWithoutChoice)).toEqual({ shown: 'ACH', submitted: 'ACH' });
  alter('/payrolloverrides', ({ data }) => {
    data.payrollOverrides = [{ productComponentId: 2001, isBlocked: true }];
  });
  const { submitted } = await loadMethods(paymentWithoutChoice);
  expect(paymentWithoutChoice.isDirectDepositBlocked).toBe(true);
  expect(submitted).toBeUndefined();
});

test.each<{
  title: string;
  products: ClientPayrollProduct[] | null;
  status: number;
  isAsUsual: boolean;
  hasChoice: boolean;
}>([
  {
    title: 'with a direct deposit product',
    products: [{ id: '2001', configurationOptions: [] }],
    status: 200,
    isAsUsual: false,
    hasChoice: true,
  },
  {
    title: 'with unknown product numbers',
    products: [{ id: '1010035', configurationOptions: [1] }],
    status: 200,
    isAsUsual: true,
    hasChoice: true,
  },
  { title: 'without products', products: null, status: 200, isAsUsual: true, hasChoice: true },
  {
    title: 'if the methods of this payroll can’t be loaded',
    products: [{ id: '2001', configurationOptions: [] }],
    status: 503,
    isAsUsual: true,
    hasChoice: false,
  },
])(
  'The page says how employees are paid only as far as it is known: $title',
  async ({ products, status, isAsUsual, hasChoice }) => {
    const { conditions } = await openReview(bakery, ({ alter }) =>
      alter('/clientpayrolldata', ({ data }) => {
        data.clientPayrollProducts = products;
      }),
    );
    if (status !== 200) conditions.add({ address: '/payrolloverrides', status });
    const payment = new PaymentOptions(reviewedPayroll(), () => undefined);
    await payment.load();
    expect(payment).toMatchObject({ isAsUsual, hasChoice, isDirectDepositBlocked: false });
  },
);

test('After submission, a payment change shows one warning and is announced each time', async () => {
  await openReview(bakery, (_, payPeriod) => {
    payPeriod.payPeriodStatusType!.id = 'SUBMITTED';
  });
  const warning = answerDialogsWith();
  const announce = vi.fn();
  onEvent(PayrollApplicationConstants.EVENTING_SERVICE_QUICK_PAYMENT_DIRTY, announce);
  const regenerateReports = vi.fn();
  const payment = new PaymentOptions(reviewedPayroll(), regenerateReports);
  const ends = payment.connect();
  await expect.poll(() => payment.qpoLoadingState).toBe(false);
  payment.quickPaymentDrawerOutput({ rtpFlag: false, sdachFlag: false });
  expect(regenerateReports).not.toHaveBeenCalled();
  payment.quickPaymentDrawerOutput({ rtpFlag: true, sdachFlag: true });
  payment.choose('SDACH');
  expect(payment.selection).toBe('SDACH');
  expect(warning).toHaveBeenCalledTimes(1);
  expect(announce).toHaveBeenCalledTimes(2);
  expect(regenerateReports).toHaveBeenCalledTimes(2);
  for (const end of ends) end();
});
