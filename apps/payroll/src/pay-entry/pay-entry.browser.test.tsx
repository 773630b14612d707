import { tellChange } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { emptyLine } from '@vandrel/payroll/empty-line';
import { PEOPLE } from '@vandrel/people/adding';
import { button } from '@vandrel/sandbox/screen-for-tests';
import axe from 'axe-core';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { bakery, catering } from '../companies-for-tests';
import { WorkerChecksItemHelper } from '../model/payee-order';
import { loadTexts, openPayroll } from '../payroll-for-tests';
import { typedAheadFormId } from '../services/check-utility';
import type { PayrollState } from '../state/payroll-state';
import { StageActionsContext } from '../steps/stage-actions';
import { GroupedView } from './grouped-view';

let root: Root;
let foot: HTMLElement;
beforeEach(() => {
  const scroller = document.body.appendChild(document.createElement('main'));
  scroller.style.cssText = 'height: 100vh; overflow: auto';
  foot = document.body.appendChild(document.createElement('footer'));
  root = createRoot(scroller);
});
afterEach(() => root.unmount());

async function show(language: 'en' | 'es' = 'en') {
  await loadTexts(language);
  root.render(
    <StageActionsContext value={foot}>
      <GroupedView />
    </StageActionsContext>,
  );
}
const rowOf = (name: string) => page.getByRole('group', { name });
const totals = () => [...document.querySelectorAll('.qel-key-figures dd')].map((total) => total.textContent.replace(/\s+/g, ' '));

async function expectAccessible() {
  const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
}

test('pay is typed from field to field, totals follow, and whoever is refused is mended where the focus goes', async () => {
  const { bodiesSentTo } = await openPayroll();
  await show();
  await rowOf('Alvarez').getByLabelText('Regular: Hours').click();
  await userEvent.keyboard('7:30{Enter}400{Enter}2,500.5{Enter}12x{Shift>}{Enter}{/Shift}');
  await expect.element(rowOf('Bennett').getByLabelText('Salary: Amount')).toHaveFocus();
  await expect.element(rowOf('Bakers').getByLabelText('Union: Amount')).toHaveAccessibleDescription(/Enter an amount/);
  await expect.element(rowOf('Chowdhury').getByLabelText('Regular: Hours')).toHaveAccessibleDescription(/more hours than the pay period/);
  expect(totals()).toEqual(['$15,124.25', '407.50', '3 of 6Next unpaid', '2Show']);

  await button('Save').dblClick();
  await expect.element(rowOf('Chowdhury').getByText('400 hours is more')).toBeVisible();
  expect(bodiesSentTo('/save?').length).toBe(1);
  await expectAccessible();
  await expect.element(rowOf('Chowdhury').getByLabelText('Regular: Hours')).toHaveFocus();
  await userEvent.keyboard('40');
  await expect.element(rowOf('Chowdhury').getByText('400 hours is more')).not.toBeInTheDocument();
  await button('Show').click();
  await expect.element(rowOf('Bakers').getByLabelText('Union: Amount')).toHaveFocus();
  await userEvent.keyboard('{Control>}a{/Control}12');
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  expect(totals()).toEqual(['$3,976.25', '47.50', '4 of 6Next unpaid', '0']);
  expect(bodiesSentTo('/save?')).toHaveLength(2);
  for (const name of ['Harbor Savings', 'State Disbursement Office']) {
    await button('Next unpaid').click();
    await vi.waitFor(() => expect(rowOf(name).element()).toContainElement(document.activeElement as HTMLElement));
  }
});

test.each([
  ['prepared as one that comes by itself', true],
  ['not prepared', false],
])('whoever is paid by the hour has a field for their hours, also where that line is %s', async (_, isPrepared) => {
  const regular = { ...emptyLine, clientPayCompId: '1001', kind: 'earning', name: 'Regular', recurring: true, payRateTypeId: 'HOUR' };
  await openPayroll({
    before({ alter }) {
      alter('/clientpayrolldata', ({ data }) => {
        data.earningsLayouts = null;
        for (const one of data.clientPayComponents) one.recurring ||= one.name === 'Regular';
      });
      alter('/checks?', ({ data }) => {
        for (const { pk, checks } of data)
          if (isPrepared && pk === '1') checks[0].payComponents.push({ ...regular, correlationId: 'regular' });
      });
    },
  });
  await show();
  const hours = rowOf('Alvarez').getByLabelText('Regular: Hours');
  await hours.fill('8');
  await expect.element(hours).toHaveValue('8');
});

