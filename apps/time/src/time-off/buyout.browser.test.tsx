import { page as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeOffCard } from './time-off-card';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('hours to be paid out are asked for, and given back', async () => {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  await openApplication({ ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } }, 'TAHTML_EMP', 'employee');
  await button('All time off').click();
  await button('Request payout').click();
  await page.getByRole('spinbutton', { name: 'Hours' }).fill('8');
  await button('Send request').click();
  await page.getByRole('tab', { name: 'Requests' }).click();
  await page
    .getByRole('dialog')
    .getByText(/· Payout$/)
    .click();
  await button('Cancel request').click();
  await button('Cancel request').last().click();
  await expect.element(page.getByText('Your request is canceled.')).toBeVisible();
  // Back where it was chosen.
  await expect.element(page.getByRole('tab', { name: 'Requests' })).toHaveAttribute('aria-selected', 'true');
  await expect.element(page.getByRole('dialog').getByText(/· Payout$/)).not.toBeInTheDocument();
});
