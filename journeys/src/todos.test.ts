import { addDays, today } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  phoneSize,
  row,
  signedInPage,
  waitForTile,
} from './walk';

const unread = 'Notifications, some unread';

test('An administrator assigns a to-do, the employee completes it, and the administrator is notified', async () => {
  const admin = await signedInPage('admin', {
    path: `/#?app=TALENT_DASHBOARD_ADM&clients=A10071&appContext=${JSON.stringify({ weid: 'W1000' })}`,
  });
  await (await waitForTile(button(admin, 'Assign'))).click();
  await admin.getByLabel('To-do', { exact: true }).fill('Show Luca the new oven');
  await admin.getByLabel('Due').fill(addDays(today(), 5));
  await expectAccessible(admin);
  await button(admin, 'Assign').last().click();
  await heading(admin, 'Marisol’s to-dos').waitFor();
  await button(admin, 'Show Luca the new oven').click();
  await expectAccessible(admin);
  await button(admin, 'Edit').click();
  await admin.getByLabel('Description').fill('It gets hot quickly.');
  await button(admin, 'Save').click();
  await admin.getByText('The to-do is saved.').waitFor();
  await expectAccessible(admin);

  const employee = await signedInPage('employee', { sameSandboxAs: admin, ...phoneSize });
  await button(employee, unread).click();
  await button(employee, /Show Luca the new oven/).click();
  await employee.locator('zrt-dialog').getByText('It gets hot quickly.').waitFor();
  await expectAccessible(employee);
  await button(employee, 'Mark as done').click();
  await employee.getByText('Show Luca the new oven” is done.').waitFor();
  await button(employee, 'Notifications').waitFor();

  await admin.reload();
  await admin.getByRole('button', { name: 'Completed (2)' }).click();
  await row(admin, /Show Luca the new oven.*Marisol Alvarez/).waitFor();
  await button(admin, unread).click();
  await admin.getByText('Marisol Alvarez finished a to-do: Show Luca the new oven').waitFor();
  await button(admin, 'Notifications').waitFor();
  expect(await button(admin, unread).count()).toBe(0);
}, 60_000);
