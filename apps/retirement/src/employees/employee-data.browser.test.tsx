import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { PEOPLE } from '@vandrel/people/adding';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { retirementApps } from '../shared/codes';
import type { EmployeeDataPageContext } from './entry';

const open = (context?: EmployeeDataPageContext, caid?: string) =>
  openApplication(manifest, retirementApps.employees, 'admin', { caid, context });
const names = () =>
  [...document.querySelectorAll('.qel-list-name')].map(({ textContent }) => textContent);

test('Missing data lists only the employees concerned, and then keeps them above all others', async () => {
  await open({ initSort: 'missingInfo' });
  const incomplete = ['Hana Quispe', 'Leilani Santos', 'Rowan Whitlock', 'Yuki Ishii'];
  await expect.poll(() => names().sort()).toEqual(incomplete);
  await button('Only with missing data').click();
  await expect.poll(() => names().length).toBeGreaterThan(4);
  expect(names().slice(0, 4).sort()).toEqual(incomplete);
});

test('Users who can’t see birth dates have no column for them, and can’t sort by them on a phone', async () => {
  await openApplication(manifest, retirementApps.employees, 'advisor');
  await expect.element(page.getByRole('columnheader', { name: 'Hire date' })).toBeVisible();
  await expect
    .element(page.getByRole('columnheader', { name: 'Birth date' }))
    .not.toBeInTheDocument();
  await page.viewport(390, 844);
  const orders = page.getByRole('combobox', { name: 'Sort by' });
  await expect.element(orders).toHaveTextContent('Hire date');
  await expect.element(orders).not.toHaveTextContent('Birth date');
});

test('Users with read-only access aren’t asked to fill in missing data, and can go back', async () => {
  const context = { caller: 'compliance' };
  await openApplication(manifest, retirementApps.employees, 'bookkeeper', { context });
  await expect.element(page.getByText('You came from compliance')).toBeVisible();
  await expect.element(page.getByText('Yuki Ishii')).toBeVisible();
  const request = page.getByText(/Fill in the missing data|Complete your employee data/);
  await expect.element(request).not.toBeInTheDocument();
});

test('A whole category of filters can be selected at once, and shows how many are chosen', async () => {
  await open();
  await expect.poll(() => names().length).toBeGreaterThan(4);
  await expect.element(page.getByRole('cell', { name: 'Active' }).first()).toBeVisible();
  await button('Filter').click();
  await page.getByRole('checkbox', { name: 'Select all', exact: true }).first().click();
  await page.getByRole('checkbox', { name: 'Select Hire date' }).click();
  await expect.element(page.getByText('5 of 6 chosen')).toBeVisible();
  await button('Apply').click();
  await expect.poll(() => names().sort()).toEqual(['Hana Quispe', 'Rowan Whitlock', 'Yuki Ishii']);
});

test('With thousands of employees, only those found by a search are listed', async () => {
  // Some services send `false` if nothing is missing.
  const person = (employeeNumber: number) => ({
    employeeNumber,
    firstName: 'Ana',
    lastName: `Ruiz ${employeeNumber}`,
    missingInfo: false,
  });
  const retirementWorkers = Array.from({ length: 2500 }, (_, index) => person(index));
  const { conditions } = await open();
  await expect.poll(() => names().length).toBeGreaterThan(0);
  conditions.add({ address: '/workers', body: { content: { retirementWorkers } } });
  tellChange(PEOPLE);
  await expect.element(page.getByText('There are too many people to list')).toBeVisible();
  await page.getByRole('searchbox').fill('ana');
  await expect.element(page.getByText('Still too many people to list')).toBeVisible();
  await page.getByRole('searchbox').fill('ruiz 2499');
  await expect.poll(names).toEqual(['Ana Ruiz 2499']);
});

test('Going back to a contribution opens it at the parent company with the entered amount', async () => {
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  await open({ caller: 'employerContributionsWithReviewDialog', inputAmount: '1200.50' }, 'A10088');
  await expect.element(page.getByText('Finch Street Catering · Plan 411871')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Don’t show this again' }).click();
  await button('Got it').click();
  const setState = vi
    .spyOn(GlobalStateService.prototype, 'setState')
    .mockResolvedValue(undefined as never);
  await button('Back to the contribution').click();
  expect(setState).toHaveBeenCalledWith(
    { app: 'MakePSContributionApp', clients: [expect.objectContaining({ caid: 'A10071' })] },
    expect.objectContaining({ inputAmount: '1200.50', allocationHistory: null }),
  );
});
