import { userInfo } from '@vandrel/framework/user';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import {
  buildPayrollSearchBody,
  emptyCriteria,
  labelOfRange,
  validateSearchCriteria,
} from './criteria';
import { labelOf } from './filter-panel/people-and-places';
import { branchOf, holdSetDay } from './grid/cells';
import {
  buildHoldCommentPatches,
  changedHolds,
  changedTimeDelays,
  isAffectedByStatusEvent,
  putOnReviewHold,
  removeHolds,
  saveComment,
} from './operations';
import {
  HoldType,
  type ManagerMessage,
  PayPeriodStatus,
  type PayrollInfo,
  type PayrollManagerUser,
  type SavedFiltersAnswer,
  type SearchCriteria,
} from './records';
import { statusManagerService } from './remote';
import { builtInFilterId, fallbackFiltersFor, orderSavedFilters } from './saved-filters';
import { searchPayrolls } from './search';

const payroll = (uiId: string, more: Partial<PayrollInfo> = {}): PayrollInfo => ({
  uiId,
  payrollId: 778,
  payPeriodId: 1,
  client: { accountNumber: '00012345', name: 'Juniper' },
  payPeriodCheckDate: '2026-12-31',
  payPeriodStatus: { id: PayPeriodStatus.SUBMITTED },
  activeHoldTypes: [],
  isPEOPayroll: false,
  ...more,
});
const hold = (id: number, type: number = HoldType.REVIEW) => ({
  id,
  version: 1,
  type: { id: type },
  classification: 'OPERATIONS',
  setDate: '2026-12-24T09:00:00Z',
});
const status = (value: number) => ({ payrollStatus: { criteria: [{ value, label: '' }] } });
const range = { criteria: { startDate: '2026-12-01', endDate: '2026-12-31' } };

test('Search criteria without the required dates are reported as incomplete', () => {
  const cases: [Partial<SearchCriteria>, string[]][] = [
    [{}, []],
    [status(PayPeriodStatus.INITIAL), ['psm.fault.checkDateHoldSetDate']],
    [{ ...status(PayPeriodStatus.INITIAL), checkDate: range }, []],
    [{ ...status(PayPeriodStatus.INITIAL), holdSetDate: range }, []],
    [status(PayPeriodStatus.COMPLETED), ['psm.fault.completedDateMustSelect']],
    [{ ...status(PayPeriodStatus.COMPLETED), completedDate: range }, []],
    [{ completedDate: range }, ['psm.fault.payrollStatusMustSelectCompleted']],
    [{ checkDate: { ...range, validations: ['psm.fault.reversed'] } }, ['psm.fault.reversed']],
  ];
  for (const [change, faults] of cases)
    expect(validateSearchCriteria({ ...emptyCriteria, ...change })).toEqual(faults);
});

test('A search sends only the criteria that are set', () => {
  const checkDate = { criteria: { endDate: '2026-12-31' } };
  const body = buildPayrollSearchBody('', { ...emptyCriteria, checkDate });
  expect(body).toHaveProperty('checkDateRangeEnd');
  expect(body).not.toHaveProperty('checkDateRangeStart');
  expect(buildPayrollSearchBody('Juniper')).toEqual({ clientFilter: 'Juniper' });
});

test('A date range is shown with the month only once if both days are in it', () => {
  expect(labelOfRange({ startDate: '2026-01-05', endDate: '2026-01-12' })).toBe('Jan 5 - 12');
  expect(labelOfRange({ startDate: '2026-01-28', endDate: '2026-02-03' })).toBe('Jan 28 - Feb 3');
});

test('Saved filters start with the built-in filter and the user’s default', () => {
  const named = (filterName: string) => ({ filterName, searchCriteria: {} });
  const filters = {
    z: named('Zeta'),
    a: named('Alpha'),
    m: named('Mid'),
    [builtInFilterId]: named('Quick'),
  };
  const ordered = orderSavedFilters({ filters, defaultFilterId: 'm' });
  expect(ordered.map(({ filterName }) => filterName)).toEqual(['Quick', 'Mid', 'Alpha', 'Zeta']);
});

const me = { value: 's1', label: 'Doe, Jane' };

test('A user without saved filters starts with their own payrolls', () => {
  const user = {
    defaultFilterId: 'mine',
    defaultFilters: { primarySpecialist: me, payrollAssignedTo: me },
  } as PayrollManagerUser;
  expect(orderSavedFilters(fallbackFiltersFor(user, 'Starting filters'))).toMatchObject([
    { id: 'mine', searchCriteria: { payrollAssignedTo: { criteria: [me] } } },
  ]);
});

