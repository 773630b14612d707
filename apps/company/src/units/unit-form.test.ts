import { organizationService } from '@vandrel/company/organizations';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { candidatesFor } from './candidates';
import { UnitEntry } from './unit-form';
import { unitsOf } from './unit-service';
import { withAll } from './unit-tree';

async function start() {
  const visitor = signIn('admin');
  const company = visitor.user.clients[0]!;
  const entry = new UnitEntry(company);
  const form = await entry.open();
  const [place] = entry.choices!.places;
  return { ...visitor, company, entry, form: { ...form, name: 'Kiosk', places: [place!.primaryId.entityKey] } };
}

test('a new unit is there once, at its places only, however often it has to be saved', async () => {
  const { company, entry, form, conditions, loseNextAnswer } = await start();
  loseNextAnswer('/organizations');
  conditions.add({ address: '/locations', status: 500, times: 1 });
  await expect(entry.save(form)).rejects.toMatchObject({ messageGroup: { messages: [{ text: 'company.unit.placesNotSaved' }] } });
  const id = await entry.save({ ...form, name: 'Kiosk 2' });
  const all = withAll([(await unitsOf(company)).root!]).map(({ displayName }) => displayName);
  expect(all.filter((name) => name.startsWith('Kiosk'))).toEqual(['Kiosk 2']);
  const places = await organizationService.locations({ caid: company.caid, organizationId: id, filter: 'CURRENT' });
  expect(places.map(({ locationId }) => locationId.entityKey)).toEqual(form.places);
});

test('only who works at one of its places can be assigned to it', async () => {
  const { company, entry, form, alter } = await start();
  const id = await entry.save(form);
  const candidates = await candidatesFor(company, id);
  expect(candidates.length).toBeGreaterThan(0);
  expect(new Set(candidates.map(({ locationId }) => locationId))).toEqual(new Set(form.places));
  alter('/employees', (answer) => delete answer.orgHierarchy);
  expect(await candidatesFor(company, id)).toEqual([]);
});