test('a rate that is corrected in somebody’s record counts at once', async () => {
  const { world } = await openPayroll();
  await show();
  await expect.element(rowOf('Alvarez').getByLabelText('Regular: Hours')).toBeVisible();
  const company = world.company(bakery.caid)!;
  const person = company.people.find(({ lastName }) => lastName === 'Alvarez')!;
  world.book('payroll', company).health.correctPay(person, { ...person.pay, rate: '31' });
  tellChange(PEOPLE);
  await expect.element(rowOf('Alvarez').getByText('31.00')).toBeVisible();
});

test('many refusals are counted in one notice, which leads from one to the next until all are saved', async () => {
  await openPayroll({ headcount: 7 });
  await show();
  await rowOf('Alvarez').getByLabelText('Regular: Hours').click();
  await userEvent.keyboard('400{Enter}400{Enter}400{Enter}400');
  await button('Save').click();
  const notice = page.getByRole('alert').filter({ hasText: 'Pay for 4 payees wasn’t saved' });
  await expect.element(notice).toBeVisible();
  expect(document.querySelectorAll('zrt-notification').length).toBe(1);
  await expect.element(rowOf('Alvarez').getByLabelText('Regular: Hours')).toHaveFocus();
  await button('Show').click();
  await expect.element(rowOf('Chowdhury').getByLabelText('Regular: Hours')).toHaveFocus();
  for (const name of ['Alvarez', 'Chowdhury', 'Dubois', 'Grant']) await rowOf(name).getByLabelText('Regular: Hours').fill('40');
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  await expect.element(notice).not.toBeInTheDocument();
});

test('arrow keys go up and down; Escape takes back what is being typed, and no more', async () => {
  await openPayroll();
  await show();
  const hours = (name: string) => rowOf(name).getByLabelText('Regular: Hours');
  await hours('Alvarez').click();
  await userEvent.keyboard('8{ArrowDown}9{ArrowUp}77{Escape}');
  await expect.element(hours('Alvarez')).toHaveFocus();
  await expect.element(hours('Alvarez')).toHaveValue('8.00');
  await expect.element(hours('Chowdhury')).toHaveValue('9.00');
  await userEvent.keyboard('12{Control>}s{/Control}');
  await expect.element(button('Saved')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(hours('Alvarez')).toHaveValue('12.00');
  await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}');
  await rowOf('Alvarez').getByLabelText('Regular: Amount').click();
  await userEvent.keyboard('5{Escape}');
  // The amount wasn't typed, so it keeps following the hours.
  await hours('Alvarez').fill('10');
  await expect.element(rowOf('Alvarez').getByLabelText('Regular: Amount')).toHaveValue('245.00');
});

test.each([
  ['the same check', false],
  ['a further check', true],
])('hours that are typed from one payee to the next leave a bonus on %s as it is', async (_, isFurther) => {
  await openPayroll();
  await show();
  const row = rowOf('Alvarez');
  const hours = row.getByLabelText('Regular: Hours').first();
  await hours.click();
  await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}');
  if (isFurther) await button('Add check').click();
  await row.getByLabelText('Bonus: Amount').last().fill('400');
  await hours.click();
  await userEvent.keyboard('{Escape}80{Enter}70{Tab}');
  await expect.element(rowOf('Chowdhury').getByLabelText('Regular: Hours')).toHaveValue('70.00');
  await expect.element(row.getByLabelText('Bonus: Amount')).toHaveValue('400.00');
  expect(totals()[1]).toBe('150.00');
});

test('an open check takes other earnings and rates; what is emptied stays while somebody is in it', async () => {
  await openPayroll();
  await show();
  const row = rowOf('Alvarez');
  await row.getByLabelText('Regular: Hours').click();
  await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}');
  await row.getByLabelText('Regular: Rate').fill('25');
  await row.getByLabelText('Regular: Hours').fill('10');
  await row.getByLabelText('Overtime: Hours').fill('2');
  await button('Add earning').click();
  await page.getByRole('option', { name: 'Salary' }).click();
  await expect.element(row.getByLabelText('Salary: Amount')).toHaveFocus();
  await userEvent.keyboard('100.01');
  expect(totals()[0]).toBe('$423.51');
  await row.getByLabelText('Regular: Hours').click();
  await userEvent.keyboard('{Escape}');
  await expect.element(row.getByLabelText('Regular: Rate')).not.toBeInTheDocument();
  await row.getByLabelText('Overtime: Hours').fill('');
  await expect.element(row.getByLabelText('Overtime: Hours')).toHaveFocus();
  expect(totals()[0]).toBe('$350.01');
});

