import { useController } from '@vandrel/framework/controller';
import { lazyScreen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';
import { LayoutMenu } from './layout-menu';
import { Layouts } from './layouts';

class Summary {
  readonly layouts = new Layouts(timeAccount());
  connect = () => void this.layouts.load();
}
const Screen = () => (
  <LayoutMenu
    layouts={useController(() => new Summary()).layouts}
    rights={{ timeCards: true, adjustments: true }}
  />
);
const open = () =>
  openApplication(
    { ...manifest, applications: { SUMMARY: lazyScreen(async () => Screen) } },
    'SUMMARY',
  );

test('A column layout becomes the default only after the service has saved it', async () => {
  const { conditions } = await open();
  await button('Columns: Standard').click();
  await expect.element(button(/Standard.*Default.*shown now/)).toBeVisible();
  await button('Overtime').click();
  await button('Columns: Overtime').click();
  conditions.add({ address: 'SET_DEFAULT_LAYOUT', status: 500, times: 1 });
  await button('Make this my default').click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  await button('Make this my default').click();
  await expect.element(button(/Overtime.*Default.*shown now/)).toBeVisible();

  const reloadedLayouts = new Layouts(timeAccount());
  await reloadedLayouts.load();
  expect(reloadedLayouts.currentId).toBe(502);
});

test.each(['opens', 'saves'])(
  'A user who %s a column layout that was deleted in another window is told so',
  async (action) => {
    await open();
    await button('Columns: Standard').click();
    await button('Manage columns').click();
    const editButton = page
      .getByRole('listitem')
      .filter({ hasText: 'Overtime' })
      .getByRole('button', { name: 'Edit' });
    await expect.element(editButton).toBeVisible();
    const deleteInOtherWindow = () =>
      timeAccount().call('ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT', { CustomLayoutID: 502 });
    if (action === 'opens') await deleteInOtherWindow();
    await editButton.click();
    if (action === 'saves') {
      await page.getByRole('textbox', { name: 'Name' }).fill('Extra hours');
      await deleteInOtherWindow();
      await button('Save').click();
    }
    await expect.element(page.getByText('This column layout no longer exists.')).toBeVisible();
  },
);

test('A column layout can’t be saved without any columns', async () => {
  await open();
  await button('Columns: Standard').click();
  await button('Manage columns').click();
  await button('New column layout').click();
  await page.getByRole('textbox', { name: 'Name' }).fill('Only names');
  await expect.element(button('Save')).toBeEnabled();
  await button('Remove Status').click();
  await expect.element(page.getByText('Choose at least one column.')).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
});
