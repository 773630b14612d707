import { inject, provide } from '@vandrel/framework/injector';
import { INotificationService } from '@vandrel/framework/notifications';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { payrollService } from '@vandrel/payroll/service';
import { button } from '@vandrel/sandbox/screen-for-tests';
import { runInAction } from 'mobx';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { PayeeFilterService } from '../../arrange/payee-filter-service';
import { customFilter, everybodyFilter, type PayeeFilter } from '../../model/payee-filter';
import { openPayroll } from '../../payroll-for-tests';
import { showDrawers, showScreen } from '../../screens-for-tests';
import { QuickPayService } from '../../services/pay-entry-services';
import { UnsavedPayMessage } from '../../services/unsaved-pay-message';
import { PayrollPreferencesService } from '../../state/payroll-preferences-service';
import { type PayrollPreferences, PayrollState } from '../../state/payroll-state';
import { ListView } from './list-view';
import { PayrollListViewComponent } from './payroll-list-view-component';

const unpaid = customFilter([{ key: 'CHECK', value: 'UNPAID', displayName: 'Not paid yet' }]);

const prefer = (preferences: PayrollPreferences) =>
  inject(PayrollPreferencesService).setPayrollPreferences(
    inject(PayrollState).key.clientId,
    preferences,
  );

async function open({
  headcount = 100,
  ...preferences
}: PayrollPreferences & { headcount?: number } = {}) {
  const ask = vi.fn<INotificationService['displayDirtyMessage']>();
  const payroll = await openPayroll({ headcount });
  provide(
    INotificationService,
    Object.assign(inject(INotificationService), { displayDirtyMessage: ask }),
  );
  await prefer({ grid_layout: 'LIST', page_size: 20, ...preferences });
  return { ...payroll, ask };
}

/** Shows the layout with twenty payees on each page. */
async function showList(options: Parameters<typeof open>[0] = {}) {
  const { ask, ...payroll } = await open(options);
  const layout = new PayrollListViewComponent();
  const ends = [...layout.connect(), layout.checkUtility.connect()];
  onTestFinished(() => {
    for (const end of ends) end();
  });
  const near = () => [...layout.shownPayees, ...layout.pages.nextPagePayees];
  const isLoaded = () => layout.shownPayees.length > 0 && near().every((item) => item.checks);
  return {
    ...payroll,
    layout,
    answer: (value: string) => ask.mockClear().mockResolvedValue({ value }),
    ask,
    /** Returns the payees of each request. */
    asked: () => payroll.bodiesSentTo('/checks?').map(({ pks }) => (pks as unknown[]).map(String)),
    /** Waits until the checks of this page and the next are loaded. */
    loaded: () => expect.poll(isLoaded).toBe(true),
    number: () => layout.pages.paging.page,
    type: (at = 0) => layout.shownPayees[at]!.checks![0]!.payComponents[0]!.enter('hours', '8'),
  };
}

test('Only the current and next page of payees are loaded, each once, and again after a failure', async () => {
  const { layout, asked, loaded, number, conditions, state } = await showList({ headcount: 200 });
  await loaded();
  expect(asked().map((pks) => pks.length)).toEqual([20, 20]);
  const photos = () => state.payeeList.filter((item) => item.worker?.workerImgGuid).length;
  await expect.poll(photos).toBeGreaterThan(0);
  const photographed = photos();
  await layout.goToPage(2);
  await layout.goToPage(3);
  await loaded();
  expect(photos()).toBe(photographed);
  const loadedIds = asked().flat();
  expect(new Set(loadedIds).size).toBe(loadedIds.length);
  // The requests for this page and the next one fail.
  conditions.add({ address: `/${state.key.payPeriodId}/checks`, status: 503, times: 2 });
  await layout.goToPage(5);
  await expect.poll(() => layout.checksInSight.hasFailed).toBe(true);
  await layout.checksInSight.load();
  await loaded();
  expect(number()).toBe(5);
  expect(state.payeeList.filter((item) => item.checks)).toHaveLength(loadedIds.length + 40);
  const [first] = layout.allPayees;
  await layout.reveal(first);
  expect(number()).toBe(1);
  expect(layout.payeeToFocus?.payee).toEqual(first);
});

