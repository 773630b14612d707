import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { connectionStatusSettingsOf, createdByLabel, groupItems } from './applications/connections';
import { frameAddress } from './applications/frame-address';
import { stateNames } from './coverage/states';
import { balanceOf } from './offers/balance';
import { accessibleBalances } from './offers/offers-service';
import { getPlanCost } from './plans/cost';
import type { IntegratedApplication } from './records/applications';
import type { PlanCost } from './records/plans';

const application: IntegratedApplication = {
  id: 'till',
  name: 'Tillpoint',
  type: 'INT_PTNR',
  createdByUser: 'Nora Okafor',
};

test.each([
  [
    'https://a.example/setup?lang=en&mode=full#top',
    { address: 'https://a.example/setup?lang=en&mode=chromeless&display-id=417' },
  ],
  [
    'https://a.example:8443/c/:lang/x?lang=en&lang=es',
    { address: 'https://a.example:8443/c/es/x?display-id=417&mode=chromeless' },
  ],
  [
    'marketplace/till',
    {
      failure: expect.stringMatching(
        /^Integrated Apps Drawer: Malformed URL - partnerId: till - error: ./,
      ),
    },
  ],
  ['javascript:alert(1)', { failure: expect.stringContaining('Malformed') }],
  ['data:text/html,x', { failure: expect.stringContaining('Malformed') }],
  ['', { failure: 'Integrated Apps Drawer: Missing URL - partnerId: till' }],
])('The page address %j of a partner is checked before it is shown', (marketplaceUrl, found) => {
  expect(frameAddress({ ...application, marketplaceUrl }, '417')).toEqual(found);
});

test.each<[Partial<IntegratedApplication>, string | undefined]>([
  [{}, 'createdByIntegrated'],
  [{ name: 'Plain' }, 'createdBy'],
  [{ type: 'MARKETPLACE' }, 'createdBy'],
  [{ name: 'Vandrel Pay®' }, 'createdByVandrel'],
  [{ name: 'Vandrel Pay®', type: 'MARKETPLACE' }, undefined],
  [{ createdByUser: '' }, undefined],
])('The label says who connected the app, given %o', (more, label) => {
  expect(createdByLabel({ ...application, ...more }, ['Plain'])).toBe(
    label && `connectedApps.${label}`,
  );
});

test.each<{
  connectionStatus?: string;
  connectionSubstatus?: string;
  group: string;
  status?: string;
}>([
  { connectionStatus: 'CONNECTED', group: 'connected', status: 'CONNECTED' },
  {
    connectionStatus: 'CONNECTED',
    connectionSubstatus: 'TAA_SETUP_NEEDED',
    group: 'actionNeeded',
    status: 'TAA_SETUP_NEEDED',
  },
  {
    connectionStatus: 'PENDING',
    connectionSubstatus: 'TAA_SETUP_NEEDED',
    group: 'actionNeeded',
    status: 'PENDING',
  },
  { connectionStatus: 'EXPIRED', group: 'actionNeeded', status: 'EXPIRED' },
  { connectionStatus: 'READY', group: 'others', status: 'READY' },
  { connectionStatus: 'SUSPENDED', group: 'others' },
  { group: 'others' },
])(
  'A connected app with the status $connectionStatus and substatus $connectionSubstatus is listed in the right group',
  ({ connectionStatus, connectionSubstatus, group, status }) => {
    const one = { ...application, connectionStatus, connectionSubstatus };
    expect(groupItems([one])).toMatchObject({ [group]: [one] });
    expect(connectionStatusSettingsOf(one)?.text).toBe(status && `connectedApps.status.${status}`);
  },
);

test('State names are listed once and in normal capitalization', () => {
  const states = ['NEW YORK', null, 'new york', 'DISTRICT OF COLUMBIA'].map(
    (state) => ({ state }) as { state: string },
  );
  expect(stateNames(states)).toEqual(['District Of Columbia', 'New York']);
});

test.each([
  [[1234.5], 'en', '$1,234.50'],
  [[1234.5], 'es', '$1.234,50'],
  [[0.1, 0.2], 'en', '$0.30'],
  [[0], 'en', '$0.00'],
] as const)(
  'Balances of %j are added up and written as usual in the language %s',
  (amounts, locale, text) => {
    expect(balanceOf(amounts, locale)).toEqual({ isZero: amounts[0] === 0, text });
  },
);

test('An employee with several jobs sees the available pay from each', async () => {
  signInToSandbox('employee');
  expect(await accessibleBalances(['A10071', 'A10071'])).toEqual([184.5, 184.5]);
});

test.each<[PlanCost, string]>([
  [{ rates: [{ premium: 310.99 }, { premium: 120.75 }] }, '$120 - $310'],
  [{ rates: [{ premium: 1021.5 }] }, '$1,021.50'],
  [{ rates: [{ premium: 21.5 }, { premium: 21.5 }] }, '$21.50'],
  [{ hasAgeVariedCost: true }, 'ageVariedRate'],
  [{ hasAgeOrSalaryVariedCost: true }, 'ageAndSalaryVariedRate'],
  [
    { planCostPerCoverageUnit: { costPerUnit: 0.12, coverageUnit: 1000 } },
    'coverageUnitCost $0.12 $1,000.00',
  ],
  [{ rates: [] }, '\u00a0—'],
])('The benefit plan %j shows its cost as %s', (plan, cost) => {
  expect(getPlanCost(plan, (key, ...args) => [key.split('.').at(-1), ...args].join(' '))).toBe(
    cost,
  );
});
