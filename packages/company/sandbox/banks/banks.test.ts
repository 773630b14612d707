import { httpStatusOf } from '@vandrel/framework/errors';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { bankFaultIds, type NewBank, systemBanks } from '../../src/banks/banks';
import { funding, type ProductAssignment } from '../../src/products/products';
import { companyProfile } from '../../src/profile/profile';

const refusalOf = async (answer: Promise<unknown>) => {
  const error: any = await answer.then(
    () => undefined,
    (reason) => reason,
  );
  const [message] = error?.causedBy?.data?.messages ?? [];
  return { status: httpStatusOf(error), messageId: message?.messageId };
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
  const cityOfFirst = `/bankSitesMap/${first}/city`;
  const changed = await systemBanks.changeBank({ id }, [
    { op: 'add', path: cityOfFirst, value: 'Akron' },
    { op: 'add', path: '/bankSitesMap/three', value: site('three', 'Toledo') },
  ]);
  const sites = Object.values(changed!.bankSitesMap!);
  expect(sites.map(({ city }) => city)).toEqual(['Akron', 'Dayton', 'Toledo']);
  expect(Object.keys(changed!.bankSitesMap!)).toEqual(sites.map(({ id }) => id));
  const withoutCity = systemBanks.changeBank({ id }, [{ op: 'add', path: cityOfFirst, value: '' }]);
  expect(await refusalOf(withoutCity)).toEqual({ status: 422, messageId: bankFaultIds.site });

  await systemBanks.removeSite({ id, siteId: first! });
  const siteIds = async () => {
    const bank = await systemBanks.bank({ id });
    return Object.keys(bank.bankSitesMap!);
  };
  const [nextId] = await siteIds();
  expect(nextId).toBe(second);
  await systemBanks.removeSite({ id, siteId: second! });
  const [lastId] = await siteIds();
  expect(await refusalOf(systemBanks.removeSite({ id, siteId: lastId! }))).toEqual({
    status: 422,
    messageId: bankFaultIds.lastSite,
  });

  const account = { caid: 'A10071', cltAcctNbr: '0071 4482', guid: 'guid-staff-lindgren' };
  expect(await companyProfile.bank({ ...account, rte: '044000037' })).toMatchObject([
    { bankName: 'Riverside Savings' },
  ]);
});

test.each<{
  title: string;
  username: string;
  change: Partial<NewBank>;
  status: number;
  messageId?: string;
}>([
  {
    title: 'a routing number that can’t be one',
    username: 'staff',
    change: { routingNumber: '044000038' },
    status: 422,
    messageId: bankFaultIds.routingNumber,
  },
  {
    title: 'no name',
    username: 'staff',
    change: { bankName: ' ' },
    status: 422,
    messageId: bankFaultIds.name,
  },
  {
    title: 'no site',
    username: 'staff',
    change: { bankSitesMap: {} },
    status: 422,
    messageId: bankFaultIds.site,
  },
  {
    title: 'all that it needs, by staff in the restricted role',
    username: 'limited',
    change: {},
    status: 403,
  },
  {
    title: 'all that it needs, by a company’s administrator',
    username: 'admin',
    change: {},
    status: 403,
  },
])('Refuses to add a bank with $title', async ({ username, change, status, messageId }) => {
  signInToSandbox(username);
  const answer = systemBanks.addBank({ requestId: 'new' }, bank(change));
  expect(await refusalOf(answer)).toEqual({ status, messageId });
});

test('An account can fund a product for some units, and one account always stays the primary one', async () => {
  signInToSandbox('admin');
  const caid = 'A10071';
  const [first, second] = await funding.accounts({ caid });
  expect(first!.products!).toHaveLength((await funding.products({ caid })).length);
  expect(second!.products).toEqual([]);
  const payNetPayFrom = (
    account: typeof first,
    change: { isPrimary: boolean; assignments?: ProductAssignment[] },
  ) =>
    funding.fund(
      { caid, clientBankAccountId: account!.clientBankAccountId, product: 'NET_PAY' },
      { assignments: [], ...change },
    );
  const shop: ProductAssignment = { kind: 'ORGANIZATION', id: '113' };
  const market: ProductAssignment = { kind: 'LOCATION', id: 'P120' };
  await payNetPayFrom(second, { isPrimary: false, assignments: [shop, market] });
  expect((await funding.accounts({ caid }))[1]!.products).toMatchObject([
    {
      product: 'NET_PAY',
      assignments: [{ name: 'Main Street / Shop' }, { name: 'Harbor Market' }],
    },
  ]);
  const gone: ProductAssignment = { kind: 'LOCATION', id: 'P999' };
  const withGonePlace = payNetPayFrom(first, { isPrimary: true, assignments: [gone] });
  expect(await refusalOf(withGonePlace)).toEqual({ status: 422, messageId: 'GONE201' });
  const withoutPrimary = payNetPayFrom(first, { isPrimary: false });
  expect(await refusalOf(withoutPrimary)).toEqual({ status: 422, messageId: 'FUND252' });

  await payNetPayFrom(second, { isPrimary: true });
  const accounts = await funding.accounts({ caid });
  const primaryAccounts = accounts.filter(({ products }) =>
    products!.some(({ product, isPrimary }) => product === 'NET_PAY' && isPrimary),
  );
  expect(primaryAccounts.map(({ clientBankAccountId }) => clientBankAccountId)).toEqual([
    second!.clientBankAccountId,
  ]);
});
