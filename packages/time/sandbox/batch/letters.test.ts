import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { alertTypes, reportFormats, serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { userIdOf } from '../schedules/usual';

const range = { StartDate: '2026-03-02', EndDate: '2026-03-11' };
function open(username = 'admin') {
  const { world, company } = signIn(username);
  world.setClock('2026-03-12T12:00:00-04:00');
  return { world, account: timeAccount(company) };
}

test('A reminder goes once to each employee or manager with open tasks, and to nobody else', async () => {
  const { world, account } = open();
  const { PunchesNeedFix, EntriesNeedApproval } = await account.call(
    'ADMIN.TIMECARD.GET_REMINDER_USERS',
    range,
  );
  const employee = PunchesNeedFix![0]!;
  const manager = PunchesNeedFix!.find(({ Type }) => Type === 'PRIMARY_MANAGER')!;
  expect(EntriesNeedApproval!.map(({ UserID }) => UserID)).toContain(employee.UserID);
  const userWithoutTasks = 999;
  const sendReminders = () =>
    account.call('ADMIN.TIMECARD.SEND_REMINDERS', {
      ...range,
      PunchesNeedFix: [employee.UserID, manager.UserID, userWithoutTasks],
      EntriesNeedApproval: [employee.UserID],
      RequestID: '1',
    });
  const answer = await sendReminders();
  expect(answer.Results?.map(({ Success }) => Success)).toEqual([true, true, false]);
  expect(await sendReminders()).toMatchObject({ IsRepeated: true });
  const { people } = world.company('A10071')!;
  const emailOf = ({ UserID }: { UserID: number }) =>
    people.find((person) => userIdOf(person) === UserID)!.email;
  expect(world.outbox.map(({ to }) => to)).toEqual([emailOf(employee), emailOf(manager)]);
  expect(world.outbox[0]!.text).toBe('Punches are missing.\nTime cards need approval.');
});

test('A report is emailed only if the address is valid', async () => {
  const { world, account } = open();
  const report = { ...range, ReportFormatType: reportFormats.XSLX };
  const sendCumulativeHours = (EmailAddress: string) =>
    account.call('SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT', {
      ...report,
      LaborLevelID: 2,
      LaborLevelDetailsIDs: [],
      ReportType: 1,
      Target: 40,
      ForecastHoursPerMonth: '',
      IncludeNonWork: false,
      NonWorkIDs: [],
      EmailAddress,
    });
  await expect(sendCumulativeHours('nora')).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_EMAIL,
  });
  expect(world.outbox).toEqual([]);
  await sendCumulativeHours('nora@example.com');
  await account.call('ADMIN.TIMECARD.SEND_TIMECARD_REPORT', {
    ...report,
    EmailAddress: 'nora@example.com',
  });
  expect(world.outbox.map(({ subject }) => subject)).toEqual(['Cumulative hours', 'Time cards']);
});

test('Alert and time format preferences are saved, and an incomplete alert is refused', async () => {
  const { account } = open();
  const alert = {
    IsMessageBoardEnabled: false,
    IsMobilePushEnabled: false,
    IsTextEnabled: false,
    IsEmailEnabled: true,
    EmployeeAlertType: alertTypes.SHIFT_BEGINS.id,
    IsSubscribed: true,
    Parameter1: 90,
    Parameter2: 0,
  };
  const saveAlert = (changes: object = {}) =>
    account.call('ADD_UPDATE_EMPLOYEE_ALERT_PREFERENCE', {
      EmployeeAlerts: [{ ...alert, ...changes }],
    });
  for (const invalidChange of [
    { IsEmailEnabled: false },
    { Parameter1: 0 },
    { Parameter2: 1 },
    { EmployeeAlertType: 99 },
  ])
    await expect(saveAlert(invalidChange)).rejects.toMatchObject({
      statusCode: serviceStatusCodes.INVALID_REQUEST,
    });
  await saveAlert();
  expect(await account.rows('GET_EMPLOYEE_ALERT_PREFERENCE', {})).toEqual([alert]);

  await account.call('EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE', {
    UserPreference: { TimeFormatType: 0, TimeDurationType: 0 },
  });
  const preferences = await account.call(
    'EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT',
    {},
  );
  expect(preferences).toMatchObject({ TimeFormatType: 0, TimeDurationType: 0 });
});
