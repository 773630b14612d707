import { BigDecimal } from '@vandrel/framework/big-decimal';
import { EventingService } from '@vandrel/framework/eventing';
import { button, draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import type { Option } from '@vandrel/framework/kit/selector';
import { INotificationService } from '@vandrel/framework/notifications';
import type { ShiftRecord, WorkerRecord } from '@vandrel/payroll/records';
import { expectSameInAnyOrder } from '@vandrel/sandbox/any-order-for-tests';
import { delay, uniq } from 'es-toolkit';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { builders, markets } from '../companies-for-tests';
import { assign } from '../model/assigned';
import type { PayrollCheck } from '../model/payroll-check';
import { loadTexts, openPayroll } from '../payroll-for-tests';
import { showDrawers } from '../screens-for-tests';
import { CheckUtility } from '../services/check-utility';
import { Distributions } from '../services/distributions';
import { EarningLayouts } from '../state/earning-layouts';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { sourceByAssignmentKind } from './assignment-sources';
import { assignmentText } from './assignment-text';
import { AssignmentsCard } from './assignments-card';
import { CellSelector } from './cell-selector';
import type { AssignmentTarget, RowAssignmentKind } from './kinds';
import { type NewJobReturn, NewJobs } from './new-jobs';

/** Loads the checks of two workers in a company that assigns pay to jobs. */
async function openChecks({ client = builders, ...more }: Parameters<typeof openPayroll>[0] = {}) {
  const visitor = await openPayroll({ username: 'group', client, ...more });
  await loadTexts();
  await inject(PayEntryStateManager).loadChecks(visitor.state.payeeList);
  const checkOf = (pk: string) => visitor.state.payeeList.find(({ id }) => id === pk)!.checks![0]!;
  const [first, second] = visitor.world.company(client.caid)!.people;
  return { ...visitor, first: checkOf(first!.workerId), second: checkOf(second!.workerId) };
}

const gridcell = { role: 'gridcell', tabIndex: 0 };
const Cell = ({ children }: { children: ReactNode }) => <div {...gridcell}>{children}</div>;

/** Returns a function that opens a cell's list of choices. It replaces the previous cell. */
function showCells() {
  const root = draw(null);
  return (kind: RowAssignmentKind, target: AssignmentTarget) => {
    const showText = () => root.render(<Cell>{assignmentText(kind, target)}</Cell>);
    root.render(
      <Cell>
        <CellSelector
          key={target.check.id.correlationId}
          kind={kind}
          {...target}
          onClose={showText}
        />
      </Cell>,
    );
  };
}

test('A job can be chosen by keyboard, and a late search response never shows in another cell', async () => {
  const { first, second, holdNextAnswer } = await openChecks();
  const openCell = showCells();
  openCell('job', { check: first, row: 0 });
  await expect
    .element(page.getByRole('option', { name: '1001 Harbor View 1, Framing' }))
    .toBeVisible();
  const releaseAnswer = holdNextAnswer('/jobs');
  await userEvent.keyboard('granary');
  await expect.poll(() => page.getByRole('combobox').element()).toHaveValue('granary');
  await delay(350);
  await userEvent.keyboard('{Escape}{Escape}');
  openCell('job', { check: second, row: 0 });
  await expect
    .element(page.getByRole('option', { name: '1001 Harbor View 1, Framing' }))
    .toBeVisible();
  releaseAnswer();
  await userEvent.keyboard('<img');
  const hostile = page.getByRole('option', { name: '2997 <img src=x onerror=alert(1)>' });
  await expect.element(hostile).toBeVisible();
  expect(page.getByRole('option').elements().length).toBe(1);
  await userEvent.keyboard('{Enter}');
  await expect
    .element(page.getByRole('gridcell', { name: '2997 <img src=x onerror=alert(1)>' }))
    .toHaveFocus();
  expect(first.addsToPayEarnings[0]!.job?.id).toBe('J1');
  expect(second.addsToPayEarnings[0]!.job?.id).toBe('J1997');
});

test('A job that the user adds from a cell is listed first in that cell', async () => {
  const { first: check } = await openChecks();
  const newJobs = inject(NewJobs);
  vi.spyOn(newJobs, 'canAdd', 'get').mockReturnValue(true);
  vi.spyOn(newJobs, 'add').mockImplementation(async (_, jobSelectorElement) => {
    const newJob = { id: 'J12', name: 'New barn' };
    newJobs.receive(newJob);
    const result: NewJobReturn = { newJob, jobSelectorElement };
    void inject(EventingService).announce('test', 'ADD_NEW_JOB_EVENT', result);
  });
  showCells()('job', { check, row: 0 });
  await page.getByRole('option', { name: 'Add a job…' }).click();
  await expect.element(page.getByRole('option', { name: 'New barn' })).toBeVisible();
  await page.getByRole('option', { name: 'New barn' }).click();
  await expect.poll(() => check.addsToPayEarnings[0]!.job).toEqual({ id: 'J12', name: 'New barn' });
});

test('Choosing a new job applies its shift, and warns if the employee lacks its taxes', async () => {
  const { first: check, alter } = await openChecks();
  const shift = { name: 'Night', diffAmount: '1.50' };
  const ask = vi
    .spyOn(inject(INotificationService), 'displaySingleMessage')
    .mockResolvedValue({ value: 'CANCEL' });
  alter('/payroll-rem/jobs', ({ data }) =>
    Object.assign(data[0], { shift, missing: 'New Jersey taxes' }),
  );
  inject(NewJobs).receive({ primaryId: { entityKey: 'J5' }, segmentOne: '1005' });
  const target = { check, row: 0 };
  const added = sourceByAssignmentKind.job.optionsAbove!(target).filter(({ id }) => id === 'J5');
  expect(await sourceByAssignmentKind.job.choose(target, added)).toBe(false);
  ask.mockResolvedValue({ value: 'CONTINUE' });
  expect(await sourceByAssignmentKind.job.choose(target, added)).toBe(true);
  expect(check.addsToPayEarnings[0]!.job).toMatchObject({ id: 'J5', shift });
});

test('An employee paid by a job’s shift gets the next job’s shift, or normal pay without a job', async () => {
  const { first: check } = await openChecks();
  const target = { check, row: 0, line: check.addsToPayEarnings[0]! };
  const toJob = (id: string, shift?: ShiftRecord) =>
    sourceByAssignmentKind.job.choose(target, [{ id, record: { id, name: id, shift } }]);
  const night = { name: 'Night', diffAmount: '1.50', diffPercentage: null };
  target.line.enter('hours', '8');
  const usualPay = `${check.total}`;
  await toJob('J2', night);
  await sourceByAssignmentKind.shift.choose(
    target,
    sourceByAssignmentKind.shift.optionsAbove!(target),
  );
  const nightPay = `${check.total}`;
  expect(Number(nightPay) - Number(usualPay)).toBe(12);
  await toJob('J3', { name: 'Day', diffAmount: '0.50', diffPercentage: null });
  expect(target.line.shift).toBe('Day');
  expect(Number(check.total) - Number(usualPay)).toBe(4);
  await sourceByAssignmentKind.job.choose(target, [{ id: ':none' }]);
  expect(`${check.total}`).toBe(usualPay);

  await toJob('J2', night);
  await sourceByAssignmentKind.shift.choose(target, [{ id: 'Night', record: night }]);
  await toJob('J3');
  expect(`${check.total}`).toBe(nightPay);
});

test('Choosing a job for an empty row isn’t an unsaved change, and is saved with the first entry', async () => {
  const { first: check, storedChecksOf } = await openChecks();
  const [regular, overtime] = check.addsToPayEarnings;
  assign(check, 0, {
    organization: { id: '104', name: 'Deliveries, Crew 001' },
    job: { id: 'J9', name: '1009' },
  });
  expect(check.isUIDirty()).toBe(false);
  regular!.enter('hours', '8');
  check.discardChanges();
  expect(regular!.job?.id).toBe('J1');
  expect(regular!.organization?.id).toBe('102');

  assign(check, 0, {
    organization: { id: '104', name: 'Deliveries, Crew 001' },
    job: { id: 'J9', name: '1009' },
  });
  regular!.enter('hours', '8');
  const weekend = {
    id: 'Weekend',
    record: { name: 'Weekend', diffAmount: null, diffPercentage: '10' },
  };
  await sourceByAssignmentKind.shift.choose({ check, row: 0, line: regular }, [weekend]);
  // Deliveries pay 19.75 an hour, and 10% more on weekends.
  expect(`${check.total}`).toBe('173.8');
  await inject(CheckUtility).saveChecks([check]);
  const [savedCheck] = storedChecksOf(check.payee.id);
  const line = savedCheck!.payComponents.find(({ name }) => name === 'Regular');
  expect(savedCheck!.grossAmount).toBe(173.8);
  expect(line!.job?.name).toBe('1009 Harbor View 1, Roofing');
  expect(line!.organization?.id).toBe('104');
  expect(check.isUIDirty()).toBe(false);
  expect(`${check.total}`).toBe('173.8');
  // An earning that is added to the row gets the same assignment.
  overtime!.enter('hours', '1');
  expect(overtime!.job?.id).toBe('J9');
  expect(`${overtime!.rateInForce}`).toBe('29.625');
});

test('Switching back from a job to automatic distribution sends no change', async () => {
  const { state } = await openChecks({ headcount: 6 });
  const check = state.payeeList.find(({ worker }) => worker?.hasAutoDist)!.checks![0]!;
  const [line] = check.addsToPayEarnings;
  line!.enter('hours', '40');
  const changesBefore = line!.toChanges();
  const chooseJob = (option: Option) =>
    sourceByAssignmentKind.job.choose({ check, row: 0 }, [option]);
  await chooseJob({ id: 'J2', record: { id: 'J2', name: '1002' } });
  await chooseJob({ id: ':auto' });
  expect(line!.toChanges()).toEqual(changesBefore);
});

test('The pay distribution button disappears once all pay on a check goes to one job', async () => {
  const { state } = await openChecks({ headcount: 6 });
  const check = state.payeeList.find(({ worker }) => worker?.hasAutoDist)!.checks![0]!;
  draw(<AssignmentsCard check={check} isEditable />);
  const distributionButton = button('View pay distribution');
  await expect.element(distributionButton).toBeVisible();
  await sourceByAssignmentKind.job.choose({ check, row: 0 }, [
    { id: 'J2', record: { id: 'J2', name: '1002' } },
  ]);
  await expect.element(distributionButton).not.toBeInTheDocument();
});

test('In a department with its own rate, an employee can be paid either that or the standard rate', async () => {
  const { first: check, storedChecksOf } = await openChecks();
  const target = { check, row: 0, line: check.addsToPayEarnings[0]! };
  assign(check, 0, { organization: { id: '104', name: 'Deliveries, Crew 001' } });
  target.line.enter('hours', '8');
  const [standardRate, deliveriesRate] = sourceByAssignmentKind.rate.optionsAbove!(target);
  expect(sourceByAssignmentKind.rate.chosenOptions(target)).toEqual([{ id: deliveriesRate!.id }]);
  const expectPayAt = async (rate: Option, pay: number) => {
    await sourceByAssignmentKind.rate.choose(target, [rate]);
    expect(`${check.total}`).toBe(`${pay}`);
    await inject(CheckUtility).saveChecks([check]);
    expect(storedChecksOf(check.payee.id)[0]!.grossAmount).toBe(pay);
  };
  await expectPayAt(standardRate!, 140);
  await expectPayAt(deliveriesRate!, 158);

  const overtime = { ...target, line: check.addsToPayEarnings[1]! };
  await sourceByAssignmentKind.overtimeFactor.choose(overtime, [{ id: '2' }]);
  const overtimeRates = sourceByAssignmentKind.rate.optionsAbove!(overtime);
  expect(overtimeRates.map(({ displayName }) => displayName)).toEqual(['35.00', '39.50']);
});

test('A rate chosen for an empty line is kept when another layout is shown', async () => {
  const { first: check, storedChecksOf, state } = await openChecks();
  const line = () => check.addsToPayEarnings[1]!;
  const emptyTarget = { check, row: 0, line: line() };
  const [, deliveriesRate] = sourceByAssignmentKind.rate.optionsAbove!(emptyTarget);
  await sourceByAssignmentKind.rate.choose(emptyTarget, [deliveriesRate!]);
  inject(EarningLayouts).offerEarnings(state.payeeList);
  const target = { check, row: 0, line: line() };
  target.line.enter('hours', '20');
  await sourceByAssignmentKind.overtimeFactor.choose(target, [{ id: '2' }]);
  await inject(CheckUtility).saveChecks([check]);
  // Deliveries pay 19.75 an hour.
  expect(`${check.total}`).toBe('790');
  expect(storedChecksOf(check.payee.id)[0]!.grossAmount).toBe(790);
});

test('Overtime pays the same in whatever order its hours, rate and factor are chosen', async () => {
  let target: AssignmentTarget & { line: NonNullable<AssignmentTarget['line']> };
  const choices = {
    rate: (index: string) => {
      const rates = sourceByAssignmentKind.rate.optionsAbove!(target);
      return sourceByAssignmentKind.rate.choose(target, [rates[Number(index)]!]);
    },
    overtimeFactor: (id: string) => sourceByAssignmentKind.overtimeFactor.choose(target, [{ id }]),
    hours: (hours: string) => target.line.enter('hours', hours),
  };
  await expectSameInAnyOrder({
    fields: { rate: ['0', '1'], overtimeFactor: ['2', '1.5'], hours: ['3', '20'] },
    async open() {
      const { first: check } = await openChecks();
      target = { check, row: 0, line: check.addsToPayEarnings[1]! };
    },
    enter: (name, value) => choices[name](value),
    outcome: () =>
      [target.check.total, target.line.overrideRate, target.line.overrideOvertimeFactor].map(
        String,
      ),
  });
});

test('Work can be paid by its assignment’s shift, unless the pay is distributed', async () => {
  const { state } = await openChecks({ client: markets, headcount: 15 });
  const targetFor = (matches: (worker: WorkerRecord) => boolean | undefined): AssignmentTarget => {
    const payee = state.payeeList.find(({ worker }) => worker && matches(worker))!;
    const check = payee.checks![0]!;
    return { check, row: 0, line: check.addsToPayEarnings[0] };
  };
  const target = targetFor(
    ({ homeLaborAssignment, hasAutoDist }) => homeLaborAssignment?.shift && !hasAutoDist,
  );
  const [offered] = sourceByAssignmentKind.shift.optionsAbove!(target);
  expect(offered!.displayName).toBe('The assignment’s shift');
  expect(offered!.secondaryText).toBe('+$1.50/hr');
  target.line!.enter('hours', '8');
  await sourceByAssignmentKind.shift.choose(target, [offered!]);
  expect(assignmentText('shift', target)).toBe('Night +$1.50/hr');
  assign(target.check, 0, { useAutoDistribution: true });
  expect(sourceByAssignmentKind.shift.optionsAbove!(target)).toEqual([]);

  const waived = targetFor(({ isClassCodeWaived }) => isClassCodeWaived);
  waived.line!.enter('hours', '8');
  expect(assignmentText('classCode', waived)).toBe('Waived');
});

test('A check stays unsaved until its pay distribution is saved too', async () => {
  const { first: check, second, conditions, book, bodiesSentTo, state } = await openChecks();
  for (const one of [check, second]) {
    one.addsToPayEarnings[0]!.enter('hours', '8');
    one.setDistribution([{ to: { id: 'J1', name: '' }, percent: 100 }]);
  }
  conditions.add({ address: '/autodistribution/override', status: 500, times: 1 });
  const isSaved = async (one: PayrollCheck) => {
    const { savedChecks } = await inject(CheckUtility).saveChecks([one]);
    return savedChecks.includes(one);
  };
  expect(await isSaved(check)).toBe(false);
  expect(check.isUIDirty()).toBe(true);
  expect(check.messages[0]?.messageId).toBe('ASSIGNMENT SAVE ERROR');
  // A successful save of another check must not remove the checks that wait for a retry.
  expect(await isSaved(second)).toBe(true);
  await inject(CheckUtility).saveChecks(state.checksForRetry);
  expect(check.isUIDirty()).toBe(false);
  expect(check.messages).toEqual([]);
  expect(bodiesSentTo('/override')).toHaveLength(3);
  expect(book.distributions.get(check.id.correlationId!)?.isOverridden).toBe(true);
});

test.each([
  ['their own', true, 'J2'],
  ['the colleague’s', false, 'J3'],
])(
  'If a colleague has just changed the pay distribution, the user chooses which one to keep: %s',
  async (_, keepsOwn, expected) => {
    const { first: check, book } = await openChecks();
    const id = check.id.correlationId!;
    const allTo = (job: string) => [{ to: { id: job, name: '' }, percent: 100 }];
    const saveAndGetRefused = async () => {
      const { refusedChecks } = await inject(CheckUtility).saveChecks([check]);
      return refusedChecks;
    };
    check.addsToPayEarnings[0]!.enter('hours', '8');
    await saveAndGetRefused();
    await inject(Distributions).load(check);
    check.setDistribution(allTo('J2'));
    book.distributions.set(id, { shares: allTo('J3'), isOverridden: true });
    expect(await saveAndGetRefused()).toEqual([check]);
    expect(check.conflicts[0]?.name).toBe('distribution');
    check.resolveConflicts({ keepsOwn });
    expect(await saveAndGetRefused()).toEqual([]);
    expect(check.isUIDirty()).toBe(false);
    expect(book.distributions.get(id)!.shares[0]!.to.id).toEqual(expected);
  },
);

test('A distribution saved despite a lost response isn’t mistaken for a colleague’s change', async () => {
  const { first: check, loseNextAnswer, book } = await openChecks();
  const saveAndGetRefused = async () => {
    const { refusedChecks } = await inject(CheckUtility).saveChecks([check]);
    return refusedChecks;
  };
  check.addsToPayEarnings[0]!.enter('hours', '8');
  await saveAndGetRefused();
  await inject(Distributions).load(check);
  loseNextAnswer('/autodistribution/override', 502);
  check.setDistribution([{ to: { id: 'J2', name: '' }, percent: 100 }]);
  expect(await saveAndGetRefused()).toEqual([check]);
  check.setDistribution([{ to: { id: 'J3', name: '' }, percent: 100 }]);
  expect(await saveAndGetRefused()).toEqual([]);
  expect(book.distributions.get(check.id.correlationId!)!.shares[0]!.to.id).toBe('J3');
});

test('Two shares of pay that is distributed in thirds can be combined', async () => {
  const { first: check, book } = await openChecks();
  check.addsToPayEarnings[0]!.enter('hours', '8');
  await inject(CheckUtility).saveChecks([check]);
  const third = (name: string, percent = '33.3333') => ({ to: { id: name, name }, percent });
  const shares = [third('J1'), third('J2'), third('J3', '33.3334')];
  book.distributions.set(check.id.correlationId!, { shares, isOverridden: true });
  void showDrawers().openAutoDistributionDrawer({
    selectedCheck: check,
    fromDrawer: false,
    isGrid: false,
  });
  await button('Remove J3').click();
  await page.getByLabelText('J2', { exact: true }).fill('66.6667');
  await button('Apply').click();
  await expect
    .poll(() => check.distribution?.map(({ percent }) => `${percent}`))
    .toEqual(['33.3333', '66.6667']);
});

test('A deduction for arrears can’t exceed the amount owed', async () => {
  const { first: check } = await openChecks();
  check.addsToPayEarnings[0]!.enter('hours', '40');
  await inject(CheckUtility).saveChecks([check]);
  const [medicalPlan] = check.deductions;
  const amountBefore = check.deductionAmount!;
  expect(medicalPlan!.enter('shortfallCollectionAmount', '92.31')).toBe('maxValue');
  expect(medicalPlan!.enter('shortfallCollectionAmount', '50')).toBe(undefined);
  await inject(CheckUtility).saveChecks([check]);
  expect(`${check.deductionAmount!.minus(amountBefore)}`).toBe('30');
});

test('Pay assigned to another state is taxed only there', async () => {
  const { second: check, storedChecksOf } = await openChecks({ client: markets });
  const target = { check, row: 0 };
  const { rows } = await sourceByAssignmentKind.state.loadOptions!(target, {
    page: 0,
    skip: 0,
    search: '',
  });
  expect(rows.map(({ displayName }) => displayName)).toEqual([
    'Same as the check',
    'Colorado',
    'Kentucky',
  ]);
  check.addsToPayEarnings[0]!.enter('hours', '80');
  const saveAndGetTaxedStates = async () => {
    await inject(CheckUtility).saveChecks([check]);
    const [savedCheck] = storedChecksOf(check.payee.id);
    const { stateWithholdings } = savedCheck!.checkWithholdings!;
    const withheldTaxes = stateWithholdings.filter(({ taxAmount }) => Number(taxAmount) > 0);
    return uniq(withheldTaxes.map(({ state }) => state));
  };
  expect(await saveAndGetTaxedStates()).toEqual(['COLORADO']);
  await sourceByAssignmentKind.state.choose(target, [rows[2]!]);
  expect(assignmentText('state', target)).toBe('Kentucky');
  expect(await saveAndGetTaxedStates()).toEqual(['KENTUCKY']);
  // Earnings that are offered later in this row get the same assignment, as they do after a reload.
  const overtime = inject(EarningLayouts).clientPayComponents.find(
    ({ name }) => name === 'Overtime',
  )!;
  check.offerLines([overtime]);
  expect(assignmentText('state', target)).toBe('Kentucky');
  expect(check.isUIDirty()).toBe(false);
  check.findOrAddLineAt(overtime, 0).enter('hours', '2');
  expect(await saveAndGetTaxedStates()).toEqual(['KENTUCKY']);
});

test('Pay without local tax stays that way after a reload, and can return to the check’s taxes', async () => {
  const { first, state } = await openChecks({
    prepare: ({ conditions }) => conditions.add({ inOtherForms: true }),
  });
  const entry = inject(PayEntryStateManager);
  const target = { check: first, row: 0 };
  first.addsToPayEarnings[0]!.enter('hours', '10');
  const chooseAndReload = async (id: string) => {
    sourceByAssignmentKind.local.choose(target, [{ id, isAlone: true }]);
    await inject(CheckUtility).saveChecks(state.dirtyChecks);
    await entry.reloadPayeesChecks([first.payee]);
  };
  await chooseAndReload(':none');
  expect(assignmentText('local', target)).toBe('No local tax');
  expect(sourceByAssignmentKind.local.chosenOptions(target)).toMatchObject([{ id: ':none' }]);
  await chooseAndReload(':check');
  expect(assignmentText('local', target)).toBe('Same as the check');
});

test('Allocating pay to several states adds no empty earnings to the check', async () => {
  const { first: check, storedChecksOf } = await openChecks({ client: markets });
  check.addsToPayEarnings[0]!.enter('hours', '80');
  await sourceByAssignmentKind.state.choose({ check, row: 0 }, [{ id: 'KENTUCKY' }]);
  check.setTaxAllocation(new Map([['KENTUCKY', new BigDecimal(100)]]));
  await inject(CheckUtility).saveChecks([check]);
  const [savedCheck] = storedChecksOf(check.payee.id);
  const earnings = savedCheck!.payComponents.filter(({ kind }) => kind === 'earning');
  expect(earnings.map(({ name }) => name)).toEqual(['Regular']);
});

test('States are sorted by name after the employee’s home state', async () => {
  const { first: check, conditions } = await openChecks({ client: markets });
  const states = ['ALASKA', 'ALABAMA', 'KENTUCKY'].map((state) => ({
    state,
    stateCode: state.slice(0, 2),
    resident: state === 'KENTUCKY',
  }));
  conditions.add({ address: '/taxchoices', body: { data: { states, locals: [] } } });
  const { rows } = await sourceByAssignmentKind.state.loadOptions!(
    { check, row: 0 },
    { page: 0, skip: 0, search: '' },
  );
  expect(rows.map(({ displayName }) => displayName)).toEqual([
    'Same as the check',
    'Kentucky',
    'Alabama',
    'Alaska',
  ]);
});

test.each([
  [false, 'Distribute automatically', true],
  [true, '1001 Harbor View 1, Framing', false],
])(
  'With pay distribution blocked (%s), a new check shows its job as %s',
  async (autoDistBlocked, jobText, canViewDistribution) => {
    const { first: check, state } = await openChecks();
    check.payee.worker = { ...check.payee.worker!, hasAutoDist: true };
    assign(check, 0, { useAutoDistribution: true });
    state.selectedPayPeriod = { ...state.selectedPayPeriod!, autoDistBlocked };
    const target = { check, row: 0 };
    expect(assignmentText('job', target)).toEqual(jobText);
    const options = sourceByAssignmentKind.job.optionsAbove!(target);
    expect(options.some(({ id }) => id === ':view')).toEqual(canViewDistribution);
  },
);

test('The home department at the top of the list can be expanded like any other', async () => {
  const { first: check } = await openChecks({ client: markets });
  const { rows } = await sourceByAssignmentKind.organization.loadOptions!(
    { check, row: 0 },
    { page: 0, skip: 0, search: '' },
  );
  const branch = rows.find(({ hasChildren }) => hasChildren)!;
  check.getWorker()!.homeOrganization = { id: `${branch.id}`, name: branch.displayName! };
  showCells()('organization', { check, row: 0 });
  const home = page.getByRole('treeitem').first();
  await expect.element(home).toHaveTextContent('Home department');
  await expect.element(home).toHaveAttribute('aria-expanded', 'false');
});
