import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { tellChange } from '@vandrel/framework/eventing';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { taskNames, taxActivityNames, templateNames } from '../codes';
import { manifest } from '../manifest';
import { exemptReasonOf } from './exemption';

const choose = (answer: string | RegExp) =>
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
  await choose(/all year/);
  await choose('No');
  await choose(/Form 941/);
  await choose(/no Form 940/);
  await page.getByLabelText('Why is it exempt?').selectOptions('Family members only');
  await page.getByLabelText('Anything else').fill('We pay in cash.');
  conditions.add({ address: '/futa-exemption', status: 500, times: 1 });
  await button('Continue').click();
  await expect.element(page.getByText(/was saved: the exemption/)).toBeVisible();
  await expect.element(page.getByLabelText('Anything else')).toHaveValue('We pay in cash.');
  expect(status()).toBe('IN_PROGRESS');
  await button('Continue').click();
  await expect.element(button(/^Review Federal/)).toBeVisible();
  expect(status()).toBe('COMPLETED');
  expect(await exemptReasonOf(caid)).toBe('Family members only');
  expect(bodiesSentTo('/federal-filing')).toHaveLength(1);

  // After a save that only succeeded in part, changing a value back also has to be saved.
  await button(/^Review Federal/).click();
  await page.getByLabelText('Anything else').fill('We pay by check.');
  await choose(/like most/);
  conditions.add({ address: '/futa-exemption', method: 'PUT', status: 500, times: 1 });
  await button('Continue').click();
  await expect.element(page.getByText(/was saved: the exemption/)).toBeVisible();
  await page.getByLabelText('Anything else').fill('We pay in cash.');
  await choose(/no Form 940/);
  await page.getByLabelText('Why is it exempt?').selectOptions('Family members only');
  await button('Continue').click();
  await expect.element(button(/^Review Federal/)).toBeVisible();
  expect(bodiesSentTo('/federal-filing').at(-1)).toMatchObject({ otherTaxInfo: 'We pay in cash.' });

  // While the stored exemption can't be checked, nothing is saved, and its reason isn't lost.
  await button(/^Review Federal/).click();
  await page.getByLabelText('Anything else').fill('We pay in coins.');
  conditions.add({ address: 'loadClientTaxSummaryData', status: 503, times: 1 });
  await button('Continue').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Continue').click();
  await expect.element(button(/^Review Federal/)).toBeVisible();
  expect(await exemptReasonOf(caid)).toBe('Family members only');

  await button(/^Review Federal/).click();
  await choose(/like most/);
  await button('Continue').click();
  await expect.element(button(/^Review Federal/)).toBeVisible();
  expect(await exemptReasonOf(caid)).toBeUndefined();

  // A company that files once a year has no quarter stored.
  await button(/^Review Federal/).click();
  await choose(/Form 944/);
  await button('Continue').click();
  await button(/^Review Federal/).click();
  await choose(/Form 941/);
  await expect.element(page.getByLabelText('We sign and file from')).not.toHaveValue('');
});
