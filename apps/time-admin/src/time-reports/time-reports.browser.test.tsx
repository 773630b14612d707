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

test('A report counts as sent only if the service confirms it', async () => {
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
  expect(bodiesSentTo('SEND_CUMULATIVE')[0]).toMatchObject({
    LaborLevelID: 2,
    Target: 160,
    IncludeNonWork: false,
    NonWorkIDs: [],
  });
  await expect.element(title).not.toBeInTheDocument();
});

test('A report counts as sent if the service returns the status as text', async () => {
  const { conditions } = await open('EmailTimeCardReport');
  conditions.add({ address: 'SEND_TIMECARD_REPORT', body: { Status: 'SUCCESS' } });
  await send.click();
  await expect.element(page.getByText('The report was sent to nora@example.com')).toBeVisible();
});

test('The time card report goes to the entered address in the selected format', async () => {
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

test('If the response is lost, the user reads that the report may have been sent', async () => {
  const { world, loseNextAnswer } = await open('EmailTimeCardReport');
  loseNextAnswer('SEND_TIMECARD_REPORT', 504);
  await send.click();
  await expect.element(page.getByText('The report may have been sent.')).toBeVisible();
  expect(world.outbox).toHaveLength(1);
});

test('The report form doesn’t open for a company that the user has left', async () => {
  await open('EmailTimeCardReport', { CAID: 'another' });
  await expect.element(title).not.toBeInTheDocument();
});
