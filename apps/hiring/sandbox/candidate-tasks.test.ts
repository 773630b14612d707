import { createSandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { hiringAppId } from '../src/codes';

test('Employees see the hiring application only while they have an open feedback request', async () => {
  const sandbox = createSandbox('admin');
  const { world } = sandbox;
  const modes = () => {
    const employee = world.users.find(({ username }) => username === 'employee')!;
    return world.applicationsOf(employee).find(({ id }) => id === hiringAppId)?.modes;
  };
  expect(modes()).toBeUndefined();
  const { applicant, posting } = world.book('postings', 'A10071').applications[4]!;
  const application = `/canman-rem/account/A10071/jobPosting/${posting.id}/applicant/${applicant.id}`;
  await askAs(sandbox, 'admin', `POST ${application}/feedbackRequest`, { individuals: ['W1000'] });
  expect(modes()).toEqual(['employee']);
  await askAs(sandbox, 'employee', `POST ${application}/rating`, { stars: 4 });
  expect(modes()).toBeUndefined();
});
