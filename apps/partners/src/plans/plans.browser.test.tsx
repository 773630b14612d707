import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const check = (name: string | RegExp) => page.getByRole('checkbox', { name });

test('A company can choose dental plans or offer none, and see which employees are eligible', async () => {
  const { analyticsOf } = await openApplication(manifest, 'HNB_ADMIN', 'group', { caid: 'A10150' });
  await button(/^Dental/).click();
  await expect.element(page.getByText('$34 - $88')).toBeVisible();
  await button(/^Employees in/)
    .first()
    .click();
  await expect
    .element(page.getByRole('dialog', { name: 'Employees' }).getByRole('listitem').first())
    .toBeVisible();
  await button('Back').click();

  const none = check('Offer no plan of this type');
  await check(/^Dental Basic/).click();
  await none.click();
  await expect.element(check(/^Dental Basic/)).not.toBeChecked();
  await none.click();
  await expect.element(check(/^Dental Basic/)).toBeChecked();
  await button('Save').click();
  await expect.element(button(/^Dental.*1 of 2 plans offered/)).toBeVisible();
  expect(analyticsOf('Plan Setup Navigation: Dental')).toMatchObject([
    { dimension127: 'Selected' },
  ]);

  await button(/^Dental/).click();
  await none.click();
  await button('Save').click();
  await expect.element(button(/^Dental.*Not offered/)).toBeVisible();
});

test('Choosing to offer no plan warns if a colleague has selected one in the meantime', async () => {
  const { fetch } = await openApplication(manifest, 'HNB_ADMIN', 'group', { caid: 'A10150' });
  await button(/^Medical/).click();
  await check('Offer no plan of this type').click();
  await fetch('/hnb-rem/A10150/plans/MEDICAL', {
    method: 'PUT',
    body: JSON.stringify({ selected: ['M1', 'M2'], isWaived: false }),
  });
  await button('Save').click();
  await expect.element(page.getByText(/^Someone else changed this while/)).toBeVisible();
  await button('Save').click();
  await expect.element(button(/^Medical.*Not offered/)).toBeVisible();
});
