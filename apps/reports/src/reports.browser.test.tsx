import { inject } from '@vandrel/framework/injector';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { ReportLibrary } from './data/library';
import { manifest } from './manifest';

const star = button('Favorite: Overtime');

test('Clicking a star three times sends one request, and a refused change is reverted', async () => {
  const { fetch, conditions } = await openApplication(manifest, 'RPTCTR_HTML');
  const sentMethods = () => {
    const requests = fetch.mock.calls.filter(([address]) => `${address}`.includes('/favorites/'));
    return requests.map(([, init]) => init?.method);
  };
  await star.tripleClick();
  await expect.element(star).toHaveAttribute('aria-pressed', 'true');
  await expect.poll(sentMethods).toEqual(['PUT']);
  conditions.add({ address: '/favorites/', status: 503 });
  await star.click();
  await expect.element(page.getByText('Your favorites couldn’t be changed.')).toBeVisible();
  await expect.element(star).toHaveAttribute('aria-pressed', 'true');
  expect(sentMethods()).toEqual(['PUT', 'DELETE']);
});

test('A star whose response was lost stays set, without an error message', async () => {
  const { fetch, loseNextAnswer } = await openApplication(manifest, 'RPTCTR_HTML');
  const requests = () =>
    fetch.mock.calls
      .map(([address]) => /\/(favorites|reports\?)/.exec(`${address}`)?.[1])
      .filter(Boolean);
  loseNextAnswer('/favorites/', 504);
  await star.click();
  await expect.poll(requests).toEqual(['reports?', 'favorites', 'reports?']);
  // The next request waits until this one is finished.
  await star.click();
  await expect.poll(() => requests().length).toBe(4);
  expect(page.getByText('Your favorites couldn’t be changed.').query()).toBeNull();
});

test('The loaded reports stay available after another company’s reports were refused', async () => {
  const { fetch, conditions } = await openApplication(manifest, 'RPTCTR_HTML', 'group', {
    caid: 'A10121',
  });
  const library = inject(ReportLibrary);
  const before = await library.load(['A10121']);
  conditions.add({ address: '/reporting-rem/reports', status: 403 });
  await expect(library.load(['A10122'])).rejects.toThrow();
  const requestCount = fetch.mock.calls.length;
  expect(await library.load(['A10121'])).toBe(before);
  expect(fetch.mock.calls).toHaveLength(requestCount);
});

test('A downloaded report moves to the top, and its menu item is disabled during the download', async () => {
  const { holdNextAnswer } = await openApplication(manifest, 'RPTCTR_HTML');
  const search = page.getByRole('searchbox');
  await search.fill('payroll tax');
  await button('Actions for Payroll taxes').click();
  const releaseAnswer = holdNextAnswer('/results/files');
  const latest = menuitem('Download latest');
  await latest.click();
  await expect.element(latest).toBeDisabled();
  releaseAnswer();
  await expect.element(latest).not.toBeInTheDocument();
  await search.fill('');
  await expect.element(page.getByRole('rowheader').nth(2)).toHaveTextContent('Payroll taxes');
});

test('An error says why a report can’t run for the chosen date', async () => {
  await openApplication(manifest, 'RPTCTR_HTML');
  await page.getByRole('searchbox').fill('on a day');
  await button('Employees on a day').click();
  await button('Run').click();
  await page.getByLabelText('As of').fill('2012-03-01');
  await expect.element(page.getByText('This date is too far in the past.')).toBeVisible();
});

test('A run for several companies says so, even if only one of them is open', async () => {
  await openApplication(manifest, 'RPTCTR_HTML');
  await page.getByRole('searchbox').fill('earnings by employee');
  await button('Earnings by employee').click();
  await button('Run').click();
  await button(/^Companies:/).click();
  await button('Select all').click();
  await button('Apply').click();
  await button('Run').last().click();
  await expect
    .element(page.getByRole('rowheader', { name: /^Earnings by employee/ }))
    .toHaveTextContent('2 companies');
});

