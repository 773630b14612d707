import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { planService } from './plans-service';

test('A company that has chosen no plans yet still sees the available ones', async () => {
  signInToSandbox('group').conditions.add({
    body: [
      { type: 'DENTAL', plans: [{ id: 'D1', name: 'Basic' }], serviceAreas: [{ name: 'Ohio' }] },
    ],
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
