import { CalendarDate } from '@vandrel/framework/calendar-date';
import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { payrollService } from '@vandrel/payroll/service';
import { runInAction } from 'mobx';
import { expect, test, vi } from 'vitest';
import { NewJobs } from '../assignments/new-jobs';
import { catering } from '../companies-for-tests';
import { displayOptions } from '../model/payee-order';
import type { PayrollCheck } from '../model/payroll-check';
import { openPayroll } from '../payroll-for-tests';
import { CheckUtility } from '../services/check-utility';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { CheckEntries } from './check-entries';
import { PayeeRowController } from './payee-row-controller';
import { PayrollGroupedViewComponent } from './payroll-grouped-view-component';

const names = ({ sections }: PayrollGroupedViewComponent) =>
  sections.rows.map(({ section, payee }) => payee?.getFullNameV2().split(',')[0] ?? section);

/** Shows the layout, and returns it with a function that removes it. */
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

/** Collects the listeners for drawers, by drawer id. */
function followDrawers() {
  const heard = new Map<string, (event?: unknown) => void>();
  const hear = (when: string) => (id: string, tell: () => void) => {
    heard.set(`${when} ${id}`, tell);
    return () => undefined;
  };
  const drawers = Object.assign(inject(PayrollDrawerHelper), { onDrawerOpen: hear('open'), onDrawerClosed: hear('closed') });
  provide(PayrollDrawerHelper, drawers);
  return { drawers, tell: (when: 'open' | 'closed', id: string, event?: unknown) => heard.get(`${when} ${id}`)?.(event) };
}

test('a search looks at names without their accents and at ids as they are; who is added stands apart; the order turns round', async () => {
  const { state } = await openPayroll({
    before: ({ alter }) =>
      alter('/payees/', ({ data }) => {
        data.find(({ pk }: { pk: string }) => pk === '3').worker.employmentId = '20';
      }),
  });
  const vendors = ['VENDOR', 'Bakers’ Local 42', 'Harbor Savings', 'State Disbursement Office'];
  const { drawers, tell } = followDrawers();
  const { layout, end } = showLayout();
  expect(names(layout)).toEqual(['HOURLY', 'Alvarez', 'Chowdhury', 'SALARY', 'Bennett', ...vendors]);
  const found = ['CHÖW', '10', "bakers' l", '20'].map((text) => {
    layout.sections.filterWorkers(text);
    return names(layout);
  });
  expect(found).toEqual([
    ['HOURLY', 'Chowdhury'],
    ['HOURLY', 'Alvarez', 'SALARY', 'Bennett'],
    ['VENDOR', 'Bakers’ Local 42'],
    ['HOURLY', 'Chowdhury'],
  ]);
  const [known] = await payrollService.payees(state.key);
  const demographics = { partyName: { firstName: 'Ana', lastName: 'Zed' } };
  const payees = inject(PayEntryStateManager).addPayees([{ ...known!, pk: 'new', worker: { ...known!.worker!, demographics } }]);
  // Added payees are shown even if they don't match the search.
  tell('closed', drawers.ADD_PAYEES_DRAWER_ID, { payload: { outgoingDrawerContext: { payees } } });
  layout.sections.reverse();
  const turned = [
    'NEWLY_ADDED_PAYEE',
    'Zed',
    'HOURLY',
    'Chowdhury',
    'Alvarez',
    'SALARY',
    'Bennett',
    'VENDOR',
    ...vendors.slice(1).reverse(),
  ];
  expect(names(layout)).toEqual(turned);
  layout.sections.reverse();
  runInAction(() => {
    state.payrollPreferences = { sort_order: displayOptions.ID.id };
  });
  expect(names(layout).slice(2, 5)).toEqual(['HOURLY', 'Chowdhury', 'Alvarez']);
  end();
});

test('the lines of a payee say what the user has chosen, and a vendor always has its name', async () => {
  const { state } = await openPayroll({ headcount: 18 });
  const layout = new PayrollGroupedViewComponent();
  const linesOf = (name: string) => {
    const item = state.payeeList.find((one) => one.getFullNameV2().startsWith(name))!;
    return new PayeeRowController(item, layout).lines;
  };
  const { FIRSTMIDDLELAST, ORGUNIT, SSNFEIN, ID } = displayOptions;
  inject(LocaleService).text = (key, args = []) => `${key} ${args}`;
  expect([linesOf('Quispe'), linesOf('Harbor')]).toEqual([['Quispe, Hana', 'EMPLOYEE_GRID_ID_LABEL 117'], ['Harbor Savings']]);
  state.payrollPreferences = { primary_line_item: FIRSTMIDDLELAST.id, secondary_line_item: SSNFEIN.id, tertiary_line_item: ORGUNIT.id };
  expect([linesOf('Quispe'), linesOf('Rosenthal')]).toEqual([
    ['Hana Quispe', 'Shop'],
    ['Rosenthal Repairs', '**-***4117', 'Office'],
  ]);
  state.payrollPreferences = { primary_line_item: ID.id };
  expect(linesOf('Harbor')).toEqual(['Harbor Savings']);
});

