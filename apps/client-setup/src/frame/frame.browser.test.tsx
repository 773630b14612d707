import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { companyActivityNames, taskNames, templateNames } from '../codes';
import { manifest } from '../manifest';
import { dashboardAppId } from '../open';
import type { OnboardingTemplate } from '../records';

/** Opens the company's set-up. Changes of the stored activities show after `refresh`. */
async function openCompanySetup() {
  const visitor = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  const book = visitor.world.book('onboarding', visitor.user.clients[0]!.caid);
  const activities = book.activitiesOf(templateNames.company)[0]!;
  const activity = (name: string) => activities.find((stored) => stored.name === name)!;
  const task = (name: string) => book.findTask((stored) => stored.name === name)!.task;
  return { ...visitor, activities, activity, task };
}
const refresh = () => tellChange(SETUP_PROGRESS_CHANGED);
const { information, bankAccount } = companyActivityNames;

test('A blocked task doesn’t block the others, and a task that can’t be done here has no button', async () => {
  const { activity, task } = await openCompanySetup();
  task(taskNames.firstSteps).status = 'COMPLETED';
  activity(information).tasks.reverse();
  activity(bankAccount).waitsForActivities = [];
  task(taskNames.bankAccount).name = 'ANOTHER_TASK';
  refresh();
  await button(/^Start Your company/).click();
  await expect.element(page.getByLabelText('Legal name')).toBeVisible();
  await page.getByText('Company setup').click();
  await expect.element(page.getByText('You can’t finish this here yet')).toBeVisible();
  await expect.element(button(/Bank account/)).not.toBeInTheDocument();
  task(taskNames.legalInformation).status = 'COMPLETED';
  task(taskNames.generalInformation).name = 'ANOTHER_TASK';
  refresh();
  await button(/^Review Your company/).click();
  await expect.element(page.getByText('Legal name')).toBeVisible();
});

test('An unsupported task is listed without a button, and a task without an id can still be done', async () => {
  const { activities, activity, task, alter, bodiesSentTo } = await openCompanySetup();
  activities.push({
    ...activity(companyActivityNames.firstSteps),
    name: 'CS_Pay_History',
    tasks: [{ ...task(taskNames.firstSteps), name: 'PAY_HISTORY' }],
  });
  // Another task has no id.
  alter(
    '/progress',
    ({ content }) => delete content.templates[0].activities[0].tasks.at(-1).companyTaskId,
  );
  refresh();
  await expect.element(page.getByText('Pay History')).toBeVisible();
  await expect.element(button(/Pay History/)).not.toBeInTheDocument();
  await button(/^Start What/).click();
  await button('I have everything').click();
  await expect.element(page.getByText('0 of 5 done')).toBeVisible();
  expect(bodiesSentTo('/company-tasks')).toEqual([]);
});

test('A completed task can be reviewed even if the service gives it an unknown name', async () => {
  const { alter } = await openCompanySetup();
  alter('/progress', ({ content }) => {
    const tasks = [{ name: 'FIRST_STEPS_V2', companyTaskId: 7, status: 'COMPLETED' }];
    Object.assign(content.templates[0], {
      activities: [{ name: 'FC_Before_You_Begin', status: 'COMPLETED', tasks }],
      numberOfCompletedActivities: 1,
      numberOfTotalActivities: 1,
    });
  });
  refresh();
  await button('Review Before You Begin').click();
  await expect.element(button('I have everything')).toBeVisible();
});

test('People can be added even if the service gives the task an unknown name', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'CsoPartyApp', 'owner');
  alter('/progress', ({ content }) => {
    const templates: any[] = content.templates;
    const people = templates.find(({ name }) => name === templateNames.people);
    people.isBlocked = false;
    people.activities = [
      {
        name: 'PS_Add_Worker',
        status: 'CREATED',
        tasks: [{ name: 'PEOPLE_1', companyTaskId: 7, status: 'CREATED' }],
      },
    ];
  });
  refresh();
  await button(/^Start .*people/i).click();
  await expect.element(button('Import')).toBeVisible();
  await expect.poll(() => bodiesSentTo('/company-tasks')).toHaveLength(1);
});

test('A task is started and completed only once, and a failed refresh keeps the user’s entries', async () => {
  const { conditions, bodiesSentTo, requestsTo } = await openCompanySetup();
  const sentStatuses = () => {
    const changes: { patches: { value: string }[] }[] = bodiesSentTo('/company-tasks').flat();
    return changes.flatMap(({ patches }) => patches.map(({ value }) => value));
  };
  await button(/^Start What/).click();
  conditions.add({ address: '/company-tasks', status: 500, times: 1 });
  await button('I have everything').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('I have everything').click();
  await expect.element(page.getByText('1 of 4 done')).toBeVisible();
  expect(sentStatuses()).toEqual(['COMPLETED', 'COMPLETED']);

  await button(/^Review/).click();
  await button('I have everything').click();
  await expect.element(page.getByText('1 of 4 done')).toBeVisible();
  expect(sentStatuses()).toHaveLength(2);

  await button(/^Start Your company/).click();
  await page.getByLabelText('Display name').fill('Quince');
  await expect.poll(() => sentStatuses().slice(2)).toEqual(['IN_PROGRESS']);
  conditions.add({ address: '/progress', status: 500 });
  const requestCountBefore = requestsTo('/progress').length;
  refresh();
  await expect.poll(() => requestsTo('/progress').length).toBeGreaterThan(requestCountBefore);
  await expect.element(page.getByLabelText('Display name')).toHaveValue('Quince');
});

