import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { templateNames } from '../codes';
import { manifest } from '../manifest';
import { dashboardAppId } from '../open';
import type { OnboardingTemplate } from '../records';

test('what waits keeps nobody from the rest, and what can only be done elsewhere is not offered', async () => {
  const { world, user } = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  const book = world.book('onboarding', user.clients[0]!.caid);
  const [[ready, company, bank] = []] = book.activitiesOf(templateNames.company);
  ready!.tasks.at(-1)!.status = 'COMPLETED';
  company!.tasks.reverse();
  bank!.waitsForActivities = [];
  bank!.tasks[0]!.name = 'ANOTHER_TASK';
  tellChange(SETUP_PROGRESS_CHANGED);
  await button(/^Start Your company/).click();
  await expect.element(page.getByLabelText('Legal name')).toBeVisible();
  await page.getByText('Company setup').click();
  await expect.element(page.getByText('You can’t finish this here yet')).toBeVisible();
  await expect.element(button(/Bank account/)).not.toBeInTheDocument();
  company!.tasks[0]!.status = 'COMPLETED';
  company!.tasks[1]!.name = 'ANOTHER_TASK';
  tellChange(SETUP_PROGRESS_CHANGED);
  await button(/^Review Your company/).click();
  await expect.element(page.getByText('Legal name')).toBeVisible();
});

test('what can’t be done here yet is named, and a task that the service has no id for keeps nobody', async () => {
  const { world, user, alter, bodiesSentTo } = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  const [all] = world.book('onboarding', user.clients[0]!.caid).activitiesOf(templateNames.company);
  all!.push({ ...all![0]!, name: 'CS_Pay_History', tasks: [{ ...all![0]!.tasks[0]!, name: 'PAY_HISTORY', status: 'CREATED' }] });
  alter('/progress', ({ content }) => delete content.templates[0].activities[0].tasks.at(-1).companyTaskId);
  tellChange(SETUP_PROGRESS_CHANGED);
  await expect.element(page.getByText('Pay History')).toBeVisible();
  await expect.element(button(/Pay History/)).not.toBeInTheDocument();
  await button(/^Start What/).click();
  await button('I have everything').click();
  await expect.element(page.getByText('0 of 5 done')).toBeVisible();
  expect(bodiesSentTo('/company-tasks')).toEqual([]);
});

test('what was done here can be corrected, whatever the service calls it', async () => {
  const { alter } = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  alter('/progress', ({ content: { templates: all } }) => {
    const tasks = [{ name: 'FIRST_STEPS_V2', companyTaskId: 7, status: 'COMPLETED' }];
    all[0].activities = [{ name: 'FC_Before_You_Begin', status: 'COMPLETED', tasks }];
    all[0].numberOfCompletedActivities = all[0].numberOfTotalActivities = 1;
  });
  tellChange(SETUP_PROGRESS_CHANGED);
  await button('Review Before You Begin').click();
  await expect.element(button('I have everything')).toBeVisible();
});

test('people can be added, whatever the service calls the task', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'CsoPartyApp', 'owner');
  alter('/progress', ({ content: { templates: all } }) => {
    const people = all.find(({ name }: OnboardingTemplate) => name === templateNames.people);
    people.isBlocked = false;
    people.activities = [{ name: 'PS_Add_Worker', status: 'CREATED', tasks: [{ name: 'PEOPLE_1', companyTaskId: 7, status: 'CREATED' }] }];
  });
  tellChange(SETUP_PROGRESS_CHANGED);
  await button(/^Start .*people/i).click();
  await expect.element(button('Import')).toBeVisible();
  await expect.poll(() => bodiesSentTo('/company-tasks')).toHaveLength(1);
});

test('a task is started and completed once; what a colleague does shows, and a refresh that fails takes nothing away', async () => {
  const { conditions, bodiesSentTo, requestsTo } = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  const orders = () => (bodiesSentTo('/company-tasks') as { patches: { value: string }[] }[][]).map(([order]) => order!.patches[0]!.value);
  await button(/^Start What/).click();
  conditions.add({ address: '/company-tasks', status: 500, times: 1 });
  await button('I have everything').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('I have everything').click();
  await expect.element(page.getByText('1 of 4 done')).toBeVisible();
  expect(orders()).toEqual(['COMPLETED', 'COMPLETED']);

  await button(/^Review/).click();
  await button('I have everything').click();
  await expect.element(page.getByText('1 of 4 done')).toBeVisible();
  expect(orders()).toHaveLength(2);

  await button(/^Start Your company/).click();
  await page.getByLabelText('Display name').fill('Quince');
  await expect.poll(() => orders().slice(2)).toEqual(['IN_PROGRESS']);
  conditions.add({ address: '/progress', status: 500 });
  const before = requestsTo('/progress').length;
  tellChange(SETUP_PROGRESS_CHANGED);
  await expect.poll(() => requestsTo('/progress').length).toBeGreaterThan(before);
  await expect.element(page.getByLabelText('Display name')).toHaveValue('Quince');
});

