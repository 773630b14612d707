import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const drawer = page.getByRole('dialog').last();
const save = drawer.getByRole('button', { name: 'Save', exact: true });
const savedMessage = page.getByText('Your preferences are saved.');
const open = (id: string, context = {}) =>
  inject(DrawerManager).openDrawer(id, 'appDrawer', context);

test('An employee alert is saved only with a delivery method and a number of hours', async () => {
  const { bodiesSentTo } = await openApplication(manifest, 'TAA_ADMIN');
  await open('TAAEmployeeAlertsDrawer');
  await drawer.getByLabelText('My shift is about to begin').click();
  await save.click();
  await expect.element(drawer.getByText('Enter a number of hours above 0')).toBeVisible();
  await drawer.getByLabelText('Hours before').fill('1.5');
  await drawer.getByLabelText('Message in the portal').click();
  await save.click();
  await expect
    .element(
      drawer.getByText('My shift is about to begin: choose at least one way to be notified.'),
    )
    .toBeVisible();
  expect(bodiesSentTo('ADD_UPDATE_EMPLOYEE_ALERT')).toHaveLength(0);
  await drawer.getByLabelText('Text message').click();
  await save.click();
  await expect.element(savedMessage).toBeVisible();
  const [request] = bodiesSentTo('ADD_UPDATE_EMPLOYEE_ALERT');
  expect(request.EmployeeAlerts).toHaveLength(6);
  const minutesBefore = 90;
  expect(request.EmployeeAlerts).toContainEqual(
    expect.objectContaining({
      EmployeeAlertType: 2,
      IsTextEnabled: true,
      IsEmailEnabled: false,
      Parameter1: minutesBefore,
    }),
  );

  await expect.poll(() => drawer.elements()).toHaveLength(0);
  await open('TAAEmployeeAlertsDrawer');
  await expect.element(drawer.getByLabelText('Hours before')).toHaveValue('1.5');
  await expect.element(drawer.getByLabelText('Text message')).toBeChecked();
});

test('New display preferences apply only after they are saved', async () => {
  const { conditions } = await openApplication(manifest, 'TAA_ADMIN');
  const onSaved = vi.fn();
  await open('vandrel.app.time.shared.drawers.TaaDisplayPreferencesDrawer', { onSaved });
  await drawer.getByLabelText('Time of day').selectOptions('13:30');
  await drawer.getByLabelText('Organization level to show').selectOptions('Location');
  // The response is empty, and nothing was saved.
  conditions.add({ address: 'UPDATE_USER_PREFERENCE', body: null as never, times: 1 });
  await save.click();
  await expect.element(drawer.getByText(/went wrong|not/i).first()).toBeVisible();
  expect(onSaved).not.toHaveBeenCalled();
  await save.click();
  await expect.element(savedMessage).toBeVisible();
  expect(onSaved).toHaveBeenCalledOnce();
  expect(await timeAccount().preference()).toMatchObject({
    TimeFormatType: 0,
    DisplayedOrgUnit: 2,
  });
});
