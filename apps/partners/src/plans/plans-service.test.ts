import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { planService } from './plans-service';

test('a company that has chosen nothing yet has its plans all the same, where the service leaves out what is empty', async () => {
  signInToSandbox('group').conditions.add({
    body: [{ type: 'DENTAL', plans: [{ id: 'D1', name: 'Basic' }], serviceAreas: [{ name: 'Ohio' }] }],
  });
  expect(await planService.offerings({ caid: 'A10150' })).toEqual([
    {
      type: 'DENTAL',
      plans: [{ id: 'D1', name: 'Basic' }],
      selected: [],
      isWaived: false,
      serviceAreas: [{ name: 'Ohio', employees: [] }],
    },
  ]);
});
