import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { button, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const title = page.getByRole('heading');
const send = button('Send');
const data = { StartDate: '2026-03-02', EndDate: '2026-03-11', EmailID: 'nora@example.com' };

async function open(name: string, changed: object = {}) {
  await page.viewport(1000, 900);
  const visitor = signIn('admin');
  addManifests(manifest);
  await inject(GlobalStateService).setState({ app: 'TAA_ADMIN', clients: [visitor.company] });
  const element = await openHostedComponent(name);
  await element.load({ openDialog: true, data: { ...data, ...changed } } as any, undefined);
  return visitor;
}

test('a report counts as sent only when the service says so', async () => {
  const { world, conditions, bodiesSentTo } = await open('EmailCumulativeMonthlyReport');
  await page.getByLabelText('Break down by').selectOptions('Location');
  await page.getByLabelText('Target hours').fill('160');
  await page.getByLabelText('Include time away from work').click();
  await page.getByRole('checkbox', { name: /Unpaid/ }).click();
  await page.getByLabelText('Include time away from work').click();
  conditions.add({ address: 'SEND_CUMULATIVE', body: { Status: 0 }, times: 1 });
  await send.click();
  await expect.element(page.getByText('The report wasn’t sent.')).toBeVisible();
  expect(world.outbox).toEqual([]);
  await send.click();
  await expect.element(page.getByText('The report was sent to nora@example.com')).toBeVisible();
  expect(world.outbox).toHaveLength(1);
  expect(bodiesSentTo('SEND_CUMULATIVE')[0]).toMatchObject({ LaborLevelID: 2, Target: 160, IncludeNonWork: false, NonWorkIDs: [] });
  await expect.element(title).not.toBeInTheDocument();
});

test('a service may say in a word that a report was sent', async () => {
  const { conditions } = await open('EmailTimeCardReport');
  conditions.add({ address: 'SEND_TIMECARD_REPORT', body: { Status: 'SUCCESS' } });
  await send.click();
  await expect.element(page.getByText('The report was sent to nora@example.com')).toBeVisible();
});

test('the time cards go to the address that was entered, in the format that was chosen', async () => {
  const { world, bodiesSentTo } = await open('EmailTimeCardReport');
  const address = page.getByLabelText(/email address/);
  // A semicolon is left when an address is copied out of a list.
  await address.fill('books@example.com;');
  await send.click();
  await expect.element(page.getByText(/^Enter an email address/)).toBeVisible();
  await address.fill(' books@example.com ');
  await page.getByLabelText('File format').selectOptions('PDF');
  await send.click();
  await expect.element(page.getByText('The report was sent to books@example.com')).toBeVisible();
  expect(bodiesSentTo('SEND_TIMECARD_REPORT')).toMatchObject([{ ReportFormatType: 0 }]);
  expect(world.outbox.map(({ to }) => to)).toEqual(['books@example.com']);
});

test('where the answer is lost, nobody is told that the report wasn’t sent', async () => {
  const { world, loseNextAnswer } = await open('EmailTimeCardReport');
  loseNextAnswer('SEND_TIMECARD_REPORT', 504);
  await send.click();
  await expect.element(page.getByText('The report may have been sent.')).toBeVisible();
  expect(world.outbox).toHaveLength(1);
});

test('of a company that has been left meanwhile nothing opens', async () => {
  await open('EmailTimeCardReport', { CAID: 'another' });
  await expect.element(title).not.toBeInTheDocument();
});
