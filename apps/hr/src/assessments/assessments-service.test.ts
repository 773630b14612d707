import { standardFormatName } from '@vandrel/core/person-name';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { assessments } from './assessments-service';

test('whom the service doesn’t name is known by name, and of namesakes each has their number', async () => {
  const { alter } = signIn('supervisor');
  const namesake = { firstName: 'Anika', lastName: 'Chowdhury' };
  const reviewees = [{ weId: 'W1002' }, { weId: 'W1003', ...namesake }, { weId: 'W1000' }, { weId: 'W1003', ...namesake }];
  alter('reviewer/assessments', (answer) => {
    answer.content = reviewees.map((reviewee, assessmentId) => ({ assessmentId, reviewId: 1, reviewType: 'manager', reviewee }));
  });
  const found = await assessments.toReview('A10071');
  expect(found.map(({ reviewee: { firstName, lastName } }) => standardFormatName(firstName, lastName))).toEqual([
    'Anika Chowdhury (103)',
    'Anika Chowdhury (104)',
    'Marisol Alvarez',
    'Anika Chowdhury (104)',
  ]);
});
