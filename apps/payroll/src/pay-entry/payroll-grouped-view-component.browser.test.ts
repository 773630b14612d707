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
import type { PayrollPayee } from '../model/payroll-payee';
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

/**
 * Replaces the drawers, which aren't part of these tests. `drawerOpens` and `drawerCloses` tell the
 * layout that one has.
 */
function replaceDrawers() {
  type Listener = (event?: unknown) => void;
  const openListeners = new Map<string, Listener>();
  const closeListeners = new Map<string, Listener>();
  const addTo = (listeners: Map<string, Listener>) => (drawerId: string, listener: Listener) => {
    listeners.set(drawerId, listener);
    return () => undefined;
  };
  const drawers = Object.assign(inject(PayrollDrawerHelper), {
    onDrawerOpen: addTo(openListeners),
    onDrawerClosed: addTo(closeListeners),
  });
  provide(PayrollDrawerHelper, drawers);
  return {
    drawers,
    drawerOpens: (drawerId: string) => openListeners.get(drawerId)?.(),
    drawerCloses: (drawerId: string, event?: unknown) => closeListeners.get(drawerId)?.(event),
  };
}

/** Adds a payee to the payroll, as the drawer for this does. */
async function addPayee(state: PayrollState, partyName: { firstName: string; lastName: string }) {
  const [known] = await payrollService.payees(state.key);
  const worker = { ...known!.worker!, demographics: { partyName } };
  return inject(PayEntryStateManager).addPayees([{ ...known!, pk: 'new', worker }]);
}

test('A search looks at names without their accents, and at ids as they are', async () => {
  await openPayroll({
    prepare: ({ alter }) =>
      alter('/payees/', ({ data }) => {
        const chowdhury = data.find(({ pk }: { pk: string }) => pk === '3');
        chowdhury.worker.employmentId = '20';
      }),
  });
  const { layout, end } = showLayout();
  const found = (searchText: string) => {
    layout.sections.filterWorkers(searchText);
    return names(layout);
  };
  expect(found('CHÖW')).toEqual(['HOURLY', 'Chowdhury']);
  expect(found('10')).toEqual(['HOURLY', 'Alvarez', 'SALARY', 'Bennett']);
  expect(found("bakers' l")).toEqual(['VENDOR', 'Bakers’ Local 42']);
  expect(found('20')).toEqual(['HOURLY', 'Chowdhury']);
  end();
});

test('Who is added stands apart, also during a search; the order turns round within the sections', async () => {
  const { state } = await openPayroll();
  const { drawers, drawerCloses } = replaceDrawers();
  const { layout, end } = showLayout();
  const hourly = ['HOURLY', 'Alvarez', 'Chowdhury'];
  const salaried = ['SALARY', 'Bennett'];
  const vendors = ['VENDOR', 'Bakers’ Local 42', 'Harbor Savings', 'State Disbursement Office'];
  expect(names(layout)).toEqual([...hourly, ...salaried, ...vendors]);

  layout.sections.filterWorkers('Chowdhury');
  const payees = await addPayee(state, { firstName: 'Ana', lastName: 'Zed' });
  drawerCloses(drawers.ADD_PAYEES_DRAWER_ID, { payload: { outgoingDrawerContext: { payees } } });
  const added = ['NEWLY_ADDED_PAYEE', 'Zed'];
  expect(names(layout)).toEqual([...added, ...hourly, ...salaried, ...vendors]);

  layout.sections.reverse();
  const hourlyReversed = ['HOURLY', 'Chowdhury', 'Alvarez'];
  const vendorsReversed = [
    'VENDOR',
    'State Disbursement Office',
    'Harbor Savings',
    'Bakers’ Local 42',
  ];
  expect(names(layout)).toEqual([...added, ...hourlyReversed, ...salaried, ...vendorsReversed]);
  end();
});

test('Payees are sorted by id for who has chosen this', async () => {
  const { state } = await openPayroll({
    prepare: ({ alter }) =>
      alter('/payees/', ({ data }) => {
        const chowdhury = data.find(({ pk }: { pk: string }) => pk === '3');
        chowdhury.worker.employmentId = '20';
      }),
  });
  const { layout, end } = showLayout();
  runInAction(() => {
    state.payrollPreferences = { sort_order: displayOptions.ID.id };
  });
  expect(names(layout).slice(0, 3)).toEqual(['HOURLY', 'Chowdhury', 'Alvarez']);
  end();
});

