import type { ChangeType } from '@vandrel/company/approvals';
import { changeTypes } from '@vandrel/company/approvals';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const caterer = 'A10088';

async function openRequests() {
  const visitor = await openApplication(manifest, 'ApprovalsApp', 'admin', { caid: caterer });
  const { world } = visitor;
  const approvals = world.book('approvals', caterer);
  const [request] = approvals.changes.filter(
    ({ changeType }) => changeType === changeTypes.clientAccess,
  );
  await page.getByText('Access to the company').click();
  return { ...visitor, approvals, request: request! };
}

test('A request is denied with a reason despite a lost response, and then shows in the history', async () => {
  const { loseNextAnswer, request } = await openRequests();
  // The dialog shows the email address, because requesters can enter any name, even that of a
  // colleague.
  await expect.element(page.getByRole('dialog')).toHaveTextContent(request.requestedBy.email!);
  await button('Deny').click();
  await expect.element(page.getByLabelText('Reason (optional)')).toHaveFocus();
  await page.getByLabelText('Reason (optional)').fill('Please ask Bea first.');
  loseNextAnswer('/decision');
  await button('Deny').click();
  await expect.element(page.getByText('The request is denied.')).toBeVisible();
  expect(request.status).toBe('DECLINED');
  await expect.element(page.getByText('No pending requests')).toBeVisible();
  await page.getByRole('tab', { name: 'History' }).click();
  await page.getByRole('cell', { name: 'Access to the company' }).click();
  await expect.element(page.getByText('Please ask Bea first.')).toBeVisible();
  await expect.element(button('Approve')).not.toBeInTheDocument();
});

test('An approval whose response is lost counts as done, also if the service doesn’t name who decided', async () => {
  const { loseNextAnswer, conditions } = await openRequests();
  conditions.alter('/requests', ({ content }) => {
    for (const request of [content].flat()) delete request.decidedBy;
  });
  loseNextAnswer('/decision');
  await button('Approve').click();
  await expect.element(page.getByText('The request is approved.')).toBeVisible();
});