test('A change that would hide payees with unsaved pay asks once, and staying keeps the page and entries', async () => {
  const { layout, loaded, type, answer, ask, number, bodiesSentTo, state } = await showList();
  await loaded();
  type();
  const changes: [string, () => Promise<unknown>][] = [
    ['page', () => layout.goToPage(2)],
    ['page size', () => layout.onPageSizeChange(40)],
    ['search', () => layout.onSearch('a')],
    ['filter', () => layout.onFilterChange(unpaid)],
    ['earnings', () => layout.setSelectedLayout('TIME_OFF')],
    ['whoever needs attention', () => layout.reveal(layout.allPayees[50])],
  ];
  const payeesBefore = layout.shownPayees;
  for (const [name, change] of changes) {
    answer('STAY');
    const twice = [change(), change()];
    await Promise.all(twice);
    expect(ask.mock.calls, name).toHaveLength(1);
    expect(layout.shownPayees, name).toEqual(payeesBefore);
    expect(layout.payeeToFocus).toBeUndefined();
  }
  answer('STAY');
  await prefer({ sort_order: 'Id' });
  await expect.poll(() => state.payrollPreferences.sort_order).toBe('LastFirstMiddle');
  expect(layout.shownPayees).toEqual(payeesBefore);
  expect(state.dirtyChecks).toHaveLength(1);
  expect(bodiesSentTo('/save?')).toHaveLength(0);

  answer(UnsavedPayMessage.SAVE);
  await layout.goToPage(2);
  expect(number()).toBe(2);
  expect(ask.mock.calls).toHaveLength(1);
  expect(state.dirtyChecks).toHaveLength(0);
  expect(bodiesSentTo('/save?')).toHaveLength(1);
  await prefer({ implicitSave: true });
  await loaded();
  answer('STAY');
  type();
  await layout.goToPage(3);
  expect(number()).toBe(3);
  expect(ask.mock.calls).toHaveLength(0);
  expect(bodiesSentTo('/save?')).toHaveLength(2);
});

test('Unsaved pay is discarded for a filter only once the filter has loaded', async () => {
  const { layout, loaded, type, answer, state, conditions } = await showList();
  await loaded();
  type();
  answer(UnsavedPayMessage.LEAVE);
  conditions.add({ address: `/${state.key.payPeriodId}/filter`, status: 503 });
  const payeesBefore = layout.shownPayees;
  await layout.onFilterChange(unpaid);
  expect(layout.shownPayees).toEqual(payeesBefore);
  expect(state.dirtyChecks).toHaveLength(1);
  conditions.clear();
  await layout.onFilterChange(unpaid);
  expect(layout.pages.activeFilter).toEqual(unpaid);
  expect(state.dirtyChecks).toHaveLength(0);
});

test('The unpaid filter keeps its list while payees are paid, and shows only the rest on the next visit', async () => {
  const { layout, loaded, type, answer, state } = await showList({ headcount: 30, filter: unpaid });
  await loaded();
  const unpaidPayees = layout.foundPayees;
  for (const [index, { worker }] of layout.shownPayees.entries()) if (worker) type(index);
  answer(UnsavedPayMessage.SAVE);
  await layout.goToPage(2);
  expect(layout.shownPayees).toEqual(unpaidPayees.slice(20));
  const nextVisit = new PayrollListViewComponent();
  const ends = nextVisit.connect();
  const paid = state.payeeList.filter((item) => item.totals.checkCount > 0);
  await expect.poll(() => nextVisit.foundPayees.length).toBe(unpaidPayees.length - paid.length);
  for (const end of ends) end();
});