test('Payee rows show the lines chosen in the preferences, and a vendor always shows its name', async () => {
  const { state } = await openPayroll({ headcount: 18 });
  const layout = new PayrollGroupedViewComponent();
  const linesOf = (name: string) => {
    const item = state.payeeList.find((one) => one.getFullNameV2().startsWith(name))!;
    return new PayeeRowController(item, layout).lines;
  };
  const { FIRSTMIDDLELAST, ORGUNIT, SSNFEIN, ID } = displayOptions;
  inject(LocaleService).text = (key, args = []) => `${key} ${args}`;
  expect(linesOf('Quispe')).toEqual(['Quispe, Hana', 'EMPLOYEE_GRID_ID_LABEL 117']);
  expect(linesOf('Harbor')).toEqual(['Harbor Savings']);
  state.payrollPreferences = {
    primary_line_item: FIRSTMIDDLELAST.id,
    secondary_line_item: SSNFEIN.id,
    tertiary_line_item: ORGUNIT.id,
  };
  expect(linesOf('Quispe')).toEqual(['Hana Quispe', 'Shop']);
  expect(linesOf('Rosenthal')).toEqual(['Rosenthal Repairs', '**-***4117', 'Office']);
  state.payrollPreferences = { primary_line_item: ID.id };
  expect(linesOf('Harbor')).toEqual(['Harbor Savings']);
});

test.each([
  ['admin', ['***-**-6789']],
  ['bookkeeper', ['Alvarez, Marisol']],
])(
  'If the service sends full Social Security numbers, user %s sees only %j',
  async (username, lines) => {
    const { state } = await openPayroll({
      username,
      prepare: ({ alter }) =>
        alter('/payees/', ({ data }) => {
          for (const { worker } of data) if (worker) worker.ssn = '123-45-6789';
        }),
    });
    state.payrollPreferences = {
      primary_line_item: displayOptions.SSNFEIN.id,
      secondary_line_item: displayOptions.NONE.id,
    };
    const item = state.payeeList.find((one) => one.getFullNameV2() === 'Alvarez, Marisol')!;
    expect(new PayeeRowController(item, new PayrollGroupedViewComponent()).lines).toEqual(lines);
    expect(JSON.stringify(item.worker)).not.toContain('123');
  },
);

test('The notice that employees see their checks later is shown until the user closes it', async () => {
  await openPayroll({ client: catering });
  const first = showLayout();
  await expect.poll(() => first.layout.checkStubBlock?.checkStubRuleName).toBe('Until payday');
  expect(first.layout.showCheckStubBlockNotification).toBe(true);
  first.layout.closeCheckStubBlockNotification();
  first.end();

  const second = showLayout();
  await expect.poll(() => second.layout.checkStubBlock?.checkStubRuleName).toBe('Until payday');
  expect(second.layout.showCheckStubBlockNotification).toBe(false);
  second.end();
});