test('what a colleague has done since the list came isn’t begun anew', async () => {
  const { world, user, bodiesSentTo, requestsTo } = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  const [[ready, company] = []] = world.book('onboarding', user.clients[0]!.caid).activitiesOf(templateNames.company);
  ready!.tasks.at(-1)!.status = 'COMPLETED';
  tellChange(SETUP_PROGRESS_CHANGED);
  await expect.element(button(/^Start Your company/)).toBeVisible();
  company!.tasks[0]!.status = 'COMPLETED';
  const before = requestsTo('/progress').length;
  await button(/^Start Your company/).click();
  await expect.element(page.getByLabelText('Display name')).toBeVisible();
  await expect.poll(() => requestsTo('/progress').length).toBeGreaterThan(before);
  await delay(200);
  expect(bodiesSentTo('/company-tasks')).toEqual([]);
});

test('a task whose completion arrives leads on, also when the answer is lost', async () => {
  const { loseNextAnswer, bodiesSentTo } = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  await button(/^Start What/).click();
  loseNextAnswer('/company-tasks', 504);
  await button('I have everything').click();
  await expect.element(page.getByText('1 of 4 done')).toBeVisible();
  expect(bodiesSentTo('/company-tasks')).toHaveLength(1);
});

test('whoever is at a form while a colleague submits the set-up can only look at it from then on', async () => {
  const { alter } = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  await button(/^Start What/).click();
  await button('I have everything').click();
  await button(/^Start Your company/).click();
  await expect.element(page.getByLabelText('Display name')).toBeEnabled();
  const submitted = { name: 'SEND_ALL', status: 'CREATED', isOnHold: true, onHoldDescription: 'SUBMIT_SUCCESS' };
  alter('/progress', ({ content }) =>
    content.templates.push({ name: templateNames.signing, activities: [{ name: 'SUBMIT', tasks: [submitted] }] }),
  );
  tellChange(SETUP_PROGRESS_CHANGED);
  await expect.element(page.getByText('Your setup is submitted')).toBeVisible();
  await expect.element(page.getByLabelText('Display name')).toBeDisabled();
});

test('whoever has no right to something reads so; whoever may only look at it changes nothing', async () => {
  await openApplication(manifest, 'CsoPayrollApp', 'partner', 'A10172');
  await expect.element(page.getByText('No access').first()).toBeVisible();
  await expect.element(button(/Earlier payrolls/)).not.toBeInTheDocument();

  const looking = { visible: true, enabled: false, enableFull: false, masked: false, partialMask: false };
  vi.spyOn(ClientEntitlementsService.prototype, 'getFormSecurity').mockReturnValue({
    getCompPerms: () => looking,
  } as never);
  const { bodiesSentTo } = await openApplication(manifest, 'CsoCompanyApp', 'owner', 'A10172');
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
])('whoever has no part in it changes nothing by the address of %s', async (app, name) => {
  await openApplication(manifest, app, 'partner', 'A10172');
  await expect.element(page.getByText('Your role doesn’t include this').first()).toBeVisible();
  expect(button(name).elements()).toEqual([]);
});

test.each([
  ['blocked as a whole', (template: OnboardingTemplate) => (template.isBlocked = true), 'Opens once'],
  ['locked', ({ activities: [first] }: OnboardingTemplate) => (first!.status = 'LOCKED'), 'Opens once'],
  ['not meant for the company', ({ activities: [first] }: OnboardingTemplate) => (first!.status = 'INELIGIBLE'), 'This doesn’t apply'],
])('what is %s can’t be begun', async (_, change, why) => {
  const { alter } = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  await expect.element(button(/^Start What/)).toBeVisible();
  alter('/progress', (answer) => {
    for (const template of (answer.content ?? answer).templates) change(template);
  });
  tellChange(SETUP_PROGRESS_CHANGED);
  await expect.element(button(/^(Start|Continue) What/)).not.toBeInTheDocument();
  await expect.element(page.getByText(why).first()).toBeVisible();
});

test('whoever comes to a company that is set up in other areas is led to those', async () => {
  await openApplication(manifest, 'CsoCompanyApp', 'owner', 'A10171');
  await expect.poll(() => inject(GlobalStateService).getState().app).toBe(dashboardAppId);
});
