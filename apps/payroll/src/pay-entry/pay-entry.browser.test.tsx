import '@vandrel/zarnet/styles/base.css';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import axe from 'axe-core';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ActionsPlace } from '../stage/stage-actions';
import { PayEntryView } from './pay-entry-view';
import { typedAhead } from './payee-table';
import { openPayroll, payee } from './payroll-for-tests';

let root: Root;
let foot: HTMLElement;
beforeEach(() => {
  const scroller = document.body.appendChild(document.createElement('main'));
  scroller.style.cssText = 'height: 100vh; overflow: auto';
  foot = document.body.appendChild(document.createElement('footer'));
  root = createRoot(scroller);
});
afterEach(async () => {
  root.unmount();
  await page.viewport(1440, 900);
});

async function show(language: 'en' | 'es' = 'en') {
  const locale = inject(LocaleService);
  locale.addTranslationPath(() =>
    language === 'es' ? import('./texts/es').then(({ es }) => es) : import('./texts/en').then(({ en }) => en),
  );
  await locale.ready();
  root.render(
    <ActionsPlace value={foot}>
      <PayEntryView />
    </ActionsPlace>,
  );
}
const rowOf = (name: string) => page.getByRole('group', { name });
const button = (name: string) => page.getByRole('button', { name, exact: true });
const totals = () => [...document.querySelectorAll('.qel-key-figures dd')].map((total) => total.textContent.replace(/\s+/g, ' '));

async function expectAccessible() {
  const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
}

const staff = [
  payee('1', 'HOURLY', 'Alvarez'),
  payee('2', 'HOURLY', 'Bennett'),
  payee('3', 'SALARY', 'Chowdhury'),
  payee('4', 'VENDOR', 'Harbor Savings'),
];

test('pay is typed from field to field, totals follow, and whoever is refused is mended where the focus goes', async () => {
  const { saveChecks } = await openPayroll(staff);
  await show();
  await rowOf('Alvarez').getByLabelText('Regular: Hours').click();
  await userEvent.keyboard('7:30{Enter}400{Enter}2,500.5{Enter}12x{Shift>}{Enter}{/Shift}');
  await expect.element(rowOf('Chowdhury').getByLabelText('Salary: Amount')).toHaveFocus();
  await expect.element(rowOf('Harbor').getByLabelText('Savings plan: Amount')).toHaveAccessibleDescription(/Enter an amount/);
  expect(totals()).toEqual(['$10,650.50', '407.50', '3 of 4', '1Show']);

  await button('Save').dblClick();
  await expect.element(rowOf('Bennett').getByText('Too many hours.')).toBeVisible();
  expect(saveChecks).toHaveBeenCalledTimes(1);
  await expectAccessible();
  await expect.element(rowOf('Bennett').getByLabelText('Regular: Hours')).toHaveFocus();
  await userEvent.keyboard('40');
  await expect.element(rowOf('Bennett').getByText('Too many hours.')).not.toBeInTheDocument();
  await button('Show').click();
  await expect.element(rowOf('Harbor').getByLabelText('Savings plan: Amount')).toHaveFocus();
  await userEvent.keyboard('{Control>}a{/Control}12');
  await button('Save').click();
  await expect.element(button('Saved')).toBeVisible();
  expect([totals(), saveChecks.mock.calls.length]).toEqual([['$3,462.50', '47.50', '4 of 4', '0'], 2]);
});

test('an open check takes other earnings and rates; what is emptied stays while somebody is in it', async () => {
  await openPayroll(staff);
  await show();
  const row = rowOf('Alvarez');
  await row.getByLabelText('Regular: Hours').click();
  await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}');
  await row.getByLabelText('Regular: Rate').fill('25');
  await row.getByLabelText('Regular: Hours').fill('10');
  await row.getByLabelText('Overtime: Hours').fill('2');
  await button('Add an earning').click();
  await page.getByRole('option', { name: 'Bonus' }).click();
  await expect.element(row.getByLabelText('Bonus: Amount')).toHaveFocus();
  await userEvent.keyboard('100.01');
  expect(totals()[0]).toBe('$410.01');
  await userEvent.keyboard('{Escape}');
  await expect.element(row.getByLabelText('Regular: Rate')).not.toBeInTheDocument();
  await row.getByLabelText('Overtime: Hours').fill('');
  await expect.element(row.getByLabelText('Overtime: Hours')).toHaveFocus();
  expect(totals()[0]).toBe('$350.01');
});

