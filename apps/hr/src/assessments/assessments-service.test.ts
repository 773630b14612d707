import { standardFormatName } from '@vandrel/core/person-name';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { assessments } from './assessments-service';

test('Employees missing from the response get their names, and those with the same name show a number', async () => {
  const { alter } = signInToSandbox('supervisor');
  const namesake = { firstName: 'Anika', lastName: 'Chowdhury' };
  const reviewees = [
    { weId: 'W1002' },
    { weId: 'W1003', ...namesake },
    { weId: 'W1000' },
    { weId: 'W1003', ...namesake },
  ];
  alter('reviewer/assessments', (answer) => {
    answer.content = reviewees.map((reviewee, assessmentId) => ({
      assessmentId,
      reviewId: 1,
      reviewType: 'manager',
      reviewee,
    }));
  });
  const found = await assessments.assignedAssessments('A10071');
  expect(
    found.map(({ reviewee: { firstName, lastName } }) => standardFormatName(firstName, lastName)),
  ).toEqual([
    'Anika Chowdhury (103)',
    'Anika Chowdhury (104)',
    'Marisol Alvarez',
    'Anika Chowdhury (104)',
  ]);
});

test('An employee’s latest review comes first, whatever order the service returns', async () => {
  const { alter } = signInToSandbox('admin');
  const periods = [
    { startDate: '2025-01-30' },
    { startDate: '6/14/2026, 12:00:00 AM' },
    {},
    { startDate: '2026-03-01T00:00:00' },
  ];
  alter('reviewees/reviews', (answer) => {
    answer.content = periods.map((period, reviewId) => ({ reviewId, period }));
  });
  const reviews = await assessments.reviewsOf('A10071', 'W1000', 'Past');
  expect(reviews.map(({ reviewId }) => reviewId)).toEqual([1, 3, 0, 2]);
});