test('A change request shows the affected employee as its title, and who requested it', async () => {
  await openApplication(manifest, 'ApprovalsApp', 'admin', { caid: 'A10071' });
  await button("Siobhán O'Keeffe").click();
  const drawer = page.getByRole('dialog');
  await expect.element(drawer).toHaveTextContent(/Personal data\s*Siobhán O'Keeffe/);
  await expect.element(drawer).toHaveTextContent(/Requested by\s*Tove Eriksen/);
});

test('A user who decides after a colleague learns who was first, and changes nothing', async () => {
  const { approvals, request, world, bodiesSentTo } = await openRequests();
  const colleague = world.users.find(({ username }) => username === 'cbennett')!;
  const colleagueDeclines = () => approvals.decide(request, colleague, 'DECLINED', 'Unknown here.');
  colleagueDeclines();
  await button('Approve').click();
  await expect
    .element(page.getByText('Cole Bennett has already decided on this request'))
    .toBeVisible();
  await expect.element(page.getByText('Unknown here.')).toBeVisible();
  await expect.element(button('Approve')).not.toBeInTheDocument();
  // Some services accept a second decision, so the page must not send one.
  expect(request.status).toBe('DECLINED');
  expect(bodiesSentTo('/decision')).toEqual([]);
  // There are no unsaved changes any more, so the drawer closes without a question.
  await button('Close').click();
  await expect.element(page.getByText('No pending requests')).toBeVisible();
});

test('A user who decides on a canceled request is told that it was canceled', async () => {
  const { approvals, request } = await openRequests();
  const requesterCancels = () => approvals.withdraw(request);
  requesterCancels();
  await button('Approve').click();
  await expect
    .element(page.getByText(`${request.requestedBy.name} changed or canceled this request`))
    .toBeVisible();
  await expect.element(button('Approve')).not.toBeInTheDocument();
});

test('A request isn’t approved if it has changed since the user opened it', async () => {
  const { world, bodiesSentTo } = await openApplication(manifest, 'ApprovalsApp', 'admin', {
    caid: 'A10071',
  });
  await button('Mateo Moreno').click();
  await expect.element(button('Approve')).toBeVisible();
  const { changes } = world.book('approvals', 'A10071');
  const request = changes.find(({ changeType }) => changeType === changeTypes.directDeposit)!;
  const requesterEdits = (account: string) => {
    request.changes = [{ ...request.changes[0]!, after: account }];
  };
  requesterEdits('Lakeside Credit Union •••• 6666, 100%');
  await button('Approve').click();
  await expect.element(page.getByText('Mateo Moreno changed or canceled this')).toBeVisible();
  expect(bodiesSentTo('/decision')).toEqual([]);
  await button('Close').click();
  await expect.element(page.getByText(/6666/)).toBeVisible();
});

test('An approval rule is created once despite a lost response, and can be changed and deleted', async () => {
  const { loseNextAnswer, world } = await openApplication(manifest, 'ApprovalsApp', 'admin', {
    caid: 'A10071',
  });
  const approvals = world.book('approvals', 'A10071');
  await button('Approval rules').click();
  await button('Add rule').click();
  await button('Save').click();
  await expect.element(page.getByText('Choose at least one.')).toBeVisible();
  await page.getByLabelText('Personal data').click();
  await page.getByLabelText('A specific person').click();
  await page.getByLabelText('Person', { exact: true }).selectOptions('Cole Bennett');
  loseNextAnswer('/rules?requestId');
  await button('Save').click();
  await expect.element(page.getByText('The rule is saved.')).toBeVisible();
  // The list behind the drawer already shows who has to decide now.
  await expect.element(page.getByText('Others', { exact: true })).toBeInTheDocument();
  const [rule] = approvals.rules;
  expect(approvals.rules).toMatchObject([
    { changeTypes: ['PERSONAL_DATA'], changesBy: 'EVERYBODY', approver: { name: 'Cole Bennett' } },
  ]);

  await page.getByText('Cole Bennett').click();
  const colleagueEdits = () => {
    approvals.rules = [{ ...rule!, changesBy: 'EMPLOYEES' }];
  };
  colleagueEdits();
  await page.getByRole('checkbox', { name: 'Employee’s bank account' }).click();
  await button('Save').click();
  await expect
    .poll(() => approvals.rules)
    .toMatchObject([{ changeTypes: ['DIRECT_DEPOSIT', 'PERSONAL_DATA'], changesBy: 'EMPLOYEES' }]);

  await page.getByRole('tab', { name: 'By approver' }).click();
  await page.getByText('Employee’s bank account, Personal data').click();
  await button('Delete').click();
  await button('Delete').last().click();
  await expect.element(page.getByText('No rules yet')).toBeVisible();
  expect(approvals.rules).toEqual([]);
});

test('A specific person can be chosen as approver only if the service lists the approvers', async () => {
  const { conditions } = await openApplication(manifest, 'ApprovalsApp', 'admin', {
    caid: 'A10071',
  });
  conditions.add({ withoutSandboxOnly: true });
  await button('Approval rules').click();
  await button('Add rule').click();
  await expect.element(page.getByLabelText('Personal data')).toBeVisible();
  await expect.element(page.getByLabelText('A specific person')).not.toBeInTheDocument();
});

test('Approvers with the same name, and their rules, are distinguished by email address', async () => {
  const { world } = await openApplication(manifest, 'ApprovalsApp', 'admin', { caid: 'A10071' });
  const approvals = world.book('approvals', 'A10071');
  const namesakes = approvals.approvers.slice(0, 2);
  for (const approver of namesakes) Object.assign(approver, { firstName: 'Jo', lastName: 'Quill' });
  const types: ChangeType[] = ['DIRECT_DEPOSIT', 'PERSONAL_DATA'];
  approvals.rules = namesakes.map(({ guid, email }, index) => ({
    id: `${index}`,
    changeTypes: [types[index]!],
    changesBy: 'EVERYBODY',
    approverType: 'PERSON',
    approver: { guid, email, name: 'Jo Quill' },
  }));
  await button('Approval rules').click();
  await page.getByRole('tab', { name: 'By approver' }).click();
  for (const { email } of namesakes)
    await expect.element(page.getByRole('heading', { name: `Jo Quill (${email})` })).toBeVisible();
  await button('Add rule').click();
  await page.getByLabelText('A specific person').click();
  const { email: secondEmail } = namesakes[1]!;
  await page.getByLabelText('Person', { exact: true }).selectOptions(`Jo Quill (${secondEmail})`);
});
