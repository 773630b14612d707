import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';

const sandbox = sandboxPerTest('admin');
const { ask, jsonOf } = sandbox;

test('A company can register for the engagement product only after agreeing to share its data', async () => {
  const register = 'POST /sandbox/outside/engage/register?display-id=0071%204482';
  const agree = 'POST /engage-rem/data-terms/agree';
  const status = () => jsonOf('admin', 'GET /engage-rem/integration-status?displayId=0071%204482');
  expect(await ask('admin', register)).toMatchObject({ status: 409 });
  // This user may not set up the product.
  expect(await ask('cbennett', agree, { caid: 'A10071' })).toMatchObject({ status: 403 });

  await ask('admin', agree, { caid: 'A10071' });
  expect(await status()).toEqual({ isIntegrated: false });
  await ask('admin', register);
  expect(await status()).toEqual({ isIntegrated: true });
});

test('Approving an expense lowers the number waiting, and users can’t approve other people’s expenses', async () => {
  const summary = async (username: string) => {
    const answer = await ask(username, 'GET /expenses-rem/companies/A10071/user-summary');
    return answer.status === 204 ? undefined : answer.json();
  };
  const { data, linkMap } = await summary('admin');
  expect(data).toEqual({
    delinquentApproverEnabled: true,
    delinquentForApproval: 2,
    awaitingMyApproval: 4,
  });
  const approve = (username: string) => {
    const form = new FormData();
    form.set('id', 'A10071-0');
    return ask(username, `POST ${linkMap.awaiting_my_approval.href}`, form);
  };
  await approve('supervisor');
  expect((await approve('employee')).status).toBe(403);
  expect((await summary('admin')).data.awaitingMyApproval).toBe(4);
  await approve('admin');
  expect((await summary('admin')).data).toMatchObject({
    delinquentForApproval: 1,
    awaitingMyApproval: 3,
  });
  expect(await summary('bookkeeper')).toBeUndefined();
});
