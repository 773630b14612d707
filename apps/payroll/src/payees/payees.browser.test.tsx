import { addDays } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { printService } from '@vandrel/payroll/printing';
import type { PayPeriod } from '@vandrel/payroll/records';
import { changePayPeriod } from '@vandrel/payroll/saving';
import { button } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { bakery, catering } from '../companies-for-tests';
import { openPayroll } from '../payroll-for-tests';
import { showDrawers } from '../screens-for-tests';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';

const openPayAllDrawer = (payPeriod: PayPeriod) =>
  showDrawers().openPayAllDrawer({ workerPK: [], payPeriod, gridLayout: 'LIST' });

test('Standard pay for everyone replaces manual entries only if the user chooses so, even after a lost response', async () => {
  const { state, book, payPeriod, storedChecksOf, loseNextAnswer, bodiesSentTo } =
    await openPayroll({
      headcount: 4,
      prepare: ({ world }) => {
        const { people } = world.company(bakery.caid)!;
        Object.assign(people[2]!, { status: 'on leave' });
        Object.assign(people[3]!.pay, { rate: '' });
      },
    });
  const alvarez = state.payeeList[0]!;
  const check = book.payStandard(payPeriod, book.payees.get('1')!);
  check.payComponents[0]!.hours = 12;
  await inject(SinglePayrollInitializeManager).payEntryStateManager.reload();
  const hours = () => state.payeeList.map(({ totals }) => `${totals.hours}`);
  const drawers = showDrawers();
  const openDrawer = () =>
    drawers.openPayAllDrawer({
      workerPK: [],
      payPeriod: state.selectedPayPeriod!,
      gridLayout: 'LIST',
    });

  await openDrawer();
  await expect
    .element(page.getByText('Payees: 2. Pay you’ve already entered won’t change'))
    .toBeVisible();
  // Workers on leave aren't selected at the start.
  const onLeave = page.getByRole('checkbox', { name: 'Chowdhury' });
  await expect.element(onLeave).not.toBeChecked();
  await onLeave.click();
  loseNextAnswer('/paystandard');
  await button('Fill in standard pay').dblClick();
  await expect.element(page.getByText('There’s no connection')).toBeVisible();
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Standard pay is filled in')).toBeVisible();
  // In order: entered hours, a salary, usual hours, a worker without a rate, and three vendors.
  await expect.poll(hours).toEqual(['12', '0', '80', '0', '0', '0', '0']);

  await openDrawer();
  await expect.element(page.getByText('No one in this list is left to pay.')).toBeVisible();
  await expect.element(button('Fill in standard pay')).toBeDisabled();
  await page.getByText('All payees shown').click();
  await expect.element(page.getByText('Checks that will be replaced: 2')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Bennett' }).click();
  await expect.element(page.getByText('Checks that will be replaced: 1')).toBeVisible();
  // A colleague corrects the hours. They aren't replaced before the user has seen them.
  storedChecksOf('1')[0]!.payComponents[0]!.hours = 14;
  await button('Fill in standard pay').click();
  await expect
    .element(page.getByText('Someone else changed this while you were editing.'))
    .toBeVisible();
  expect(`${alvarez.totals.hours}`).toBe('14');
  await button('Fill in standard pay').click();
  await expect.poll(() => `${alvarez.totals.hours}`).toBe('80');
  const { workerPKs, isForUnpaid } = bodiesSentTo('/paystandard').at(-1);
  expect(workerPKs.map(String)).toEqual([alvarez.id]);
  expect(isForUnpaid).toBe(false);
});

test('Payees with only a bonus count as unpaid, get standard pay and keep the bonus', async () => {
  const { state, book, payPeriod, alter, bodiesSentTo } = await openPayroll();
  for (const id of ['1', '3']) book.payStandard(payPeriod, book.payees.get(id)!);
  alter('/payees/', ({ data }) => {
    for (const one of data) one.hasOnlyExtraPay = `${one.pk}` === '1';
  });
  await openPayAllDrawer(state.selectedPayPeriod!);
  await expect
    .element(page.getByText('Payees: 2. Pay you’ve already entered won’t change'))
    .toBeVisible();
  await page.getByText('All payees shown').click();
  await expect.element(page.getByText('Checks that will be replaced: 2')).toBeVisible();
  await page.getByText('Only unpaid payees').click();
  await expect.element(page.getByText('Checks that will be replaced')).not.toBeInTheDocument();
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Standard pay is filled in')).toBeVisible();
  const [{ workerPKs, isForUnpaid }] = bodiesSentTo('/paystandard');
  expect(workerPKs.map(String)).toEqual(['1', '2']);
  expect(isForUnpaid).toBe(true);
});

test('In an off-schedule payroll, standard pay selects no payees automatically', async () => {
  const { state, payPeriod, bodiesSentTo } = await openPayroll();
  const { frequencyType: _, ...bonuses } = payPeriod;
  await openPayAllDrawer(bonuses);
  await expect.element(button('Fill in standard pay')).toBeDisabled();
  await page.getByText('All payees shown').click();
  await expect.element(button('Fill in standard pay')).toBeDisabled();
  await page.getByRole('checkbox', { name: 'Bennett' }).click();
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Standard pay is filled in')).toBeVisible();
  const bennett = state.payeeList.find((one) => one.getFullNameV2().startsWith('Bennett'))!;
  expect(bodiesSentTo('/paystandard')[0].workerPKs.map(String)).toEqual([bennett.id]);
});

test('A deselected payee stays deselected after the user looks at the other payees', async () => {
  const { state, bodiesSentTo } = await openPayroll();
  await openPayAllDrawer(state.selectedPayPeriod!);
  const bennett = page.getByRole('checkbox', { name: 'Bennett' });
  await bennett.click();
  await page.getByText('All payees shown').click();
  await expect.element(bennett).toBeChecked();
  await page.getByText('Only unpaid payees').click();
  await expect.element(bennett).not.toBeChecked();
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Standard pay is filled in')).toBeVisible();
  const { id } = state.payeeList.find((payee) => payee.getFullNameV2().startsWith('Bennett'))!;
  expect(bodiesSentTo('/paystandard')[0].workerPKs.map(String)).not.toContain(id);
});

test('Standard pay goes only to the listed payees, not to one whose check a colleague has deleted', async () => {
  const { state, book, payPeriod } = await openPayroll();
  const alvarez = book.payees.get('1')!;
  const check = book.payStandard(payPeriod, alvarez);
  await inject(SinglePayrollInitializeManager).payEntryStateManager.reload();
  await openPayAllDrawer(state.selectedPayPeriod!);
  await expect.element(page.getByText('Payees: 2.')).toBeVisible();
  book.removeCheck(payPeriod, alvarez, check.id.entityKey!);
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Standard pay is filled in')).toBeVisible();
  expect(book.ownChecksOf(payPeriod, alvarez)).toEqual([]);
});

test('A user who replaces all checks is first told about those that a colleague has added', async () => {
  const { state, book, payPeriod } = await openPayroll();
  await openPayAllDrawer(state.selectedPayPeriod!);
  await page.getByText('All payees shown').click();
  const alvarez = book.payees.get('1')!;
  const check = book.payStandard(payPeriod, alvarez);
  check.payComponents[0]!.hours = 12;
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Checks that will be replaced: 1')).toBeVisible();
  expect(book.ownChecksOf(payPeriod, alvarez)[0]!.payComponents[0]!.hours).toBe(12);
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Standard pay is filled in')).toBeVisible();
  expect(book.ownChecksOf(payPeriod, alvarez)[0]!.payComponents[0]!.hours).not.toBe(12);
});

test('Newly approved hours are applied only to payees whose time cards have changed', async () => {
  const { state, book, payPeriod, alter, bodiesSentTo } = await openPayroll({ headcount: 4 });
  for (const id of ['1', '3', '4']) book.payStandard(payPeriod, book.payees.get(id)!);
  alter('/payees/', ({ data }) => {
    for (const one of data) one.isTimeCardChanged = `${one.pk}` === '3';
  });
  await inject(SinglePayrollInitializeManager).payEntryStateManager.reload();
  await openPayAllDrawer(state.selectedPayPeriod!);
  await page.getByText('Only payees whose time cards have changed').click();
  await expect.element(page.getByText('Checks that will be replaced: 1')).toBeVisible();
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Standard pay is filled in')).toBeVisible();
  const [{ workerPKs, isForUnpaid }] = bodiesSentTo('/paystandard');
  expect(workerPKs.map(String)).toEqual(['3']);
  expect(isForUnpaid).toBe(false);
});

test('After a lost response, approved hours aren’t applied again over a colleague’s changes', async () => {
  const { state, book, payPeriod, storedChecksOf, alter, bodiesSentTo, loseNextAnswer } =
    await openPayroll({ headcount: 4 });
  for (const id of ['1', '3', '4']) book.payStandard(payPeriod, book.payees.get(id)!);
  alter('/payees/', ({ data }) => {
    for (const one of data)
      one.isTimeCardChanged = `${one.pk}` === '3' && bodiesSentTo('/paystandard').length === 0;
  });
  await inject(SinglePayrollInitializeManager).payEntryStateManager.reload();
  await openPayAllDrawer(state.selectedPayPeriod!);
  await page.getByText('Only payees whose time cards have changed').click();
  await expect.element(page.getByText('Checks that will be replaced: 1')).toBeVisible();
  loseNextAnswer('/paystandard', 500);
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('No changed time cards are left to fill in.')).toBeVisible();
  await expect
    .element(page.getByRole('radio', { name: 'Only payees whose time cards have changed' }))
    .toBeChecked();
  const [check] = storedChecksOf('3');
  check!.payComponents[0]!.hours = 12;
  await button('Fill in standard pay').click();
  await expect.element(page.getByText('Standard pay is filled in')).toBeVisible();
  expect(bodiesSentTo('/paystandard')).toHaveLength(1);
  expect(storedChecksOf('3')[0]!.payComponents[0]!.hours).toBe(12);
});

