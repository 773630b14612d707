import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('a second account pays for one location, which the first one then can’t have, and takes over all others', async () => {
  await openApplication(manifest, 'COMPANY_HTML', 'admin', 'A10071', { tab: 'accounts' });
  await button('Let it pay for more •••• 7730').click();
  await page.getByLabelText('What it pays for').selectOptions('Net pay');
  await button('Choose locations').click();
  await page.getByText('Main Street').click();
  await button('Apply').click();
  await button('Save').click();
  await expect.element(page.getByText('For Main Street')).toBeVisible();
  await expect.element(page.getByText('Everyone else is paid from •••• 8862')).toBeVisible();

  await button('Change Net pay').first().click();
  await button('Choose locations').click();
  await expect.element(page.getByRole('option', { name: /Main Street/ })).toBeDisabled();
  await button('Cancel').first().click();
  await button('Cancel').click();

  await button('Change Net pay').last().click();
  await page.getByLabelText('Use by default for everyone not assigned to another account').click();
  await button('Remove Main Street').click();
  await button('Save').click();
  await expect.element(button('Change Net pay')).toBeVisible();
  await expect.element(page.getByText('For Main Street')).not.toBeInTheDocument();
});
