import { addDays, today } from '@vandrel/core/day';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('The coverage question names the state it is opened for, and a new answer removes the start date', async () => {
  const { user, bodiesSentTo } = signInToSandbox('owner');
  addManifests(manifest);
  await inject(GlobalStateService).setState({
    clients: [user.clients.find(({ caid }) => caid === 'A10170')!],
  });
  const element = await openHostedComponent('PolicyCoverageStandalone');
  await element.load({ state: 'Ohio' });
  const from = page.getByLabelText('Coverage start date');
  const effectiveDate = addDays(today(), 5);
  await button('Continue').click();
  await from.fill(effectiveDate);
  await expect.element(from).toBeValid();
  await button('Back').click();
  await page.getByLabelText('No', { exact: true }).click();
  await button('Continue').click();
  await expect.element(page.getByText('Selected no for Ohio')).toBeVisible();
  await button('Back').click();
  await page.getByLabelText('Yes', { exact: true }).click();
  await button('Continue').click();
  await expect.element(from).toHaveValue('');
  await from.fill(effectiveDate);
  await button('Continue').click();
  await button('Submit').click();
  await expect.element(page.getByText('We’re setting up your coverage.')).toBeVisible();
  expect(bodiesSentTo('policy-coverage')).toEqual([
    { state: 'Ohio', isAccepted: true, effectiveDate },
  ]);
});