test('After standard pay for everyone, old checks are gone and only the visible ones are loaded', async () => {
  const { layout, loaded, asked, state, conditions } = await showList();
  await loaded();
  await layout.goToPage(2);
  await loaded();
  const requestCountBefore = asked().length;
  conditions.add({ address: `/${state.key.payPeriodId}/checks`, delay: 400, times: 1 });
  const paid = await inject(QuickPayService).payStandard(state.selectedPayPeriod!, [], {
    isBrief: true,
  });
  await layout.payEntryStateManager.receivePaidPayees(paid);
  const [first] = layout.shownPayees;
  expect(first!.checks![0]!.isCounted).toBe(true);
  const again = asked().slice(requestCountBefore);
  expect(again.map((pks) => pks.toSorted())).toEqual([
    layout.shownPayees.map(({ id }) => id).toSorted(),
  ]);
  await layout.goToPage(1);
  await loaded();
  expect(layout.shownPayees.filter((item) => item.worker && !item.checks![0]!.isCounted)).toEqual(
    [],
  );
});

test('The unpaid filter shows who is left after many payees got standard pay', async () => {
  const { layout, loaded, state } = await showList({ filter: unpaid });
  await loaded();
  await showDrawers().openPayAllDrawer({
    workerPK: [],
    payPeriod: state.selectedPayPeriod!,
    gridLayout: layout.gridLayout,
  });
  await button('Fill in standard pay').click();
  const left = () =>
    layout.foundPayees.flatMap((item) => (item.worker ? item.getFullNameV2() : []));
  // Both are on leave.
  await expect.poll(left).toEqual(['Grant, Imani', 'Jankowski, Delia']);
});

test('Newly added payees stay at the top of each page until a search excludes them', async () => {
  const { layout, loaded, state } = await showList();
  await loaded();
  await layout.onSearch('alvarez');
  const [known] = await payrollService.payees(state.key);
  const demographics = { partyName: { firstName: 'Ana', lastName: 'Zed' } };
  const [added] = layout.payEntryStateManager.addPayees([
    { ...known!, pk: 'new', worker: { ...known!.worker!, demographics } },
  ]);
  await layout.goToPage(3);
  expect(layout.shownPayees[0]).toEqual(added);
  expect(layout.foundPayees[0]).toEqual(added);
  expect(layout.shownPayees).toHaveLength(21);
  await layout.onSearch('alvarez');
  expect(layout.shownPayees.includes(added!)).toBe(false);
  const hourly: PayeeFilter = { type: 'HOURLY', internalType: 'QUICK' };
  await layout.onFilterChange(hourly);
  await layout.onSearch('alvarez');
  await layout.reveal(added);
  expect(layout.payeeToFocus?.payee).toEqual(added);
  expect(layout.pages.activeFilter).toEqual(hourly);
  expect(layout.pages.searchValue).toBe('');
});

test('A user who opens pay entry starts with the first payee in their filter', async () => {
  const { state } = await open({ filter: unpaid });
  runInAction(() => {
    state.payeeToFocus = {};
  });
  const layout = new PayrollListViewComponent();
  const ends = layout.connect();
  await expect.poll(() => layout.payeeToFocus?.payee).toBeDefined();
  expect(layout.payeeToFocus!.payee).toBe(layout.shownPayees[0]);
  for (const end of ends) end();
});

test('A refused save leads to the payee concerned, not to a warning on another page', async () => {
  const { layout, loaded, answer, ask, number } = await showList();
  await loaded();
  runInAction(() => {
    layout.shownPayees[0]!.checks![0]!.messages = [
      { messageId: '1', messageText: 'Much overtime.', messageStatus: 'WARNING' },
    ];
  });
  await layout.goToPage(2);
  await loaded();
  answer('STAY');
  const refused = layout.shownPayees.find(({ workerPayType }) => workerPayType === 'HOURLY')!;
  refused.checks![0]!.payComponents[0]!.enter('hours', '400');
  await layout.saveChecks();
  await expect.poll(() => layout.payeeToFocus?.payee).toBe(refused);
  expect(number()).toBe(2);
  expect(ask.mock.calls).toHaveLength(0);
});

const draw = () => showScreen(<ListView />);