test('Pay changed by a colleague appears automatically, and a failed refresh is reported until it works', async () => {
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

test('A payroll that a colleague has submitted shows the submitted totals automatically', async () => {
  const { state, book, payPeriod } = await openPayroll();
  book.payStandard(payPeriod, book.payees.get('1')!);
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  state.storePayPeriod({ ...payPeriod });
  const { layout, end } = showLayout();
  await expect.poll(() => layout.totals.checkCount).toBe(1);
  end();
});

test('Saving after a colleague has submitted the payroll shows the submitted total and keeps the entries', async () => {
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

test('Drawers over the list take its save button away, and lead to the payee whom they showed last', async () => {
  const { state } = await openPayroll();
  const { drawers, drawerOpens, drawerCloses } = replaceDrawers();
  const { layout, end } = showLayout();
  const [first, , third] = state.payeeList;
  await layout.payEntryStateManager.loadChecks([first!]);
  layout.select(first);
  drawerOpens(drawers.CHECK_DETAILS_DRAWER_ID);
  drawerOpens(drawers.CHECK_PREVIEW_ID);
  drawerCloses(drawers.CHECK_PREVIEW_ID);
  expect(layout.hideGridSaveBtn).toBe(true);
  expect(layout.selectedPayee).toBeUndefined();
  state.checkDrawerPayeeList = state.payeeList;
  PayrollState.EVENTS.CHECK_DRAWER_NAVIGATION.onNext({ oldPayeeIndex: 1, newPayeeIndex: 3 });
  drawerCloses(drawers.CHECK_DETAILS_DRAWER_ID);
  expect(layout.hideGridSaveBtn).toBe(false);
  expect(layout.payeeToFocus?.payee).toEqual(third);
  end();
});

const announce = (topic: string, payload?: object) =>
  inject(EventingService).announce('test', topic, payload);

test('A new job is taken in; whoever leaves its drawer without saving loses what is unsaved', async () => {
  const { state } = await openPayroll();
  const { layout, end } = showLayout();
  const [item] = state.payeeList;
  await layout.payEntryStateManager.loadChecks([item!]);
  layout.select(item);
  const line = item!.checks![0]!.payComponents.find(({ name }) => name === 'Regular')!;
  line.enter('hours', '8');
  void announce('ADD_NEW_JOB_EVENT');
  void announce('ADD_NEW_JOB_EVENT', { newJob: { id: 7, segmentOne: 'Barn', segmentTwo: 'Roof' } });
  expect(inject(NewJobs).addedJobs.map(({ name }) => name)).toEqual(['Barn Roof']);
  expect(`${line.hours}`).toBe('8');
  void announce('ADD_NEW_JOB_EVENT', { isDirtyPromptLeave: true });
  await expect.poll(() => state.dirtyChecks).toEqual([]);
  end();
});

test('A new photo replaces the old one, and a removed one is gone', async () => {
  const { state } = await openPayroll();
  const { end } = showLayout();
  const [item] = state.payeeList;
  const photo = () => item!.worker!.workerImgGuid;
  void announce(topics.QEL_AVATAR_CHANGE, { key: item!.id, action: 'update', id: 'new photo' });
  expect(photo()).toBe('new photo');
  void announce(topics.QEL_AVATAR_CHANGE, { key: item!.id, action: 'update' });
  expect(photo()).toBe('new photo');
  void announce(topics.QEL_AVATAR_CHANGE, { key: item!.id, action: 'remove' });
  expect(photo()).toBeUndefined();
  end();
});

const importedEarnings = ['Regular', 'Holiday', 'Paid time off'];
const hourlyEarnings = ['Regular', 'Overtime', 'Bonus'];
const salariedEarnings = ['Salary', 'Bonus'];
test.each([
  {
    what: 'takes the place of those that sections have',
    isOn: true,
    expected: [importedEarnings, importedEarnings],
  },
  {
    what: 'does not, while that is switched off',
    isOn: false,
    expected: [hourlyEarnings, salariedEarnings],
  },
])('A layout that was made for the payroll $what', async ({ isOn, expected }) => {
  const { state } = await openPayroll({ headcount: 2 });
  provide(FeatureSwitchService, { isActive: () => isOn });
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const offeredTo = ({ checks }: PayrollPayee) => {
    const lines = checks!.flatMap(({ payComponents }) => payComponents);
    return lines
      .filter(({ kind, recurring }) => kind === 'earning' && !recurring)
      .map(({ name }) => name);
  };
  const workers = state.payeeList.filter(({ isVendor }) => !isVendor);
  const earnings = () => workers.map(offeredTo);
  expect(earnings()).toEqual([hourlyEarnings, salariedEarnings]);
  runInAction(() => {
    state.overrideLayoutId = 'TIME_OFF';
  });
  const { end } = showLayout();
  expect(earnings()).toEqual(expected);
  end();
});

test('An earning keeps the date that the user has entered for it', async () => {
  const { state, storedChecksOf } = await openPayroll();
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
  const kept = storedChecksOf(check.payee.id)[0]!.payComponents;
  expect(kept).toContainEqual(
    expect.objectContaining({
      hours: 8,
      lineDate: expect.objectContaining({ month: 12, date: 16 }),
    }),
  );
  expect(line!.lineDate?.day).toBe('2026-12-16');
  expect(check.isUIDirty()).toBe(false);
});

test.each([
  ['REGULAR', false],
  ['MANUAL', true],
])(
  'On a %s check, hours for minimum wage adjustments can be entered: %s',
  async (checkType, expected) => {
    provide(FeatureSwitchService, { isActive: () => true });
    const { state } = await openPayroll();
    await inject(PayEntryStateManager).loadChecks(state.payeeList);
    const check = state.payeeList[0]!.checks![0]!;
    check.checkType = { value: checkType as 'MANUAL' };
    const data = state.clientPayrollData!;
    state.clientPayrollData = {
      ...data,
      clientPayComponents: data.clientPayComponents.map((one) => ({
        ...one,
        minimumWageAdjustment: true,
      })),
    };
    const entries = new CheckEntries(check);
    expect(entries.cellOf(entries.lines[0]!, ['hours'], true)).toEqual({
      name: 'hours',
      isField: expected,
    });
  },
);
