import { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject, provide } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import type { EarningsLayoutRecord, FilterCriterion } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { button } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { PayrollApplicationConstants } from '../constants';
import { customFilter, everybodyFilter } from '../model/payee-filter';
import { openPayroll } from '../payroll-for-tests';
import { showDrawers } from '../screens-for-tests';
import {
  LoadGroupTotalsDataService,
  SavePayEntryPreferencesDataService,
} from '../services/pay-entry-services';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { EarningLayouts } from '../state/earning-layouts';
import { defaultLayoutKey } from '../state/payroll-preferences-service';
import { PayeeFilterService } from './payee-filter-service';
import { ClientPreferencesService, reconcileTimePreference } from './time-preference';

const layout = (id: string, name: string): EarningsLayoutRecord => ({
  id,
  name,
  shared: false,
  default_rows: 1,
  owner: '',
  pay_components: [{ pk: '1006', audience: null, sequence: 0, sequence_collection: [] }],
});

test('Each group shows its chosen layout, its default or the last used one, and never a deleted one', async () => {
  const { state, loseNextAnswer } = await openPayroll();
  const layouts = inject(EarningLayouts);
  await layouts.saveLayout(layout('A', 'Bonuses'));
  await layouts.saveLayout(layout('B', 'More bonuses'));
  const shownLayouts = () => ({
    hourly: layouts.getSelectedLayout('HOURLY')?.id,
    salary: layouts.getSelectedLayout('SALARY')?.id,
  });
  state.payrollPreferences = { group_layouts: { HOURLY: 'TIME_OFF' } };
  expect(shownLayouts()).toEqual({ hourly: 'TIME_OFF', salary: 'SALARY' });
  const frequency = state.selectedPayPeriod!.frequencyType!.name;
  state.payrollPreferences = {
    default_layouts: { [defaultLayoutKey(frequency, 'GROUPED', 'HOURLY')]: 'B' },
  };
  expect(shownLayouts()).toEqual({ hourly: 'B', salary: 'SALARY' });
  layouts.setSelectedLayout('A', 'HOURLY');
  expect(shownLayouts()).toEqual({ hourly: 'A', salary: 'SALARY' });
  loseNextAnswer('/earningslayouts/delete');
  await layouts.deleteLayout(layout('A', ''));
  await layouts.deleteLayout(layout('B', ''));
  expect(shownLayouts()).toEqual({ hourly: 'HOURLY', salary: 'SALARY' });

  // The list has one layout for all payees. Choosing it must not change the layouts of the groups.
  state.payrollPreferences = { grid_layout: 'LIST' };
  layouts.setSelectedLayout('TIME_OFF');
  expect(shownLayouts()).toEqual({ hourly: 'TIME_OFF', salary: 'TIME_OFF' });
  state.payrollPreferences = {};
  expect(shownLayouts()).toEqual({ hourly: 'HOURLY', salary: 'SALARY' });
});

