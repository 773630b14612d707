import { isRefusal, refusalReasonOf } from '@vandrel/framework/errors';
import { type ApplicationInfo, GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { SupportEmployeeSelectionService } from '@vandrel/framework/support-employee';
import { expect, test, vi } from 'vitest';
import { punchSources, punchTypes, serviceStatusCodes, statusTypes } from '../codes/codes';
import { signIn } from '../for-tests/for-tests';
import { loadLaborLevels } from '../labor-levels/labor-levels';
import type { NewPunch } from '../records/records';
import { rightsIn } from '../rights/rights';
import { timeAccount } from './account';

const punch = (
  TransactionType: NewPunch['TransactionType'],
  more: Partial<NewPunch> = {},
): NewPunch => ({
  TransactionType,
  LaborLevelDetailID: 0,
  JobCostingDetailID: 0,
  LaborDistributionDetailID: 0,
  IsMobileDevice: false,
  LocationCoordinates: '0,0,0',
  PunchPromptAnswers: null,
  ...more,
});
const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, TRANSFER } = punchTypes;
const mealAnswer = {
  QuestionText: 'Did you get your full meal break today?',
  AnswerData: 'Yes',
  AnswerFieldType: 1 as const,
};
const countRequests = ({ fetch }: ReturnType<typeof signIn>, name: string) =>
  fetch.mock.calls.filter(([address]) => `${address}`.includes(name)).length;

test('Punches determine an employee’s status and the hours that count during a working day', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { world, company } = signIn('employee');
  const account = timeAccount(company);
  const setTime = (time: string) => world.setClock(`2026-03-05T${time}-05:00`);
  const addPunch = (type: NewPunch['TransactionType'], more?: Partial<NewPunch>) =>
    account.call('EMPLOYEE.PUNCH.ADD_PUNCH', punch(type, more), {
      headers: { PunchSource: punchSources.EMPLOYEE_STAGE },
    });
  const readStatus = () => account.call('EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS', {});
  const midnight = '2026-03-05T00:00:00.000Z';
  const readTotal = () =>
    account.value('EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS', {
      StartDateTime: midnight,
      EndDateTime: midnight,
    });

  setTime('04:30:00');
  expect(await readStatus()).toMatchObject({ StatusType: statusTypes.ABSENT });
  await addPunch(CLOCK_IN);
  expect(await readStatus()).toMatchObject({
    StatusType: statusTypes.WORKING,
    TransactionDateTime: expect.stringMatching('2026-03-05T04:30:00'),
    LaborLevelDetailID: 111,
  });
  setTime('08:30:00');
  await addPunch(BEGIN_MEAL);
  setTime('09:00:00');
  await addPunch(END_MEAL);
  setTime('10:00:00');
  await addPunch(TRANSFER, { LaborLevelDetailID: 113 });
  expect(await readStatus()).toMatchObject({
    StatusType: statusTypes.WORKING,
    LaborLevelDetailID: 113,
  });
  // The total holds the five finished hours, but not the work since the transfer, which still runs.
  expect(await readTotal()).toBe(5 * 3600);

  setTime('13:00:00');
  await expect(addPunch(CLOCK_OUT)).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: expect.stringMatching(/question/) }] },
  });
  await addPunch(CLOCK_OUT, { PunchPromptAnswers: [mealAnswer] });
  expect(await readStatus()).toMatchObject({ StatusType: statusTypes.OUT });
  expect(await readTotal()).toBe(8 * 3600);
});

test('The access token is fetched once for all calls and renewed when it expires', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const session = signIn('employee');
  const account = timeAccount(session.company);
  await Promise.all([
    account.preference(),
    account.preference(),
    account.user(),
    loadLaborLevels(account, '2026-03-05'),
  ]);
  expect(countRequests(session, '/token')).toBe(1);
  expect(countRequests(session, 'PREFERENCE')).toBe(1);

  // The service ends the token early.
  session.world.setClock(new Date(Date.now() + 3_600_000));
  await account.call('EMPLOYEE.PUNCH.ADD_PUNCH', punch(CLOCK_IN));
  expect(countRequests(session, '/token')).toBe(2);
  // The token is too old for the portal.
  vi.setSystemTime(Date.now() + 3_600_000);
  await account.call('EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS', {});
  expect(countRequests(session, '/token')).toBe(3);

  const sent = session.fetch.mock.calls.map(([address, init]) => `${address}${init?.body}`).join();
  const token = new Headers(session.fetch.mock.lastCall![1]!.headers).get('proprietarytoken');
  expect(token).toMatch(/.{20}/);
  expect(sent).not.toContain(token);
});

