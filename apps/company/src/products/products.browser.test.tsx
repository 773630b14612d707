import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('a second account pays for one location, which the first one then can’t have, and takes over all others', async () => {
  await openApplication(manifest, 'COMPANY_HTML', 'admin', 'A10071', { tab: 'accounts' });
  await button('Assign more payments •••• 7730').click();
  await page.getByLabelText('What it pays for').selectOptions('Net pay');
  await button('Save').click();
  await expect.element(page.getByText(/^Choose at least one organization or location/)).toBeVisible();
  await button('Choose locations').click();
  await page.getByText('Main Street').click();
  await button('Apply').click();
  await button('Save').click();
  await expect.element(page.getByText('For Main Street')).toBeVisible();
  await expect.element(page.getByText('All others: •••• 8862')).toBeVisible();

  await button('Edit Net pay').first().click();
  await button('Choose locations').click();
  await expect.element(page.getByRole('option', { name: /Main Street/ })).toBeDisabled();
  await button('Cancel').first().click();
  await button('Cancel').click();

  await button('Edit Net pay').last().click();
  await page.getByLabelText('Use by default wherever no other account is assigned').click();
  await button('Remove Main Street').click();
  await button('Save').click();
  await expect.element(button('Edit Net pay')).toBeVisible();
  await expect.element(page.getByText('For Main Street')).not.toBeInTheDocument();
});