test('A new layout is saved only once, even after a rejected name or a double click', async () => {
  const { state, bodiesSentTo, conditions } = await openPayroll();
  const onChoose = vi.fn();
  await showDrawers().openEarningsLayoutsDrawer({ group: 'HOURLY', onChoose });
  await button('New layout').click();
  await page.getByLabelText('Name').fill('hours');
  await button('Add earnings').click();
  for (const name of ['Regular', 'Bonus'])
    await page.getByText(name, { exact: true }).last().click();
  await button('Apply').click();
  const bonusRow = page.getByRole('listitem').filter({ hasText: 'Bonus' }).last();
  (bonusRow.element() as HTMLElement).focus();
  // Moves the bonus up.
  await userEvent.keyboard('{Enter}{ArrowUp}{Enter}');
  conditions.add({ address: '/earningslayouts', refusal: 'Not this name.', times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Not this name.')).toBeVisible();
  await page.getByLabelText('Name').fill('Bonus first');
  await button('Save').dblClick();
  await expect.poll(() => onChoose).toHaveBeenCalledOnce();
  const newLayouts = state.clientPayrollData!.earningsLayouts.filter(
    ({ name }) => name === 'Bonus first',
  );
  const [chosenId] = onChoose.mock.lastCall!;
  expect(newLayouts).toMatchObject([
    { id: chosenId, pay_components: [{ pk: '1006' }, { pk: '1001' }] },
  ]);
  expect(bodiesSentTo('/earningslayouts').length).toBe(2);
});

test.each([
  ['admin', 'SsnFein'],
  ['bookkeeper', 'None'],
])(
  'Social Security numbers are offered as the second line only to users who may see them: %s',
  async (username, chosen) => {
    const { state } = await openPayroll({ username });
    state.payrollPreferences = { secondary_line_item: 'SsnFein' };
    await showDrawers().openPreferencesDrawer();
    const line = page.getByLabelText('Second line');
    await expect.element(line).toHaveValue(chosen);
    const names = [...(line.element() as HTMLSelectElement).options].map(({ text }) => text);
    expect(names.includes('Social Security number')).toBe(username === 'admin');
  },
);

test('Preferences that couldn’t be saved aren’t reported as saved', async () => {
  const { state, conditions } = await openPayroll();
  await showDrawers().openPreferencesDrawer();
  await page.getByLabelText('Second line').selectOptions('Department');
  conditions.add({ address: '/preferences', status: 500, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(state.payrollPreferences.secondary_line_item).toBeUndefined();
  await button('Save').click();
  await expect.element(page.getByText('Preferences saved')).toBeVisible();
  expect(state.payrollPreferences.secondary_line_item).toBe('OrgUnit');
});

test('After a lost response, switching automatic checks back on is saved', async () => {
  const { state, loseNextAnswer } = await openPayroll();
  await showDrawers().openPayrollOptionsDrawer(PayrollApplicationConstants.PAYROLL_ENTRY_VIEW);
  const salaried = page.getByLabelText('Salaried employees');
  const { clientId } = state.key;
  const arePaidAutomatically = async () => {
    const preferences = await payrollService.payEntryPreferences({ clientId });
    return preferences.isAutoCheckForPaySalary;
  };
  await salaried.click();
  loseNextAnswer('/payentrypreferences/save', 502);
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(await arePaidAutomatically()).toBe(false);
  await salaried.click();
  await button('Save').click();
  await expect.element(salaried).not.toBeInTheDocument();
  expect(await arePaidAutomatically()).toBe(true);
});

test('A colleague’s change to automatic checks is kept after a lost response', async () => {
  const { state, loseNextAnswer } = await openPayroll();
  const { clientId } = state.key;
  await showDrawers().openPayrollOptionsDrawer(PayrollApplicationConstants.PAYROLL_ENTRY_VIEW);
  const salaried = page.getByLabelText('Salaried employees');
  await expect.element(salaried).toBeVisible();
  const before = await payrollService.payEntryPreferences({ clientId });
  const isAutoCheckForRecurringEarnings = !before.isAutoCheckForRecurringEarnings;
  const theirs = { ...before, isAutoCheckForRecurringEarnings, ClientId: clientId };
  await inject(SavePayEntryPreferencesDataService).savePayEntryPreferences(theirs);
  await salaried.click();
  loseNextAnswer('/payentrypreferences/save', 502);
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Save').click();
  await expect.element(salaried).not.toBeInTheDocument();
  expect(await payrollService.payEntryPreferences({ clientId })).toMatchObject({
    isAutoCheckForRecurringEarnings,
  });
});

test('Filters select the payees who match now, and a payroll opens with its current default filter', async () => {
  const { state, book, payPeriod, loseNextAnswer } = await openPayroll({ headcount: 24 });
  const filters = inject(PayeeFilterService);
  const criterion = (key: FilterCriterion['key'], value: string): FilterCriterion => ({
    key,
    value,
    displayName: value,
  });
  const night = criterion('SHIFT', 'Night');
  const unpaid = criterion('CHECK', 'UNPAID');
  const [paidPayee, ...unpaidPayees] = await filters.loadMatchingPayeeIds(customFilter([night]));
  book.payStandard(payPeriod, book.payees.get(paidPayee!)!);
  expect(await filters.loadMatchingPayeeIds(customFilter([night, unpaid]))).toEqual(unpaidPayees);
  const checkCountOf = async (...criteria: FilterCriterion[]) => {
    const { checkCount } = await inject(LoadGroupTotalsDataService).loadGroupTotals({
      clientAcctNbr: state.key.clientId,
      payPeriodId: payPeriod.primaryId,
      refreshTotals: true,
      payType: 'ALL',
      getWorkers: true,
      getVendors: true,
      advancedFilter: { criteria },
    });
    return checkCount;
  };
  expect(await checkCountOf(night)).toBe(1);
  expect(await checkCountOf(night, unpaid)).toBe(0);
  const day = criterion('SHIFT', 'Day');
  const nightPayees = [paidPayee, ...unpaidPayees];
  const dayPayees = await filters.loadMatchingPayeeIds(customFilter([day]));
  const payeesOfBoth = await filters.loadMatchingPayeeIds(customFilter([night, day]));
  expect(payeesOfBoth).toHaveLength(nightPayees.length + dayPayees.length);

  const group = { id: { entityKey: 'F' }, displayName: 'Mine', criteria: [night] };
  const savedFilter = await filters.save(group);
  state.payrollPreferences = { default_filter: 'F', filter: customFilter([unpaid]) };
  await filters.save({ ...group, criteria: [night, unpaid] });
  expect(filters.defaultPreference).toEqual({
    ...savedFilter,
    criteria: [night, unpaid],
    filterCount: 2,
  });
  loseNextAnswer('/filtergroups/delete');
  await filters.delete('F');
  expect(filters.defaultPreference).toEqual(customFilter([unpaid]));
  state.payrollPreferences = { filter: savedFilter };
  expect(filters.defaultPreference).toBe(everybodyFilter);
});

test('Editing a filter keeps its criteria, even if the company no longer has that location', async () => {
  const { state, bodiesSentTo } = await openPayroll();
  const oldMill: FilterCriterion = { key: 'LOCATION', value: 'Closed', displayName: 'Old Mill' };
  const filter = await inject(PayeeFilterService).save({
    id: { entityKey: 'F' },
    displayName: 'Mill',
    criteria: [oldMill],
  });
  const editFilter = async () => {
    await button('More for Mill').click();
    await button('Change').click();
  };
  await showDrawers().openFiltersDrawer({ filter });
  await editFilter();
  // Without changes, closing the drawer doesn't ask the user.
  await button('Cancel').click();
  await expect.element(button('New filter')).toBeVisible();
  await editFilter();
  await page.getByLabelText('Name').fill('Old mill');
  await button('Save and show').click();
  await expect.poll(() => bodiesSentTo('/filtergroups').length).toBe(2);
  await expect
    .poll(() => state.clientPayrollData!.filterGroups.at(-1))
    .toMatchObject({ displayName: 'Old mill', criteria: [oldMill] });
});

test('Renaming a filter keeps a colleague’s changes to it, and conflicts have to be confirmed', async () => {
  const { state, book } = await openPayroll();
  const criterion = (value: string): FilterCriterion => ({
    key: 'SHIFT',
    value,
    displayName: value,
  });
  const colleagueChangesFilter = (displayName: string, value: string) => {
    book.filterGroups[book.filterGroups.length - 1] = {
      id: { entityKey: 'F' },
      displayName,
      criteria: [criterion(value)],
    };
  };
  const filter = await inject(PayeeFilterService).save({
    id: { entityKey: 'F' },
    displayName: 'Late',
    criteria: [criterion('Day')],
  });
  await showDrawers().openFiltersDrawer({ filter });
  await button('More for Late').click();
  await button('Change').click();
  await page.getByLabelText('Name').fill('At night');
  colleagueChangesFilter('Nights', 'Night');
  await button('Save and show').click();
  await expect.element(page.getByText(/changed/i).first()).toBeVisible();
  await button('Save and show').click();
  await expect
    .poll(() => state.clientPayrollData!.filterGroups.at(-1))
    .toMatchObject({ displayName: 'At night', criteria: [criterion('Night')] });
});

test('A company’s time format replaces the user’s preference, and the user is told once', async () => {
  provide(FeatureSwitchService, { isActive: () => true });
  const message = answerDialogsWith();
  const dentist = { caid: 'A10150', displayId: '0150 2240', displayName: 'Heron Bay Dental' };
  const { state, conditions } = await openPayroll({ username: 'staff', client: dentist });
  conditions.add({ address: '/clientpreferences', status: 500, times: 1 });
  await expect(reconcileTimePreference()).rejects.toThrow(
    'FAILED - Fetching client time preference. ',
  );
  expect(state.payrollPreferences.minutesPreference).toBeUndefined();
  await reconcileTimePreference();
  await reconcileTimePreference();
  expect(state.payrollPreferences.minutesPreference).toBe(true);
  expect(message.mock.calls).toHaveLength(1);
});

test.each([
  ['an empty text', { data: '' }],
  ['nothing', ''],
])('If the company’s time format comes as %s, the user’s own format applies', async (_, body) => {
  const isActive = vi.fn(() => true);
  provide(FeatureSwitchService, { isActive });
  const { state, conditions, bodiesSentTo } = await openPayroll();
  state.payrollPreferences = { minutesPreference: true };
  const time = inject(PayrollTimeFormatterService);
  conditions.add({ address: '/clientpreferences', body });
  await inject(ClientPreferencesService).createClientTimePreference();
  expect(bodiesSentTo('/clientpreferences').at(-1)).toEqual({ minutesPreference: true });
  const hours = new BigDecimal('7.5');
  expect(time.textOf(hours)).toBe('7:30');
  isActive.mockReturnValue(false);
  expect(time.textOf(hours)).toBe('7.50');
});
