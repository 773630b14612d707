import { placeOf } from '@vandrel/framework/place';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { staffManifest } from '../manifest';
import { StatusManager } from './status-manager';

const openManager = () => openApplication(staffManifest, 'PAYROLL_STATUS_MANAGER', 'staff');
const choose = (filter: string, option: string) =>
  page.getByRole('combobox', { name: filter }).selectOptions(option);

test('Dates can be picked and cleared by keyboard but not typed, and Tab moves on', async () => {
  const { bodiesSentTo } = await openManager();
  const from = page.getByLabelText('From', { exact: true }).first();
  await expect.element(from).toBeVisible();
  const focusFrom = () => (from.element() as HTMLElement).focus();
  focusFrom();
  await userEvent.keyboard('12312026');
  await expect.element(from).toHaveValue('');
  await from.fill('2026-12-01');
  focusFrom();
  await userEvent.keyboard('{Delete}');
  await button('Search').click();
  await expect.poll(() => bodiesSentTo('/payrolls/search').length).toBe(2);
  expect(bodiesSentTo('/payrolls/search').at(-1)).not.toHaveProperty('checkDateRangeStart');
  focusFrom();
  await userEvent.keyboard('{Tab}{Tab}');
  expect(document.activeElement).not.toBe(from.element());
});

test('A customer hidden by the filters is found by searching without filters', async () => {
  const { bodiesSentTo } = await openManager();
  await page.getByRole('searchbox', { name: 'Search' }).fill('Finch');
  await choose('Quick filters', 'My clients');
  await expect.element(page.getByText('Juniper & Finch Bakery').first()).toBeVisible();
  await expect.element(page.getByText('Finch Street Catering').first()).not.toBeInTheDocument();
  await button('Search without filters').click();
  await expect.element(page.getByText('Finch Street Catering').first()).toBeVisible();
  expect(bodiesSentTo('/payrolls/search').at(-1)).toMatchObject({
    clientFilter: 'Finch',
    primarySpecialists: [],
  });
});

test('A timed-out search keeps its warning after the next search fails', async () => {
  const { conditions } = await openManager();
  const refresh = button('Refresh');
  await expect.element(page.getByText(/^As of/)).toBeVisible();
  conditions.add({ address: '/payrolls/search', status: 502, times: 1 });
  await refresh.click();
  await expect.element(page.getByText('The search took too long')).toBeVisible();
  conditions.add({ address: '/payrolls/search', status: 500 });
  await refresh.click();
  await expect.element(page.getByText('This may be out of date')).toBeVisible();
  await expect.element(page.getByText('The search took too long')).toBeVisible();
});

test('Holds that couldn’t be removed stay selected, and the dialog allows only one retry', async () => {
  const { conditions, bodiesSentTo } = await openManager();
  await choose('Quick filters', 'On hold');
  const all = page.getByRole('checkbox', { name: 'Select this page' });
  await expect.element(all).toBeEnabled();
  await all.click();
  const remove = button(/^Remove holds/);
  // Holds that end when the company pays aren't counted.
  await expect.element(remove).toHaveTextContent('Remove holds (83)');
  await remove.click();
  // The dialog lists all selected holds, as many of their rows may be scrolled out of view.
  await expect.element(page.getByText('Amber Books · Submitted late')).toBeVisible();
  conditions.add({ address: '/payrollholds', status: 500, times: 2 });
  const confirm = page.getByText('Yes, remove');
  await confirm.click();
  await expect.element(page.getByText('Try again, or come back later.')).toBeVisible();
  await confirm.click();
  await expect.element(page.getByText('This still isn’t working. Try again later.')).toBeVisible();
  await page.getByText('Cancel').click();
  expect(bodiesSentTo('/payrollholds')).toHaveLength(2);
  await expect.element(remove).toHaveTextContent('Remove holds (83)');

  await remove.click();
  await confirm.click();
  await expect.element(page.getByText('The wire transfer hasn’t arrived')).toBeVisible();
  await expect.element(page.getByText('Being processed').first()).toBeVisible();
  await expect.element(remove).not.toHaveTextContent('Remove holds (83)');
});

test('Holds removed despite a lost response are reported as removed, without a retry', async () => {
  const { loseNextAnswer, bodiesSentTo } = await openManager();
  await choose('Quick filters', 'On hold');
  await button('Actions for Amber Tailors').click();
  await menuitem('Remove hold').click({ force: true });
  loseNextAnswer('/payrollholds', 502);
  await page.getByText('Yes, remove').click();
  await expect.element(page.getByText('Holds removed: 1')).toBeVisible();
  await expect.element(page.getByText('Yes, remove')).not.toBeInTheDocument();
  await expect.element(page.getByText('We’re not sure')).not.toBeInTheDocument();
  expect(bodiesSentTo('/payrollholds')).toHaveLength(1);
});

test('Repeated clicks put a payroll on hold once, and a hold comment that fails to save is kept', async () => {
  const { conditions, requestsTo, holdNextAnswer } = await openManager();
  const putOnHold = async () => {
    await button('Actions for Amber Books').first().click();
    await menuitem('Put on review hold').click({ force: true });
  };
  const sendHoldAnswer = holdNextAnswer('/payrollholds');
  await putOnHold();
  await putOnHold();
  sendHoldAnswer();
  await expect.element(page.getByText('Amber Books is on review hold.')).toBeVisible();
  expect(requestsTo('/payrollholds')).toHaveLength(1);
  await userEvent.keyboard('{Escape}');

  await choose('Quick filters', 'On hold');
  const addComment = button('Add hold comment, Amber Garage');
  const comment = page.getByRole('textbox', { name: 'Hold comment' });
  await addComment.click();
  await comment.fill('The owner calls back.');
  conditions.add({ address: '/payrollholds', status: 500, times: 1 });
  const sendCommentFailure = holdNextAnswer('/payrollholds');
  await button('Save comment').click();
  await userEvent.keyboard('{Escape}');
  sendCommentFailure();
  await expect.element(page.getByText('The comment wasn’t saved.')).toBeVisible();
  await addComment.click();
  await expect.element(comment).toHaveValue('The owner calls back.');

  const sendReloadedList = holdNextAnswer('/payrolls/search');
  await button('Save comment').click();
  await expect.element(page.getByText('The comment is saved')).toBeVisible();
  // The row isn't reloaded yet, and still shows no comment.
  await expect.element(addComment).toBeDisabled();
  sendReloadedList();
  await button(/comment, Amber Garage/).click();
  await expect.element(page.getByText('The owner calls back.')).toBeVisible();
});

test('Staff without a user record see all payrolls', async () => {
  const { conditions } = signInToSandbox('staff');
  conditions.add({ address: '/internaluser', status: 404 });
  const manager = new StatusManager();
  const ends = manager.connect(placeOf('PAYROLL_STATUS_MANAGER'));
  onTestFinished(() => {
    for (const end of ends) end?.();
  });
  await expect.poll(() => manager.list.rows.length).toBe(100);
  expect(manager.user).toBeDefined();
});
