import { expect, test, vi } from 'vitest';
import { record } from '../answers/answers';
import { ClientEntitlementsService } from '../entitlements/entitlements';
import { inject } from '../injector/injector';
import { get, put, restService } from '../rest-service/rest-service';
import { asSeen, guarded, hasSame, loadRights, maskNumbers, pickWithHidden } from './rights';

interface Person {
  name: string;
  salary: number | null;
  accounts: { bank: string; number: string }[];
}
const sentPerson: Person = {
  name: 'Ruiz',
  salary: 52000,
  accounts: [12345678, 87655678].map((number) => ({ bank: 'Lake', number: `${number}` })),
};
const people = guarded(
  restService('people', {
    one: record(get<Person>()('/:caid/one')),
    save: put<unknown, object>()('/:caid/one'),
  }),
  ({ caid }) => loadRights(caid, { pay: 'PAY', numbers: 'BANK' }),
  {
    one: { salary: 'pay', accounts: { number: (text, { numbers }) => maskNumbers(text, numbers) } },
  },
);

/** Loads the person for a user with these rights to the salary and to the account numbers. */
async function read({ pay, bank }: Record<'pay' | 'bank', object | undefined>) {
  inject(ClientEntitlementsService).setComponentPermissions({
    // A right that is undefined is left out of the response.
    A1: { components: JSON.parse(JSON.stringify({ PAY: pay, BANK: bank })) },
  });
  const fetch = vi.fn(async (_address: string, _init?: RequestInit) => Response.json(sentPerson));
  vi.stubGlobal('fetch', fetch);
  const save = async (changed: object) => {
    await people.save({ caid: 'A1' }, changed);
    return JSON.parse(`${fetch.mock.calls.at(-1)![1]!.body}`);
  };
  return { person: await people.one({ caid: 'A1' }), save };
}

const open = { visible: true };
test.each([
  { title: 'left out', right: undefined, salary: null, number: '••••••' },
  { title: 'closed', right: { visible: false }, salary: null, number: '••••••' },
  { title: 'masked', right: { visible: true, masked: true }, salary: null, number: '••••••' },
  {
    title: 'masked in part',
    right: { visible: true, masked: true, partialMask: true },
    salary: null,
    number: '••••5678',
  },
  { title: 'open', right: open, salary: 52000, number: '12345678' },
])(
  'If the right is $title, the page gets only what the user may see, and a save keeps the rest',
  async ({ right, salary, number }) => {
    const { person, save } = await read({ pay: right, bank: right });
    expect(JSON.parse(JSON.stringify(person))).toMatchObject({
      salary,
      accounts: [{ number }, {}],
    });
    expect(await save({ person: { ...person, name: 'Ruiz Vega' } })).toEqual({
      person: { ...sentPerson, name: 'Ruiz Vega' },
    });
    expect(await save(pickWithHidden(person, ['salary']))).toEqual({ salary: 52000 });
  },
);

test('A custom rule can hide more than a masked right does', async () => {
  await read({ pay: open, bank: open });
  const rights = await loadRights('A1', { pay: 'PAY' });
  expect(
    asSeen(
      rights,
      { salary: (salary: number, { pay }) => (pay.isEnabled ? salary : null) },
      sentPerson,
    ),
  ).toMatchObject({ salary: null });
});

test('A value that the user enters in place of a hidden one is saved, in the right account', async () => {
  const closed = { visible: false };
  const { person, save } = await read({ pay: closed, bank: closed });
  const [first, second] = person.accounts;
  expect(hasSame('number', first!, { ...first! })).toBe(true);
  expect(hasSame('number', first!, second!)).toBe(false);
  expect(
    await save({ ...person, salary: 60000, accounts: [second, { ...first, number: '999' }] }),
  ).toEqual({
    ...sentPerson,
    salary: 60000,
    accounts: [sentPerson.accounts[1], { bank: 'Lake', number: '999' }],
  });
});
