import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { button } from '@vandrel/sandbox/screen-for-tests';
import axe from 'axe-core';
import { delay } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { builders, catering } from '../../companies-for-tests';
import { openPayroll } from '../../payroll-for-tests';
import { showScreen } from '../../screens-for-tests';
import { EarningLayouts } from '../../state/earning-layouts';
import { PayEntryStateManager } from '../../state/pay-entry-state-manager';
import { PayrollPreferencesService } from '../../state/payroll-preferences-service';
import type { PayrollPreferences } from '../../state/payroll-state';
import { GridViewRouter } from '../grid-view-router';

type Visitor = Pick<NonNullable<Parameters<typeof openPayroll>[0]>, 'username' | 'client'>;

const press = (text: string) => userEvent.keyboard(text);
const grid = () => page.getByRole('grid');
/** The positions of some cells in a row. */
const positions = { total: 2, hours: 3, rate: 4 };
/** Returns the texts of a column, from top to bottom. */
function textsIn(column: keyof typeof positions): string[] {
  const rowIndexOf = (row: Element) => Number(row.getAttribute('aria-rowindex'));
  const rows = [...document.querySelectorAll('.payroll-sheet-row')].sort(
    (one, other) => rowIndexOf(one) - rowIndexOf(other),
  );
  const cells = rows.map((row) => row.children[positions[column]]!);
  return cells.map((cell) => cell.querySelector('input')?.value ?? cell.textContent);
}
/** Returns the focused field with its value, or the text of the focused element. */
const focusedText = () => {
  const { ariaLabel, value, textContent } = document.activeElement as HTMLInputElement;
  return ariaLabel ? `${ariaLabel} = ${value}` : textContent;
};

async function show(
  { headcount = 3, ...preferences }: PayrollPreferences & { headcount?: number } = {},
  visitor: Visitor = {},
) {
  const payroll = await openPayroll({ headcount, ...visitor });
  await inject(PayrollPreferencesService).setPayrollPreferences(payroll.state.key.clientId, {
    grid_layout: 'GRID',
    ...preferences,
  });
  await showScreen(<GridViewRouter />);
  await expect.element(page.getByRole('grid')).toBeVisible();
  await expect
    .poll(() => payroll.state.payeeList.filter((item) => item.checks).length)
    .toBeGreaterThan(0);
  return payroll;
}
async function focusFirstField() {
  await expect.element(page.getByRole('grid').getByRole('textbox')).toBeInTheDocument();
  await page.getByRole('grid').getByRole('textbox').click();
}
/** Focuses the job of the first payee. The company assigns pay to jobs. */
async function focusJob() {
  const first = () =>
    document.querySelector<HTMLElement>('[data-column="job"][data-active][data-open]');
  await expect.poll(first).toBeTruthy();
  first()!.focus();
}

test('The grid supports the usual spreadsheet keys, and a second Escape lets Tab leave it', async () => {
  await show();
  await focusFirstField();
  const steps: [string, string][] = [
    ['', 'Alvarez, Marisol, Regular: Hours = '],
    ['7:30{Enter}', 'Bennett, Cole, Regular: Hours = '],
    ['{ArrowUp}', 'Alvarez, Marisol, Regular: Hours = 7.50'],
    // After Tab and Enter, the next row starts in the same column.
    ['{Tab}{Tab}2{Enter}', 'Bennett, Cole, Regular: Hours = '],
    ['{ArrowUp}', 'Alvarez, Marisol, Regular: Hours = 7.50'],
    ['12{ArrowLeft}3{ArrowRight}{ArrowRight}', 'Alvarez, Marisol, Regular: Rate = 24.50'],
    ['{ArrowLeft}', 'Alvarez, Marisol, Regular: Hours = 132.00'],
    ['{F2}{Backspace}{Escape}', 'Alvarez, Marisol, Regular: Hours = 132.00'],
    // Escape doesn't undo a saved value, and the next entry replaces it.
    ['13{Control>}s{/Control}{Escape}', 'Alvarez, Marisol, Regular: Hours = 13.00'],
    ['14{Escape}15', 'Alvarez, Marisol, Regular: Hours = 15'],
    ['{Tab}{Tab}{Tab}{Tab}2,500{Tab}', 'Alvarez, Marisol, Salary: Amount = '],
    ['{Shift>}{Tab}{/Shift}', 'Alvarez, Marisol, Bonus: Amount = 2,500.00'],
    ['{Delete}{ArrowDown}{ArrowDown}', 'Chowdhury, Anika, Bonus: Amount = '],
    // From the last row, Enter moves to the save button.
    ['12x{Enter}', 'Save'],
  ];
  for (const [typed, expected] of steps) {
    if (typed) await press(typed);
    expect(focusedText(), `after ${typed}`).toEqual(expected);
  }
  await grid().getByRole('textbox').click();
  await expect.element(page.getByText('Enter an amount')).toBeVisible();
  const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
  await press('{Escape}{Tab}');
  expect(grid().element().contains(document.activeElement)).toBe(false);
});