test('Changes have a longer timeout than reads', async () => {
  signIn('employee');
  const setTimeout = vi.spyOn(AbortSignal, 'timeout');
  const account = timeAccount();
  await account.rows('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {});
  expect(setTimeout).toHaveBeenLastCalledWith(30_000);
  const cancelling = account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', { TimeOffRequestID: 1 });
  await cancelling.catch(() => undefined);
  expect(setTimeout).toHaveBeenLastCalledWith(60_000);
});

test('The company’s time zone is remembered from a punch when a later response doesn’t include it', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-05T02:00:00Z') });
  const stored = new Map<string, unknown>();
  provide(LocalStorage, {
    get: (key) => stored.get(key),
    set: (key, value) => void stored.set(key, value),
  } as LocalStorage);
  const { company, conditions } = signIn('employee');
  const account = timeAccount(company);
  const companyTimeAfter = (body: object) => {
    account.forget('status');
    conditions.clear();
    conditions.add({ address: 'GET_EMPLOYEE_STATUS', body });
    return account.now();
  };
  const tokyo = {
    TransactionUTCDateTime: '2026-03-04T00:00:00Z',
    TransactionDateTime: '2026-03-04T09:00:00',
  };
  expect(await companyTimeAfter({ UserID: 1, ...tokyo })).toBe('2026-03-05T11:00:00');
  expect(await companyTimeAfter({ UserID: 1 })).toBe('2026-03-05T11:00:00');
});

test('A failed token request isn’t cached, and the next call succeeds', async () => {
  const { company, conditions } = signIn('employee');
  const account = timeAccount(company);
  conditions.add({ address: '/time-rem/token', status: 500, times: 1 });
  const failed = await account.preference().catch((error) => error);
  expect(failed).toMatchObject({ name: 'RestOperationError' });
  expect(await account.preference()).toMatchObject({ PunchPromptEnabled: true });
});

test.each<[what: string, body: unknown]>([
  ['a proxy’s sign-in', '<!DOCTYPE html><title>Sign in</title>'],
  ['an empty record', {}],
])('With %s as the response, a punch doesn’t count as saved', async (_what, body) => {
  const { company, conditions } = signIn('employee');
  const account = timeAccount(company);
  conditions.add({ address: 'ADD_PUNCH', body, times: 1 });
  const failed = await account
    .call('EMPLOYEE.PUNCH.ADD_PUNCH', punch(CLOCK_IN))
    .catch((error) => error);
  // The service may have received the punch, so the screen has to check.
  expect(failed.name).toBe('DataError');
  expect(isRefusal(failed)).toBe(false);
});

test('A calendar response without lists is read as an empty calendar', async () => {
  const { company, conditions } = signIn('employee');
  const week = { StartDate: '2026-03-02T00:00:00', EndDate: '2026-03-08T23:59:59' };
  const calendar = () =>
    timeAccount(company).call('EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR', week);
  conditions.add({ address: 'GET_EMPLOYEE_CALENDAR', body: {}, times: 1 });
  expect(await calendar()).toEqual({});
});

const detail = { DetailID: 111, LaborLevelID: 3 };
test.each<[what: string, body: unknown, rows: unknown[]]>([
  ['as the whole response', [detail], [detail]],
  ['in `value`, with a gap', { value: [detail, null] }, [detail]],
  ['as text', { value: JSON.stringify([detail]) }, [detail]],
  ['in a member with another name', { ResultLaborLevelAssignmentsList: [detail] }, [detail]],
  ['as null', { value: null }, []],
  ['as an empty response', null, []],
])('Reads a list that comes %s', async (_what, body, rows) => {
  const { company, conditions } = signIn('admin');
  conditions.add({ address: 'GET_LABORLEVEL_ASSIGNMENTS_FOR_USER', body, times: 1 });
  const found = await timeAccount(company).rows(
    'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER',
    { UserId: 1001, ApplyToDate: '2026-03-05T00:00:00' },
  );
  expect(found).toEqual(rows);
});