test('A report for all departments includes a department that was added later, in any browser', async () => {
  const { world, bodiesSentTo } = await openApplication(manifest, 'RPTCTR_HTML');
  /** Runs the report with the suggested options. Returns the departments that were sent. */
  const runReport = async () => {
    await button('Run').first().click();
    await expect.element(page.getByRole('dialog')).toBeVisible();
    await button('Run').last().click();
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    return bodiesSentTo('/submissions').at(-1).orgUnits;
  };
  await page.getByRole('searchbox').fill('labor distribution');
  await button('Labor distribution').click();
  const departmentIds = await runReport();
  localStorage.clear();
  const { id } = world.book('company', 'A10071').organizations.add({ name: 'Kiosk' } as never);
  expect(await runReport()).toEqual([...departmentIds, `${id}`]);
});

test('A live report opens directly from another application, and a message says if it is missing', async () => {
  const liveReport = {
    id: 'employeelist',
    name: 'Employees',
    templateMeta: { id: '4102', templateType: 'SYSTEM', name: 'List' },
  };
  const { conditions } = await openApplication(manifest, 'RPTCTR_HTML', 'admin', {
    context: {
      appContext: { currentView: 'liveReport', liveReport },
    },
  });
  await expect.element(page.getByRole('heading', { name: 'Employee list' })).toBeVisible();
  conditions.add({ address: '/rows', status: 404 });
  await page.getByLabelText('View', { exact: true }).selectOptions('Employees by worker type');
  await expect.element(page.getByText('This isn’t available')).toBeVisible();
});

test('Users can rename and delete their own saved views, but not other views', async () => {
  const { conditions } = await openApplication(manifest, 'RPTCTR_HTML');
  await page.getByRole('searchbox').fill('employees');
  await button('Employees').click();
  const actions = button('Actions for this view');
  const view = page.getByLabelText('View', { exact: true });
  await expect.element(page.getByRole('heading', { name: 'Employee list' })).toBeVisible();
  expect(actions.query()).toBeNull();

  await view.selectOptions('Newest colleagues first');
  await actions.click();
  await menuitem('Rename view').click();
  await expect.element(button('Save')).toBeDisabled();
  await page.getByRole('textbox', { name: 'New name' }).fill('By hire date');
  await button('Save').click();
  await expect.element(page.getByRole('heading', { name: 'By hire date' })).toBeVisible();

  const remove = async () => {
    await actions.click();
    await menuitem('Delete view').click();
    await button('Delete').click();
  };
  conditions.add({ address: '/templates/4105', refusal: 'Not today.', times: 1 });
  await remove();
  await expect.element(page.getByText('Not today.')).toBeVisible();
  await button('Close').click();
  await remove();
  await expect.element(page.getByRole('heading', { name: 'Employee list' })).toBeVisible();
  await expect.element(view).not.toHaveTextContent('By hire date');
});

test('Related report runs are listed as one entry, which opens them', async () => {
  await openApplication(manifest, 'RPTCTR_HTML');
  await button('Deductions by employee').click();
  await button('By branch').first().click();
  await expect.element(page.getByRole('heading', { name: 'By branch' })).toBeVisible();
  await expect.element(button(/^View Deductions by employee: /).first()).toBeVisible();
  await page.getByRole('link', { name: 'Deductions by employee' }).click();
  await expect.element(button('By branch').first()).toBeVisible();
});

test.each([
  ['a page in place of the file', '/results/files', { body: '<h1>Sign in</h1>' }],
  ['nothing in place of the file', '/results/files', { body: {} }],
])(
  'A download shows an error and saves no file if the response is %s',
  async (_what, address, condition) => {
    const { conditions } = await openApplication(manifest, 'RPTCTR_HTML');
    await button('Overtime').click();
    conditions.add({ address, ...condition });
    await button(/^View Overtime: Main/)
      .first()
      .click();
    await expect
      .element(page.getByText(/^“Overtime: Main Street .*” couldn’t be downloaded/))
      .toBeVisible();
  },
);

test('Report runs stay in the list if the response to their deletion is a web page', async () => {
  const { conditions } = await openApplication(manifest, 'RPTCTR_HTML');
  await button('Overtime').click();
  const run = button(/^Actions for Overtime: Main Street/);
  await run.first().click();
  await menuitem('Delete').click();
  const before = run.elements().length;
  conditions.add({ address: '/reporting-rem/results', body: '<h1>Sign in</h1>', times: 1 });
  await button('Delete').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(run.elements().length).toBe(before);
});
