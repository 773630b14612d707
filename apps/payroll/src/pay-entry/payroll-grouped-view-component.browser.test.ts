import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import type { WorkerRecord } from '@vandrel/payroll/records';
import { runInAction } from 'mobx';
import { expect, test } from 'vitest';
import { displayOptions } from '../model/payee-order';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayeeRowController } from './payee-row-controller';
import { openPayroll, payee } from './payroll-for-tests';
import { PayrollGroupedViewComponent } from './payroll-grouped-view-component';

const staff = [
  payee('2', 'HOURLY', 'de Vries'),
  payee('10', 'HOURLY', 'Abara'),
  payee('3', 'SALARY', 'Devlin'),
  payee('4', 'VENDOR', 'Union 10'),
];
const names = ({ sections }: PayrollGroupedViewComponent) =>
  sections.rows.map(({ section, item }) => item?.getFullNameV2().replace(', Ana', '') ?? section);

/** The layout on the page, and what takes it away again. */
function showLayout() {
  const layout = new PayrollGroupedViewComponent();
  const ends = layout.connect();
  return {
    layout,
    end() {
      for (const end of ends) end();
    },
  };
}

/** Whoever is told of a drawer, by its id. */
function followDrawers() {
  const heard = new Map<string, (event?: unknown) => void>();
  const hear = (when: string) => (id: string, tell: () => void) => {
    heard.set(`${when} ${id}`, tell);
    return () => undefined;
  };
  const drawers = Object.assign(inject(PayrollDrawerHelper), { onDrawerOpen: hear('open'), onDrawerClosed: hear('closed') });
  provide(PayrollDrawerHelper, drawers as unknown as PayrollDrawerHelper);
  return { drawers, tell: (when: 'open' | 'closed', id: string, event?: unknown) => heard.get(`${when} ${id}`)?.(event) };
}

test('a search looks at names in any case and at ids as they are; who is added stands apart; the order turns round', async () => {
  const { state } = await openPayroll(staff);
  const { layout, end } = showLayout();
  expect(names(layout)).toEqual(['HOURLY', 'Abara', 'de Vries', 'SALARY', 'Devlin', 'VENDOR', 'Union 10']);
  layout.sections.filterWorkers('DEV');
  expect(names(layout)).toEqual(['SALARY', 'Devlin']);
  layout.sections.filterWorkers('10');
  expect(names(layout)).toEqual(['HOURLY', 'Abara', 'de Vries', 'SALARY', 'Devlin', 'VENDOR', 'Union 10']);
  layout.sections.filterWorkers('1010');
  expect(names(layout)).toEqual(['HOURLY', 'Abara']);
  inject(PayEntryStateManager).addPayees([payee('5', 'HOURLY', 'Zed')]);
  layout.sections.filterWorkers('');
  layout.sections.reverse();
  expect(names(layout)).toEqual(['NEWLY_ADDED_PAYEE', 'Zed', 'HOURLY', 'de Vries', 'Abara', 'SALARY', 'Devlin', 'VENDOR', 'Union 10']);
  runInAction(() => {
    state.payrollPreferences = { sort_order: displayOptions.ID.id };
  });
  expect(names(layout).slice(2, 5)).toEqual(['HOURLY', 'de Vries', 'Abara']);
  end();
});

test('the lines of a payee say what the user has chosen, and a vendor always has its name', async () => {
  const company = payee('6', 'OTHER', '');
  const worker: WorkerRecord = { ...company.worker!, demographics: { companyName: 'Rosenthal Repairs' }, fein: '**-***4117' };
  const { state } = await openPayroll([...staff, { ...company, worker }]);
  const layout = new PayrollGroupedViewComponent();
  const linesOf = (pk: string) => new PayeeRowController(state.payeeList.find(({ id }) => id === pk)!, layout).lines;
  const { FIRSTMIDDLELAST, ORGUNIT, SSNFEIN, ID } = displayOptions;
  inject(LocaleService).text = (key, args = []) => `${key} ${args}`;
  expect([linesOf('2'), linesOf('4')]).toEqual([['de Vries, Ana', 'EMPLOYEE_GRID_ID_LABEL 102'], ['Union 10']]);
  state.payrollPreferences = { primary_line_item: FIRSTMIDDLELAST.id, secondary_line_item: SSNFEIN.id, tertiary_line_item: ORGUNIT.id };
  expect([linesOf('2'), linesOf('6')]).toEqual([
    ['Ana de Vries', 'Shop'],
    ['Rosenthal Repairs', '**-***4117', 'Shop'],
  ]);
  state.payrollPreferences = { primary_line_item: ID.id };
  expect(linesOf('4')).toEqual(['Union 10']);
});