test.each(['left', 'moved'] as const)(
  'An employee who has %s, and was added for a last check, isn’t selected for standard pay',
  async (status) => {
    const { state } = await openPayroll({
      headcount: 2,
      prepare: ({ world }) =>
        void Object.assign(world.company(bakery.caid)!.people[1]!, { status }),
    });
    await openPayAllDrawer(state.selectedPayPeriod!);
    await expect.element(page.getByRole('checkbox', { name: 'Alvarez' })).toBeChecked();
    await expect.element(page.getByRole('checkbox', { name: 'Bennett' })).not.toBeChecked();
  },
);

test('New payees are added once, and never to another payroll opened since', async () => {
  const { state, bodiesSentTo, holdNextAnswer } = await openPayroll();
  const drawers = showDrawers();
  const countBefore = state.payeeList.length;
  const addFirstPerson = async () => {
    await drawers.openAddPayeesDrawer();
    await expect.element(button('Add to payroll')).toBeDisabled();
    await page.getByRole('listitem').getByRole('checkbox').first().click();
    await button('Add to payroll').dblClick();
  };
  await addFirstPerson();
  await expect.element(page.getByText('Added to this payroll', { exact: true })).toBeVisible();
  expect(bodiesSentTo('/add?').length).toBe(1);
  expect(state.payeeList.length).toEqual(countBefore + 1);

  const releaseAnswer = holdNextAnswer('/add?');
  await addFirstPerson();
  await expect.poll(() => bodiesSentTo('/add?').length).toBe(2);
  await inject(SinglePayrollInitializeManager)
    .open(catering, 'none')
    .catch(() => undefined);
  releaseAnswer();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(state.payeeList).toEqual([]);
});