test('on a phone, in Spanish, each payee opens to their fields, and the way through them leads to the next', async () => {
  await page.viewport(390, 844);
  await openPayroll();
  await show('es');
  await rowOf('Alvarez').getByRole('button').click();
  await rowOf('Alvarez').getByLabelText('Bonus: Importe').click();
  await expectAccessible();
  await userEvent.keyboard('50{Enter}');
  await expect.element(rowOf('Chowdhury').getByLabelText('Regular: Horas')).toHaveFocus();
  await expect.element(rowOf('Alvarez').getByRole('button')).toHaveTextContent('$50.00');
  await expect.element(rowOf('Alvarez').getByRole('textbox').first()).not.toBeInTheDocument();
  expect(foot.textContent).toBe('Guardar');
  // Each figure must reach its payee, however fast the user types.
  await userEvent.keyboard('71{Enter}72{Enter}73');
  await expect.element(rowOf('Chowdhury').getByRole('button').first()).toHaveTextContent('71.00 h');
  await expect.element(rowOf('Bennett').getByRole('button').first()).toHaveTextContent('$112.00');
});

test('of a thousand only those in sight are drawn and loaded; what is typed before a check is there goes to it', async () => {
  const { state, bodiesSentTo, holdNextAnswer } = await openPayroll({ headcount: 1000 });
  const hourly = state.payeeList
    .filter(({ workerPayType }) => workerPayType === 'HOURLY')
    .sort(inject(WorkerChecksItemHelper).getDisplayItemsComparator())
    .map((item) => item.getFullNameV2());
  const asked = () => bodiesSentTo('/checks?').flatMap(({ pks }) => pks);
  const hours = (name = '') => rowOf(name).getByLabelText('Regular: Hours');
  await show();
  await expect.element(hours(hourly[0])).toBeVisible();
  expect(document.querySelectorAll('.payroll-payee').length).toBeLessThan(40);
  expect(asked().length).toBeLessThan(80);

  // The user looks at payees further down, and then continues where they were.
  await hours(hourly[2]).click();
  document.querySelector('main')!.scrollTo({ top: 20_000 });
  await expect.element(rowOf(hourly[440]!)).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(hours(hourly[3])).toHaveFocus();

  const [first = '', second = ''] = hourly.filter((name) => name.startsWith('Whit'));
  const letGo = holdNextAnswer('/checks?');
  const before = asked().length;
  await page.getByLabelText('Search payees').fill('whit');
  await expect.poll(() => asked().length).toBeGreaterThan(before);
  await rowOf(first).getByLabelText('Loading').click();
  await userEvent.keyboard('40{Enter}7');
  expect(inject(FormManager).isDirty(typedAheadFormId)).toBe(true);
  letGo();
  await expect.element(hours(second)).toHaveFocus();
  await userEvent.keyboard('2');
  await expect.element(hours(second)).toHaveValue('72');
  await expect.element(hours(first)).toHaveValue('40.00');
  expect(inject(FormManager).isDirty(typedAheadFormId)).toBe(false);

  // This must also work if the user searches for another payee before the checks are loaded.
  const name = hourly[200]!;
  const letAgainGo = holdNextAnswer('/checks?');
  await page.getByLabelText('Search payees').fill(name);
  await rowOf(name).getByLabelText('Loading').click();
  await userEvent.keyboard('9');
  await page.getByLabelText('Search payees').fill('whit');
  await expect.element(rowOf(name)).not.toBeInTheDocument();
  letAgainGo();
  await expect.poll(() => `${state.payeeList.find((item) => item.getFullNameV2() === name)?.totals.hours}`).toBe('9');
});

/** Turns on automatic saving when the user moves to the next payee. */
const savesByItself = (state: PayrollState) => {
  state.payrollPreferences = { implicitSave: true };
};

