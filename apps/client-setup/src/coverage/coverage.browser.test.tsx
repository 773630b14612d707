import '@vandrel/zarnet/styles/base.css';
import { addDays, today } from '@vandrel/core/day';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests, findScreen } from '@vandrel/framework/manifests';
import { hostComponent } from '@vandrel/quon/answer-lazyload';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('whoever embeds it says what is to be covered; another answer takes the day away', async () => {
  const { user, sent } = signIn('owner');
  addManifests(manifest);
  await inject(GlobalStateService).setState({ clients: [user.clients.find(({ caid }) => caid === 'A10170')!] });
  const element = document.body.appendChild(hostComponent(await findScreen('components', 'PolicyCoverageStandalone')!.load()));
  onTestFinished(async () => {
    await element.unload();
    element.remove();
  });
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
  expect(sent('policy-coverage')).toEqual([{ state: 'Ohio', isAccepted: true, effectiveDate }]);
});
