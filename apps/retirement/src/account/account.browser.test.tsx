import { button } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { AccountEntry, EntryDetails, RetirementAccount } from '../shared/account-records';
import { openPageAboutAna } from '../shared/ana-for-tests';
import { rels, retirementApps } from '../shared/codes';

const funds = (...names: string[]) => names.map((fundName) => ({ fundName, balancePercent: 50 }));
const deferral: EntryDetails = {
  contributions: ['roth', 'preTax', 'catchUp'].map((source) => ({ source, amount: 4 })),
  amountType: 'percentage',
  frequency: 'biweekly',
};
const increase = (type: string) => ({
  type,
  contribAmount: 1,
  amountType: type === 'PRE' ? 'P' : 'D',
  nextAutoDate: '2027-01-01T00:00:00',
});

const details: [code: string, details: EntryDetails, shown: string][] = [
  [
    'FT',
    { fundTransfer: { sourceFunds: [{ balancePercent: 100 }], destinationFunds: funds('Oak') } },
    'The whole account was rebalanced:50% Oak',
  ],
  [
    'FT',
    { fundTransfer: { sourceFunds: funds('Elm'), destinationFunds: funds('Oak', 'Ash') } },
    'From50% ElmTo50% Oak50% Ash',
  ],
  ['EF', { fundElections: funds('Oak') }, 'Future contributions go into50% Oak'],
  ['SD', deferral, 'Pre-tax 4%Roth 4%Catch-up 4%'],
  [
    'SD',
    {
      contributions: [{ source: 'roth', amount: 40 }],
      amountType: 'flatDollar',
      frequency: 'biweekly',
      annualCompensation: 52000,
    },
    'Roth $40.00 every two weeksEstimated annual pay: $52,000.00',
  ],
  ['LI', { loanNumber: 2, loanAmount: 5000, loanPayment: 96 }, 'Loan 2Amount: $5,000.00'],
  ['LP', { loanNumber: 2, loanAmount: 5000, loanPayment: 96 }, 'Loan 2Amount: $96.00'],
  [
    'AR',
    { autoRebalanceEnabled: false, autoRebalanceFrequency: 'quarterly' },
    'Automatic rebalancing: off',
  ],
  [
    'AR',
    { autoRebalanceEnabled: true, autoRebalanceFrequency: 'quarterly', nextAutoDate: '2027-03-31' },
    'Automatic rebalancing: onEvery quarter, next on Mar 31, 2027',
  ],
  [
    'AR',
    { autoRebalanceEnabled: true, autoRebalanceFrequency: 'new', nextAutoDate: '2027-03-31' },
    'Automatic rebalancing: onNext on Mar 31, 2027',
  ],
  [
    'AI',
    {
      autoIncreaseEnabled: true,
      autoIncreaseActivity: { contribList: [increase('ROT'), increase('PRE')] },
    },
    'Automatic increase: onPre-tax 1% more each timeNext on Jan 1, 2027Roth $1.00 more each timeNext on Jan 1, 2027',
  ],
  [
    'CB',
    { bankAccount: { bankName: 'Elm Bank', accountType: 'savings', lastFourDigits: '1234' } },
    'New bank account: Elm Bank · Savings · •••• 1234',
  ],
  [
    'ED',
    { distributionAmount: 300, bankAccount: { bankName: 'Elm Bank' } },
    '$300.00 paid out to Elm Bank',
  ],
  ['DM', { deliveryMethod: 'mail' }, 'Plan notices are now delivered by mail.'],
  ['DE', {}, 'Chose not to take part in the plan.'],
  ['CA', { address: { street: '4 Elm St' } }, 'New address--'],
  ['XX', { hasError: true }, 'The details can’t be shown now. Try again later.'],
];

