import { workerKeyOf } from '@vandrel/company/organizations';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { loadCandidates, peopleOf } from './candidates';

test('A unit without employees can be opened if the service leaves out empty lists', async () => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: '/employees', body: {}, times: 1 });
  const unit = await peopleOf({ caid: 'A10071', organizationId: '1' }, 'CURRENT');
  expect(unit).toEqual({ people: [], units: [] });
});

test('Employees whose id is an object are found in their unit, and their id is sent back unchanged', async () => {
  const { alter, user, world } = signInToSandbox('admin');
  alter('/employees', ({ partyItems }) => {
    for (const { workerInfo } of partyItems)
      workerInfo.workerID = { entityKey: workerInfo.workerID };
  });
  const [company] = user.clients;
  const { caid } = company!;
  const { people, units } = world.company(caid)!;
  const unit = units.find(({ name }) => name === 'Deliveries')!;
  const members = people.filter((person) => person.unit === unit).map(({ weid }) => weid);
  const found = await peopleOf({ caid, organizationId: `${unit.id}` }, 'CURRENT');
  expect(found.people.map(workerKeyOf)).toEqual(members);
  const candidates = await loadCandidates(company!, `${unit.id}`);
  expect(candidates.length).toBeGreaterThan(1);
  for (const { id, workerId } of candidates) expect(workerId).toEqual({ entityKey: id });
});
