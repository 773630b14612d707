import { GlobalStateService } from '@vandrel/framework/global-state';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import type { EmployeeLoans, Loan } from '../shared/account-records';
import { openPageAboutAna } from '../shared/ana-for-tests';
import { rels, retirementApps } from '../shared/codes';

const schedule = 'https://plans.example/retirement-rem/ana/loanSchedule';
const loan = (order: number, more: Partial<Loan> = {}): Loan => ({
  order,
  status: 'repayment',
  totalPayments: 60,
  paymentsLeft: 45,
  links: [{ rel: rels.schedule, href: schedule }],
  ...more,
});
const openLoans = (content: EmployeeLoans) =>
  openPageAboutAna(retirementApps.loans, { [rels.employeeLoans]: { content } });
const expectText = (text: string) => expect.element(page.getByText(text)).toBeVisible();
const expectNoText = (text: string) => expect.element(page.getByText(text)).not.toBeInTheDocument();

test.each<{
  title: string;
  eligibility: EmployeeLoans['eligibility'];
  shownTexts: string[];
  absentTexts: string[];
}>([
  {
    title: 'may borrow',
    eligibility: { maxLoansAllowedByPlan: 2, maximumLoanAmount: 1234.5 },
    shownTexts: ['The plan allows two loans at a time', '$1,234.50'],
    absentTexts: [],
  },
  {
    title: 'may have more loans than the texts cover',
    eligibility: { maxLoansAllowedByPlan: 3, maximumLoanAmount: 50 },
    shownTexts: ['$50.00'],
    absentTexts: ['The plan allows'],
  },
  {
    title: 'has nothing to borrow from',
    eligibility: { maxLoansAllowedByPlan: 1, maximumLoanAmount: 0 },
    shownTexts: ['one loan'],
    absentTexts: ['$0.00', 'Can borrow'],
  },
  {
    title: 'may not borrow, whatever the plan allows',
    eligibility: {
      maxLoansAllowedByPlan: 2,
      maximumLoanAmount: 900,
      ineligibleReasons: ['lateLoan'],
    },
    shownTexts: ['Ana can’t take out a loan now. Loan payments are late.', '$0.00'],
    absentTexts: ['$900.00'],
  },
])(
  'An employee who $title sees a matching message about loans',
  async ({ eligibility, shownTexts, absentTexts }) => {
    await openLoans({ eligibility });
    await expectText('Borrowing from the account');
    for (const text of shownTexts) await expectText(text);
    for (const text of absentTexts) await expectNoText(text);
    await expectText('If Ana takes out a loan, it appears here.');
  },
);

test('Only a loan that is still being repaid can be late', async () => {
  const late = { numberOfPaymentsInArrears: 2 };
  await openLoans({ pastLoans: [loan(1, { ...late, status: 'paidOff' }), loan(2, late), loan(3)] });
  await expect.element(page.getByText('15 of 60 payments made').first()).toBeVisible();
  const states = () =>
    [...document.querySelectorAll('.retirement-loan quon-status')].map(
      ({ textContent }) => textContent,
    );
  await expect.poll(states).toEqual(['Paid off', 'Late', 'In repayment']);
});

/** Opens loan 2 of Ana, whose number is 7. `ownerNumber` is the employee it was opened for. */
const openLoan = (ownerNumber: number, terms: Partial<Loan>) =>
  openPageAboutAna(
    retirementApps.loan,
    {
      [rels.employeeLoans]: { content: { pastLoans: [loan(1), loan(2, terms)] } },
      loanSchedule: {
        content: [{ number: 1, dueDate: '2026-03-05', status: 'paid', amount: 0, balance: 4000 }],
      },
    },
    { employeeNumber: ownerNumber, order: 2 },
  );

test('A loan shows its earlier terms if it has any, and its payments below them', async () => {
  const terms = {
    originalBalance: 700,
    oldOriginalBalance: 5000,
    repaymentMethod: 'ach',
    nextPaymentDate: '2026-12-31',
  } as const;
  await openLoan(7, terms);
  await expectText('$5,000.00');
  await expectText('Next payment on 12/31/2026');
  expect(document.querySelector('.retirement-terms')).toHaveTextContent('Paid by--');
  await expect
    .element(page.getByRole('row', { name: /03\/05\/2026.*Paid.*--.*\$0\.00.*\$4,000\.00/ }))
    .toBeVisible();
});

test('A loan that was opened for another employee isn’t shown', async () => {
  await openLoan(8, {});
  await expectText('This is no longer available');
  await expectNoText('Terms of loan 2');
  const setState = vi
    .spyOn(GlobalStateService.prototype, 'setState')
    .mockResolvedValue(undefined as never);
  await button('Loans').last().click();
  expect(setState).toHaveBeenCalledWith({ app: retirementApps.loans }, undefined);
});

test('A loan can be opened by keyboard, even on a phone', async () => {
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  await page.viewport(390, 844);
  await openApplication(manifest, retirementApps.loansAndDistributions);
  await expect.element(button(/^Alvarez, Marisol/).first()).toBeVisible();
});
