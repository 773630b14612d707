import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { placeOf } from '@vandrel/framework/place';
import { quon } from '@vandrel/quon/quon';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ReportLibrary } from '../data/library';
import { setsSwitch } from '../data/records';
import { manifest } from '../manifest';
import type { ReportsStage } from '../stage/stage';
import { SetController } from './set-controller';

const openLibrary = ({ hasOwnSets = true } = {}) => {
  vi.stubGlobal('vandrelDynamic', { landing: { featureSwitches: { [setsSwitch]: hasOwnSets } } });
  return openApplication(manifest, 'ReportingApp');
};
/** The list draws only the visible rows, so the test searches for a row first. */
const find = (text: string) => page.getByRole('searchbox').fill(text);
const heading = (name: string) => page.getByRole('heading', { name, exact: true });
/** Chooses an item of a row's menu. `row` is the name of the row, or matches that of its button. */
const chooseAction = async (row: string | RegExp, action: string) => {
  const menuName = typeof row === 'string' ? `Actions for ${row}` : row;
  await page.getByRole('button', { name: menuName, exact: true }).first().click();
  await menuitem(action).click();
};
const setsNamed = (name: string) =>
  page.getByRole('rowheader', { name, exact: true }).elements().length;

test('A set is created once despite a lost response, and the library shows when it is renamed or deleted', async () => {
  const { loseNextAnswer } = await openLibrary();
  await button('Create set').click();
  const name = page.getByLabelText('Set name');
  await name.fill('   ');
  await button('Save and close').click();
  await expect.element(page.getByText('Enter a name for the set.')).toBeVisible();
  await name.fill(' For the bank ');
  loseNextAnswer('/reporting-rem/sets', 503);
  await button('Save and close').click();
  await expect.element(page.getByText('“For the bank” has been created.')).toBeVisible();
  await find('bank');
  await expect.poll(() => setsNamed('For the bank')).toBe(1);

  await button('For the bank').click();
  await expect.element(page.getByText('Nothing in this set yet')).toBeVisible();
  await chooseAction('For the bank', 'Rename set');
  await name.fill('x'.repeat(101));
  await button('Save').click();
  await expect.element(page.getByText('Use 100 characters or fewer.')).toBeVisible();
  await name.fill('Bank');
  await button('Save').click();
  await expect.element(heading('Bank')).toBeVisible();
  await chooseAction('Bank', 'Delete set');
  await button('Delete').click();
  await expect.element(heading('Reports')).toBeVisible();
  await find('month');
  await expect.element(page.getByRole('rowheader', { name: 'Month end' })).toBeVisible();
  await find('bank');
  await expect.poll(() => setsNamed('Bank')).toBe(0);
});

test('Reports and views of live reports can be added to a set and removed from it', async () => {
  const { loseNextAnswer } = await openLibrary();
  await find('overtime');
  await chooseAction('Overtime', 'Add to a set');
  await button('Add and close').click();
  await expect.element(page.getByText('“Overtime” was added to “Month end”.')).toBeVisible();
  await find('hiring');
  await chooseAction('Hiring and turnover', 'Add to a set');
  await button('Add and open the set').click();
  await expect.element(heading('Month end')).toBeVisible();
  const overtime = page.getByRole('rowheader', { name: /^Overtime/ });
  const live = button(/Hiring and turnover, live report$/);
  await live.first().click();
  await page.getByRole('link', { name: 'Month end' }).click();
  await expect.element(heading('Month end')).toBeVisible();
  await find('turnover');
  await expect.element(overtime).not.toBeInTheDocument();
  await expect.element(live.first()).toBeVisible();
  await find('');
  // The entry is removed although the response is lost.
  loseNextAnswer('/entries/', 503);
  await chooseAction(/^Actions for Overtime/, 'Remove from set');
  await button('Remove from set').click();
  await expect.element(overtime).not.toBeInTheDocument();
  expect(page.getByRole('dialog').query()).toBeNull();
  const before = live.elements().length;
  await chooseAction(/^Actions for .* \/ Hiring and turnover$/, 'Remove from set');
  await button('Remove from set').click();
  await expect.poll(() => live.elements().length).toBe(before - 1);
});