test('A column outside the visible area scrolls into view when it gets the focus', async () => {
  await page.viewport(1000, 900);
  await show({}, { username: 'group', client: builders });
  await focusJob();
  await press('{End}');
  await expect.poll(focusedText).toMatch(/Local tax/);
  const { right } = document.activeElement!.getBoundingClientRect();
  expect(right).toBeLessThanOrEqual(grid().element().getBoundingClientRect().right);
});

async function chooseInRowMenu(line: 'Add row' | 'Delete this row') {
  await press('{Shift>}{F10}{/Shift}');
  await expect.element(button('Add row')).toHaveFocus();
  await press(line === 'Add row' ? '{Enter}' : '{ArrowDown}{Enter}');
}

test('A check can be split into rows, and removing one keeps the pay of the others', async () => {
  const { state, bodiesSentTo } = await show();
  await focusFirstField();
  await press('10');
  for (const hours of ['5', '3']) {
    await chooseInRowMenu('Add row');
    await press(hours);
  }
  expect(textsIn('hours').slice(0, 3)).toEqual(['10.00', '5.00', '3']);
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  await grid().getByRole('textbox').click();
  await press('{ArrowUp}');
  await chooseInRowMenu('Delete this row');
  expect(textsIn('hours').slice(0, 3)).toEqual(['10.00', '3.00', '']);
  await grid().getByRole('textbox').click();
  await chooseInRowMenu('Add row');
  await press('7{Enter}');
  expect(textsIn('hours').slice(0, 4)).toEqual(['10.00', '3.00', '7.00', '']);
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  const alvarez = state.payeeList.find((item) => item.getFullNameV2().startsWith('Alvarez'))!;
  const linesWithHours = alvarez.checks![0]!.addsToPayEarnings.filter(({ hours }) => hours);
  const hoursByRow = Object.fromEntries(
    linesWithHours.map(({ displaySeq, hours }) => [displaySeq, `${hours}`]),
  );
  expect(hoursByRow).toEqual({ 0: '10', 1: '3', 2: '7' });
  expect(bodiesSentTo('/save?')).toHaveLength(2);
  alvarez.forgetChecks();
  await inject(PayEntryStateManager).loadChecks([alvarez]);
  await expect.poll(() => textsIn('hours').slice(0, 4)).toEqual(['10.00', '3.00', '7.00', '']);
  await inject(PayrollPreferencesService).setPayrollPreferences(state.key.clientId, {
    grid_layout: 'GROUPED',
  });
  const fields = page.getByRole('group', { name: 'Alvarez' }).getByLabelText('Regular: Hours');
  await expect
    .poll(() => fields.all().map((field) => (field.element() as HTMLInputElement).value))
    .toEqual(['10.00', '3.00', '7.00']);
});

test('Enter skips a bonus check and moves to the next payee', async () => {
  await show();
  await focusFirstField();
  await press('{Shift>}{F10}{/Shift}');
  await button('Add check').click();
  await expect.poll(() => textsIn('hours').length).toBe(4);
  await press('{Tab}{Tab}{Tab}{Tab}400{ArrowUp}{Home}');
  await press('80{Enter}');
  expect(focusedText()).toBe('Bennett, Cole, Regular: Hours = ');
});

test('Two lines of the same earning both stay visible, and an emptied check can be deleted', async () => {
  const { state } = await show();
  await focusFirstField();
  await press('8');
  const [check] = state.payeeList.find((item) => item.getFullNameV2().startsWith('Alvarez'))!
    .checks!;
  const regular = inject(EarningLayouts).clientPayComponents.find(({ name }) => name === 'Regular');
  check!.addPayComponent(regular!, 0).enter('hours', '5');
  await expect.poll(() => textsIn('hours').slice(0, 2)).toEqual(['8', '5.00']);
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  await grid().getByRole('textbox').click();
  await press('{Delete}{Enter}{Delete}');
  expect(page.getByRole('dialog').all()).toEqual([]);
  // The question must wait while the user types. Otherwise their figure would go into it.
  await press('{Enter}7');
  await delay(700);
  expect(focusedText()).toBe('Bennett, Cole, Regular: Hours = 7');
  await press('{Escape}{Escape}{Tab}');
  await button('Delete').click();
  await expect
    .poll(() => [check!.payee.totals.checkCount, state.dirtyChecks.length])
    .toEqual([0, 0]);
});

