import { companyProfile } from '@vandrel/company/profile';
import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { tellChange } from '@vandrel/framework/eventing';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { companyActivityNames, taskNames } from '../codes';
import { manifest } from '../manifest';

const continueButton = button('Continue');
const activityList = page.getByText('Let’s set up');

/** Opens the set-up of a company in which these activities and tasks are completed. */
async function setup(done: readonly string[]) {
  const visitor = await openApplication(manifest, 'CsoCompanyApp', 'owner');
  const { caid, displayId: cltAcctNbr } = visitor.user.clients[0]!;
  const book = visitor.world.book('onboarding', caid);
  const activities = book.activitiesOf('CSO_Company_Setup').flat();
  for (const activity of activities)
    for (const task of activity.tasks)
      if (done.includes(activity.name) || done.includes(task.name)) task.status = 'COMPLETED';
  tellChange(SETUP_PROGRESS_CHANGED);
  return {
    ...visitor,
    company: { caid, cltAcctNbr },
    /** Returns the status of the last task of an activity. */
    statusOf: (activityName: string) =>
      activities.find(({ name }) => name === activityName)!.tasks.at(-1)!.status,
    colleagueCompletes: (taskName: string) => {
      const tasks = activities.flatMap((activity) => activity.tasks);
      tasks.find(({ name }) => name === taskName)!.status = 'COMPLETED';
    },
  };
}

test('A bank account added in another window is shown, and no second account is created', async () => {
  const { company, statusOf } = await setup([
    companyActivityNames.firstSteps,
    companyActivityNames.information,
  ]);
  await button(/Bank account/).click();
  await page.getByLabelText('Routing number').fill('0210 0002-1');
  await expect.element(page.getByText('First Orchard Bank')).toBeVisible();
  await page.getByLabelText('Account number').fill('44001234');
  await page.getByLabelText('Next check number').fill('100');
  await page.getByLabelText(/another country/).selectOptions('No');
  // Meanwhile, another account is saved in another window.
  await companyProfile.addBankAccount(company, {
    routingNumber: '011000015',
    bankAccountNumber: '7788',
    nextCheckNumber: '1',
    internationalACHTrans: false,
    accountTypeDisplayName: 'Checking',
    cltAcctNbr: company.cltAcctNbr,
  });
  await continueButton.click();
  await expect.element(page.getByText('The one you entered here wasn’t saved.')).toBeVisible();
  await expect.element(page.getByText('•••• 7788')).toBeVisible();
  await expect.poll(() => statusOf(companyActivityNames.bankAccount)).toBe('COMPLETED');
  expect(await companyProfile.bankAccounts(company)).toHaveLength(1);
  await continueButton.click();
  await expect.element(activityList).toBeVisible();
});

test('An accented address on file stays as it is, and mail to another address shows as such', async () => {
  const { alter, statusOf } = await setup([
    companyActivityNames.firstSteps,
    taskNames.generalInformation,
  ]);
  alter('/legaladdress', ({ content, ...bare }) =>
    Object.assign((content ?? bare).clientPostalAddress, {
      addressLine1: '1 Cañon Street',
      city: 'Cañon City',
    }),
  );
  alter('/deliveryaddresses', (answer) => {
    for (const mailPackage of [answer.content ?? answer].flat())
      mailPackage.deliveryAddress = { entUuid: 'elsewhere' };
  });
  await button(/Your company/).click();
  const mailsToLegal = page.getByRole('checkbox');
  await expect.element(mailsToLegal).not.toBeChecked();
  await mailsToLegal.click();
  await page.getByLabelText('City').fill('Cañon');
  await continueButton.click();
  await expect
    .element(page.getByText('Enter a city, using letters without accents.'))
    .toBeVisible();
  await page.getByLabelText('City').fill('Cañon City');
  await continueButton.click();
  await expect.poll(() => statusOf(companyActivityNames.information)).toBe('COMPLETED');
});

test('Details that a colleague has completed replace the user’s unsaved entries', async () => {
  const { alter, bodiesSentTo, colleagueCompletes } = await setup([
    companyActivityNames.firstSteps,
    taskNames.generalInformation,
  ]);
  await button(/Your company/).click();
  await page.getByLabelText('Legal name').fill('Rye Inc');
  colleagueCompletes(taskNames.legalInformation);
  const progressIsLoaded = vi.fn();
  alter('/progress', progressIsLoaded);
  tellChange(SETUP_PROGRESS_CHANGED);
  await expect.poll(() => progressIsLoaded.mock.calls.length).toBeGreaterThan(0);
  await continueButton.click();
  await expect.element(page.getByText('you entered here weren’t saved')).toBeVisible();
  await expect.element(page.getByText('Quince & Rye', { exact: true })).toBeVisible();
  expect(bodiesSentTo('/clientdemographics')).toEqual([]);
});

test('The entered main contact is kept while the user looks at another option', async () => {
  await setup([companyActivityNames.firstSteps, companyActivityNames.information]);
  await button(/Main contact/).click();
  const firstName = page.getByLabelText('First name');
  await page.getByText('Someone else').click();
  await firstName.fill('Ana');
  await page.getByText('Same person, new details').click();
  await expect.element(firstName).toHaveValue('Odile');
  await firstName.fill('Odi');
  await page.getByText('Someone else').click();
  await expect.element(firstName).toHaveValue('Ana');
  await page.getByText('Same person, new details').click();
  await expect.element(firstName).toHaveValue('Odi');
});

test('If only completing the task has failed, the next click retries just that', async () => {
  const { conditions, bodiesSentTo } = await setup([
    companyActivityNames.firstSteps,
    companyActivityNames.information,
  ]);
  await button(/Main contact/).click();
  await page.getByText('Someone else').click();
  await page.getByLabelText('First name').fill('Ana');
  await page.getByLabelText('Last name').fill('Rye');
  await page.getByLabelText('Email address').fill('ana@example.com');
  await page.getByLabelText('Phone number').fill('(614) 555-0100');
  conditions.add({ address: 'company-tasks', status: 500, times: 1 });
  await continueButton.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(bodiesSentTo('/contacts')).toHaveLength(2);
  await continueButton.click();
  await expect.element(activityList).toBeVisible();
  expect(bodiesSentTo('/contacts')).toHaveLength(2);
});
