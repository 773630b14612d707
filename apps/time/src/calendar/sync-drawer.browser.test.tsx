import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { page as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { calendarTypes } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('what stands for a stored password is never sent as one', async () => {
  const alone = { ...manifest, applications: { TAHTML_EMP: screen(async () => () => null) } };
  const { sent } = await openApplication(alone, 'TAHTML_EMP', 'employee');
  const account = timeAccount();
  const { EmployeeCalendarInfoID: EmployeeCalendarInfoId } = await account.record('EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR', {
    CalendarIntegrationRegistrationParameters: {
      CalendarType: calendarTypes.APPLE,
      EmailAddress: 'marisol@icloud.com',
      AppSpecificPassword: 'outdated',
      SubscriptionTypes: [1],
      SubscriptionTypeDetails: [],
    },
  });
  await account.call('EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR', { EmployeeCalendarInfoId, VerificationCode: '123456' });

  const context = { account, hasReminders: false };
  await inject(DrawerManager).openDrawer('vandrel.app.time.employee.drawers.CalendarSettingsDrawer', 'appDrawer', context);
  await expect.element(page.getByText('Apple didn’t accept the password')).toBeVisible();
  const password = page.getByLabelText('App-specific password');
  await expect.element(password).toHaveAttribute('placeholder', '*************');
  const connect = page.getByRole('button', { name: 'Connect calendar' });
  await connect.click();
  await expect.element(page.getByText('Enter an app-specific password.')).toBeVisible();
  await password.fill('abcd-efgh-ijkl-mnop');
  await connect.click();
  await expect.element(page.getByText('Enter your verification code')).toBeVisible();
  const passwords = sent('REGISTER_CALENDAR').map((asked) => asked.CalendarIntegrationRegistrationParameters.AppSpecificPassword);
  expect(passwords).toEqual(['outdated', 'abcd-efgh-ijkl-mnop']);
});