test('Too many hours are announced to screen readers and described at the field', async () => {
  await show();
  await focusFirstField();
  await expect.element(grid()).toHaveAccessibleDescription(/Esc, then Tab to leave/);
  await press('400{Enter}');
  await expect
    .poll(() => document.querySelector('.sr-only[aria-live]')?.textContent)
    .toMatch(/Alvarez.*Hours: That’s more hours/);
  await press('{ArrowUp}');
  await expect
    .element(grid().getByRole('textbox'))
    .toHaveAccessibleDescription('That’s more hours than the pay period has.');
});

test('Auto-save sends a check when the user leaves it, and a refused one waits until it is corrected', async () => {
  const { bodiesSentTo, state, holdNextAnswer } = await show({
    headcount: 100,
    implicitSave: true,
    page_size: 20,
  });
  await focusFirstField();
  await press('400{Tab}{Tab}');
  expect(bodiesSentTo('/save?').length).toBe(0);
  await press('{ArrowDown}');
  await expect.element(page.getByText(/400 hours is more/)).toBeVisible();
  await press('8{Enter}');
  await expect
    .poll(() => [bodiesSentTo('/save?').length, state.dirtyChecks.length])
    .toEqual([2, 1]);
  await expect.element(page.getByText(/400 hours is more/)).toBeVisible();
  await press('{ArrowUp}{ArrowUp}{ArrowDown}{ArrowDown}');
  expect(bodiesSentTo('/save?').length).toBe(2);
  await press('{ArrowUp}{ArrowUp}{ArrowLeft}{ArrowLeft}40{Enter}');
  await expect
    .poll(() => [bodiesSentTo('/save?').length, state.dirtyChecks.length])
    .toEqual([3, 0]);
  await expect.element(page.getByText(/400 hours is more/)).not.toBeInTheDocument();

  // What is typed while a page is saved and the next one loads goes into the next one.
  await press('{Control>}{End}{/Control}{Home}');
  const releaseAnswer = holdNextAnswer('/save?');
  await press('6{Enter}5{Enter}7{Enter}3');
  releaseAnswer();
  await expect.element(page.getByText(/^21–40 of/)).toBeVisible();
  await expect.poll(() => textsIn('hours').slice(0, 3)).toEqual(['5.00', '7.00', '3']);
  await expect.poll(() => state.dirtyChecks.length).toBe(1);
  // Only the payees of these two pages were loaded.
  const loadedPayees = bodiesSentTo('/checks?').flatMap(({ pks }) => pks as string[]);
  expect(new Set(loadedPayees).size).toBe(40);
});

test('Entries typed for a page that fails to open don’t change payees on the current page', async () => {
  const { state } = await show({ headcount: 100, implicitSave: true, page_size: 20 });
  await focusFirstField();
  await press('400{Control>}{End}{/Control}{Home}6{Enter}5{Enter}7{Enter}');
  await expect.element(page.getByText(/The next page didn’t open/)).toBeVisible();
  await press('9{Enter}');
  const paid = state.payeeList.filter(({ totals }) => totals.checkCount > 0);
  expect(paid.map(({ totals }) => `${totals.hours}`).toSorted()).toEqual(['400', '6']);
  await press('{ArrowDown}');
  expect(focusedText()).toMatch(/= 400.00$/);
});

test('A user without pay access can type only hours', async () => {
  await show({}, { username: 'advisor', client: catering });
  await focusFirstField();
  await press('8{Tab}');
  expect(focusedText()).toBe('Abara, Bea, Overtime: Hours = ');
  expect(textsIn('total')[0]).toBe('••••••HiddenNot saved');
  expect(textsIn('rate')[0]).toBe('••••••Hidden');
  await press('{ArrowLeft}7');
  expect(focusedText()).toBe('Abara, Bea, Regular: Rate ••••••Hidden');
  expect(document.activeElement!.ariaReadOnly).toBe('true');
  // The focus must be shown with an outline, because forced colors remove shadows.
  expect(getComputedStyle(document.activeElement!).outlineStyle).toBe('solid');
});

