import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { calendarStatuses, calendarTypes } from '@vandrel/time/codes';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

/**
 * Opens the drawer for an employee who has already registered a calendar. `prepare` runs before the
 * drawer opens.
 */
async function openDrawer(
  CalendarType: number,
  EmailAddress = '',
  prepare?: (account: TimeAccount, id: number) => Promise<unknown>,
) {
  const alone = { ...manifest, applications: { TAHTML_EMP: screen(async () => () => null) } };
  const visitor = await openApplication(alone, 'TAHTML_EMP', 'employee');
  const account = timeAccount();
  const { EmployeeCalendarInfoID } = await account.record(
    'EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR',
    {
      CalendarIntegrationRegistrationParameters: {
        CalendarType,
        EmailAddress,
        AppSpecificPassword: 'outdated',
        SubscriptionTypes: [1],
        SubscriptionTypeDetails: [],
      },
    },
  );
  await prepare?.(account, EmployeeCalendarInfoID);
  const context = { account, hasReminders: false };
  await inject(DrawerManager).openDrawer(
    'vandrel.app.time.employee.drawers.CalendarSettingsDrawer',
    'appDrawer',
    context,
  );
  return visitor;
}

test('The placeholder for a stored password is never sent as the password', async () => {
  const { bodiesSentTo } = await openDrawer(
    calendarTypes.APPLE,
    'marisol@icloud.com',
    (account, EmployeeCalendarInfoId) =>
      account.call('EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR', {
        EmployeeCalendarInfoId,
        VerificationCode: '123456',
      }),
  );
  await expect.element(page.getByText('Apple didn’t accept the password')).toBeVisible();
  const password = page.getByLabelText('App-specific password');
  await expect.element(password).toHaveAttribute('placeholder', '*************');
  const connect = button('Connect calendar');
  await connect.click();
  await expect.element(page.getByText('Enter an app-specific password.')).toBeVisible();
  await password.fill('abcd-efgh-ijkl-mnop');
  await connect.click();
  await expect.element(page.getByText('Enter your verification code')).toBeVisible();
  const passwords = bodiesSentTo('REGISTER_CALENDAR').map(
    (asked) => asked.CalendarIntegrationRegistrationParameters.AppSpecificPassword,
  );
  expect(passwords).toEqual(['outdated', 'abcd-efgh-ijkl-mnop']);
});

test('If the status check after signing in fails, the next one shows that the calendar is syncing', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null);
  const { conditions, bodiesSentTo } = await openDrawer(calendarTypes.GOOGLE);
  const step = page.getByText('One more step');
  await expect.element(step).toBeVisible();
  const statusChecks = () => bodiesSentTo('GET_CALENDAR_INTEGRATION').length;
  const checksBefore = statusChecks();
  conditions.add({ address: 'GET_CALENDAR_INTEGRATION', status: 503, times: 1 });
  window.dispatchEvent(new Event('focus'));
  await expect.poll(statusChecks).toBe(checksBefore + 1);
  await expect.element(step).toBeVisible();
  conditions.add({
    address: 'GET_CALENDAR_INTEGRATION',
    body: { EmployeeCalendarInfoID: 1, StatusType: calendarStatuses.WORKING },
    times: 1,
  });
  window.dispatchEvent(new Event('focus'));
  await expect.element(page.getByText('Syncing with Google Calendar.')).toBeVisible();
});