test('that payees see their checks only later is said until somebody has closed the notice', async () => {
  await openPayroll(staff, { checkStubBlocks: [{ checkStubRuleId: '1', checkStubRuleName: 'Until payday' }] });
  const shown: boolean[] = [];
  for (let times = 0; times < 2; times += 1) {
    const { layout, end } = showLayout();
    await expect.poll(() => layout.checkStubBlock?.checkStubRuleName).toBe('Until payday');
    shown.push(layout.showCheckStubBlockNotification);
    layout.closeCheckStubBlockNotification();
    end();
  }
  expect(shown).toEqual([true, false]);
});

test('who comes back to pay that somebody else has changed meanwhile is told so', async () => {
  const { loadGroupTotals, state } = await openPayroll(staff);
  loadGroupTotals.mockResolvedValue({ ...state.savedTotals, checkCount: 1 });
  const { layout, end } = showLayout();
  expect(layout.isOutdated).toBe(false);
  await expect.poll(() => layout.isOutdated).toBe(true);
  end();
});

test('drawers over the list take its save button away, and what they change shows', async () => {
  const { state, getPayees } = await openPayroll(staff);
  const { drawers, tell } = followDrawers();
  const { layout, end } = showLayout();
  const [item] = state.payeeList;
  await layout.payEntryStateManager.loadChecks([item!]);
  layout.select(item);
  tell('open', drawers.CHECK_DETAILS_DRAWER_ID);
  tell('open', drawers.CHECK_PREVIEW_ID);
  tell('closed', drawers.CHECK_PREVIEW_ID);
  expect([layout.hideGridSaveBtn, layout.selectedPayee]).toEqual([true, undefined]);
  tell('closed', drawers.CHECK_DETAILS_DRAWER_ID);
  expect(layout.hideGridSaveBtn).toBe(false);

  getPayees.mockClear();
  tell('closed', drawers.PAYALL_DRAWER_ID, { payload: {} });
  expect(getPayees).not.toHaveBeenCalled();
  tell('closed', drawers.PAYALL_DRAWER_ID, { payload: { outgoingDrawerContext: { success: true } } });
  expect(getPayees).toHaveBeenCalled();

  const announce = (topic: string, payload?: object) => inject(EventingService).announce('test', topic, payload);
  const [check] = item!.checks!;
  const line = check!.payComponents[0]!;
  line.enter('hours', '8');
  void announce('ADD_NEW_JOB_EVENT');
  void announce('ADD_NEW_JOB_EVENT', { newJob: { id: 7 } });
  expect([layout.newJob, `${line.hours}`]).toEqual([{ id: 7 }, '8']);
  void announce('ADD_NEW_JOB_EVENT', { isDirtyPromptLeave: true });
  await expect.poll(() => state.dirtyChecks).toEqual([]);

  const photos = [{ action: 'update', id: 'a' }, { action: 'update' }, { action: 'remove' }].map((change) => {
    void announce(topics.QEL_AVATAR_CHANGE, { key: item!.id, ...change });
    return item!.worker!.workerImgGuid;
  });
  expect(photos).toEqual(['a', 'a', undefined]);
  end();
});

test.each([
  ['takes the place of those that sections have', true, ['Regular', 'Overtime', 'Salary'], ['Bonus', 'Bonus']],
  ['does not, while that is switched off', false, ['Regular', 'Overtime', 'Salary'], ['Regular', 'Overtime', 'Salary']],
])('a layout that was made for the payroll %s', async (_, isOn, usual, expected) => {
  const { state } = await openPayroll(staff.filter(({ pk }) => pk === '2' || pk === '3'));
  provide(FeatureSwitchService, { isActive: () => isOn } as Partial<FeatureSwitchService> as FeatureSwitchService);
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const earnings = () => state.payeeList.flatMap((item) => item.checks!.flatMap((check) => check.payComponents.map((line) => line.name)));
  expect(earnings()).toEqual(usual);
  runInAction(() => {
    state.overrideLayoutId = 'IMPORTED';
  });
  const { end } = showLayout();
  expect(earnings()).toEqual(expected);
  end();
});
