import { inject, provide } from '@vandrel/framework/injector';
import { DirtyPromptMessage, VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { printService } from '@vandrel/payroll/printing';
import type { ShiftRecord } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { pick, sumBy } from 'es-toolkit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { bakery, catering } from '../companies-for-tests';
import type { PayrollCheck } from '../model/payroll-check';
import type { PayrollPayee } from '../model/payroll-payee';
import { keyOf, type Withholding } from '../model/withholding';
import { loadTexts, openPayroll, saveElsewhere } from '../payroll-for-tests';
import { checkName } from '../services/check-name';
import { CheckUtility } from '../services/check-utility';
import { DeleteCheckMessage } from '../services/delete-check-message';
import { Distributions } from '../services/distributions';
import { CheckDetailStateManager } from '../state/check-detail-state-manager';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { CheckDetailController, checkDetailMessageAreaOf } from './check-detail-controller';
import { PayLinesController } from './pay/pay-lines-controller';
import { TaxCardsController } from './taxes/tax-cards-controller';

/** Opens the details of the first of three payees, who has ten saved hours. */
async function openDetails(client = bakery) {
  provide(INotificationService, {
    displaySingleMessage: async () => ({ value: VandrelMessageConfirmDelete.DELETE }),
    displayDirtyMessage: async () => ({ value: DirtyPromptMessage.LEAVE }),
  } as never);
  const { state, ...opened } = await openPayroll({ client });
  const [payee] = state.payeeList;
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const [check] = payee!.checks!;
  const details = new CheckDetailController();
  details.stateManager.selectCheck(check);
  const enter = (hours: string) => check!.addsToPayEarnings[0]!.enter('hours', hours);
  enter('10');
  await details.save();
  return { ...opened, state, details, payee: payee!, enter, check: check! };
}

/** Returns how many messages are waiting for this payee. */
function messageCountOf(payee: PayrollPayee): number {
  const show = vi.fn();
  inject(ServerMessageService).areas.attach(checkDetailMessageAreaOf(payee), {
    content: undefined,
    show,
  });
  return show.mock.calls.length;
}

test('Retrying to save a pay distribution doesn’t replace a colleague’s change', async () => {
  const { details, check, book, conditions } = await openDetails();
  const id = check.id.correlationId!;
  const allTo = (job: string) => [{ to: { id: job, name: '' }, percent: 100 }];
  await inject(Distributions).load(check);
  check.setDistribution(allTo('J2'));
  conditions.add({ address: '/autodistribution/override', status: 502, times: 1 });
  await details.save();
  book.distributions.set(id, { shares: allTo('J3'), isOverridden: true });
  await details.retryAssignmentSave();
  expect(check.conflicts[0]?.name).toBe('distribution');
  expect(book.distributions.get(id)!.shares[0]!.to.id).toBe('J3');
});

test('Moving on while a check is being deleted leaves the payee with a new, empty check', async () => {
  const { details, payee } = await openDetails();
  const deleting = details.delete();
  await details.moveToNextPayee();
  await deleting;
  await expect.poll(() => payee.checks?.map((check) => check.isNewCheck())).toEqual([true]);
  expect(details.payeeIndex).toBe(2);
});

test('A check deleted despite a lost response is gone and pays nothing', async () => {
  const { details, payee, loseNextAnswer } = await openDetails();
  loseNextAnswer('/delete', 504);
  await details.delete();
  await expect.poll(() => payee.checks?.map((one) => one.isNewCheck())).toEqual([true]);
  expect(`${payee.totals.hours}`).toBe('0');
  expect(messageCountOf(payee)).toBe(0);
});

test('After a refused deletion, the check shows what a colleague has entered', async () => {
  const { details, payee, storedChecksOf, conditions } = await openDetails();
  storedChecksOf(payee.id)[0]!.payComponents.find(({ hours }) => hours !== null)!.hours = 12;
  conditions.add({ address: '/delete', refusal: 'Somebody else is working on it.', times: 1 });
  await details.delete();
  expect(`${payee.checks![0]!.totalHours}`).toBe('12');
});

test('Manual checks are numbered so that the user can tell them apart before deleting one', async () => {
  const { payee } = await openDetails();
  await loadTexts();
  const kind = { checkType: 'MANUAL', checkEntryMethod: 'ENTERED' } as const;
  for (const _ of [1, 2]) await inject(CheckUtility).addCheck({ workerChecksItem: payee, kind });
  expect(payee.checks!.map(checkName)).toEqual(['Check 1', 'Check 2, manual', 'Check 3, manual']);
  expect(new DeleteCheckMessage(payee.checks![2]!).messageArgs).toEqual([
    'Marisol Alvarez',
    'Check 3, manual',
  ]);
});

test('A failed deletion is reported only for the payee it concerns', async () => {
  const { details, payee, conditions } = await openDetails();
  conditions.add({ address: '/delete', status: 500, times: 1 });
  const deleting = details.delete();
  await details.moveToNextPayee();
  await deleting;
  expect(messageCountOf(details.payee!)).toBe(0);
  expect(messageCountOf(payee)).toBe(1);
});

test('The drawer closes when a saved check ends the company’s print-all setting, unless the user has moved on', async () => {
  const { details, enter, state } = await openDetails(catering);
  const closeDrawer = vi.spyOn(details.drawer, 'goBack').mockResolvedValue();
  const printStatusChanged = vi.fn();
  const { CHECK_PRINT_STATUS_CHANGED } = PayrollState.EVENTS;
  onTestFinished(CHECK_PRINT_STATUS_CHANGED.subscribe(printStatusChanged).dispose);
  const companyPrintsAllRegularChecks = () => {
    const { selectedPayPeriod: payPeriod, key } = state;
    return printService.setOnsitePrintFlags(key, {
      regularChecks: true,
      preCalculatedChecks: false,
      vendorChecks: false,
      negotiableChecksOnly: false,
      automatedVendorChecks: false,
      agencyChecks: false,
      clientId: key.clientId,
      payPeriod: payPeriod!,
      flagsOnly: true,
    });
  };
  const saveHours = async (hours: string, nextStep: () => unknown = () => undefined) => {
    await companyPrintsAllRegularChecks();
    closeDrawer.mockClear();
    printStatusChanged.mockClear();
    enter(hours);
    await details.save();
    await nextStep();
    await expect.poll(() => printStatusChanged.mock.calls.length).toBe(1);
  };
  await saveHours('11');
  expect(closeDrawer).toHaveBeenCalledOnce();
  await saveHours('12', () => enter('13'));
  expect(closeDrawer).not.toHaveBeenCalled();
  await saveHours('14', () => details.moveToNextPayee());
  expect(closeDrawer).not.toHaveBeenCalled();
});

test('A payee whose checks fail to load stays open and loads them on retry', async () => {
  const { details, state, conditions } = await openDetails();
  const nextPayee = state.payeeList[1]!;
  nextPayee.forgetChecks();
  conditions.add({ address: '/payees/', status: 500, times: 1 });
  await details.moveToNextPayee();
  expect(details.loading.state).toBe('failed');
  expect(details.payeeIndex).toBe(2);
  await details.loading.reload();
  expect(details.payeeIndex).toBe(2);
  expect(state.selectedCheck).toEqual(nextPayee.checks![0]);
});

test.each([false, true])(
  'A check that a colleague has deleted disappears once its changes are discarded, with auto-save %s',
  async (implicitSave) => {
    const { details, payee, check, enter, book, payPeriod, state } = await openDetails();
    state.payrollPreferences = { implicitSave };
    book.removeCheck(payPeriod, book.payees.get(payee.id)!, check.getId()!);
    enter('12');
    expect(await details.save()).toBe(false);
    await details.moveToNextPayee();
    await expect.poll(() => payee.checks?.map((one) => one.isNewCheck())).toEqual([true]);
    expect(payee.checks![0]!.isUIDirty()).toBe(false);
  },
);

const setAmount = (amount: string) => (tax: Withholding) => {
  tax.selectedCalculationMethod = tax.availableCalculationMethods.find(
    ({ type }) => keyOf(type) === 'OVERRIDE',
  )!;
  tax.enter('amount', amount);
};
const blockTax = (tax: Withholding) => {
  tax.doNotWithhold = true;
};
async function loadFirstTax(check: PayrollCheck) {
  await inject(CheckDetailStateManager).getWithholdingsData(check);
  return check.checkWithholdings!.federalWithholdings[0]!;
}

const blocked = { doNotWithhold: true, method: 'NORMAL', amount: undefined };
test.each([
  {
    title: 'takes the colleague’s amount',
    colleagueChanges: setAmount('150'),
    userChanges: setAmount('99'),
    keepsOwn: false,
    expected: { amount: '150' },
  },
  {
    title: 'takes the colleague’s block',
    colleagueChanges: blockTax,
    userChanges: setAmount('99'),
    keepsOwn: false,
    expected: blocked,
  },
  {
    title: 'keeps their own amount',
    colleagueChanges: blockTax,
    userChanges: setAmount('99'),
    keepsOwn: true,
    expected: { amount: '99' },
  },
  {
    title: 'keeps their own block',
    colleagueChanges: setAmount('150'),
    userChanges: blockTax,
    keepsOwn: true,
    expected: blocked,
  },
])(
  'A user who changes a tax that a colleague has changed decides which change to keep: the user $title',
  async ({ colleagueChanges, userChanges, keepsOwn, expected }) => {
    const { details, check } = await openDetails();
    const tax = await loadFirstTax(check);
    colleagueChanges(tax);
    await saveElsewhere(check);
    tax.discardChanges();
    userChanges(tax);
    expect(await details.save()).toBe(false);
    check.resolveConflicts({ keepsOwn });
    expect(check.isUIDirty()).toBe(keepsOwn);
    if (keepsOwn) expect(await details.save()).toBe(true);
    expect({
      doNotWithhold: tax.doNotWithhold,
      method: tax.method,
      amount: tax.amount?.toString(),
    }).toEqual({ doNotWithhold: false, method: 'OVERRIDE', ...expected });
  },
);

test('A tax reset after a lost save response is withheld as usual again', async () => {
  const { details, check, loseConnection } = await openDetails();
  const tax = await loadFirstTax(check);
  setAmount('150')(tax);
  const reconnect = loseConnection('/save');
  expect(await details.save()).toBe(false);
  reconnect();
  tax.discardChanges();
  expect(await details.save()).toBe(true);
  expect(tax.method).toBe('NORMAL');
  expect(tax.amount).toBeUndefined();
});

test('Standard pay can be retried after a failure', async () => {
  const { details, check, conditions } = await openDetails();
  const pay = new PayLinesController(check, details);
  onTestFinished(pay.connect());
  conditions.add({ address: '/paystandard', status: 500, times: 1 });
  await pay.payStandard.run();
  expect(pay.isPayStandardDisabled).toBe(false);
  await pay.payStandard.run();
  expect(pay.isPayStandardDisabled).toBe(true);
});

test('Standard pay goes to the requested check, not to a bonus check saved earlier', async () => {
  const { details, state } = await openDetails();
  const payee = state.payeeList[1]!;
  const [first] = payee.checks!;
  const bonus = (await inject(CheckUtility).addCheck({ workerChecksItem: payee }))!;
  bonus.addsToPayEarnings[0]!.enter('hours', '5');
  details.stateManager.selectCheck(bonus);
  await details.save();
  await new PayLinesController(first!, details).payStandard.run();
  expect(first!.isNewCheck()).toBe(false);
  expect(Number(bonus.totalHours)).toBe(5);
});

test('Standard pay replaces a colleague’s new entry only after the user has seen it', async () => {
  const { details, check } = await openDetails();
  const { id, correlationId } = check.addsToPayEarnings[0]!;
  await saveElsewhere(check, { payComponents: [{ id, correlationId, changes: { hours: '70' } }] });
  const { payStandard } = new PayLinesController(check, details);
  await payStandard.run();
  expect(`${check.totalHours}`).toBe('70');
  await payStandard.run();
  expect(`${check.totalHours}`).toBe('80');
});

test('A check with standard pay shows the taxes for that pay', async () => {
  const { details, check } = await openDetails();
  await loadFirstTax(check);
  for (const end of new TaxCardsController(check, details.drawer).connect()) onTestFinished(end);
  await new PayLinesController(check, details).payStandard.run();
  const taxes = () => sumBy(check.withholdings, ({ taxAmount }) => Number(taxAmount));
  await expect.poll(taxes).toBeCloseTo(Number(check.taxAmount));
});

test('A user who can’t see the pay on a check is asked before standard pay replaces it', async () => {
  const { details, check, withdrawRights } = await openDetails();
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await inject(PayEntryStateManager).reload();
  const askUser = answerDialogsWith('NO');
  await new PayLinesController(check, details).payStandard.run();
  expect(askUser.mock.calls).toHaveLength(1);
  expect(`${check.addsToPayEarnings[0]!.hours}`).toBe('10');
});

const bonus = {
  id: 'bonus',
  correlationId: 'bonus',
  clientPayCompId: '1006',
  payRateTypeId: 'AMOUNT',
  hours: null,
  amount: 500,
} as const;

test.each([
  ['contains the check', false],
  ['contains no data', true],
])(
  'Standard pay replaces saved hours at once, but a bonus only after confirmation, if the response %s',
  async (_, inOtherForms) => {
    const { details, check, payee, storedChecksOf, conditions } = await openDetails();
    conditions.add({ address: '/paystandard', inOtherForms });
    const askUser = answerDialogsWith('NO');
    const payStandard = () => new PayLinesController(check, details).payStandard.run();
    await payStandard();
    expect(askUser.mock.calls).toHaveLength(0);
    expect(`${check.totalHours}`).toBe('80');
    const [savedCheck] = storedChecksOf(payee.id);
    savedCheck!.payComponents.push({ ...savedCheck!.payComponents[0]!, ...bonus });
    await inject(PayEntryStateManager).reload();
    await payStandard();
    expect(askUser.mock.calls).toHaveLength(1);
    expect(savedCheck!.payComponents.at(-1)!.id).toBe('bonus');
  },
);

test('Standard pay replaces a salary at once, but asks before it replaces a bonus', async () => {
  const { details, state, storedChecksOf } = await openDetails();
  const payee = state.payeeList.find(({ workerPayType }) => workerPayType === 'SALARY')!;
  const askUser = answerDialogsWith('NO');
  const entry = inject(PayEntryStateManager);
  const payStandard = async () => {
    await entry.loadChecks([payee]);
    await new PayLinesController(payee.checks![0]!, details).payStandard.run();
  };
  await payStandard();
  await payStandard();
  const [savedCheck] = storedChecksOf(payee.id);
  expect(askUser.mock.calls).toHaveLength(0);
  expect(savedCheck!.payComponents.length).toBeGreaterThan(0);
  savedCheck!.payComponents = [{ ...savedCheck!.payComponents[0]!, ...bonus }];
  await entry.reload();
  await payStandard();
  expect(askUser.mock.calls).toHaveLength(1);
  expect(storedChecksOf(payee.id)[0]!.payComponents.at(-1)!.id).toBe('bonus');
});

test('A user who changes one deposit amount is told that a colleague has changed another', async () => {
  const { details, state } = await openDetails();
  const payee = state.payeeList.find(({ checks }) => checks![0]!.depositInstructions.length > 1)!;
  const [check] = payee.checks!;
  details.stateManager.selectCheck(check);
  check!.addsToPayEarnings[0]!.enter('hours', '10');
  await details.save();
  const [first, second] = check!.depositInstructions;
  second!.enter(second!.kind, '7');
  await saveElsewhere(check!);
  second!.discardChanges();
  first!.enter(first!.kind, '5');
  expect(await details.save()).toBe(false);
  check!.resolveConflicts({ keepsOwn: false });
  expect(`${first![first!.kind]}`).toBe('5');
  expect(`${second![second!.kind]}`).toBe('7');
});

test('A user who changes a line’s department is told that a colleague has just changed it', async () => {
  const { details, check, state } = await openDetails();
  const { rows } = await payrollService.organizations({ clientId: state.key.clientId, page: 0 });
  const [line] = check.addsToPayEarnings;
  const otherDepartments = rows.filter(({ id }) => id !== line!.organization?.id);
  const [theirDepartment, ownDepartment] = otherDepartments.map(({ id, fullName: name }) => ({
    id,
    name,
  }));
  line!.organization = theirDepartment!;
  await saveElsewhere(check);
  line!.organization = ownDepartment!;
  expect(await details.save()).toBe(false);
  expect(check.conflicts).toMatchObject([
    { name: 'organization', savedValue: { id: theirDepartment!.id } },
  ]);
  check.resolveConflicts({ keepsOwn: true });
  expect(await details.save()).toBe(true);
  expect(line!.organization?.id).toBe(ownDepartment!.id);
});

test('A user who keeps their own shift choice over a colleague’s doesn’t get the other shift’s extra pay', async () => {
  const { details, check, state } = await openDetails();
  const { rows } = await payrollService.shifts({ clientId: state.key.clientId, page: 0 });
  const line = check.addsToPayEarnings.find(({ payRateTypeId }) => payRateTypeId === 'HOUR')!;
  const choose = (shift: ShiftRecord) =>
    Object.assign(line, {
      shift: shift.name,
      shiftDifferential: pick(shift, ['diffAmount', 'diffPercentage']),
    });
  choose(rows[0]!);
  expect(await details.save()).toBe(true);
  choose(rows[1]!);
  await saveElsewhere(check);
  line.discardChanges();
  Object.assign(line, { shift: null, shiftDifferential: null });
  expect(await details.save()).toBe(false);
  expect(check.conflicts).toMatchObject([
    { name: 'shift', savedValue: rows[1]!.name },
    { name: 'shiftDifferential' },
  ]);
  check.resolveConflicts({ keepsOwn: true });
  expect(line.shift).toBe(null);
  expect(line.shiftDifferential).toBe(null);
  expect(await details.save()).toBe(true);
  expect(line.shift).toBe(null);
  expect(line.shiftDifferential).toBe(null);
});

test('An additional check saved despite a lost response appears once its changes are discarded', async () => {
  const { details, payee, loseConnection } = await openDetails();
  const addedCheck = (await inject(CheckUtility).addCheck({ workerChecksItem: payee }))!;
  details.stateManager.selectCheck(addedCheck);
  addedCheck.addsToPayEarnings[0]!.enter('hours', '5');
  const reconnect = loseConnection('/save');
  expect(await details.save()).toBe(false);
  reconnect();
  await details.moveToNextPayee();
  await expect.poll(() => payee.checks?.map((check) => check.isNewCheck())).toEqual([false, false]);
});

test('A check with reversed dates or a mistyped number isn’t saved, but an emptied one is', async () => {
  const { details, payee, check, enter } = await openDetails();
  enter('12');
  check.invalidDateError = true;
  expect(await details.save()).toBe(false);
  expect(check.messages[0]?.messageText).toBe('payroll.check.datesTurned');
  check.invalidDateError = false;
  enter('1o');
  expect(await details.save()).toBe(false);
  expect(check.messages[0]?.messageText).toBe('payroll.message.faultyEntries');
  enter('10');
  expect(check.isUIDirty()).toBe(false);
  expect(check.needsAttention).toBe(false);
  enter('');
  expect(await details.save()).toBe(true);
  expect(payee.checks?.map((one) => one.isNewCheck())).toEqual([true]);
});

test('Clearing all entries empties a check, even if the service omits its gross pay', async () => {
  const { details, payee, enter, alter } = await openDetails();
  alter('/save?', ({ data }) => {
    for (const check of data.payPeriodChecks) delete check.grossAmount;
  });
  enter('12');
  await details.save();
  enter('');
  await details.save();
  const emptyCheck = payee.checks![0]!;
  expect(emptyCheck.isNewCheck()).toBe(true);

  // A check that never paid anything stays.
  emptyCheck.addsToPayEarnings[0]!.enter('hours', '0');
  await details.save();
  emptyCheck.overdStartDate = { day: '2026-12-21' } as never;
  emptyCheck.overdEndDate = { day: '2026-12-21' } as never;
  await details.save();
  expect(payee.checks![0]).toBe(emptyCheck);
  expect(emptyCheck.isNewCheck()).toBe(false);
  expect(emptyCheck.isUIDirty()).toBe(false);
});