test('on a phone, in Spanish, each payee opens to their fields, and the way through them leads to the next', async () => {
  await page.viewport(390, 844);
  await openPayroll(staff);
  await show('es');
  await rowOf('Alvarez').getByRole('button').click();
  await rowOf('Alvarez').getByLabelText('Overtime: Importe').click();
  await expectAccessible();
  await userEvent.keyboard('50{Enter}');
  await expect.element(rowOf('Bennett').getByLabelText('Regular: Horas')).toHaveFocus();
  await expect.element(rowOf('Alvarez').getByRole('button')).toHaveTextContent('$50.00');
  await expect.element(rowOf('Alvarez').getByRole('textbox').first()).not.toBeInTheDocument();
  expect(foot.textContent).toBe('Guardar');
});

test('of thousands only those in sight are drawn and loaded; what is typed before a check is there goes to it', async () => {
  const thousands = Array.from({ length: 5000 }, (_, at) => payee(`${at + 1}`, 'HOURLY', `Person ${`${at + 1}`.padStart(4, '0')}`));
  const { getChecks } = await openPayroll(thousands);
  await show();
  await expect.element(rowOf('Person 0001').getByLabelText('Regular: Hours')).toBeVisible();
  expect(document.querySelectorAll('.payroll-payee').length).toBeLessThan(40);
  expect(getChecks.mock.calls.flatMap(([, pks]) => pks).length).toBeLessThan(80);

  // Somebody looks at others further down, then goes on where they were.
  await rowOf('Person 0003').getByLabelText('Regular: Hours').click();
  document.querySelector('main')!.scrollTo({ top: 50_000 });
  await expect.element(rowOf('Person 1100')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(rowOf('Person 0004').getByLabelText('Regular: Hours')).toHaveFocus();

  let letGo = () => {};
  const usual = getChecks.getMockImplementation()!;
  getChecks.mockImplementation(async (...asked) => {
    await new Promise<void>((resolve) => {
      letGo = resolve;
    });
    return usual(...asked);
  });
  const search = page.getByLabelText('Search payees');
  await search.fill('person 499');
  await vi.waitFor(() => expect(getChecks.mock.lastCall?.[1]).toContain('4999'));
  await userEvent.keyboard('{Tab}{Tab}{Tab}');
  await expect.element(rowOf('Person 4990').getByLabelText('Loading')).toHaveFocus();
  await userEvent.keyboard('40{Enter}7');
  expect(inject(FormManager).isDirty(typedAhead)).toBe(true);
  letGo();
  const hours = (name: string) => rowOf(name).getByLabelText('Regular: Hours');
  await expect.element(hours('Person 4991')).toHaveFocus();
  await userEvent.keyboard('2');
  await expect.element(hours('Person 4991')).toHaveValue('72');
  await expect.element(hours('Person 4990')).toHaveValue('40.00');
  expect(inject(FormManager).isDirty(typedAhead)).toBe(false);
});

test('checks that did not load are not said to be loading; what was typed in their place goes to them at the next try', async () => {
  const { getChecks } = await openPayroll(staff.slice(0, 1));
  const usual = getChecks.getMockImplementation()!;
  getChecks.mockRejectedValue(new Error('503'));
  await show();
  const field = rowOf('Alvarez').getByLabelText('Not loaded');
  await expect.element(field).toHaveAttribute('aria-busy', 'false');
  await field.fill('7.5');
  getChecks.mockImplementation(usual);
  await button('Try again').click();
  await expect.element(rowOf('Alvarez').getByLabelText('Regular: Hours')).toHaveValue('7.50');
});

test('who may not see pay sees hours, and no figure of pay at any time', async () => {
  await openPayroll([payee('1', 'HOURLY', 'Alvarez', null), payee('3', 'SALARY', 'Chowdhury', null)], { seesPay: false });
  const seen: string[] = [];
  const watch = new MutationObserver(() => seen.push(document.body.textContent));
  watch.observe(document.body, { subtree: true, childList: true, characterData: true });
  await show();
  await rowOf('Alvarez').getByLabelText('Regular: Hours').fill('8');
  await button('All earnings').first().click();
  expect(
    page
      .getByRole('textbox')
      .elements()
      .map((field) => field.getAttribute('aria-label')),
  ).toEqual(['Regular: Hours', 'Overtime: Hours']);
  expect(totals()).toEqual(['••••••Hidden', '8.00', '1 of 2', '0']);
  await button('Add an earning').click();
  const names = () =>
    page
      .getByRole('option')
      .elements()
      .map((option) => option.textContent.trim());
  await expect.poll(names).toEqual(['Regular', 'Overtime']);
  expect(seen.filter((text) => /\$\d/.test(text))).toEqual([]);
  watch.disconnect();
});