test('A filter that fails to load can be retried, and one without matches offers all payees', async () => {
  const { conditions, state } = await open({
    filter: customFilter([{ key: 'CHECK', value: 'PAID', displayName: 'Paid' }]),
  });
  conditions.add({ address: `/${state.key.payPeriodId}/filter`, status: 503 });
  await draw();
  await expect.element(page.getByText('Your filter didn’t load')).toBeVisible();
  conditions.clear();
  await button('Try again').click();
  await expect.element(page.getByText('No payees match this filter.')).toBeVisible();
  await button('Show all payees').click();
  await expect.element(page.getByText('1–20 of 103')).toBeVisible();
  await page.getByLabelText('Search payees').fill('nobody');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('No payees match “nobody”.')).toBeVisible();
});

test('Pay typed before its check has loaded still counts as unsaved once the check is there', async () => {
  const { ask, holdNextAnswer } = await open();
  ask.mockResolvedValue({ value: 'STAY' });
  const releaseAnswer = holdNextAnswer('/checks?');
  await draw();
  await page.getByLabelText('Loading').first().fill('7');
  await button('next page').click();
  expect(ask).not.toHaveBeenCalled();
  releaseAnswer();
  await expect.poll(() => ask.mock.calls.length).toBe(1);
  await expect.element(page.getByLabelText('Regular: Hours').first()).toHaveValue('7.00');
  await expect.element(page.getByText('1–20 of 103')).toBeVisible();
});

test('Typing on while a page is being saved fills the next page’s fields, also with Tab', async () => {
  const { holdNextAnswer, bodiesSentTo, state } = await open({ page_size: 3, implicitSave: true });
  await draw();
  const fields = page.getByLabelText('Regular: Hours');
  await fields.nth(2).click();
  const releaseAnswer = holdNextAnswer('/save?');
  await userEvent.keyboard('8{Tab}7{Enter}6{Tab}5{Enter}4');
  await expect.poll(() => bodiesSentTo('/save?').length).toBe(1);
  releaseAnswer();
  await expect.element(page.getByText('7–9 of 103')).toBeVisible();
  const salary = page.getByLabelText('Salary: Amount');
  await expect.element(salary).toHaveFocus();
  await expect.element(salary).toHaveValue('4');
  const paid = state.payeeList.filter((item) => item.totals.checkCount > 0);
  // The salaried payee has an amount, and no hours.
  expect(paid.map((item) => `${item.totals.hours}`)).toEqual(['8', '0', '7', '6', '5']);
});

test('Enter in the last field of a page opens the next page, and going back returns to it', async () => {
  await page.viewport(390, 800);
  await open({ page_size: 3 });
  await draw();
  const payee = (at: number) => page.getByRole('group').nth(at);
  const fieldsOf = (at: number) => payee(at).getByRole('textbox');
  await payee(2).getByRole('button').first().click();
  await expect.poll(() => fieldsOf(2).all().length).toBeGreaterThan(1);
  await fieldsOf(2).last().click();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('4–6 of 103')).toBeVisible();
  await expect.element(fieldsOf(0).first()).toHaveFocus();
  await userEvent.keyboard('{Shift>}{Enter}{/Shift}');
  await expect.element(page.getByText('1–3 of 103')).toBeVisible();
  await expect.element(fieldsOf(2).last()).toHaveFocus();
});

test('The filter and layout set by an import apply until the user chooses others', async () => {
  const { state } = await open();
  const isActive = (name: string) => name === 'PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT';
  provide(FeatureSwitchService, { isActive });
  const [imported] = inject(PayeeFilterService).savedFilters;
  runInAction(() =>
    Object.assign(state, { overrideFilterId: imported!.id, overrideLayoutId: 'TIME_OFF' }),
  );
  const layout = new PayrollListViewComponent();
  const ends = layout.connect();
  const arrangement = () => ({
    filter: layout.pages.activeFilter,
    earningsLayout: layout.listLayout?.id,
    hasNotice: layout._showCustomLayoutFilterHeadsUp,
  });
  await expect
    .poll(arrangement)
    .toEqual({ filter: imported, earningsLayout: 'TIME_OFF', hasNotice: true });
  await layout.onFilterChange(everybodyFilter);
  await layout.setSelectedLayout('HOURLY');
  expect(arrangement()).toEqual({
    filter: everybodyFilter,
    earningsLayout: 'HOURLY',
    hasNotice: false,
  });
  for (const end of ends) end();
});
