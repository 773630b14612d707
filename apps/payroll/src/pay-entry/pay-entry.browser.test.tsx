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
const totals = () =>
  [...document.querySelectorAll('.qel-key-figures dd')].map((total) =>
    total.textContent.replace(/\s+/g, ' '),
  );

async function expectAccessible() {
  const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
}

test('Pay is typed from field to field, totals update, and the focus moves to refused entries', async () => {
  const { bodiesSentTo } = await openPayroll();
  await show();
  await rowOf('Alvarez').getByLabelText('Regular: Hours').click();
  await userEvent.keyboard('7:30{Enter}');
  const moreHoursThanPossible = '400';
  await userEvent.keyboard(`${moreHoursThanPossible}{Enter}`);
  await userEvent.keyboard('2,500.5{Enter}');
  const notAnAmount = '12x';
  await userEvent.keyboard(`${notAnAmount}{Shift>}{Enter}{/Shift}`);
  await expect.element(rowOf('Bennett').getByLabelText('Salary: Amount')).toHaveFocus();
  await expect
    .element(rowOf('Bakers').getByLabelText('Union: Amount'))
    .toHaveAccessibleDescription(/Enter an amount/);
  await expect
    .element(rowOf('Chowdhury').getByLabelText('Regular: Hours'))
    .toHaveAccessibleDescription(/more hours than the pay period/);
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
    await vi.waitFor(() =>
      expect(rowOf(name).element()).toContainElement(document.activeElement as HTMLElement),
    );
  }
});

test.each([
  ['prepared as one that comes by itself', true],
  ['not prepared', false],
])(
  'An hourly employee has a field for regular hours, even if that line is %s',
  async (_, isPrepared) => {
    const recurringHours = {
      ...emptyLine,
      clientPayCompId: '1001',
      correlationId: 'regular',
      kind: 'earning',
      name: 'Regular',
      recurring: true,
      payRateTypeId: 'HOUR',
    };
    await openPayroll({
      prepare({ alter }) {
        alter('/clientpayrolldata', ({ data }) => {
          data.earningsLayouts = null;
          for (const component of data.clientPayComponents)
            if (component.name === 'Regular') component.recurring = true;
        });
        if (!isPrepared) return;
        alter('/checks?', ({ data }) => {
          const alvarez = data.find(({ pk }: { pk: string }) => pk === '1');
          alvarez?.checks[0].payComponents.push(recurringHours);
        });
      },
    });
    await show();
    const hours = rowOf('Alvarez').getByLabelText('Regular: Hours');
    await hours.fill('8');
    await expect.element(hours).toHaveValue('8');
  },
);

test('A pay rate corrected in an employee’s record applies at once', async () => {
  const { world } = await openPayroll();
  await show();
  await expect.element(rowOf('Alvarez').getByLabelText('Regular: Hours')).toBeVisible();
  const company = world.company(bakery.caid)!;
  const person = company.people.find(({ lastName }) => lastName === 'Alvarez')!;
  world.book('payroll', company).health.correctPay(person, { ...person.pay, rate: '31' });
  tellChange(PEOPLE);
  await expect.element(rowOf('Alvarez').getByText('31.00')).toBeVisible();
});

test('Several refused entries share one notice, which leads through them until all are saved', async () => {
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
  for (const name of ['Alvarez', 'Chowdhury', 'Dubois', 'Grant'])
    await rowOf(name).getByLabelText('Regular: Hours').fill('40');
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  await expect.element(notice).not.toBeInTheDocument();
});

