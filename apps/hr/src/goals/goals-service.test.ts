import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { goals } from './goals-service';

test.each([
  [
    'as a list, and days without a time',
    { id: '7', tags: ['Performance', 'Training'], startDate: '2026-01-05' },
  ],
  [
    'as one text, and days with a time',
    { id: 7, tags: 'Performance|Training', startDate: '2026-01-05T00:00:00Z' },
  ],
  [
    'as one text, and days like 1/5/2026',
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