test('A report that is removed from a set and added again stays there, even if the service is slow', async () => {
  const { conditions } = await openLibrary();
  const addOvertime = async (buttonText: string) => {
    await find('overtime');
    await chooseAction('Overtime', 'Add to a set');
    await button(buttonText).click();
  };
  await addOvertime('Add and open the set');
  conditions.add({ address: '/entries/', method: 'DELETE', delay: 3000, times: 1 });
  await chooseAction(/^Actions for Overtime/, 'Remove from set');
  await button('Remove from set').click();
  await page.getByRole('link', { name: 'Reports' }).click();
  await addOvertime('Add and close');
  await expect.element(page.getByText('“Overtime” was added to “Month end”.').last()).toBeVisible();
  await delay(3000);
  await find('month end');
  await button('Month end').click();
  await expect.element(page.getByRole('rowheader', { name: /^Overtime/ })).toBeVisible();
});

test('A set shows the new run of a report once the service has accepted it', async () => {
  const { conditions } = await openLibrary();
  await find('Deductions file');
  await chooseAction('Deductions file', 'Add to a set with options');
  await button('Continue').click();
  await button('Add and open the set').click();
  await chooseAction(/^Actions for Deductions file/, 'Run');
  await page.getByLabelText('Report name').fill('For January');
  conditions.add({ address: '/submissions', body: '<h1>Sign in</h1>', times: 1 });
  await button('Run').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  // The service confirms the run with an empty response.
  conditions.add({ address: '/submissions', body: {}, isDone: true, times: 1 });
  await button('Run').click();
  await expect.element(page.getByRole('rowheader', { name: /^For January/ })).toBeVisible();
});

test('Reports delivered by the firm are opened by their date', async () => {
  const { bodiesSentTo } = await openLibrary();
  await button('Sets').click();
  await button('Payday package').click();
  await page.getByRole('rowheader').first().getByRole('button').click();
  await expect.element(page.getByRole('rowheader', { name: /^Payroll register/ })).toBeVisible();
  await page.getByRole('link', { name: 'Payday package' }).click();
  await expect.poll(() => page.getByRole('rowheader').elements().length).toBe(3);
  // The older page for sets may have changed the content.
  const before = bodiesSentTo('/packages/').length;
  await quon.bus.fire('ManageSetsClosed');
  await expect.poll(() => bodiesSentTo('/packages/').length).toBe(before + 1);
});

test('Sets are read-only if they can’t be created in the portal', async () => {
  await openLibrary({ hasOwnSets: false });
  await button('Sets').click();
  await button('Month end').click();
  await expect
    .element(page.getByRole('rowheader', { name: /^Payroll register/ }).first())
    .toBeVisible();
  expect(page.getByText('Live reports').query()).toBeNull();
  expect(button('Actions for Month end').query()).toBeNull();
  await page.getByRole('link', { name: 'Reports' }).click();
  await expect.element(button('Sets')).toBeVisible();
  expect(button('Create set').query()).toBeNull();
});

test('After several quick changes of company, the set shows the runs of the last one', async () => {
  const { conditions, user } = signInToSandbox('admin');
  const [bakery, caterer] = user.clients;
  const companies = [bakery!, caterer!];
  await inject(GlobalStateService).setState({ app: 'ReportingApp', clients: companies });
  const caids = companies.map(({ caid }) => caid);
  const reports = await inject(ReportLibrary).load(caids);
  const report = reports.find(({ name }) => name === 'Month end');
  const stage = { companies, caids, report, hasOwnSets: true } as unknown as ReportsStage;
  const controller = new SetController(stage);
  const { list } = controller;
  const disconnects = controller.connect(placeOf('ReportingApp'));
  onTestFinished(() => {
    for (const disconnect of disconnects) disconnect?.();
  });
  await expect.poll(() => list.state).toBe('loaded');
  const chooseCompany = (caid: string) => {
    list.filters.edit({ companies: [caid] });
    list.filters.apply('companies');
  };
  conditions.add({ address: `/results?caid=${bakery!.caid}`, delay: 300 });
  chooseCompany(bakery!.caid);
  chooseCompany(caterer!.caid);
  expect(list.rows).toEqual([]);
  await expect.poll(() => list.state).toBe('loaded');
  await delay(400);
  const shownClientIds = new Set(list.rows.flatMap(({ clientIds }) => clientIds));
  expect(shownClientIds).toEqual(new Set([caterer!.displayId]));
});
