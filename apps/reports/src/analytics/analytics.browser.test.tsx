import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { groupsSwitch } from '../data/records';
import { manifest } from '../manifest';

const openInsights = (username: string) =>
  openApplication(manifest, 'RPTCTR_HTML', username, {
    context: {
      appContext: { currentView: 'companyInsights' },
    },
  });

test('Company insights list groups before companies, and say if the data isn’t ready yet', async () => {
  vi.stubGlobal('vandrelDynamic', { landing: { featureSwitches: { [groupsSwitch]: true } } });
  await openInsights('group');
  await expect.element(page.getByText('Your data isn’t ready yet')).toBeVisible();
  await button(/^Company or group/).click();
  await page.getByRole('combobox').fill('k');
  const options = page.getByRole('option');
  await expect.element(options.nth(0)).toHaveTextContent('kentucky shops');
  await expect.element(options.nth(1)).toHaveTextContent('Larkspur family');
});

test('Company insights show the figures that the user selects', async () => {
  await openInsights('admin');
  await expect.element(page.getByText('Average age')).toBeVisible();
  await page.getByLabelText('Show', { exact: true }).selectOptions('People by gender');
  await expect.element(page.getByRole('rowheader', { name: 'Female' })).toBeInTheDocument();
});
