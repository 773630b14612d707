import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { goals } from './goals-service';

test.each([
  [
    'in a list, with days alone',
    { id: '7', tags: ['Performance', 'Training'], startDate: '2026-01-05' },
  ],
  [
    'joined, with the time of each day',
    { id: 7, tags: 'Performance|Training', startDate: '2026-01-05T00:00:00Z' },
  ],
  [
    'joined, and days as people write them',
    { id: 7, tags: 'Performance|Training|', startDate: '1/5/2026' },
  ],
])('Reads a goal with its tags %s', async (_, goal) => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: '/goals', body: [goal] });
  const [found] = await goals.list({ ssoCaid: 'A10071', weid: 'W1000' });
  expect(found).toMatchObject({
    id: '7',
    tags: ['Performance', 'Training'],
    startDate: '2026-01-05',
    subjectWEId: 'W1000',
  });
});
