import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { sandboxClientFor } from '../../sandbox/for-tests';
import { questionsByKey } from '../../sandbox/form5500/questionnaire';
import { manifest } from '../manifest';
import { retirementApps } from '../shared/codes';
import type { Form5500PageContext } from './entry';
import { type Filing, filingsRel } from './records';

const open = (username?: string, caid?: string, entry?: Form5500PageContext) =>
  openApplication(manifest, retirementApps.form5500, username, { caid, context: entry });
const field = (name: string) => page.getByRole('textbox', { name });

test('Enter saves a section, or moves the focus to a missing field', async () => {
  const { bodiesSentTo } = await open();
  await button(/^Plan information/).click();
  await button('Edit Plan sponsor').click();
  await field('Business code').fill('311800');
  await field('City').fill('');
  await field('Business code').click();
  await userEvent.keyboard('{Enter}');
  await expect.element(field('City')).toHaveFocus();
  expect(bodiesSentTo('/answers')).toEqual([]);
  await userEvent.keyboard('Lakewood{Enter}');
  await expect.element(button('Edit Plan sponsor')).toBeVisible();
  await expect.element(page.getByText('Lakewood')).toBeVisible();
  expect(bodiesSentTo('/answers').length).toBe(1);
});

test('A ZIP code and a phone number each have one field, whatever format they are saved in', async () => {
  const { bodiesSentTo } = await open();
  await button(/^Plan information/).click();
  await button('Edit Plan sponsor').click();
  await field('Business code').fill('311800');
  await field('ZIP code').fill('');
  await field('ZIP code').click();
  await userEvent.keyboard('441071234{ArrowLeft}{ArrowLeft}{Backspace}9');
  await expect.element(field('ZIP code')).toHaveValue('44107-1934');
  await field('Phone').fill('');
  await field('Phone').click();
  await userEvent.keyboard('21655501234');
  await button('Save').click();
  await expect.element(page.getByText('44107-1934')).toBeVisible();
  await expect.element(page.getByText('(216) 555-0123')).toBeVisible();
  const saved = Object.values(bodiesSentTo('/answers')[0].standardUpdates);
  expect(saved).toEqual(expect.arrayContaining(['44107', '1934', '216', '555', '0123']));
});

test('Text that was saved instead of an amount stays if the user doesn’t change it', async () => {
  const { alter, bodiesSentTo } = await open();
  const { questionId } = questionsByKey['CORRECTIONS_PAID']!.question;
  for (const address of ['/answers', '/validation'])
    alter(address, (answer) =>
      Object.assign((answer.content ?? answer).standard, { [questionId]: 'None paid' }),
    );
  await button(/^Plan finances/).click();
  await button('Review').click();
  await button(/^Plan finances/).click();
  await button('Edit Expenses').click();
  await expect.element(field('Refunded contributions')).toHaveValue('None paid');
  await field('Refunded contributions').click();
  await userEvent.tab();
  await button('Save').click();
  await expect
    .poll(() => bodiesSentTo('/answers').map(({ standardUpdates }) => standardUpdates[questionId]))
    .toEqual(['None paid']);
});

test('A pasted amount keeps its value, or is refused', async () => {
  await open();
  await button(/^Plan finances/).click();
  await button('Edit Expenses').click();
  const refunds = field('Refunded contributions');
  const paste = async (text: string) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text', text);
    await refunds.click();
    await userEvent.keyboard('{ControlOrMeta>}a{/ControlOrMeta}');
    refunds
      .element()
      .dispatchEvent(
        new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
      );
  };
  const refusal = page.getByText('Paste one amount, such as 1,250.00.');
  await paste('(1,234.50)');
  await expect.element(refunds).toHaveValue('-$1,234.50');
  await paste('7,5');
  await expect.element(refusal).toBeVisible();
  await expect.element(refunds).toHaveValue('-$1,234.50');
  await paste('180');
  await expect.element(refunds).toHaveValue('$180');
  await expect.element(refusal).not.toBeInTheDocument();
});

test('Leaving with unsaved answers needs confirmation once', async () => {
  await open();
  await button(/^Plan information/).click();
  await button('Edit What the plan is like').click();
  await button('Remove code 2E').click();
  await button('Review').click();
  await expect.element(page.getByTestId('unsaved-changes-dialog')).toBeVisible();
  await button('Stay').click();
  await expect.element(button('Remove code 2E')).not.toBeInTheDocument();
  await button('All pages').click();
  await button('Leave').click();
  await button(/^Plan information/).click();
  await expect.element(page.getByText('2E 2G 2J 2K 3D')).toBeVisible();
});

test('A selected code isn’t offered again, and the plan’s fixed code can’t be removed', async () => {
  await open();
  await button(/^Plan information/).click();
  await button('Edit What the plan is like').click();
  await expect.element(page.getByRole('combobox', { name: 'Code 1' })).toBeDisabled();
  await expect.element(button('Remove code 3D')).not.toBeInTheDocument();
  await button('Add another code').click();
  await expect.element(button('Add another code')).toBeDisabled();
  const offered = [...document.querySelectorAll<HTMLSelectElement>('.form5500-code select')].at(
    -1,
  )!;
  expect([...offered.options].map(({ value }) => value)).not.toContain('2G');
  await expect.element(offered).toHaveFocus();
});

test('A new entry at the end of a long list scrolls into view', async () => {
  await open();
  await button(/^Schedule C/).click();
  await button('Add').click();
  await expect.element(field('Name')).toBeInViewport();
});

test('Users with read-only access can view a return, but not change it', async () => {
  await open('advisor');
  await expect
    .element(page.getByText('You can view this return, but not change it.'))
    .toBeVisible();
  await expect.element(button('Continue')).not.toBeInTheDocument();
  await button(/^Plan information/).click();
  await expect.element(page.getByText('Juniper & Finch Bakery 401(k) Plan')).toBeVisible();
  expect(document.querySelectorAll('.form5500 input').length).toBe(0);
  expect(button(/^Edit/).elements().length).toBe(0);
});

test('Users who can’t see pay can’t open a return before it is filed', async () => {
  const { findCompany, read } = sandboxClientFor('advisor');
  const [latest] = await read<Filing[]>(await findCompany('Finch Street Catering'), filingsRel);
  await open('advisor', 'A10088', latest);
  await expect.element(page.getByText('You don’t have access to this page')).toBeVisible();
});