test('Choices without a value are removed from saved filters', () => {
  const holdSetBy = { criteria: [{ label: 'Without a value' }, me] };
  const stored = { filters: { odd: { searchCriteria: { holdSetBy } } } } as SavedFiltersAnswer;
  const [filter] = orderSavedFilters(stored);
  expect(filter!.searchCriteria.holdSetBy.criteria).toEqual([me]);
});

test('Staff are named by their nickname, and branches by cluster, name and number', () => {
  const jane = { lastName: 'Doe', firstName: 'Jane' };
  expect(labelOf({ ...jane, nickname: 'Jay', middleInitial: 'Q' })).toBe('Doe, Jay Q.');
  expect(labelOf({ ...jane, middleInitial: '' })).toBe('Doe, Jane');
  expect(labelOf({ ...jane, lastName: undefined })).toBe('Jane');
  const serviceLocation = { cluster: 'w', branchName: 'Albany', branchNumber: '7' };
  expect(branchOf(payroll('a', { serviceLocation }))).toBe('W-Albany-0007');
});

test.each([
  ['2026-12-24', '2026-12-24'],
  ['2026-12-24T03:00:00Z', '2026-12-23'],
])('A hold set on %s was set on %s in New York', (setDate, day) => {
  expect(holdSetDay(payroll('a', { hold: { ...hold(1), setDate } }))).toBe(day);
});

test('Only the rows that the service reports as changed are matched', () => {
  const success = (text: string): ManagerMessage => ({ _messageId: 'SUCCESS', text });
  const other = { client: { accountNumber: '00099999', name: 'Other' } };
  const rows = [payroll('a'), payroll('b', { payrollId: 779 }), payroll('c', other)];
  const withoutDelay = (account: string, payrollId: string) =>
    success(`clientAcctNbr=CA:${account}, payrollId=${payrollId}`);
  const withoutCompany = success('payrollId=779');
  expect(changedTimeDelays(rows, [withoutDelay('00012345', '778'), withoutCompany])).toMatchObject([
    { uiId: 'a' },
  ]);
  // Another company's payroll with the same number doesn't match, and neither do other payrolls of
  // this company.
  const twoCompanies = [withoutDelay('00012345', '779'), withoutDelay('00099999', '778')];
  expect(changedTimeDelays(rows, twoCompanies)).toMatchObject([{ uiId: 'b' }, { uiId: 'c' }]);

  const heldRows = [7, 8, 78].map((id) => payroll(`${id}`, { hold: hold(id) }));
  const withoutHolds = success('clientPayrollHoldId=7, clientPayrollHoldId=8, ');
  expect(changedHolds(heldRows, [withoutHolds])).toMatchObject([{ uiId: '7' }, { uiId: '8' }]);
});

test('A pending change to one row also marks the payroll’s other affected rows as pending', () => {
  const changed = [{ uiId: 'a', payrollId: 778, holdTypeId: HoldType.LATE }];
  const isPending = (row: PayrollInfo) =>
    isAffectedByStatusEvent(changed, 'PENDING_STATUS_EVENT', row);
  expect(isPending(payroll('a', { hold: hold(1) }))).toBe(true);
  expect(isPending(payroll('b'))).toBe(true);
  expect(isPending(payroll('b', { payrollId: 1 }))).toBe(false);
  expect(isPending(payroll('b', { hold: hold(2, HoldType.LATE) }))).toBe(true);
  expect(isPending(payroll('b', { hold: hold(2) }))).toBe(false);
  const heldRow = payroll('a', { hold: hold(1) });
  expect(isAffectedByStatusEvent([{ uiId: 'a' }], 'ADD_HOLD_EVENT', heldRow)).toBe(false);
});