test('A payroll’s dates can be changed unless they are invalid or the service refuses them', async () => {
  const { state } = await openPayroll();
  await showDrawers().openEditPayPeriodDrawer();
  const { description, endDate, checkDate } = state.selectedPayPeriod!;
  const field = (name: string) => page.getByLabelText(name);
  await field('Last day').fill('2020-01-01');
  await button('Save').click();
  await expect.element(page.getByText('The last day is before the first day.')).toBeVisible();
  await field('Last day').fill(endDate!.day);
  await field('Check date').fill('2020-01-02');
  await expect.element(page.getByText('This payroll will count for 2020')).toBeVisible();
  await button('Save').click();
  await expect.element(page.getByText('The new check date has already passed.')).toBeVisible();
  await field('Check date').fill(checkDate!.day);
  await field('Description').fill('Before the holidays');
  // A colleague has changed another date meanwhile.
  const startDate = addDays(state.selectedPayPeriod!.startDate!.day, -1);
  await changePayPeriod(state.key, {
    description: description ?? '',
    startDate,
    endDate: endDate!.day,
    checkDate: checkDate!.day,
  });
  await button('Save').click();
  await expect.element(page.getByText('Pay period changed')).toBeVisible();
  expect(state.selectedPayPeriod).toMatchObject({
    description: 'Before the holidays',
    startDate: { day: startDate },
    endDate,
    checkDate,
  });
});