test.each<[what: string, body: unknown, found: unknown]>([
  ['as the whole response', 'https://time.example', 'https://time.example'],
  ['in `value`', { value: 'https://time.example' }, 'https://time.example'],
  [
    'next to a status',
    { Success: true, StatusCode: 200, Value: '', value: 'https://time.example' },
    'https://time.example',
  ],
  ['as null', { value: null }, undefined],
])('Reads a single value that comes %s', async (_what, body, found) => {
  const { company, conditions } = signIn('admin');
  conditions.add({ address: 'GET_TIME_URL', body, times: 1 });
  expect(
    await timeAccount(company).value('ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL', {}),
  ).toBe(found);
});

const period = { FromDate: '2026-03-01T00:00:00' };
test.each<[what: string, body: unknown, found: unknown]>([
  ['as the whole response', period, period],
  ['in `value`', { '@odata.context': '…', value: period }, { '@odata.context': '…', ...period }],
  ['as text', JSON.stringify(period), period],
  [
    'with a status code of 0',
    { Success: true, StatusCode: 0, ...period },
    { Success: true, StatusCode: 0, ...period },
  ],
  ['as null', null, {}],
])('Reads a record that comes %s', async (_what, body, found) => {
  const { company, conditions } = signIn('admin');
  conditions.add({ address: 'GET_TIME_CARD_PAY_PERIOD_DATE_RANGE', body, times: 1 });
  const asked = { referenceDate: '2026-03-05T00:00:00.000Z', dateNavigation: 0, employeeId: 0 };
  expect(await timeAccount(company).call('GET_TIME_CARD_PAY_PERIOD_DATE_RANGE', asked)).toEqual(
    found,
  );
});

test('A partly refused change returns the status of each record', async () => {
  const { company, conditions } = signIn('admin');
  const body = {
    Success: false,
    StatusCode: 200,
    PayAdjustments: [{ Success: false, StatusCode: 9 }],
  };
  conditions.add({ address: 'ACKNOWLEDGEPAYADJUSTMENTS', body, times: 1 });
  const asked = { EmployeeID: 1, PayAdjustments: [{ PayAdjustmentDataID: 1, HashCode: '' }] };
  expect(await timeAccount(company).call('ACKNOWLEDGEPAYADJUSTMENTS', asked)).toEqual(body);
});

test('A user whose access template has no lists has no permissions', async () => {
  const { company, alter } = signIn('admin');
  const lists = { FeatureAccessTemplateDetails: null, FeatureAccessTemplateDetailSettings: null };
  alter('GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA', (answer) =>
    Object.assign(answer, { HasFullAccess: false, ...lists }),
  );
  const { section, setting } = rightsIn(await timeAccount(company).access());
  expect(section('EMPLOYEES').edit).toBe(false);
  expect(setting('APPROVE_REQUESTS')).toBe(false);
});

test('Selecting another company or employee switches to a different time account', async () => {
  const { company, companyOf } = signIn('staff');
  const support = inject(SupportEmployeeSelectionService);
  const ownAccount = timeAccount(company);
  // Staff have no time record.
  await expect(ownAccount.user()).rejects.toMatchObject({
    statusCode: serviceStatusCodes.USER_NOT_FOUND,
  });

  const { rows, total } = await ownAccount.page(
    'ADMIN.SUPPORT.GET_EMPLOYEES',
    { SearchText: 'siobhan' },
    { query: { top: 5 } },
  );
  expect(total).toBe(1);
  expect(rows[0]?.LastName).toBe("O'Keeffe");
  const { UserGuid: guid, UserName: userName = '' } = rows[0]!;
  support.setSelectedEmployee({ guid, userName }, company);
  const supported = timeAccount(company);
  expect(supported.isSupport).toBe(true);
  expect((await supported.user()).UserID).toBe(1014);
  expect(timeAccount(company)).toBe(supported);

  const otherCompany = timeAccount(companyOf('A10120'));
  expect(otherCompany.caid).toBe('T10120');
  expect(otherCompany.isSupport).toBe(false);
  support.setSelectedEmployee(undefined);
  expect(timeAccount(company).userGuid).toBe(ownAccount.userGuid);
  expect(() => timeAccount(companyOf('A10088'))).toThrow('TellrunTime platform is not available.');
});

