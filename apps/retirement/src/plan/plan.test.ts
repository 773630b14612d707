import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { loadPlans } from '../shared/client';
import { isStatic } from './documents/open-document';
import { sharesOf, shareText } from './funds/shares';
import { hasSeparateMatch, withdrawalLimitTexts } from './summary/rules';

test.each([
  [{ isMatchAllowed: true, safeHarborElections: { safeHarborType: 'enhanced' } }, true],
  [
    {
      isMatchAllowed: true,
      isSafeHarborAllowed: true,
      safeHarborElections: { safeHarborType: 'enhanced' },
    },
    false,
  ],
  [
    {
      isMatchAllowed: true,
      isSafeHarborAllowed: true,
      safeHarborElections: { safeHarborType: 'non_elective' },
    },
    true,
  ],
  [{ isSafeHarborAllowed: true, safeHarborElections: { safeHarborType: 'non_elective' } }, false],
])('Checks whether a plan has a match besides its safe harbor match: %j', (allowed, isOwn) => {
  expect(hasSeparateMatch(allowed)).toBe(isOwn);
});

test.each([
  [
    { limitType: 'Y', numberOfWithdrawalsPerYear: 1, numberOfWithdrawalsPerPlan: 2 },
    'per.year',
    'once',
  ],
  [
    { limitType: 'P', numberOfWithdrawalsPerYear: 1, numberOfWithdrawalsPerPlan: 2 },
    'per.plan',
    'twice',
  ],
  [{ limitType: 'Y', numberOfWithdrawalsPerPlan: 2 }, undefined, undefined],
  [{}, undefined, undefined],
] as const)(
  'The summary says how often money can be withdrawn: %j',
  (withdrawals, limit, times) => {
    const texts = withdrawalLimitTexts(withdrawals);
    expect(texts?.limit.slice(-8)).toBe(limit);
    expect(texts?.times.split('.').at(-1)).toBe(times);
  },
);

test('A plan that a colleague has started appears after a minute', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { requestsTo } = signInToSandbox('admin');
  for (const wait of [0, 30_000, 30_000]) {
    vi.setSystemTime(Date.now() + wait);
    await loadPlans({ company: undefined });
  }
  expect(requestsTo('/plans')).toHaveLength(2);
});

test('Amounts that are sent as text count towards the shares', () => {
  const shares = sharesOf({ BOND: '60.00', MID_CAP: '20.00' } as never);
  const used = shares.filter(({ amount }) => amount > 0);
  expect(used).toMatchObject([
    { assetClass: 'MID_CAP', share: 25 },
    { assetClass: 'BOND', share: 75 },
  ]);
});

test('Shares are whole percentages that add up, and small ones are still shown', () => {
  const shares = sharesOf({
    LARGE_CAP: 333,
    MID_CAP: 333,
    BOND: 332,
    MONEY_MARKET: 2,
    NEW_CLASS: 0,
  });
  const used = shares.filter(({ amount }) => amount > 0);
  expect(used.map(({ assetClass, share }) => [assetClass, shareText(share)])).toEqual([
    ['LARGE_CAP', '34.0%'],
    ['MID_CAP', '33.0%'],
    ['BOND', '33.0%'],
    ['MONEY_MARKET', '<1.0%'],
  ]);
  expect(sharesOf({}).every(({ share }) => share === 0)).toBe(true);
});

test.each([
  ['retirementStaticDocument', 'https://files.example.com/guide.pdf', true],
  ['retirementStaticDocument', 'https://elsewhere.example/?from=files.example.com', false],
  ['retirementStaticDocument', 'https://files.example.com.elsewhere.example/guide.pdf', false],
  ['planDocument', 'https://files.example.com/guide.pdf', false],
])(
  'A document with the link type %s at %s comes from the firm’s own site: %s',
  (rel, href, isOwn) => {
    expect(isStatic({ rel, href }, 'https://files.example.com')).toBe(isOwn);
  },
);
