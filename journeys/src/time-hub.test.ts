import { TZDate } from '@date-fns/tz';
import { expect, test } from 'vitest';
import {
  button,
  enabledButton,
  expectAccessible,
  openFromNavigation,
  setServiceTime,
  signIn,
  signOut,
  visitorPage,
} from './walk';

const timezoneId = 'America/New_York';

test('An employee working on a Sunday appears at once in the status and weekly hours, and the chart keeps its view', async () => {
  const page = await visitorPage({ timezoneId });
  // Sets the clock to Sunday, the last day of this working week. Nobody else works on it.
  const makeItSundayAt = async (hours: number) => {
    const sunday = TZDate.tz(timezoneId);
    sunday.setDate(sunday.getDate() + ((7 - sunday.getDay()) % 7));
    sunday.setHours(hours, 0, 0, 0);
    await setServiceTime(page, new Date(sunday.getTime()));
  };
  await makeItSundayAt(10);
  await signIn(page, 'employee');
  await enabledButton(page, 'Clock in').click();
  await enabledButton(page, 'Start meal').waitFor();
  await signOut(page);

  await makeItSundayAt(12);
  await signIn(page, 'admin');
  await openFromNavigation(page, 'Time & attendance');
  const card = (name: string) => page.getByRole('region', { name });
  await card('At work now').getByText('1', { exact: true }).waitFor();
  await card('Time summary').getByRole('button', { name: 'View details' }).click();
  const drawer = page.getByRole('dialog');
  await drawer.getByText('Worked').click();
  // Only the days of "Worked" are expanded. On Sunday, nobody else has worked.
  await drawer
    .getByRole('definition')
    .getByText(/^2\.0\d$/)
    .waitFor();
  await expectAccessible(page);
  await button(page, 'Cancel').click();

  await button(page, 'Edit').click();
  await drawer.getByLabel('Overtime').uncheck();
  await drawer.getByLabel('Time off').check();
  await drawer.getByLabel('Compare with').selectOption('lastMonth');
  await button(page, 'Save').click();
  await page.getByText('The chart is saved.').waitFor();
  await page.reload();
  const kinds = card('Compare hours').getByRole('rowheader');
  await kinds.first().waitFor();
  await expect
    .poll(() => kinds.allTextContents())
    .toEqual(['Worked', 'Scheduled', 'Unscheduled', 'Time off', 'Regular']);
  await card('Compare hours')
    .getByRole('columnheader', { name: /^Last month/ })
    .waitFor();
  await expectAccessible(page);
});