test('Staff can page through two thousand payrolls and remove only the holds that allow it', async () => {
  const { user: me, conditions, loseNextAnswer } = signInToSandbox('staff');
  const user = await statusManagerService.user({ userGuid: me.guid });
  const search = (page: number, criteria = emptyCriteria) =>
    searchPayrolls({ user, page, criteria, clientFilter: '', sort: undefined });
  const first = await search(1);
  const pages = await Promise.all(
    Array.from({ length: first.pages }, (_, index) => search(index + 1)),
  );
  const ids = new Set(pages.flatMap(({ rows }) => rows.map(({ uiId }) => uiId)));
  expect(first.total).toBeGreaterThan(2000);
  expect(ids.size).toBe(first.total);

  const { rows } = await search(1, {
    ...emptyCriteria,
    holdReason: { criteria: [{ value: 1, label: '' }] },
  });
  const selected = rows.slice(0, 40);
  const messages: ManagerMessage[] = [];
  const released = (await removeHolds(selected, user, (shown) => messages.push(...shown)))!;
  const stillHeld = selected.filter(({ uiId }) => !released.some((row) => row.uiId === uiId));
  expect(released.length).toBeGreaterThan(0);
  expect(stillHeld.length).toBeGreaterThan(0);
  const namedCompanies = messages.flatMap(({ description = '' }) => description.split(', '));
  expect(namedCompanies.sort()).toEqual(stillHeld.map(({ client }) => client.name).sort());

  // Only the response is lost. The message must not say that the payrolls are still on hold.
  loseNextAnswer('/payrollholds', 504);
  const show = vi.fn();
  await expect(removeHolds(rows.slice(40, 42), user, show)).rejects.toThrow();
  expect(show.mock.lastCall).toMatchObject([[{ title: 'psm.unknownFor' }]]);

  conditions.add({ address: '/payrolls/search', status: 502, times: 1 });
  expect(await search(1)).toMatchObject({ hasTimedOut: true, total: 0 });
  const { user: admin } = signInToSandbox('admin');
  await expect(statusManagerService.user({ userGuid: admin.guid })).rejects.toMatchObject({
    causedBy: { status: 403 },
  });
});

const forStaffOnly = false;
const forCompanyToo = true;

test('A company sees a staff comment on a hold only if the comment is meant for it', async () => {
  const { user: me, world } = signInToSandbox('staff');
  const user = await statusManagerService.user({ userGuid: me.guid });
  const book = world.book('payroll', 'A10071');
  const payPeriod = book.payPeriods.find(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  )!;
  const findPayroll = async () => {
    const found = await searchPayrolls({
      user,
      page: 1,
      criteria: emptyCriteria,
      clientFilter: 'Juniper & Finch Bakery',
      sort: undefined,
    });
    return found.rows.find(
      ({ payPeriodId }) => `${payPeriodId}` === payPeriod.primaryId.entityKey,
    )!;
  };
  await putOnReviewHold(await findPayroll(), user, vi.fn());
  world.advanceClock(10_000);
  const messagesForCompany = () => book.holdsOn(payPeriod).map(({ message }) => message);

  const internal = 'They sound odd.';
  const internalPatches = buildHoldCommentPatches(
    await findPayroll(),
    'add',
    internal,
    forStaffOnly,
  );
  await saveComment(internalPatches, user);
  expect(messagesForCompany()).toEqual([expect.not.stringContaining('odd')]);

  const request = 'Please send the bank’s letter.';
  const patchesForClient = buildHoldCommentPatches(
    await findPayroll(),
    'replace',
    request,
    forCompanyToo,
  );
  await saveComment(patchesForClient, user);
  expect(messagesForCompany()).toEqual([expect.stringContaining('Please send the bank’s letter.')]);
});

test('The default filter is found by a numeric ID, and pay periods of one payroll get separate rows', async () => {
  const { user: me, alter } = signInToSandbox('staff');
  const filters = { 78: { filterName: 'Alpha' }, 79: { filterName: 'Beta' } };
  alter('/internaluser', ({ content: { data } }) =>
    Object.assign(data, { defaultFilterId: 79, filters }),
  );
  const user = await statusManagerService.user({ userGuid: me.guid });
  expect(orderSavedFilters(user)[0]!.id).toBe(user.defaultFilterId);

  alter('/payrolls/search', ({ content }) => {
    const [first] = content.data;
    content.data = [first, { ...first, payPeriodId: first.payPeriodId + 1 }];
  });
  const { rows } = await searchPayrolls({
    user,
    page: 1,
    criteria: emptyCriteria,
    clientFilter: '',
    sort: undefined,
  });
  expect(new Set(rows.map(({ uiId }) => uiId)).size).toBe(2);
});

test('A company’s account number is read as text even if the service sends a number', async () => {
  const { alter } = signInToSandbox('staff');
  alter('/payrolls/search', ({ content }) => {
    for (const { client } of content.data) client.accountNumber = 71234567;
  });
  const { data } = await statusManagerService.search(
    { userGuid: userInfo().guid, pageNumber: 0 },
    {},
  );
  expect(data![0]!.client!.accountNumber).toBe('71234567');
});
