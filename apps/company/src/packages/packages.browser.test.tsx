import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

/** The id of the package "Checks and reports". */
const checksId = 12;

async function openPackages() {
  const visitor = await openApplication(manifest, 'COMPANY_HTML', 'group', { caid: 'A10120' });
  await inject(DrawerManager).openDrawer('vandrel.app.company.drawers.packages', 'appDrawer', {});
  return visitor;
}

test('Editing a package of another company changes it in that company only', async () => {
  const { world } = await openPackages();
  await button('Choose another company').click();
  await page.getByRole('option', { name: /^Larkspur Ashland/ }).click();
  await expect.element(page.getByRole('dialog').getByText('Larkspur Ashland')).toBeVisible();
  await button('Edit Checks and reports').last().click();
  await page.getByLabelText('Attention').fill('The baker');
  await button('Save').click();
  const receiverIn = (caid: string) => {
    const { packages } = world.book('company', caid).deliveries;
    const checks = packages.find(({ deliveryPackageId }) => deliveryPackageId === checksId)!;
    return checks.deliveryAddress.locAttnTo;
  };
  await expect.poll(() => receiverIn('A10121')).toBe('The baker');
  expect(receiverIn('A10120')).not.toBe('The baker');
  await expect.element(page.getByRole('dialog').getByText('Larkspur Ashland')).toBeVisible();
});

test('A user is warned of a colleague’s change to a package, and can then save over it', async () => {
  const { world } = await openPackages();
  const { packages } = world.book('company', 'A10120').deliveries;
  const storedAddress = () =>
    packages.find(({ deliveryPackageId }) => deliveryPackageId === checksId)!.deliveryAddress;
  const colleagueEdits = () => {
    storedAddress().locAttnTo = 'The office';
  };
  const former = storedAddress().locAttnTo!;
  await button('Edit Checks and reports').last().click();
  await page.getByLabelText('Attention').fill('The baker');
  colleagueEdits();
  await button('Save').click();
  await expect.element(page.getByRole('dialog').last().getByText('The office')).toBeVisible();
  expect(storedAddress().locAttnTo).toBe('The office');
  await page.getByLabelText('Attention').fill(former);
  await button('Save').click();
  await expect.poll(() => storedAddress().locAttnTo).toBe(former);
});

test('A new address whose response was lost isn’t reported as a colleague’s change', async () => {
  const { world, loseNextAnswer } = await openPackages();
  const { deliveries } = world.book('company', 'A10120');
  await button('Edit Checks and reports').last().click();
  await button('Add address').click();
  await page.getByLabelText('Street and number').fill('4 Elm Court');
  await page.getByLabelText('City').fill('New Albany');
  await page.getByLabelText('State').selectOptions('Ohio');
  await page.getByLabelText('ZIP or postal code').fill('43054');
  await button('Use this address').click();
  loseNextAnswer('/deliverypackages/12', 502);
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Save').click();
  await expect.element(button('Save')).not.toBeInTheDocument();
  const checks = deliveries.packages.find((one) => one.deliveryPackageId === checksId)!;
  expect(checks.deliveryAddress.postalAddress).toMatchObject({ address1: '4 Elm Court' });
});

test('The delivery method is restored when a PO box chosen by mistake is corrected', async () => {
  await openPackages();
  await button('Edit Checks and reports').last().click();
  const method = page.getByLabelText('Delivery method');
  const sendTo = async (kind: 'PO box' | 'Street address', line: string) => {
    await button('Add address').click();
    await page.getByLabelText('Address type').selectOptions(kind);
    await page.getByLabelText(line).fill('12 Elm Court');
    await page.getByLabelText('City').fill('New Albany');
    await page.getByLabelText('State').selectOptions('Ohio');
    await page.getByLabelText('ZIP or postal code').fill('43054');
    await button('Use this address').click();
    await expect.element(button('Use this address')).not.toBeInTheDocument();
  };
  await method.selectOptions('UPS Next day air');
  await sendTo('PO box', 'PO box number');
  await expect.element(method).toHaveDisplayValue(/^USPS/);
  await sendTo('Street address', 'Street and number');
  await expect.element(method).toHaveDisplayValue('UPS Next day air');
});

test('A refused delivery method shows as invalid until the user chooses another one', async () => {
  const { conditions } = await openPackages();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: 'Add one-time change' })
    .first()
    .click();
  await page.getByRole('dialog').last().getByRole('checkbox').first().click();
  const method = page.getByLabelText('Delivery method');
  conditions.add({ address: '/12/overrides', status: 409 });
  await button('Save').click();
  await expect.element(method).toHaveAttribute('aria-invalid', 'true');
  await method.selectOptions('UPS Next day air');
  await expect.element(method).toHaveAttribute('aria-invalid', 'false');
});