test('A check date changed despite a lost response is shown on the page', async () => {
  const { state, loseNextAnswer } = await openPayroll();
  await showDrawers().openEditPayPeriodDrawer();
  const laterCheckDate = addDays(state.selectedPayPeriod!.checkDate!.day, 5);
  loseNextAnswer('/change', 502);
  await page.getByLabelText('Check date').fill(laterCheckDate);
  await button('Save').click();
  await expect.poll(() => state.selectedPayPeriod!.checkDate!.day).toBe(laterCheckDate);
});

test('The print log shows who printed which checks, and opens them again', async () => {
  const openWindow = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  const { state, book, payPeriod, fetch } = await openPayroll({ client: catering });
  const { id } = book.payStandard(payPeriod, [...book.payees.values()][0]!);
  const { clientId, payPeriodId } = state.key;
  const payroll = { clientId, payPeriodId, payPeriodGUID: payPeriod.payPeriodGUID };
  const user = state.clientHelper.userInfoHelper.getUserInfo().guid;
  const checksToPrint = { checkIds: [id.entityKey!], printDate: new Date().toISOString() };
  const { fileName } = await printService.postOnsiteChecksPDF(
    { ...payroll, userGUID: user },
    checksToPrint,
  );
  const drawers = showDrawers();
  await drawers.openPrintLogDrawer();
  await expect.element(page.getByText('No checks printed for this payroll yet')).toBeVisible();
  await printService.getOnsiteChecksPDF({ ...payroll, fileName, isPreProcPrint: true });
  await fetch(`${openWindow.mock.lastCall![0]}`);

  await drawers.openPrintLogDrawer();
  await expect.element(page.getByText('Nora Okafor')).toBeVisible();
  await button('Open Bea Abara').click();
  expect(openWindow.mock.lastCall![0]).toContain(fileName);
});

test('Disability pay becomes a company pay item, and a refused request can be sent again', async () => {
  const { state, conditions, holdNextAnswer } = await openPayroll();
  await showDrawers().openMoreOptionsDrawer();
  await button(/^Disability pay/).click();
  await page.getByLabelText('Name on the check').fill('overtime ');
  await button('Add').click();
  await expect.element(page.getByText('There’s already a pay item with this name.')).toBeVisible();
  await page.getByLabelText('Name on the check').fill('Short-term disability');
  conditions.add({ address: '/disability', status: 500, times: 1 });
  await button('Add').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  const releaseAnswer = holdNextAnswer('/disability');
  await button('Add').click();
  await button('Cancel').click();
  releaseAnswer();
  await expect.element(page.getByText('You can now add it to checks')).toBeVisible();
  expect(state.clientPayrollData!.clientPayComponents.at(-1)).toMatchObject({
    name: 'Short-term disability',
    payRateTypeId: 'HOUR',
  });
});

test('Disability pay is sent only once if the response is lost', async () => {
  const { bodiesSentTo, loseNextAnswer } = await openPayroll();
  await showDrawers().openMoreOptionsDrawer();
  await button(/^Disability pay/).click();
  await page.getByLabelText('Name on the check').fill('Short-term disability');
  loseNextAnswer('/disability');
  await button('Add').click();
  await expect.element(page.getByText('You can now add it to checks')).toBeVisible();
  expect(bodiesSentTo('/disability')).toHaveLength(1);
});
