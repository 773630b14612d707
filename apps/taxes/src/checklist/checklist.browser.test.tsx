import { quarterOf, today, yearOf } from '@vandrel/core/day';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { askAs } from '@vandrel/sandbox/for-tests';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const caid = 'A10071';
const app = 'TaxCenterTaxChecklistApp';
const row = (name: RegExp) => page.getByRole('row', { name });

test('A checklist item is confirmed once, and a failed confirmation keeps the user’s choice', async () => {
  const { bodiesSentTo, conditions } = await openApplication(manifest, app, 'admin', { caid });
  await button(/^Review Report other pay/).click();
  await page.getByRole('radio', { name: 'Completed' }).click();
  conditions.add({ address: 'REPORT_OTHER_PAY', refusal: 'The quarter is closed.', times: 1 });
  await button('Confirm').click();
  await expect.element(page.getByText('The quarter is closed.')).toBeVisible();
  await expect.element(page.getByRole('radio', { name: 'Completed' })).toBeChecked();
  conditions.add({ address: 'REPORT_OTHER_PAY', body: {}, times: 1 });
  await button('Confirm').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Confirm').dblClick();
  await expect.element(row(/^Report other pay.*Completed/)).toBeVisible();
  expect(bodiesSentTo('REPORT_OTHER_PAY')).toEqual(Array(3).fill({ status: 'COMPLETE' }));

  await button(/^View Report other pay/).click();
  await button('Confirm').click();
  await expect.element(row(/^Report other pay.*Completed/)).toBeVisible();
  expect(bodiesSentTo('REPORT_OTHER_PAY')).toHaveLength(3);
});

test('The status of an item without instructions can be changed, and reset in its row', async () => {
  await openApplication(manifest, app, 'admin', { caid });
  await button(/^Review Confirm reported tips/).click();
  await page.getByRole('radio', { name: 'Doesn’t apply' }).click();
  await button('Confirm').click();
  await expect.element(row(/^Confirm reported tips.*Doesn’t apply/)).toBeVisible();
  await button(/^More for “Confirm reported tips/).click();
  await menuitem('Incomplete').click();
  await expect.element(button(/^Review Confirm reported tips/)).toBeVisible();
});

test('A colleague’s answer to a checklist item is shown before the user can replace it', async () => {
  const visitor = await openApplication(manifest, app, 'admin', { caid });
  await button(/^Review Report other pay/).click();
  await page.getByRole('radio', { name: 'Doesn’t apply' }).click();
  const address = `PUT /companytaxes-rem/company/${caid}/checklist/${yearOf(today())}/${quarterOf(today())}/REPORT_OTHER_PAY`;
  await askAs(visitor, 'cbennett', address, { status: 'COMPLETE' });
  await button('Confirm').click();
  await expect.element(page.getByText('Someone else changed this')).toBeVisible();
  await button('Confirm').click();
  await expect.element(row(/^Report other pay.*Doesn’t apply/)).toBeVisible();
});

test('Users with read-only access see every checklist item, but can’t change any', async () => {
  await openApplication(manifest, app, 'advisor', { caid });
  await expect.element(button(/^View Confirm your tax IDs/)).toBeVisible();
  expect(button(/^(Review|More for)/).elements()).toEqual([]);
  await button(/^View Report third-party sick pay/).click();
  await expect.element(page.getByText('You can’t change this')).toBeVisible();
  expect(button('Confirm').elements()).toEqual([]);
});

test('Users without access to the checklist are sent to the company settings', async () => {
  const setState = vi.spyOn(inject(GlobalStateService), 'setState');
  const { requestsTo } = await openApplication(manifest, app, 'group', { caid: 'A10160' });
  await expect
    .poll(() => setState)
    .toHaveBeenCalledWith({ app: 'COMPANY_HTML' }, { tab: 'profile' });
  expect(requestsTo('companytaxes')).toEqual([]);
});
