import { organizationService } from '@vandrel/company/organizations';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { loadCandidates } from './candidates';
import { UnitEditor } from './unit-form';
import { unitsOf } from './unit-service';
import { withDescendants } from './unit-tree';

async function startNewUnit() {
  const visitor = signInToSandbox('admin');
  const company = visitor.user.clients[0]!;
  const editor = new UnitEditor(company);
  const form = await editor.open();
  const [place] = editor.choices!.places;
  return {
    ...visitor,
    company,
    editor,
    form: { ...form, name: 'Kiosk', places: [place!.primaryId.entityKey] },
  };
}

test('A new organization is created once with its locations, even if saving takes several attempts', async () => {
  const { company, editor, form, conditions, loseNextAnswer } = await startNewUnit();
  loseNextAnswer('/organizations');
  conditions.add({ address: '/locations', status: 500, times: 1 });
  await expect(editor.save(form)).rejects.toMatchObject({
    messageGroup: { messages: [{ text: 'company.unit.placesNotSaved' }] },
  });
  const id = await editor.save({ ...form, name: 'Kiosk 2' });
  const { root } = await unitsOf(company);
  const names = withDescendants([root!]).map(({ displayName }) => displayName);
  expect(names.filter((name) => name.startsWith('Kiosk'))).toEqual(['Kiosk 2']);
  const places = await organizationService.locations({
    caid: company.caid,
    organizationId: id,
    filter: 'CURRENT',
  });
  expect(places.map(({ locationId }) => locationId.entityKey)).toEqual(form.places);
});

test('Only employees at one of its locations can be assigned to an organization', async () => {
  const { company, editor, form, alter } = await startNewUnit();
  const id = await editor.save(form);
  const candidates = await loadCandidates(company, id);
  expect(candidates.length).toBeGreaterThan(0);
  expect(new Set(candidates.map(({ locationId }) => locationId))).toEqual(new Set(form.places));
  alter('/employees', (answer) => delete answer.orgHierarchy);
  expect(await loadCandidates(company, id)).toEqual([]);
});