test('Recurring pay left out of a check is marked as such and can be restored', async () => {
  const { state } = await show();
  inject(EarningLayouts).setSelectedLayout('DEDUCTIONS');
  const item = state.payeeList.find(({ checks }) =>
    checks?.[0]?.deductions.some(({ name }) => name === 'Medical plan'),
  )!;
  const cell = () => {
    const row = [...document.querySelectorAll('.payroll-sheet-row')].find((one) =>
      one.textContent.includes(item.getFullNameV2()),
    );
    return row!.querySelector<HTMLElement>('[data-column="1031.AMOUNT"]')!;
  };
  await expect.poll(cell).toBeTruthy();
  await userEvent.click(cell());
  await press('{Alt>}{ArrowDown}{/Alt}');
  await page.getByRole('option', { name: 'Not on this check' }).click();
  await expect.poll(() => cell().textContent).toMatch(/Left out$/);
  await press('{Enter}');
  await page.getByRole('option', { name: /^Standard amount/ }).click();
  await expect.poll(() => cell().querySelector('input')).toBeTruthy();
});

test('Column changes are saved at once without undoing a colleague’s change to the layout', async () => {
  const { state, book } = await show();
  const layouts = inject(EarningLayouts);
  const ownLayout = { ...layouts.getLayout('HOURLY')!, id: 'OWN', name: 'Own', owner: 'me' };
  await layouts.saveLayout(ownLayout);
  layouts.setSelectedLayout('OWN');
  const head = page.getByRole('columnheader', { name: 'Bonus' });
  (head.element().firstElementChild as HTMLElement).focus();
  await press('{Shift>}{ArrowRight}{/Shift}{Alt>}{ArrowLeft}{/Alt}');
  const savedLayout = () => book.earningsLayouts.find(({ id }) => id === 'OWN')!;
  // A colleague has removed a column.
  Object.assign(savedLayout(), { pay_components: ownLayout.pay_components.slice(1) });
  await expect
    .poll(() => savedLayout().gridColumns?.find(({ id }) => id === '1006.AMOUNT')?.width, {
      timeout: 3000,
    })
    .toBe(112);
  expect(savedLayout().pay_components).toHaveLength(ownLayout.pay_components.length - 1);
  expect(state.checksAreDirty()).toBe(false);
});

test('Hours typed while a job search is running are charged to that job', async () => {
  const { state, holdNextAnswer } = await show({}, { username: 'group', client: builders });
  await focusJob();
  const releaseAnswer = holdNextAnswer('search=1006');
  await press('1006{Enter}{Tab}8{Enter}');
  await expect.element(page.getByLabelText('Search', { exact: true })).toHaveValue('1006');
  releaseAnswer();
  await expect.poll(() => state.dirtyChecks.length).toBe(1);
  const [line] = state.dirtyChecks[0]!.addsToPayEarnings.filter(({ hours }) => hours);
  expect(line!.job?.name).toEqual(expect.stringMatching(/^1006/));
  expect(`${line!.hours}`).toBe('8');
});

test('Vendors are shown separately with their own totals, and choosing another group replaces them', async () => {
  const { bodiesSentTo, state } = await show();
  await focusFirstField();
  await press('10{Enter}');
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  const totals = () =>
    [...document.querySelectorAll('.qel-key-figures dd')]
      .map((one) => one.textContent.replace(/\s+/g, ' '))
      .slice(0, 3);
  await button('Vendors').click();
  await expect.poll(totals).toEqual(['$0.00', '0.00', '0 of 3']);
  await grid().getByRole('textbox').click();
  await press('100');
  await expect.poll(totals).toEqual(['$100.00', '0.00', expect.stringMatching(/^1 of 3/)]);
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  await button('Hourly').click();
  await expect.poll(() => document.querySelectorAll('[aria-pressed=true]').length).toBe(1);
  await expect.poll(() => totals().at(-1)).toMatch(/^2 of 6/);

  // Disability payments are entered in another application.
  const loads = bodiesSentTo('/checks?').length;
  const announce = (payPeriodPK: string) =>
    inject(EventingService).announce('test', 'SAVE_DISABILITY_PAYMENT', { payPeriodPK });
  await announce('another');
  await announce(state.key.payPeriodId);
  await expect.poll(() => bodiesSentTo('/checks?').length).toBe(loads + 1);
});
