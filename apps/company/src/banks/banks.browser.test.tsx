import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const enterSite = async (index: number, street: string) => {
  await page.getByLabelText('Street').nth(index).fill(street);
  await page.getByLabelText('City').nth(index).fill('Cincinnati');
  await page.getByLabelText('State').nth(index).selectOptions('Ohio');
  await page.getByLabelText('ZIP code').nth(index).fill('45202');
};

test('A bank with two addresses is created once despite a lost response, and one of them can be removed', async () => {
  const { loseNextAnswer, conditions, fetch } = await openApplication(
    manifest,
    'SystemBanks',
    'staff',
  );
  await button('Add bank').click();
  await page.getByLabelText('Name').fill('Two Rivers Bank');
  await page.getByLabelText('Routing number').fill('042000014');
  await enterSite(0, '1 Main Street');
  await expect.element(button('Remove Address 1')).not.toBeInTheDocument();
  await button('Add another address').click();
  await enterSite(1, '2 High Street');
  await button('Save').click();
  await expect.element(page.getByText('042000014 isn’t a valid routing number')).toBeVisible();
  await page.getByLabelText('Routing number').fill('042000013');
  loseNextAnswer('/banks?requestId');
  await button('Save').click();
  await expect.element(page.getByText('The bank is saved.')).toBeVisible();

  await page.getByText('Two Rivers Bank').click();
  await page.getByLabelText('City').first().fill('Dayton');
  await button('Remove Address 2').click();
  conditions.add({ address: '/sites/', status: 500, times: 1 });
  await button('Remove').click();
  await expect.element(page.getByText('The address wasn’t removed')).toBeVisible();
  await button('Remove').click();
  await expect.element(page.getByText('Success. Address Removed.')).toBeVisible();
  await expect.element(button('Remove Address 1')).not.toBeInTheDocument();
  // Entries that were typed while the site was removed are still there.
  await button('Save').click();
  await expect.poll(() => fetch.mock.calls.at(-1)).toBeDefined();
  await page.getByText('Two Rivers Bank').click();
  await expect.element(page.getByLabelText('City')).toHaveValue('Dayton');
  await expect.element(page.getByLabelText('Street')).toHaveValue('1 Main Street');
});

test('A failed save of a new bank isn’t mistaken for an existing bank with its routing number', async () => {
  const { conditions, bodiesSentTo } = await openApplication(manifest, 'SystemBanks', 'staff');
  await button('Add bank').click();
  await page.getByLabelText('Name').fill('Second Orchard Bank');
  await page.getByLabelText('Routing number').fill('021000021');
  await enterSite(0, '1 Main Street');
  conditions.add({ address: '/systembanks-rem/banks', method: 'POST', status: 502, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Save').click();
  await expect.element(page.getByText('The bank is saved.')).toBeVisible();
  expect(bodiesSentTo('/banks?requestId')).toHaveLength(2);
});

test('If a bank has one saved address, only unsaved ones can be removed, without confirmation', async () => {
  await openApplication(manifest, 'SystemBanks', 'staff');
  await page.getByText('Buckeye Farmers Bank').click();
  await button('Add another address').click();
  await expect.element(button('Remove Address 1')).not.toBeInTheDocument();
  await button('Remove Address 2').click();
  await expect.element(page.getByText('Address 2')).not.toBeInTheDocument();
});

test('Users with read-only access can’t add or edit a bank', async () => {
  await openApplication(manifest, 'SystemBanks', 'limited');
  await page.getByText('Buckeye Farmers Bank').click();
  await expect.element(page.getByLabelText('Routing number')).toBeDisabled();
  for (const name of ['Add bank', 'Save']) expect(button(name).elements()).toEqual([]);
});