test('hours that are corrected while they are saved by themselves are saved, and don’t stand there as refused', async () => {
  const { state, bodiesSentTo, holdNextAnswer } = await openPayroll();
  savesByItself(state);
  await show();
  const hours = rowOf('Alvarez').getByLabelText('Regular: Hours');
  await hours.click();
  const letGo = holdNextAnswer('/save?');
  await userEvent.keyboard('400{Enter}');
  await expect.poll(() => bodiesSentTo('/save?').length).toBe(1);
  await userEvent.keyboard('{ArrowUp}80');
  letGo();
  await expect.element(rowOf('Alvarez').getByText('Not saved')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(rowOf('Alvarez').getByText('Ready')).toBeVisible();
  await expect.element(hours).toHaveValue('80.00');
});

test.each([
  ['goes on', () => userEvent.keyboard('{Enter}')],
  ['looks for somebody else', () => page.getByLabelText('Search payees').fill('chow')],
])('pay that is typed before its check is there is saved by itself, too, when somebody %s', async (_, goOn) => {
  const { state, stored, holdNextAnswer } = await openPayroll();
  savesByItself(state);
  const letGo = holdNextAnswer('/checks?');
  await show();
  await rowOf('Alvarez').getByLabelText('Loading').click();
  await userEvent.keyboard('40');
  await goOn();
  letGo();
  await expect.poll(() => stored('1')[0]?.payComponents.find(({ name }) => name === 'Regular')?.hours).toBe(40);
});

test('what could not be saved by itself goes with the next payee’s pay, and is said until then', async () => {
  const { state, bodiesSentTo, conditions, holdNextAnswer } = await openPayroll({ headcount: 7 });
  savesByItself(state);
  await show();
  await rowOf('Alvarez').getByLabelText('Regular: Hours').click();
  conditions.add({ address: '/save', status: 503, times: 1 });
  const letGo = holdNextAnswer('/save?');
  await userEvent.keyboard('8{Enter}');
  await expect.poll(() => bodiesSentTo('/save?').length).toBe(1);
  await userEvent.keyboard('7{Enter}');
  letGo();
  await expect.element(rowOf('Chowdhury').getByText('Ready')).toBeVisible();
  const failure = page.getByText('Something went wrong');
  await expect.element(failure).toBeVisible();
  await userEvent.keyboard('6{Enter}');
  await expect.element(rowOf('Alvarez').getByText('Ready')).toBeVisible();
  await expect.element(failure).not.toBeInTheDocument();
});

test('checks that did not load are not said to be loading; what was typed in their place goes to them at the next try', async () => {
  const { conditions, payPeriod } = await openPayroll();
  conditions.add({ address: `/${payPeriod.primaryId.entityKey}/checks`, status: 503, times: 1 });
  await show();
  const field = rowOf('Alvarez').getByLabelText('Not loaded');
  await expect.element(field).toHaveAttribute('aria-busy', 'false');
  await field.fill('7.5');
  await button('Try again').click();
  await expect.element(rowOf('Alvarez').getByLabelText('Regular: Hours')).toHaveValue('7.50');
});

test('who may not see pay sees hours, and no figure of pay at any time', async () => {
  await openPayroll({ username: 'advisor', client: catering, headcount: 2 });
  const seen: string[] = [];
  const watch = new MutationObserver(() => seen.push(document.body.textContent));
  watch.observe(document.body, { subtree: true, childList: true, characterData: true });
  await show();
  await rowOf('Brandt').getByLabelText('Regular: Hours').fill('8');
  await button('All earnings').first().click();
  expect(
    page
      .getByRole('textbox')
      .elements()
      .map((field) => field.getAttribute('aria-label')),
  ).toEqual(['Regular: Hours', 'Overtime: Hours']);
  expect(totals()).toEqual(['••••••Hidden', '8.00', '1 of 2Next unpaid', '0']);
  await button('Add earning').click();
  const names = () =>
    page
      .getByRole('option')
      .elements()
      .map((option) => option.textContent.trim());
  await expect.poll(names).toEqual(['Regular', 'Overtime', 'Holiday', 'Paid time off', 'Contract work']);
  expect(seen.filter((text) => /\$\d/.test(text))).toEqual([]);
  watch.disconnect();
});