test('A task that a colleague has completed in the meantime isn’t started again', async () => {
  const { task, bodiesSentTo, requestsTo } = await openCompanySetup();
  task(taskNames.firstSteps).status = 'COMPLETED';
  refresh();
  await expect.element(button(/^Start Your company/)).toBeVisible();
  // Meanwhile, a colleague completes the first task.
  task(taskNames.generalInformation).status = 'COMPLETED';
  const before = requestsTo('/progress').length;
  await button(/^Start Your company/).click();
  await expect.element(page.getByLabelText('Display name')).toBeVisible();
  await expect.poll(() => requestsTo('/progress').length).toBeGreaterThan(before);
  await delay(200);
  expect(bodiesSentTo('/company-tasks')).toEqual([]);
});

test('Completing a task leads to the next one, even if the response is lost', async () => {
  const { loseNextAnswer, bodiesSentTo } = await openCompanySetup();
  await button(/^Start What/).click();
  loseNextAnswer('/company-tasks', 504);
  await button('I have everything').click();
  await expect.element(page.getByText('1 of 4 done')).toBeVisible();
  expect(bodiesSentTo('/company-tasks')).toHaveLength(1);
});

test('An open form becomes read-only when a colleague submits the setup', async () => {
  const { alter } = await openCompanySetup();
  await button(/^Start What/).click();
  await button('I have everything').click();
  await button(/^Start Your company/).click();
  await expect.element(page.getByLabelText('Display name')).toBeEnabled();
  const submitted = {
    name: 'SEND_ALL',
    status: 'CREATED',
    isOnHold: true,
    onHoldDescription: 'SUBMIT_SUCCESS',
  };
  alter('/progress', ({ content }) =>
    content.templates.push({
      name: templateNames.signing,
      activities: [{ name: 'SUBMIT', tasks: [submitted] }],
    }),
  );
  refresh();
  await expect.element(page.getByText('Your setup is submitted')).toBeVisible();
  await expect.element(page.getByLabelText('Display name')).toBeDisabled();
});

test('Users without access see a message, and users with read-only access can’t change anything', async () => {
  await openApplication(manifest, 'CsoPayrollApp', 'partner', { caid: 'A10172' });
  await expect.element(page.getByText('No access').first()).toBeVisible();
  await expect.element(button(/Earlier payrolls/)).not.toBeInTheDocument();

  const readOnly = {
    visible: true,
    enabled: false,
    enableFull: false,
    masked: false,
    partialMask: false,
  };
  vi.spyOn(ClientEntitlementsService.prototype, 'getFormSecurity').mockReturnValue({
    getCompPerms: () => readOnly,
  } as never);
  const { bodiesSentTo } = await openApplication(manifest, 'CsoCompanyApp', 'owner', {
    caid: 'A10172',
  });
  await button(/^Review Your company/).click();
  await expect.element(page.getByLabelText('Display name')).toBeDisabled();
  await button('Continue').click();
  await expect.element(page.getByRole('checkbox')).toBeDisabled();
  await button('Continue').click();
  await expect.element(button(/^Review Your company/)).toBeVisible();
  expect(bodiesSentTo('/company-rem')).toEqual([]);
});

test.each([
  ['CsoTaxesApp', /Federal taxes/],
  ['CsoPriorPayrollApp', /Continue|Change/],
])(
  'Users without the right role can’t change anything when they open %s by its address',
  async (app, name) => {
    await openApplication(manifest, app, 'partner', { caid: 'A10172' });
    await expect.element(page.getByText('Your role doesn’t include this').first()).toBeVisible();
    expect(button(name).elements()).toEqual([]);
  },
);

test.each([
  [
    'blocked as a whole',
    (template: OnboardingTemplate) => (template.isBlocked = true),
    'Opens once',
  ],
  [
    'locked',
    ({ activities: [first] }: OnboardingTemplate) => (first!.status = 'LOCKED'),
    'Opens once',
  ],
  [
    'not meant for the company',
    ({ activities: [first] }: OnboardingTemplate) => (first!.status = 'INELIGIBLE'),
    'This doesn’t apply',
  ],
])('A task that is %s can’t be started', async (_, change, reason) => {
  const { alter } = await openCompanySetup();
  await expect.element(button(/^Start What/)).toBeVisible();
  alter('/progress', (answer) => {
    for (const template of (answer.content ?? answer).templates) change(template);
  });
  refresh();
  await expect.element(button(/^(Start|Continue) What/)).not.toBeInTheDocument();
  await expect.element(page.getByText(reason).first()).toBeVisible();
});

test('Opening an area that isn’t part of the company’s setup leads to the dashboard', async () => {
  await openApplication(manifest, 'CsoCompanyApp', 'owner', { caid: 'A10171' });
  await expect.poll(() => inject(GlobalStateService).getState().app).toBe(dashboardAppId);
});
