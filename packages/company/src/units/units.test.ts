/*
 * Checks the two ways of building an option tree from company units: from a flat list with parent
 * keys, and from the nested summary that the service returns. The first test uses hand-written
 * units. The second signs in to the sandbox first, because the request needs the caid of the
 * user's first client.
 */
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { companyService } from '../client/client';
import { unitOptions, unitOptionsFromList } from './units';

/**
 * The name doubles as the key, so a test can refer to a parent by its name.
 */
const unit = (name: string, parent?: string) => ({
  primaryId: { entityKey: name },
  name,
  parent: parent ? { entityKey: parent } : undefined,
});

test('Units are nested below their parents, and a unit with a missing parent moves to the top level', () => {
  const options = unitOptionsFromList([
    unit('Shop', 'Main Street'),
    unit('Main Street'),
    unit('Bakery', 'Main Street'),
    unit('Kiosk', 'gone'),
    { primaryId: { entityKey: 'A' }, fullName: 'Annex' },
  ]);
  // Units are sorted by name before they are grouped, so both levels come out in order: Annex,
  // Kiosk, Main Street, and Bakery before Shop. Annex is sorted by its `fullName`, as it has no
  // `name`.
  expect(options).toEqual([
    { id: 'A', displayName: 'Annex' },
    { id: 'Kiosk', displayName: 'Kiosk' },
    {
      id: 'Main Street',
      displayName: 'Main Street',
      children: [
        { id: 'Bakery', displayName: 'Bakery' },
        { id: 'Shop', displayName: 'Shop' },
      ],
    },
  ]);
});

test('The unit options match the company structure that the service returns', async () => {
  const { caid } = signInToSandbox('admin').user.clients[0]!;
  const { summary } = await companyService.units({ caid });
  const [company] = unitOptions([summary]);
  expect(company?.children?.map(({ displayName }) => displayName)).toEqual([
    'Harbor Market',
    'Main Street',
  ]);
});