test('Arrow keys move between payees, and Escape undoes only the current entry', async () => {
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
])('Hours typed from one payee to the next don’t change a bonus on %s', async (_, isFurther) => {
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

test('An open check accepts other earnings and rates, and an emptied line stays while it has the focus', async () => {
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

test('On a phone, in Spanish, each payee’s fields open, and Enter leads to the next payee', async () => {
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

test('Of a thousand payees, only the visible ones are rendered and loaded, and early entries are kept', async () => {
  const { state, bodiesSentTo, holdNextAnswer } = await openPayroll({ headcount: 1000 });
  const byName = inject(WorkerChecksItemHelper).getDisplayItemsComparator();
  const hourlyPayees = state.payeeList
    .filter(({ workerPayType }) => workerPayType === 'HOURLY')
    .sort(byName);
  const hourly = hourlyPayees.map((item) => item.getFullNameV2());
  const requestedIds = () => bodiesSentTo('/checks?').flatMap(({ pks }) => pks);
  const hours = (name = '') => rowOf(name).getByLabelText('Regular: Hours');
  await show();
  await expect.element(hours(hourly[0])).toBeVisible();
  expect(document.querySelectorAll('.payroll-payee').length).toBeLessThan(40);
  expect(requestedIds().length).toBeLessThan(80);

  // The user looks at payees further down, and then continues where they were.
  await hours(hourly[2]).click();
  document.querySelector('main')!.scrollTo({ top: 20_000 });
  await expect.element(rowOf(hourly[440]!)).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(hours(hourly[3])).toHaveFocus();

  const [first = '', second = ''] = hourly.filter((name) => name.startsWith('Whit'));
  const releaseAnswer = holdNextAnswer('/checks?');
  const countBefore = requestedIds().length;
  await page.getByLabelText('Search payees').fill('whit');
  await expect.poll(() => requestedIds().length).toBeGreaterThan(countBefore);
  await rowOf(first).getByLabelText('Loading').click();
  await userEvent.keyboard('40{Enter}7');
  expect(inject(FormManager).isDirty(typedAheadFormId)).toBe(true);
  releaseAnswer();
  await expect.element(hours(second)).toHaveFocus();
  await userEvent.keyboard('2');
  await expect.element(hours(second)).toHaveValue('72');
  await expect.element(hours(first)).toHaveValue('40.00');
  expect(inject(FormManager).isDirty(typedAheadFormId)).toBe(false);

  // This must also work if the user searches for another payee before the checks are loaded.
  const name = hourly[200]!;
  const releaseOtherAnswer = holdNextAnswer('/checks?');
  await page.getByLabelText('Search payees').fill(name);
  await rowOf(name).getByLabelText('Loading').click();
  await userEvent.keyboard('9');
  await page.getByLabelText('Search payees').fill('whit');
  await expect.element(rowOf(name)).not.toBeInTheDocument();
  releaseOtherAnswer();
  await expect
    .poll(() => `${state.payeeList.find((item) => item.getFullNameV2() === name)?.totals.hours}`)
    .toBe('9');
});

/** From then on, pay is saved when the user moves to the next payee. */
const turnOnAutomaticSaving = (state: PayrollState) => {
  state.payrollPreferences = { implicitSave: true };
};

test('Hours corrected during an auto-save are saved and not shown as refused', async () => {
  const { state, bodiesSentTo, holdNextAnswer } = await openPayroll();
  turnOnAutomaticSaving(state);
  await show();
  const hours = rowOf('Alvarez').getByLabelText('Regular: Hours');
  await hours.click();
  const releaseAnswer = holdNextAnswer('/save?');
  await userEvent.keyboard('400{Enter}');
  await expect.poll(() => bodiesSentTo('/save?').length).toBe(1);
  await userEvent.keyboard('{ArrowUp}80');
  releaseAnswer();
  await expect.element(rowOf('Alvarez').getByText('Not saved')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(rowOf('Alvarez').getByText('Ready')).toBeVisible();
  await expect.element(hours).toHaveValue('80.00');
});

test.each([
  ['goes on', () => userEvent.keyboard('{Enter}')],
  ['looks for somebody else', () => page.getByLabelText('Search payees').fill('chow')],
])(
  'Pay typed before its check has loaded is auto-saved when the user %s',
  async (_, leaveField) => {
    const { state, storedChecksOf, holdNextAnswer } = await openPayroll();
    turnOnAutomaticSaving(state);
    const releaseAnswer = holdNextAnswer('/checks?');
    await show();
    await rowOf('Alvarez').getByLabelText('Loading').click();
    await userEvent.keyboard('40');
    await leaveField();
    releaseAnswer();
    await expect
      .poll(
        () => storedChecksOf('1')[0]?.payComponents.find(({ name }) => name === 'Regular')?.hours,
      )
      .toBe(40);
  },
);

test('Pay that failed to auto-save is sent with the next payee’s, and the error shows until then', async () => {
  const { state, bodiesSentTo, conditions, holdNextAnswer } = await openPayroll({ headcount: 7 });
  turnOnAutomaticSaving(state);
  await show();
  await rowOf('Alvarez').getByLabelText('Regular: Hours').click();
  conditions.add({ address: '/save', status: 503, times: 1 });
  const releaseAnswer = holdNextAnswer('/save?');
  await userEvent.keyboard('8{Enter}');
  await expect.poll(() => bodiesSentTo('/save?').length).toBe(1);
  await userEvent.keyboard('7{Enter}');
  releaseAnswer();
  await expect.element(rowOf('Chowdhury').getByText('Ready')).toBeVisible();
  const failure = page.getByText('Something went wrong');
  await expect.element(failure).toBeVisible();
  await userEvent.keyboard('6{Enter}');
  await expect.element(rowOf('Alvarez').getByText('Ready')).toBeVisible();
  await expect.element(failure).not.toBeInTheDocument();
});

test('Checks that failed to load are marked as not loaded, and get the typed pay after a retry', async () => {
  const { conditions, payPeriod } = await openPayroll();
  conditions.add({ address: `/${payPeriod.primaryId.entityKey}/checks`, status: 503, times: 1 });
  await show();
  const field = rowOf('Alvarez').getByLabelText('Not loaded');
  await expect.element(field).toHaveAttribute('aria-busy', 'false');
  await field.fill('7.5');
  await button('Try again').click();
  await expect.element(rowOf('Alvarez').getByLabelText('Regular: Hours')).toHaveValue('7.50');
});

test('A user without pay access sees hours but never any pay amount', async () => {
  await openPayroll({ username: 'advisor', client: catering, headcount: 2 });
  const everythingShown: string[] = [];
  const watch = new MutationObserver(() => everythingShown.push(document.body.textContent));
  watch.observe(document.body, { subtree: true, childList: true, characterData: true });
  await show();
  await rowOf('Brandt').getByLabelText('Regular: Hours').fill('8');
  await button('All earnings').first().click();
  const fields = page.getByRole('textbox').elements();
  expect(fields.map((field) => field.getAttribute('aria-label'))).toEqual([
    'Regular: Hours',
    'Overtime: Hours',
  ]);
  expect(totals()).toEqual(['••••••Hidden', '8.00', '1 of 2Next unpaid', '0']);
  await button('Add earning').click();
  const options = () => page.getByRole('option').elements();
  const earnings = () => options().map((option) => option.textContent.trim());
  await expect
    .poll(earnings)
    .toEqual(['Regular', 'Overtime', 'Holiday', 'Paid time off', 'Contract work']);
  const amountOfMoney = /\$\d/;
  expect(everythingShown.filter((text) => amountOfMoney.test(text))).toEqual([]);
  watch.disconnect();
});
