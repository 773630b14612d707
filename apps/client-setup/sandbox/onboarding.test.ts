import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { clientAccessBookOf } from '@vandrel/sandbox/services/client-access';
import { expect, test } from 'vitest';
import { companyActivityNames, restrictedRoleId, taskNames, templateNames } from '../src/codes';
import type { OnboardingTemplate } from '../src/records';
import { answerWithMessageIds } from './answer-with-message-ids';

const sandbox = sandboxPerTest('owner');

const ask = (username: string, address: string, sent?: object) =>
  answerWithMessageIds(sandbox.ask(username, address, sent));
const clientPathOf = (caid: string) => `/onboarding-rem/copl/onboarding-clients/${caid}`;
const usersPath = '/onboarding-rem/v1/companies/A10170/users';

const templatesOf = async (caid = 'A10170'): Promise<OnboardingTemplate[]> =>
  (await ask('owner', `GET ${clientPathOf(caid)}/progress`)).content.templates;
async function companyTemplate(caid?: string): Promise<OnboardingTemplate> {
  const [template] = await templatesOf(caid);
  return template!;
}
const taskIn = (template: OnboardingTemplate, name: string) =>
  template.activities.flatMap(({ tasks }) => tasks).find((task) => task.name === name)!;
function openTaskNamesIn({ activities }: OnboardingTemplate): string[] {
  const tasks = activities.flatMap((activity) => activity.tasks);
  const openTasks = tasks.filter(
    ({ status, isBlocked }) => !isBlocked && status !== 'COMPLETED' && status !== 'DISABLED',
  );
  return openTasks.map(({ name }) => name);
}

/** Changes the status of several tasks in one request. */
async function setStatus(
  username: string,
  status: string,
  names: readonly string[],
  caid = 'A10170',
) {
  const templates = await templatesOf(caid);
  const idOf = (name: string) =>
    templates.map((template) => taskIn(template, name)).find(Boolean)!.companyTaskId;
  const patches = [{ op: 'replace', path: '/status', value: status }];
  return ask(
    username,
    `PATCH ${clientPathOf(caid)}/company-tasks`,
    names.map((name) => ({ companyTaskId: idOf(name), patches })),
  );
}

test('Completing a setup task opens the tasks that follow', async () => {
  const { firstSteps, generalInformation, legalInformation, bankAccount, mainContact } = taskNames;
  const steps = [
    { completes: [firstSteps], opens: [generalInformation], completedActivities: 1 },
    { completes: [generalInformation], opens: [legalInformation], completedActivities: 1 },
    { completes: [legalInformation], opens: [bankAccount, mainContact], completedActivities: 2 },
    { completes: [mainContact, bankAccount], opens: [], completedActivities: 4 },
  ];
  for (const { completes, opens, completedActivities } of steps) {
    expect(await setStatus('owner', 'COMPLETED', completes)).toMatchObject({ status: 204 });
    const template = await companyTemplate();
    expect(openTaskNamesIn(template)).toEqual(opens);
    expect(template.numberOfCompletedActivities).toBe(completedActivities);
  }
  const [company, people] = await templatesOf();
  expect(company!.status).toBe('COMPLETED');
  expect(people!.status).toBe('NOT_STARTED');
  expect(people!.isBlocked).toBe(false);
  const { content } = await ask(
    'owner',
    `GET ${clientPathOf('A10170')}/client-templates?templateName=${templateNames.company}&projection=tasks`,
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
    await setStatus('owner', 'COMPLETED', [taskNames.firstSteps, taskNames.bankAccount]),
  ).toMatchObject({ status: 409, ids: ['SETUP101'] });
  const template = await companyTemplate();
  expect(template.status).toBe('NOT_STARTED');
  await setStatus('owner', 'COMPLETED', [taskNames.firstSteps]);
  expect(await setStatus('owner', 'DONE', [taskNames.generalInformation])).toMatchObject({
    status: 400,
  });
  expect(await setStatus('owner', 'COMPLETED', ['COMPANY_REVIEW'])).toMatchObject({ status: 403 });
});