test.each([
  ['admin', ['***-**-6789']],
  ['bookkeeper', ['Alvarez, Marisol']],
])('of whole Social Security numbers %s reads %j', async (username, lines) => {
  const { state } = await openPayroll({
    username,
    before: ({ alter }) =>
      alter('/payees/', ({ data }) => {
        for (const { worker } of data) if (worker) worker.ssn = '123-45-6789';
      }),
  });
  state.payrollPreferences = { primary_line_item: displayOptions.SSNFEIN.id, secondary_line_item: displayOptions.NONE.id };
  const item = state.payeeList.find((one) => one.getFullNameV2() === 'Alvarez, Marisol')!;
  expect(new PayeeRowController(item, new PayrollGroupedViewComponent()).lines).toEqual(lines);
  expect(JSON.stringify(item.worker)).not.toContain('123');
});

test('that payees see their checks only later is said until somebody has closed the notice', async () => {
  await openPayroll({ client: catering });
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

test('pay that somebody else has changed meanwhile shows by itself; where it can’t be loaded, that is said until it is there', async () => {
  const { book, payPeriod, conditions } = await openPayroll();
  book.payStandard(payPeriod, book.payees.get('1')!);
  conditions.add({ address: '/payees/', status: 500, times: 1 });
  const show = vi.fn();
  const { layout, end } = showLayout();
  inject(ServerMessageService).areas.attach(layout.M3_HANDLER_ID, { content: undefined, show });
  await expect.poll(() => show.mock.lastCall?.[0]?.messages.length).toBe(1);
  expect(layout.isOutdated).toBe(true);
  expect(layout.isRefreshing).toBe(false);
  await layout.refresh();
  expect(layout.isOutdated).toBe(false);
  expect(show.mock.lastCall![0]).toBeUndefined();
  end();

  book.payStandard(payPeriod, book.payees.get('2')!);
  const another = showLayout();
  await expect.poll(() => another.layout.totals.checkCount).toBe(2);
  another.end();
});

test('of a payroll that a colleague has submitted meanwhile, what was submitted shows unasked', async () => {
  const { state, book, payPeriod } = await openPayroll();
  book.payStandard(payPeriod, book.payees.get('1')!);
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  state.takePayPeriod({ ...payPeriod });
  const { layout, end } = showLayout();
  await expect.poll(() => layout.totals.checkCount).toBe(1);
  end();
});

test('who saves after a colleague has submitted the payroll sees the total that was submitted, and what they have typed', async () => {
  const { state, book, payPeriod } = await openPayroll();
  const entry = inject(PayEntryStateManager);
  await entry.loadChecks(state.payeeList);
  const { layout, end } = showLayout();
  const line = state.payeeList[0]!.checks![0]!.payComponents.find(({ name }) => name === 'Bonus')!;
  line.enter('overrideAmount', '50');
  const other = state.payeeList[1]!;
  book.payStandard(payPeriod, book.payees.get(other.id)!);
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  await inject(CheckUtility).saveChecks();
  await expect.poll(() => other.totals.checkCount).toBe(1);
  expect(`${other.totals.amount}`).not.toBe('0');
  expect(`${layout.totals.amount}`).toEqual(`${other.totals.amount}`);
  expect(`${line.overrideAmount}`).toBe('50');
  expect(state.dirtyChecks).toHaveLength(1);
  end();
});

test('drawers over the list take its save button away, and what they change shows', async () => {
  const { state } = await openPayroll();
  const { drawers, tell } = followDrawers();
  const { layout, end } = showLayout();
  const [item] = state.payeeList;
  await layout.payEntryStateManager.loadChecks([item!]);
  layout.select(item);
  tell('open', drawers.CHECK_DETAILS_DRAWER_ID);
  tell('open', drawers.CHECK_PREVIEW_ID);
  tell('closed', drawers.CHECK_PREVIEW_ID);
  expect(layout.hideGridSaveBtn).toBe(true);
  expect(layout.selectedPayee).toBeUndefined();
  state.checkDrawerPayeeList = state.payeeList;
  PayrollState.EVENTS.CHECK_DRAWER_NAVIGATION.onNext({ oldPayeeIndex: 1, newPayeeIndex: 3 });
  tell('closed', drawers.CHECK_DETAILS_DRAWER_ID);
  expect(layout.hideGridSaveBtn).toBe(false);
  expect(layout.payeeToFocus?.payee).toEqual(state.payeeList[2]);

  const announce = (topic: string, payload?: object) => inject(EventingService).announce('test', topic, payload);
  const [check] = item!.checks!;
  const line = check!.payComponents.find(({ name }) => name === 'Regular')!;
  line.enter('hours', '8');
  void announce('ADD_NEW_JOB_EVENT');
  void announce('ADD_NEW_JOB_EVENT', { newJob: { id: 7, segmentOne: 'Barn', segmentTwo: 'Roof' } });
  expect(inject(NewJobs).added.map(({ name }) => name)).toEqual(['Barn Roof']);
  expect(`${line.hours}`).toBe('8');
  void announce('ADD_NEW_JOB_EVENT', { isDirtyPromptLeave: true });
  await expect.poll(() => state.dirtyChecks).toEqual([]);

  const photos = [{ action: 'update', id: 'a' }, { action: 'update' }, { action: 'remove' }].map((change) => {
    void announce(topics.QEL_AVATAR_CHANGE, { key: item!.id, ...change });
    return item!.worker!.workerImgGuid;
  });
  expect(photos).toEqual(['a', 'a', undefined]);
  end();
});

const imported = ['Regular', 'Holiday', 'Paid time off'];
const usual = [
  ['Regular', 'Overtime', 'Bonus'],
  ['Salary', 'Bonus'],
];
test.each([
  ['takes the place of those that sections have', true, [imported, imported]],
  ['does not, while that is switched off', false, usual],
])('a layout that was made for the payroll %s', async (_, isOn, expected) => {
  const { state } = await openPayroll({ headcount: 2 });
  provide(FeatureSwitchService, { isActive: () => isOn });
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const offered = (check: PayrollCheck) => check.payComponents.filter((line) => line.kind === 'earning' && !line.recurring);
  const earnings = () =>
    state.payeeList.filter((item) => !item.isVendor).map((item) => item.checks!.flatMap(offered).map((line) => line.name));
  expect(earnings()).toEqual(usual);
  runInAction(() => {
    state.overrideLayoutId = 'TIME_OFF';
  });
  const { end } = showLayout();
  expect(earnings()).toEqual(expected);
  end();
});

test('an earning keeps the day that somebody has entered for it', async () => {
  const { state, stored } = await openPayroll();
  state.payrollPreferences = { line_dates: true };
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const check = state.payeeList[0]!.checks![0]!;
  const entries = new CheckEntries(check);
  const [line] = entries.lines;
  expect(entries.hasDate(line!)).toBe(false);
  entries.enter(line!, 'hours', '8');
  expect(entries.hasDate(line!)).toBe(true);
  entries.enterDate(line!, new CalendarDate(2026, 12, 16));
  await inject(CheckUtility).saveChecks();
  const kept = stored(check.payee.id)[0]!.payComponents;
  expect(kept).toContainEqual(expect.objectContaining({ hours: 8, lineDate: expect.objectContaining({ month: 12, date: 16 }) }));
  expect(line!.lineDate?.day).toBe('2026-12-16');
  expect(check.isUIDirty()).toBe(false);
});

test.each([
  ['REGULAR', false],
  ['MANUAL', true],
])('on a %s check, hours that are missing to the minimum wage can be entered: %s', async (checkType, expected) => {
  provide(FeatureSwitchService, { isActive: () => true });
  const { state } = await openPayroll();
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const check = state.payeeList[0]!.checks![0]!;
  check.checkType = { value: checkType as 'MANUAL' };
  const data = state.clientPayrollData!;
  state.clientPayrollData = {
    ...data,
    clientPayComponents: data.clientPayComponents.map((one) => ({ ...one, minimumWageAdjustment: true })),
  };
  const entries = new CheckEntries(check);
  expect(entries.cellOf(entries.lines[0]!, ['hours'], true)).toEqual({ name: 'hours', isField: expected });
});
