import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { clientAccessOf } from '@vandrel/sandbox/services/client-access';
import { expect, test } from 'vitest';
import { companyActivityNames, restrictedRoleId, taskNames, templateNames } from '../src/codes';
import type { OnboardingTemplate } from '../src/records';
import { answerWithMessageIds } from './answer-with-message-ids';

const sandbox = sandboxPerTest('owner');

const ask = (username: string, address: string, sent?: object) =>
  answerWithMessageIds(sandbox.ask(username, address, sent));
const copl = (caid: string) => `/onboarding-rem/copl/onboarding-clients/${caid}`;
const users = '/onboarding-rem/v1/companies/A10170/users';

const templatesOf = async (caid = 'A10170'): Promise<OnboardingTemplate[]> =>
  (await ask('owner', `GET ${copl(caid)}/progress`)).content.templates;
const company = async (caid?: string) => (await templatesOf(caid))[0]!;
const taskIn = (template: OnboardingTemplate, name: string) =>
  template.activities.flatMap((one) => one.tasks).find((one) => one.name === name)!;
const openIn = ({ activities: all }: OnboardingTemplate) =>
  all.flatMap(({ tasks: some }) =>
    some
      .filter(
        ({ status, isBlocked }) => !isBlocked && status !== 'COMPLETED' && status !== 'DISABLED',
      )
      .map(({ name }) => name),
  );

/** Changes the status of several tasks in one request. */
async function set(username: string, status: string, names: readonly string[], caid = 'A10170') {
  const all = await templatesOf(caid);
  const ids = names.map(
    (name) => all.map((template) => taskIn(template, name)).find(Boolean)!.companyTaskId,
  );
  const patches = [{ op: 'replace', path: '/status', value: status }];
  return ask(
    username,
    `PATCH ${copl(caid)}/company-tasks`,
    ids.map((companyTaskId) => ({ companyTaskId, patches })),
  );
}

test('Completing a setup task opens the tasks that follow', async () => {
  const steps: [string[], string[]][] = [
    [[taskNames.firstSteps], [taskNames.generalInformation]],
    [[taskNames.generalInformation], [taskNames.legalInformation]],
    [[taskNames.legalInformation], [taskNames.bankAccount, taskNames.mainContact]],
    [[taskNames.mainContact, taskNames.bankAccount], []],
  ];
  const counts: number[] = [];
  for (const [names, next] of steps) {
    expect(await set('owner', 'COMPLETED', names)).toMatchObject({ status: 204 });
    const template = await company();
    expect(openIn(template)).toEqual(next);
    counts.push(template.numberOfCompletedActivities);
  }
  expect(counts).toEqual([1, 1, 2, 4]);
  const [done, people] = await templatesOf();
  expect(done!.status).toBe('COMPLETED');
  expect(people!.status).toBe('NOT_STARTED');
  expect(people!.isBlocked).toBe(false);
  const { content } = await ask(
    'owner',
    `GET ${copl('A10170')}/client-templates?templateName=${templateNames.company}&projection=tasks`,
  );
  expect(content.clientTemplates).toHaveLength(1);
  expect(content.clientTemplates[0].clientActivities[0]).toMatchObject({
    totalTasks: 1,
    completedTasks: 1,
    clientTasks: [{ status: 'Disabled' }, { status: 'Completed' }],
  });
});

test('A task can’t be completed before it is open, and a refused request changes nothing', async () => {
  expect(
    await set('owner', 'COMPLETED', [taskNames.firstSteps, taskNames.bankAccount]),
  ).toMatchObject({ status: 409, ids: ['SETUP101'] });
  expect((await company()).status).toBe('NOT_STARTED');
  await set('owner', 'COMPLETED', [taskNames.firstSteps]);
  expect(await set('owner', 'DONE', [taskNames.generalInformation])).toMatchObject({ status: 400 });
  expect(await set('owner', 'COMPLETED', ['COMPANY_REVIEW'])).toMatchObject({ status: 403 });
});