test('The bank account task is locked for staff with the restricted role', async () => {
  const checkRestricted = async (username: string): Promise<boolean> => {
    const { guid } = sandbox.world.users.find((user) => user.username === username)!;
    const { content: assignments } = await ask(
      username,
      `GET ${usersPath}/${guid}/roleassignments`,
    );
    const { clientList } = await sandbox.jsonOf(username, 'POST /landing_remote/v1/client-search', {
      criteria: 'CLIENT_NAME',
      input: 'quince',
    });
    const { branch } = clientList[0].platformGroup;
    return assignments.some(
      (assignment: any) => assignment.role.id === restrictedRoleId && assignment.branch === branch,
    );
  };
  expect(await checkRestricted('staff')).toBe(false);
  expect(await checkRestricted('limited')).toBe(true);
  await setStatus('owner', 'COMPLETED', [taskNames.firstSteps]);
  await setStatus('limited', 'COMPLETED', [taskNames.generalInformation]);
  await setStatus('limited', 'COMPLETED', [taskNames.legalInformation]);
  expect(await setStatus('limited', 'COMPLETED', [taskNames.bankAccount])).toMatchObject({
    status: 403,
  });
  expect(await ask('limited', 'GET /company-rem/A10170/clientbankaccounts')).toMatchObject({
    status: 403,
  });
  expect(await setStatus('staff', 'COMPLETED', [taskNames.bankAccount])).toMatchObject({
    status: 204,
  });
});

test('An invited administrator can sign in and help to set up the company', async () => {
  const invitation = {
    firstName: 'Wanda',
    lastName: 'Sorrel',
    emailAddress: 'Wanda.Sorrel@example.com',
    role: { id: 'HR_ADMIN' },
  };
  expect(await ask('partner', `POST ${usersPath}/invite`, invitation)).toMatchObject({
    status: 403,
  });
  expect(
    await ask('owner', `POST ${usersPath}/invite`, { ...invitation, emailAddress: 'wanda' }),
  ).toMatchObject({ ids: ['SETUP302'] });
  const { content: invited } = await ask('owner', `POST ${usersPath}/invite`, invitation);
  expect(sandbox.world.outbox).toMatchObject([
    { to: 'wanda.sorrel@example.com', text: expect.stringContaining('“wanda.sorrel”') },
  ]);
  const { content: administrators } = await ask('owner', `GET ${usersPath}`);
  expect(
    administrators.map(({ firstName, isInvited, role }: any) => [firstName, isInvited, role.id]),
  ).toEqual([
    ['Odile', false, 'SUPER_ADMIN'],
    ['Sam', false, 'COMPANY_ADMIN'],
    ['Wanda', true, 'HR_ADMIN'],
  ]);
  const signIn = await sandbox.fetch('/landing_remote/login', {
    method: 'POST',
    body: JSON.stringify({ username: 'wanda.sorrel', password: 'sandbox' }),
  });
  expect(signIn.status).not.toBe(401);
  expect(await ask('wanda.sorrel', `GET ${clientPathOf('A10170')}/progress`)).toMatchObject({
    status: 200,
  });
  expect(await ask('wanda.sorrel', `GET ${clientPathOf('A10171')}/progress`)).toMatchObject({
    status: 403,
  });

  const phone = { country: '1', areaCode: '614', number: '5550199' };
  const operations = Object.entries(phone).map(([part, value]) => ({
    op: 'replace',
    path: `/primaryTelephone/${part}`,
    value,
  }));
  expect(await ask('owner', `PATCH ${usersPath}/${invited.userId}`, operations)).toMatchObject({
    content: { primaryTelephone: phone },
  });
});

test('The last super administrator of a company can’t give up the role', async () => {
  const { content } = await ask('owner', `GET ${usersPath}`);
  const [odile, sam] = content.map(
    ({ userId }: { userId: string }) => `PATCH ${usersPath}/${userId}`,
  );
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
  const checkNeeded = async (caid: string): Promise<boolean> => {
    const { content } = await ask('owner', `GET /company-rem/${caid}/documents/cleanup`);
    return content.isNeeded;
  };
  expect(await checkNeeded('A10170')).toBe(false);
  expect(await checkNeeded('A10171')).toBe(false);
  expect(await checkNeeded('A10172')).toBe(true);
  const [session] = sandbox.world.sessions.values();
  clientAccessBookOf(sandbox.world).begin('0172 6035', session!, { takesOver: true });
  await sandbox.fetch('/company-rem/A10172/documents/cleanup', { method: 'POST' });
  expect(await checkNeeded('A10172')).toBe(false);
});

test('A company whose main contact has left needs a new one', async () => {
  const { activities } = await companyTemplate('A10171');
  const urgent = activities.filter(({ status }) => status === 'ACTION_NEEDED');
  expect(urgent).toMatchObject([{ name: companyActivityNames.mainContact }]);
});
