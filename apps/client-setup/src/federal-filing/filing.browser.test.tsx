import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { tellChange } from '@vandrel/framework/eventing';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { taskNames, taxActivityNames, templateNames } from '../codes';
import { manifest } from '../manifest';
import { loadExemptReason } from './exemption';

const otherDetails = page.getByLabelText('Anything else');
const exemptReason = page.getByLabelText('Why is it exempt?');
const userContinues = () => button('Continue').click();
const userOpensFilingAgain = () => button(/^Review Federal/).click();
const expectCompleted = () => expect.element(button(/^Review Federal/)).toBeVisible();
const userChooses = (answer: string | RegExp) =>
  page.getByRole('radio', { name: answer, exact: true }).click();

test('Federal filing is completed only when everything is saved, and a failure keeps the answers', async () => {
  const caid = 'A10170';
  const { world, conditions, bodiesSentTo } = await openApplication(
    manifest,
    'CsoTaxesApp',
    'owner',
    { caid },
  );
  const activities = world.book('onboarding', caid).activitiesOf(templateNames.taxes).flat();
  const filing = activities.find(({ name }) => name === taxActivityNames.federalFiling)!;
  const status = () => filing.tasks.find(({ name }) => name === taskNames.federalFiling)!.status;
  filing.waitsForActivities = [];
  tellChange(SETUP_PROGRESS_CHANGED);
  await button(/Federal taxes/).click();
  await userChooses(/all year/);
  await userChooses('No');
  await userChooses(/Form 941/);
  await userChooses(/no Form 940/);
  await exemptReason.selectOptions('Family members only');
  await otherDetails.fill('We pay in cash.');
  conditions.add({ address: '/futa-exemption', status: 500, times: 1 });
  await userContinues();
  await expect.element(page.getByText(/was saved: the exemption/)).toBeVisible();
  await expect.element(otherDetails).toHaveValue('We pay in cash.');
  expect(status()).toBe('IN_PROGRESS');
  await userContinues();
  await expectCompleted();
  expect(status()).toBe('COMPLETED');
  expect(await loadExemptReason(caid)).toBe('Family members only');
  expect(bodiesSentTo('/federal-filing')).toHaveLength(1);

  // After a save that only succeeded in part, changing a value back also has to be saved.
  await userOpensFilingAgain();
  await otherDetails.fill('We pay by check.');
  await userChooses(/like most/);
  conditions.add({ address: '/futa-exemption', method: 'PUT', status: 500, times: 1 });
  await userContinues();
  await expect.element(page.getByText(/was saved: the exemption/)).toBeVisible();
  await otherDetails.fill('We pay in cash.');
  await userChooses(/no Form 940/);
  await exemptReason.selectOptions('Family members only');
  await userContinues();
  await expectCompleted();
  expect(bodiesSentTo('/federal-filing').at(-1)).toMatchObject({ otherTaxInfo: 'We pay in cash.' });

  // While the stored exemption can't be checked, nothing is saved, and its reason isn't lost.
  await userOpensFilingAgain();
  await otherDetails.fill('We pay in coins.');
  conditions.add({ address: 'loadClientTaxSummaryData', status: 503, times: 1 });
  await userContinues();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await userContinues();
  await expectCompleted();
  expect(await loadExemptReason(caid)).toBe('Family members only');

  await userOpensFilingAgain();
  await userChooses(/like most/);
  await userContinues();
  await expectCompleted();
  expect(await loadExemptReason(caid)).toBeUndefined();

  // A company that files once a year has no quarter stored.
  await userOpensFilingAgain();
  await userChooses(/Form 944/);
  await userContinues();
  await userOpensFilingAgain();
  await userChooses(/Form 941/);
  await expect.element(page.getByLabelText('We sign and file from')).not.toHaveValue('');
});
