import { addDays, today } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseCompany,
  expectAccessible,
  heading,
  openFromNavigation,
  signedInPage,
  waitForText,
} from './walk';

test('An administrator views the headcount and plans a party, and the invited employee sees it', async () => {
  // High enough to show all tiles without scrolling.
  const page = await signedInPage('admin', { viewport: { width: 1440, height: 3000 } });
  const headcount = page.getByRole('region', { name: 'Headcount' });
  await headcount.getByText('Current headcount').waitFor();

  await openFromNavigation(page, 'HR Center');
  await heading(page, 'HR Center').waitFor();
  await headcount.getByRole('button', { name: 'Choose what to show' }).click();
  await button(page, 'Last 12 months').click();
  await headcount.getByRole('button', { name: 'Show the figures' }).waitFor();
  await page.getByText('Kofi Tetteh').waitFor();
  await expectAccessible(page);

  await button(page, 'Open the calendar').click();
  await heading(page, 'Events calendar').waitFor();
  await expectAccessible(page);

  const day = addDays(today(), 2);
  await page.locator(`[data-day="${day}"]`).click();
  await button(page, 'Freya Larsen').click();
  await page.getByRole('heading', { name: /Freya Larsen/ }).waitFor();
  await button(page, 'Back').last().click();
  await button(page, 'Add event').last().click();
  await page.getByLabel('Title').fill('Winter party');
  await button(page, 'People').last().click();
  await page.getByRole('searchbox').last().fill('luca');
  await page.getByRole('checkbox', { name: /Luca Haas/ }).check();
  await button(page, 'Invite').click();
  await button(page, 'Positions').click();
  await page.getByRole('option', { name: 'Baker', exact: true }).click();
  await button(page, 'Apply').click();
  await expectAccessible(page);
  await button(page, 'Save').click();
  await page.getByText('The event is added to the calendar.').waitFor();

  await page.getByRole('button', { name: /^Winter party/ }).click();
  await page.getByLabel('Location', { exact: true }).fill('Harbor Market');
  await button(page, 'Save').click();
  await page.getByText('The event is saved.').waitFor();

  const baker = await signedInPage('employee', {
    sameSandboxAs: page,
    viewport: { width: 390, height: 3000 },
  });
  const events = baker.getByRole('region', { name: 'Upcoming events' });
  await waitForText(events, /events|Winter party/);
  await events.getByRole('button', { name: 'Open the calendar' }).click();
  await heading(baker, 'Events calendar').waitFor();
  await baker.getByRole('button', { name: /Winter party/ }).click();
  await baker
    .getByRole('button', { name: /^Winter party/ })
    .last()
    .click();
  await baker.getByText('Harbor Market').last().waitFor();
  await expectAccessible(baker);

  await page.getByRole('button', { name: /^Winter party/ }).click();
  await button(page, 'Delete').click();
  await button(page, 'Delete').nth(1).click();
  await page.getByText('The event is deleted.').waitFor();
  await expect.poll(() => page.getByText('Winter party').count()).toBe(0);
}, 60_000);

test('A link to assigned reviews leads back to the application it came from', async () => {
  const context = JSON.stringify({ deepLink: true, sourceApplication: 'TASKS' });
  const page = await signedInPage('admin', {
    path: `/#?app=HRO_ADM&clients=A10071&appContext=${context}`,
  });
  await page.getByRole('tab', { name: 'Assigned to me', selected: true }).waitFor();
  await page.getByRole('main').getByRole('link', { name: 'Tasks' }).click();
  await heading(page, 'Tasks').waitFor();
});

test('A link opens the events calendar, and another company shows nothing of the previous one', async () => {
  const page = await signedInPage('group', {
    path: '/#?app=HRO_ADM&clients=A10120&appContext={"viewId":"hrEventsCalendarView"}',
  });
  await heading(page, 'Events calendar').waitFor();
  // The view is added to the address a moment after it has opened.
  await page.waitForURL(/route=/);
  await page.reload();
  await heading(page, 'Events calendar').waitFor();
  await page
    .getByRole('main')
    .getByRole('button', { name: 'HR Center' })
    .or(page.getByRole('link', { name: 'HR Center' }))
    .last()
    .click();
  await heading(page, 'HR Center').waitFor();
  await page.goBack();
  await heading(page, 'Events calendar').waitFor();
  await page.goForward();
  await heading(page, 'HR Center').waitFor();

  // The response for the large company arrives long after the small company's calendar is shown.
  const delay = 3000;
  await addServiceCondition(page, {
    address: '/rest_eventscalendar/events',
    delay,
    times: 1,
  });
  const slowRequest = page.waitForRequest(/events\?.*A10120/);
  await page.reload();
  await slowRequest;
  await chooseCompany(page, 'Heron Bay Dental');
  const events = page.getByRole('region', { name: 'Upcoming events' });
  await events.getByText('In the next 30 days').waitFor();
  const shownEvents = await events.innerText();
  await page.waitForTimeout(delay);
  await expect.poll(() => events.innerText()).toBe(shownEvents);

  await chooseCompany(page, 'Tern Street Clinic');
  await page.getByText('This company’s employee data is private').waitFor();
  expect(await page.getByRole('region').count()).toBe(0);
});
