import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { retirementApps } from '../shared/codes';

const open = (app: string, username?: string) => openApplication(manifest, app, username);
const names = () =>
  [...document.querySelectorAll('.qel-list-name')].map(({ textContent }) => textContent);

test('A plan change is approved once, even if the response is lost', async () => {
  const { loseNextAnswer, bodiesSentTo } = await open(retirementApps.amendmentApproval);
  await button('Approve the change').click();
  await expect.element(page.getByText('Enter your first and last name.')).toBeVisible();
  expect(bodiesSentTo('/approval')).toEqual([]);
  await page.getByLabelText('Your full name').fill('Nora Okafor');
  await page.getByRole('checkbox').click();
  loseNextAnswer('/approval');
  await button('Approve the change').click();
  await expect.element(page.getByText('The change is approved.')).toBeVisible();
  expect(bodiesSentTo('/approval')).toHaveLength(1);
});

test('A plan change that a colleague has approved isn’t approved again', async () => {
  const { world, bodiesSentTo } = await open(retirementApps.amendmentApproval);
  await page.getByLabelText('Your full name').fill('Nora Okafor');
  await page.getByRole('checkbox').click();
  world.sharedBook('retirement.amendment', () => ({ approvedAs: '' })).approvedAs = 'PA1';
  await button('Approve the change').click();
  await expect.element(page.getByText('There is nothing to approve')).toBeVisible();
  expect(bodiesSentTo('/approval')).toEqual([]);
});

test('If the draft was replaced while the page was open, it has to be read again before approval', async () => {
  const { world, bodiesSentTo } = await open(retirementApps.amendmentApproval);
  await page.getByLabelText('Your full name').fill('Nora Okafor');
  await page.getByRole('checkbox').click();
  world.sharedBook('retirement.amendment', () => ({ effectiveDate: '' })).effectiveDate =
    '2027-07-01';
  await button('Approve the change').click();
  await expect.element(page.getByText('Read it again before you approve it.')).toBeVisible();
  await expect.element(page.getByText('July 1, 2027')).toBeVisible();
  await expect.element(page.getByRole('checkbox')).not.toBeChecked();
  expect(bodiesSentTo('/approval')).toEqual([]);
});

test('A failed download of the draft shows an error, and can be retried', async () => {
  const { conditions } = await open(retirementApps.amendmentApproval);
  conditions.add({ address: '/draft', status: 500, times: 1 });
  await button('Download the draft').click();
  const errorText = () => document.querySelector('.qel-messages')?.textContent;
  await expect.poll(errorText).toMatch(/again/);
  await button('Download the draft').click();
  await expect.element(page.getByText('The draft has been downloaded.')).toBeVisible();
  expect(errorText()).toBe('');
});

test('Users with read-only access can read the draft, but not approve it', async () => {
  await open(retirementApps.amendmentApproval, 'bookkeeper');
  await expect
    .element(page.getByText('An administrator of the company can approve it.'))
    .toBeVisible();
  await expect.element(button('Approve the change')).not.toBeInTheDocument();
});

test('If a document has several files, only the one being opened shows as loading', async () => {
  const { holdNextAnswer } = await open(retirementApps.documents);
  await button('View Annual participant notice').click();
  const letGo = holdNextAnswer('/documents/');
  await menuitem('Spanish').click();
  await expect.element(menuitem(/Loading/)).toBeVisible();
  await expect.element(menuitem('English')).toBeVisible();
  letGo();
  await expect.element(menuitem('English')).not.toBeInTheDocument();
});

test('Documents can be filtered by type, and the filter can be removed', async () => {
  await open(retirementApps.documents);
  await expect.element(page.getByRole('rowheader', { name: 'Adoption agreement' })).toBeVisible();
  await button('Filter').first().click();
  await page.getByRole('radio', { name: 'Annual notices' }).first().click();
  await expect
    .element(page.getByRole('rowheader', { name: 'Adoption agreement' }))
    .not.toBeInTheDocument();
  await button('Filter 1').click();
  await page.getByRole('radio', { name: 'All documents' }).first().click();
  await expect.element(page.getByRole('rowheader', { name: 'Adoption agreement' })).toBeVisible();
});

test('Funds can be filtered by what they invest in and by what they are used for', async () => {
  await open(retirementApps.lineup);
  await expect.poll(() => names().length).toBe(10);
  await button('Filter').click();
  await page.getByRole('checkbox', { name: 'A mix for a target date' }).click();
  await page.getByRole('checkbox', { name: 'Participant primary' }).click();
  await button('Apply').click();
  await expect.poll(names).toEqual(['Harborline Retirement 2050 Fund']);
});

test('In a custom period for reports, a first day after the last day clears the last day', async () => {
  await open(retirementApps.reports);
  await expect.poll(() => names().length).toBeGreaterThan(3);
  await button('At any time').click();
  await menuitem('Custom dates').click();
  const first = page.getByLabelText('First day');
  const last = page.getByLabelText('Last day');
  await last.fill('2026-03-31');
  await first.fill('2026-04-01');
  await last.click();
  await expect.element(last).toHaveValue('');
  await expect.element(button('Done')).toBeDisabled();
  await last.fill('2026-04-01');
  await button('Done').click();
  await expect.poll(() => names().length).toBe(3);
});

test('Bill delivery can’t be changed again while a change is processing, even after an error response', async () => {
  const { conditions } = await open(retirementApps.planInfo);
  await page.getByRole('link', { name: 'Billing statements' }).click();
  await button('Edit').click();
  await page.getByRole('radio', { name: 'Online only' }).click();
  await button('Close').click();
  await button('Stay').click();
  // The change was saved, although the response is an error.
  conditions.add({ address: '/billing', method: 'PATCH', status: 500, isDone: true, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('The delivery method has been saved.')).toBeVisible();
  await expect.element(page.getByText('We are changing this.')).toBeVisible();
  await expect.element(page.getByText('Online only')).toBeVisible();
  await expect.element(button('Edit')).toBeDisabled();
});

test('A user who changes the bill delivery is warned of a colleague’s change', async () => {
  const { alter, bodiesSentTo } = await open(retirementApps.planInfo);
  await page.getByRole('link', { name: 'Billing statements' }).click();
  await button('Edit').click();
  await page.getByRole('radio', { name: 'Online only' }).click();
  alter('/billing', ({ content }) => Object.assign(content, { billDelivery: 'EMAIL' }));
  await button('Save').click();
  await expect.element(page.getByText(/^Someone else changed this while/)).toBeVisible();
  expect(bodiesSentTo('/billing')).toEqual([]);
});