test('The bank account task is locked for staff with the restricted role', async () => {
  const assigned = await Promise.all(
    ['staff', 'limited'].map(async (username) => {
      const { guid } = sandbox.world.users.find((user) => user.username === username)!;
      const { content } = await ask(
        username,
        `GET /onboarding-rem/v1/companies/A10170/users/${guid}/roleassignments`,
      );
      const search = { criteria: 'CLIENT_NAME', input: 'quince' };
      const { clientList } = await sandbox.jsonOf(
        username,
        'POST /landing_remote/v1/client-search',
        search,
      );
      const { branch } = clientList[0].platformGroup;
      return content.some((one: any) => one.role.id === restrictedRoleId && one.branch === branch);
    }),
  );
  expect(assigned).toEqual([false, true]);
  await set('owner', 'COMPLETED', [taskNames.firstSteps]);
  await set('limited', 'COMPLETED', [taskNames.generalInformation]);
  await set('limited', 'COMPLETED', [taskNames.legalInformation]);
  expect(await set('limited', 'COMPLETED', [taskNames.bankAccount])).toMatchObject({ status: 403 });
  expect(await ask('limited', 'GET /company-rem/A10170/clientbankaccounts')).toMatchObject({
    status: 403,
  });
  expect(await set('staff', 'COMPLETED', [taskNames.bankAccount])).toMatchObject({ status: 204 });
});

test('An invited administrator can sign in and help to set up the company', async () => {
  const invitation = {
    firstName: 'Wanda',
    lastName: 'Sorrel',
    emailAddress: 'Wanda.Sorrel@example.com',
    role: { id: 'HR_ADMIN' },
  };
  expect(await ask('partner', `POST ${users}/invite`, invitation)).toMatchObject({ status: 403 });
  expect(
    await ask('owner', `POST ${users}/invite`, { ...invitation, emailAddress: 'wanda' }),
  ).toMatchObject({ ids: ['SETUP302'] });
  const { content: invited } = await ask('owner', `POST ${users}/invite`, invitation);
  expect(sandbox.world.outbox).toMatchObject([
    { to: 'wanda.sorrel@example.com', text: expect.stringContaining('“wanda.sorrel”') },
  ]);
  const { content: all } = await ask('owner', `GET ${users}`);
  expect(all.map(({ firstName, isInvited, role }: any) => [firstName, isInvited, role.id])).toEqual(
    [
      ['Odile', false, 'SUPER_ADMIN'],
      ['Sam', false, 'COMPANY_ADMIN'],
      ['Wanda', true, 'HR_ADMIN'],
    ],
  );
  const signIn = await sandbox.fetch('/landing_remote/login', {
    method: 'POST',
    body: JSON.stringify({ username: 'wanda.sorrel', password: 'sandbox' }),
  });
  expect(signIn.status).not.toBe(401);
  expect(await ask('wanda.sorrel', `GET ${copl('A10170')}/progress`)).toMatchObject({
    status: 200,
  });
  expect(await ask('wanda.sorrel', `GET ${copl('A10171')}/progress`)).toMatchObject({
    status: 403,
  });

  const phone = { country: '1', areaCode: '614', number: '5550199' };
  const operations = Object.entries(phone).map(([part, value]) => ({
    op: 'replace',
    path: `/primaryTelephone/${part}`,
    value,
  }));
  expect(await ask('owner', `PATCH ${users}/${invited.userId}`, operations)).toMatchObject({
    content: { primaryTelephone: phone },
  });
});

test('The last super administrator of a company can’t give up the role', async () => {
  const { content } = await ask('owner', `GET ${users}`);
  const [odile, sam] = content.map(({ userId }: { userId: string }) => `PATCH ${users}/${userId}`);
  const role = (value: string) => [{ op: 'replace', path: '/role/id', value }];
  expect(await ask('owner', odile, role('HR_ADMIN'))).toMatchObject({
    status: 409,
    ids: ['SETUP301'],
  });
  expect(await ask('owner', sam, role('SUPER_ADMIN'))).toMatchObject({ status: 200 });
  expect(await ask('owner', odile, role('HR_ADMIN'))).toMatchObject({ status: 200 });
  expect(await ask('owner', sam, role('HR_ADMIN'))).toMatchObject({ status: 403 });
});

test('Outdated documents are deleted once, and then need no further cleanup', async () => {
  const isNeeded = async (caid: string) =>
    (await ask('owner', `GET /company-rem/${caid}/documents/cleanup`)).content.isNeeded;
  expect(await Promise.all(['A10170', 'A10171', 'A10172'].map(isNeeded))).toEqual([
    false,
    false,
    true,
  ]);
  const [session] = sandbox.world.sessions.values();
  clientAccessOf(sandbox.world).begin('0172 6035', session!, true);
  await sandbox.fetch('/company-rem/A10172/documents/cleanup', { method: 'POST' });
  expect(await isNeeded('A10172')).toBe(false);
  expect(companyActivityNames.mainContact).toBe(
    (await company('A10171')).activities.find(({ status }) => status === 'ACTION_NEEDED')?.name,
  );
});
