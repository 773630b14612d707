import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { alertTypes, reportFormats, statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';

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
  const lacking = PunchesNeedFix![0]!;
  const manager = PunchesNeedFix!.find(({ Type }) => Type === 'PRIMARY_MANAGER')!;
  expect(EntriesNeedApproval!.map(({ UserID }) => UserID)).toContain(lacking.UserID);
  const ids = {
    PunchesNeedFix: [lacking.UserID, manager.UserID, 999],
    EntriesNeedApproval: [lacking.UserID],
  };
  const send = () =>
    account.call('ADMIN.TIMECARD.SEND_REMINDERS', { ...range, ...ids, RequestID: '1' });
  expect((await send()).Results?.map(({ Success }) => Success)).toEqual([true, true, false]);
  expect((await send()).IsRepeated).toBe(true);
  const emailOf = (id: number) =>
    world.company('A10071')!.people.find(({ weid }) => weid === `W${id}`)!.email;
  expect(world.outbox.map(({ to }) => to)).toEqual(
    [lacking, manager].map(({ UserID }) => emailOf(UserID)),
  );
  expect(world.outbox[0]!.text).toBe('Punches are missing.\nTime cards need approval.');
});

test('A report is emailed only if the address is valid', async () => {
  const { world, account } = open();
  const report = { ...range, ReportFormatType: reportFormats.XSLX };
  const cumulative = {
    ...report,
    LaborLevelID: 2,
    LaborLevelDetailsIDs: [],
    ReportType: 1,
    Target: 40,
    ForecastHoursPerMonth: '',
    IncludeNonWork: false,
    NonWorkIDs: [],
  };
  const wrong = account.call('SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT', {
    ...cumulative,
    EmailAddress: 'nora',
  });
  await expect(wrong).rejects.toMatchObject({ statusCode: statusCodes.INVALID_EMAIL });
  expect(world.outbox).toEqual([]);
  await account.call('SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT', {
    ...cumulative,
    EmailAddress: 'nora@example.com',
  });
  await account.call('ADMIN.TIMECARD.SEND_TIMECARD_REPORT', {
    ...report,
    EmailAddress: 'nora@example.com',
  });
  expect(world.outbox.map(({ subject }) => subject)).toEqual(['Cumulative hours', 'Time cards']);
});

test('Alert and time format preferences are saved, and an incomplete alert is refused', async () => {
  const { account } = open();
  const ways = {
    IsMessageBoardEnabled: false,
    IsMobilePushEnabled: false,
    IsTextEnabled: false,
    IsEmailEnabled: true,
  };
  const alert = {
    ...ways,
    EmployeeAlertType: alertTypes.SHIFT_BEGINS.id,
    IsSubscribed: true,
    Parameter1: 90,
    Parameter2: 0,
  };
  const save = (changed: object) =>
    account.call('ADD_UPDATE_EMPLOYEE_ALERT_PREFERENCE', {
      EmployeeAlerts: [{ ...alert, ...changed }],
    });
  for (const wrong of [
    { IsEmailEnabled: false },
    { Parameter1: 0 },
    { Parameter2: 1 },
    { EmployeeAlertType: 99 },
  ])
    await expect(save(wrong)).rejects.toMatchObject({ statusCode: statusCodes.INVALID_REQUEST });
  await save({});
  expect(await account.rows('GET_EMPLOYEE_ALERT_PREFERENCE', {})).toEqual([alert]);

  await account.call('EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE', {
    UserPreference: { TimeFormatType: 0, TimeDurationType: 0 },
  });
  const read = () => account.call('EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT', {});
  expect(await read()).toMatchObject({ TimeFormatType: 0, TimeDurationType: 0 });
});