test('A token for staff who act for an employee names both', async () => {
  const { company, user, bodiesSentTo } = signIn('staff');
  const employee = { guid: 'guid-employee-alvarez', userName: 'employee' };
  await timeAccount(company).token();
  inject(SupportEmployeeSelectionService).setSelectedEmployee(employee, company);
  await timeAccount(company).token();
  const tokenOf = { caid: 'T10071', ssoCaid: 'A10071' };
  expect(bodiesSentTo('/time-rem/token')).toEqual([
    { ...tokenOf, userGuid: user.guid },
    { ...tokenOf, userGuid: employee.guid, onlineSupportUserName: user.username },
  ]);
});

test('Staff act as the selected employee only in the application where they selected them', async () => {
  const { company, user } = signIn('staff');
  const open = (id: string) =>
    inject(GlobalStateService).setState({ app: { id } as ApplicationInfo });
  await open('TAA_INTERNAL');
  inject(SupportEmployeeSelectionService).setSelectedEmployee(
    { guid: 'guid-employee-alvarez', userName: 'employee' },
    company,
  );
  await open('TAA_ADMIN_INTERNAL');
  expect(timeAccount(company)).toMatchObject({ userGuid: user.guid, isSupport: false });
  await open('TAA_INTERNAL');
  expect(timeAccount(company)).toMatchObject({
    userGuid: 'guid-employee-alvarez',
    isSupport: true,
  });
});

test('An employee can’t get a token for a colleague or see the employees whom staff can support', async () => {
  const { fetch, company, world } = signIn('employee');
  const { guid } = world.users.find((one) => one.username === 'colleague')!;
  const body = JSON.stringify({ caid: 'T10071', ssoCaid: 'A10071', userGuid: guid });
  const tokenAnswer = await fetch('/time-rem/token', { method: 'POST', body });
  expect(tokenAnswer.status).toBe(403);

  const search = timeAccount(company).rows('ADMIN.SUPPORT.GET_EMPLOYEES', { SearchText: '' });
  const error = await search.catch((failure) => failure);
  expect(error.statusCode).toBe(serviceStatusCodes.ACCESS_DENIED);
  // A retry doesn't help, so the user reads the reason.
  expect(refusalReasonOf(error)).toBe('notAllowed');
});

test('A supervisor whose employee has moved to another unit is told that access isn’t allowed', async () => {
  const { company, world } = signIn('supervisor');
  const personOf = (weid: string) =>
    world.company('A10071')!.people.find((person) => person.weid === weid)!;
  const readTimeCard = () =>
    timeAccount(company).call('ADMIN.TIMECARD.GET_TIMECARD', {
      UserID: 1000,
      FromDate: '2026-12-21T00:00:00',
      ToDate: '2026-12-21T00:00:00',
    });
  expect(await readTimeCard()).toHaveProperty('TimeCard');
  const employee = personOf('W1000');
  const colleagueInOtherUnit = personOf('W1007');
  employee.unit = colleagueInOtherUnit.unit;
  const error = await readTimeCard().catch((failure) => failure);
  expect(refusalReasonOf(error)).toBe('notAllowed');
});

test('The status board shows 500 employees in different statuses', async () => {
  const { company, world } = signIn('group', 'A10120');
  world.setClock('2026-03-05T12:10:00-05:00');
  const people = await timeAccount(company).rows('EMPLOYEE.STATUSBOARD.GET_STATUS_BOARD', {});
  expect(people).toHaveLength(500);
  expect(new Set(people.map((one) => one.StatusType))).toEqual(new Set([0, 1, 2, 3]));
});
