import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('A colleague’s answers are kept, and the user is warned if a colleague has changed the address', async () => {
  const { world } = await openApplication(manifest, 'CsoTaxesApp', 'owner', { caid: 'A10172' });
  const { taxOptions } = world.book('onboarding', 'A10172');
  await button(/^Review Options/).click();
  const taxCredits = page.getByRole('group', { name: /look for tax credits/ });
  await expect.element(taxCredits.getByLabelText('Yes')).toBeChecked();
  // Meanwhile, a colleague accepts all products.
  const { productInfo = [] } = taxOptions.products;
  taxOptions.choose(productInfo.map((product) => ({ ...product, optedIn: true })));
  await taxCredits.getByLabelText('No').click();
  await button('Continue').click();
  const street = page.getByLabelText('Street and number');
  await expect.element(street).toBeVisible();
  expect(taxOptions.products.productInfo!.map(({ optedIn }) => optedIn)).toEqual([false, true]);

  // Meanwhile, a colleague changes the address.
  taxOptions.moveTo({ ...taxOptions.address!, address1: '5 Colfax Avenue' });
  await street.fill('7 Colfax Avenue');
  await button('Continue').click();
  await expect
    .element(page.getByText('Someone else changed this to: 5 Colfax Avenue'))
    .toBeVisible();
  expect(taxOptions.address!.address1).toBe('5 Colfax Avenue');
  await button('Continue').click();
  await expect.element(button(/^Review Options/)).toBeVisible();
  expect(taxOptions.address!.address1).toBe('7 Colfax Avenue');
});
