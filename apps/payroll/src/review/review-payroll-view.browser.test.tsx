import '@vandrel/zarnet/styles/base.css';
import { Logger } from '@vandrel/framework/logger';
import axe from 'axe-core';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ActionsPlace } from '../stage/stage-actions';
import { openReview, payPeriodOf, refuse, totals } from './review-for-tests';
import { ReviewPayrollView } from './review-payroll-view';

for (const name of [
  'review',
  'review.payment',
  'review.reports',
  'review.deadlines',
  'drawer.wireThreshold.wireThresholdDrawerMessageHelper',
])
  Logger.get(`vandrel.app.payroll.${name}`).level = 'OFF';

let root: Root;
let foot: HTMLElement;
beforeEach(() => {
  foot = document.body.appendChild(document.createElement('header'));
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  root.unmount();
  vi.unstubAllGlobals();
});

const show = () =>
  root.render(
    <ActionsPlace value={foot}>
      <ReviewPayrollView />
    </ActionsPlace>,
  );
const button = (name: string) => page.getByRole('button', { name, exact: true });

const parts = {
  totals: '$1,960.00',
  missing: '1 person gets no check',
  approvals: '2 people need',
  payment: 'Same-day direct deposit',
  delivery: 'Courier box',
  reports: 'Payroll Journal',
  days: 'business days',
};
test('what is found first shows first, however long the rest takes', async () => {
  await openReview({ '/changeRequests': () => new Promise(() => undefined) });
  show();
  for (const [name, text] of Object.entries(parts))
    if (name !== 'approvals') await expect.element(page.getByText(text).first()).toBeVisible();
});

test.each<[string, string | undefined, keyof typeof parts | undefined, maySubmit: boolean]>([
  ['/loadPayrollTotals', 'The totals didn’t load', 'totals', false],
  ['/payrollsubmissions', 'We can’t tell whether this payroll has been submitted', undefined, false],
  ['/workerswithoutchecks', 'We couldn’t check everything', 'missing', true],
  ['/changeRequests', undefined, 'approvals', true],
  ['/payrolloverrides', 'The ways to pay didn’t load', 'payment', true],
  ['/rtpEligibility', 'which of the faster ways', undefined, true],
  ['/packagecontents', 'The delivery didn’t load', 'delivery', true],
  ['/runreport/preprocessdelivery', 'We couldn’t get the reports', 'reports', true],
  ['/holidays', undefined, 'days', true],
])('when %s fails, the rest of the page is there', async (address, failure, missing, maySubmit) => {
  await openReview({ [address]: 503 });
  show();
  for (const [name, text] of Object.entries(parts)) if (name !== missing) await expect.element(page.getByText(text).first()).toBeVisible();
  if (failure) await expect.element(page.getByText(failure)).toBeVisible();
  if (missing) await expect.element(page.getByText(parts[missing], { exact: true })).not.toBeInTheDocument();
  const submit = [...foot.querySelectorAll('zrt-button')].find((one) => one.textContent === 'Submit payroll');
  expect(submit !== undefined && !submit.hasAttribute('disabled')).toBe(maySubmit);
});

test('a payroll is confirmed, sent once and then said to be submitted, for a screen reader too', async () => {
  const { sent } = await openReview();
  show();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').dblClick();
  await expect.element(button('Not yet')).toBeVisible();
  await button('Submit payroll').last().dblClick();
  await expect.element(page.getByText('Your payroll is submitted')).toBeVisible();
  expect(sent('/payrollsubmissions')).toMatchObject([{ payrollVersion: '7' }]);
  await expect.element(button('Submit payroll')).not.toBeInTheDocument();
  const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
});

test('a refusal says why, with what has changed since; whoever has gone on to something else is told there', async () => {
  const { answers } = await openReview();
  const ask = answers['/payrollsubmissions'] as (body: unknown) => unknown;
  let said = Promise.resolve(refuse('Somebody has changed it.'));
  answers['/payrollsubmissions'] = (body) => (body ? said : ask(body));
  const submit = async () => {
    await expect.element(button('Submit payroll')).toBeEnabled();
    await button('Submit payroll').click();
    await button('Submit payroll').last().click();
  };
  show();
  await expect.element(page.getByText(parts.totals).first()).toBeVisible();
  answers['/loadPayrollTotals'] = { ...totals, payrollTotal: { earningsDecimal: 2000 } };
  await submit();
  await expect.element(page.getByRole('alert')).toHaveTextContent(/not submitted.*Somebody has changed it/);
  await expect.element(page.getByText('$2,000.00').first()).toBeVisible();

  let answer!: (refusal: Response) => void;
  said = new Promise((resolve) => {
    answer = resolve;
  });
  await submit();
  await expect.element(page.getByText('Your payroll is being submitted')).toBeVisible();
  root.render(null);
  answer(refuse('The bank is closed.'));
  await expect.element(page.getByText('Bakery, check date January 16, 2099: The bank is closed.')).toBeVisible();
});

test('money has to come by wire, though nobody here knows this kind of wire yet', async () => {
  const holds = { payrollHolds: [], wireTransfer: { wireTransferType: { name: 'OTHER' } } };
  await openReview({ '/payrollsubmissions': { payPeriod: payPeriodOf('1'), holds, submission: null } });
  show();
  await expect.element(page.getByText('People are paid as soon as the money is here.')).toBeVisible();
  await expect.element(page.getByText(parts.totals).first()).toBeVisible();
});

test('an answer that comes after the page has gone shows on no other', async () => {
  let answer!: (totals: object) => void;
  const late = new Promise<object>((resolve) => {
    answer = resolve;
  });
  const holds = { payrollHolds: [{ id: 1, message: 'Held for a reason.' }] };
  const { answers } = await openReview({ '/payrollsubmissions': () => late });
  show();
  await expect.element(page.getByText(parts.totals).first()).toBeVisible();
  const payPeriod = answers['/payperiods/'] as object;
  root.render(null);
  await openReview({}, '2');
  show();
  await expect.element(page.getByText(parts.totals).first()).toBeVisible();
  answer({ payPeriod, holds, submission: null });
  await expect.element(button('Submit payroll')).toBeEnabled();
  await expect.element(page.getByText('Held for a reason.')).not.toBeInTheDocument();
});
