import { page as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeOffCard } from './time-off-card';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('hours to be paid out are asked for, and given back', async () => {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  await openApplication({ ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } }, 'TAHTML_EMP', 'employee');
  await button('All time off').click();
  await button('Request payout').click();
  const hours = page.getByLabelText('Hours');
  // As typed: a number field would make 75 or 12 of these.
  for (const unclear of ['7,5', '1/2']) {
    await hours.fill('');
    await userEvent.type(hours, unclear);
    await button('Send request').click();
    await expect.element(hours).toHaveValue(unclear);
    await expect.element(hours).toBeInvalid();
  }
  await hours.fill('8');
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