test('Clicking an account entry shows the details for its transaction code', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const entry = (
    index: number,
    transactionCode: string,
    transactionDetails: EntryDetails,
  ): AccountEntry => ({
    transactionId: `${index}`,
    transactionCode,
    transactionDetails,
    transactionDescription: `Entry ${index}.`,
    createdDate: '2026-12-01T23:30:00',
  });
  const entries = details.map(([code, entryDetails], index) => entry(index, code, entryDetails));
  const unknownEntry = entry(details.length, 'RD', { distributionAmount: 777 });
  await openPageAboutAna(retirementApps.accountActivity, {
    [rels.activity]: { content: [...entries, unknownEntry] },
  });
  for (const [index, [, , shown]] of details.entries()) {
    await button(`Entry ${index}.`).click();
    // Only one entry is open at a time: the last one that was clicked.
    const openEntry = page.getByRole('button', { expanded: true });
    await expect.element(openEntry).toHaveTextContent(`Entry ${index}.`);
    const detailsId = openEntry.element().getAttribute('aria-controls')!;
    expect(document.getElementById(detailsId)!.textContent?.trim()).toContain(shown);
  }

  // An entry with an unknown code has no details to open, and is logged.
  await expect.element(button(`Entry ${details.length}.`)).not.toBeInTheDocument();
  expect(warn.mock.calls.filter((call) => call.includes('unmapped detail/transaction'))).toEqual([
    ['[retirement]', 'unmapped detail/transaction', 'RD', `${details.length}`],
  ]);
});

test.each<[which: string, account: RetirementAccount, said: string]>([
  [
    'nothing',
    { funds: [{ fundId: 'oak', description: 'Oak', futureContributionAllocationPercentage: 0 }] },
    'Ana has no investments',
  ],
  [
    'nothing yet',
    { funds: [{ fundId: 'oak', description: 'Oak', futureContributionAllocationPercentage: 100 }] },
    'Nothing is invested yet. Ana’s next contribution will go into these funds.',
  ],
  [
    'something',
    {
      accountAsOfDate: '2026-03-05',
      funds: [
        { fundId: 'oak', currentBalance: 12 },
        { fundId: 'ash', futureContributionAllocationPercentage: 1 },
      ],
    },
    'As of Mar 5, 2026',
  ],
  [
    'something with advice',
    {
      funds: [{ fundId: 'oak', currentBalance: 12 }],
      adviceProviderLevel: 'guided',
      adviceProviderLink: { rel: 'advice', href: 'https://advice.example/ana' },
    },
    'Advice provider',
  ],
])('An employee who has %s invested sees a matching message', async (_which, content, said) => {
  await openPageAboutAna(retirementApps.investments, { [rels.account]: { content } });
  await expect.element(page.getByText(said)).toBeVisible();
});

test('The fact sheet of an external fund opens on the fund company’s site', async () => {
  const openWindow = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  const href = 'https://oak.example/sheets/OAK.pdf';
  const funds = [
    {
      fundId: 'oak',
      description: 'Oak',
      currentBalance: 12,
      links: [{ rel: 'externalFundFactSheet', href }],
    },
  ];
  await openPageAboutAna(retirementApps.investments, { [rels.account]: { content: { funds } } });
  await button('Oak').click();
  await button('Fact sheet').click();
  expect(openWindow).toHaveBeenCalledWith(href, '_blank');
});

test('An employee’s page can’t be opened without the link to it', async () => {
  await openPageAboutAna(retirementApps.investments, {});
  await expect.element(page.getByText('You don’t have access to this page')).toBeVisible();
});

test('A card that fails to load doesn’t affect the others, and loads after a retry', async () => {
  const conditions = await openPageAboutAna(retirementApps.employee, {
    [rels.account]: 500,
    [rels.overview]: {
      content: {
        beneficiaries: [
          { beneficiaryId: 'eva', givenName: 'Eva', allocations: [{ level: 'primary' }] },
        ],
      },
    },
  });
  await expect.element(page.getByText('Eva')).toBeVisible();
  conditions.clear();
  const funds = [
    { fundId: 'oak', currentBalance: 0.1 },
    { fundId: 'ash', currentBalance: 0.2 },
  ];
  conditions.add({ address: `/ana/${rels.account}`, body: { content: { funds } } });
  await button('Try again').click();
  await expect.element(page.getByText('$0.30')).toBeVisible();
});
