import { httpStatusOf } from '@vandrel/framework/errors';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { bankFaultIds, type NewBank, systemBanks } from '../../src/banks/banks';
import { funding, type ProductAssignment } from '../../src/products/products';
import { companyProfile } from '../../src/profile/profile';

const refusalOf = async (answer: Promise<unknown>) => {
  const error: any = await answer.then(
    () => undefined,
    (one) => one,
  );
  return [httpStatusOf(error), error?.causedBy?.data?.messages?.[0]?.messageId];
};

const site = (correlationId: string, city: string) => ({
  correlationId,
  locationCode: 'Z',
  streetAddress: '1 Main Street',
  city,
  state: 'OH',
  zipCode: '432151200',
});
const bank = (change: Partial<NewBank> = {}): NewBank => ({
  bankName: 'Riverside Savings',
  routingNumber: '044000037',
  fractionFormNumber: 'OH 56-1551/441',
  bankSitesMap: { one: site('one', 'Columbus'), two: site('two', 'Dayton') },
  ...change,
});

test('Staff can add a bank and change its sites, and companies find its name by routing number', async () => {
  signInToSandbox('staff');
  const added = await systemBanks.addBank({ requestId: 'new' }, bank());
  expect(await systemBanks.addBank({ requestId: 'new' }, bank())).toEqual(added);
  const { id, bankSitesMap } = added!;
  const [first, second] = Object.keys(bankSitesMap!);
  const at = `/bankSitesMap/${first}/city`;
  const changed = await systemBanks.changeBank({ id }, [
    { op: 'add', path: at, value: 'Akron' },
    { op: 'add', path: '/bankSitesMap/three', value: site('three', 'Toledo') },
  ]);
  expect(Object.values(changed!.bankSitesMap!).map(({ city }) => city)).toEqual([
    'Akron',
    'Dayton',
    'Toledo',
  ]);
  expect(Object.entries(changed!.bankSitesMap!).every(([key, one]) => key === one.id)).toBe(true);
  expect(
    await refusalOf(systemBanks.changeBank({ id }, [{ op: 'add', path: at, value: '' }])),
  ).toEqual([422, bankFaultIds.site]);

  await systemBanks.removeSite({ id, siteId: first! });
  expect(Object.keys((await systemBanks.bank({ id })).bankSitesMap!)[0]).toBe(second);
  await systemBanks.removeSite({ id, siteId: second! });
  const [last] = Object.keys((await systemBanks.bank({ id })).bankSitesMap!);
  expect(await refusalOf(systemBanks.removeSite({ id, siteId: last! }))).toEqual([
    422,
    bankFaultIds.lastSite,
  ]);

  const account = { caid: 'A10071', cltAcctNbr: '0071 4482', guid: 'guid-staff-lindgren' };
  expect(await companyProfile.bank({ ...account, rte: '044000037' })).toMatchObject([
    { bankName: 'Riverside Savings' },
  ]);
});

test.each<[string, string, Partial<NewBank>, ...unknown[]]>([
  [
    'a routing number that can’t be one',
    'staff',
    { routingNumber: '044000038' },
    422,
    bankFaultIds.routingNumber,
  ],
  ['no name', 'staff', { bankName: ' ' }, 422, bankFaultIds.name],
  ['no site', 'staff', { bankSitesMap: {} }, 422, bankFaultIds.site],
  ['all that it needs, by staff in the restricted role', 'limited', {}, 403, undefined],
  ['all that it needs, by a company’s administrator', 'admin', {}, 403, undefined],
])('Refuses to add a bank with %s', async (_what, username, change, ...refusal) => {
  signInToSandbox(username);
  expect(await refusalOf(systemBanks.addBank({ requestId: 'new' }, bank(change)))).toEqual(refusal);
});

test('An account can fund a product for some units, and one account always stays the primary one', async () => {
  signInToSandbox('admin');
  const caid = 'A10071';
  const [first, second] = await funding.accounts({ caid });
  expect(first!.products!).toHaveLength((await funding.products({ caid })).length);
  expect(second!.products).toEqual([]);
  const fund = (account: typeof first, isPrimary: boolean, ...assignments: ProductAssignment[]) =>
    funding.fund(
      { caid, clientBankAccountId: account!.clientBankAccountId, product: 'NET_PAY' },
      { isPrimary, assignments },
    );
  const shop: ProductAssignment = { kind: 'ORGANIZATION', id: '113' };
  await fund(second, false, shop, { kind: 'LOCATION', id: 'P120' });
  expect((await funding.accounts({ caid }))[1]!.products).toMatchObject([
    {
      product: 'NET_PAY',
      assignments: [{ name: 'Main Street / Shop' }, { name: 'Harbor Market' }],
    },
  ]);
  expect(await refusalOf(fund(first, true, { kind: 'LOCATION', id: 'P999' }))).toEqual([
    422,
    'GONE201',
  ]);
  expect(await refusalOf(fund(first, false))).toEqual([422, 'FUND252']);
  await fund(second, true);
  const accounts = await funding.accounts({ caid });
  expect(
    accounts.map(({ products }) =>
      products!.some(({ product, isPrimary }) => product === 'NET_PAY' && isPrimary),
    ),
  ).toEqual([false, true]);
});
