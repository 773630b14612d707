import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { addDays, today, weekStart } from '@vandrel/core/day';
import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { peopleActivityNames, taskNames } from '../codes';
import { manifest } from '../manifest';
import { dashboardAppId } from '../open';

const monday = weekStart(addDays(today(), 21), 1);

/** Opens the pay schedule in the area "people". The other activities stay blocked. */
async function openSchedule() {
  const visitor = await openApplication(manifest, 'CsoPartyApp', 'owner');
  const book = visitor.world.book('onboarding', visitor.user.clients[0]!.caid);
  const schedule = book
    .activitiesOf('CSO_People_Setup')[0]!
    .find(({ name }) => name === peopleActivityNames.paySchedule)!;
  schedule.waitsForActivities = [];
  tellChange(SETUP_PROGRESS_CHANGED);
  await button(/^Start Pay schedule/).click();
  return {
    ...visitor,
    statusOf: () => schedule.tasks.find(({ name }) => name === taskNames.paySchedule)!.status,
  };
}
async function userEnters(firstDay: string) {
  await page.getByText('Every other week').click();
  await page.getByLabelText('First day of the first pay period').fill(firstDay);
  await page.getByLabelText('First payday').fill(addDays(firstDay, 18));
}

test('The preview disappears when the schedule changes, and a failed save keeps all entries', async () => {
  const { conditions, statusOf } = await openSchedule();
  await userEnters(monday);
  await button('Show the dates').click();
  await expect.poll(() => page.getByRole('row').all().length).toBe(27);
  await page.getByText('on the business day after').click();
  await expect.element(button('Show the dates')).toBeVisible();
  conditions.add({ address: '/payfrequencies', status: 500, times: 1 });
  await button('Continue').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(statusOf()).toBe('IN_PROGRESS');
  await expect
    .element(page.getByLabelText('First day of the first pay period'))
    .toHaveValue(monday);
  await button('Continue').click();
  await expect.poll(statusOf).toBe('COMPLETED');
});

test('A colleague’s change to the pay schedule is shown before the user can overwrite it', async () => {
  const { world, user } = await openSchedule();
  const book = world.book('paySchedules', user.clients[0]!.caid);
  const storedPayday = () => book.schedule!.scheduleDetails[0]!.initialCalculatedCheckDate;
  const colleagueSaves = (initialCalculatedCheckDate: string) => {
    const scheduleDetails = [
      { cycleNumber: 1 as const, initialStartDate: monday, initialCalculatedCheckDate },
    ];
    book.saveSchedule({ frequency: 'BI_WEEKLY', checkDateAdjustment: 'BEFORE', scheduleDetails });
  };
  await userEnters(monday);
  colleagueSaves(addDays(monday, 16));
  await button('Continue').click();
  await expect
    .element(page.getByText(/^Someone else changed this while you were editing/))
    .toBeVisible();
  expect(storedPayday()).toBe(addDays(monday, 16));
  await button('Continue').click();
  await expect.poll(storedPayday).toBe(addDays(monday, 18));

  await button(/^Review Pay schedule/).click();
  await page.getByText('on the business day after').click();
  colleagueSaves(addDays(monday, 17));
  await button('Continue').click();
  await expect.element(page.getByLabelText('First payday')).toHaveValue(addDays(monday, 17));
  expect(book.schedule!.checkDateAdjustment).toBe('BEFORE');
  await button('Continue').click();
  await expect.poll(() => book.schedule!.checkDateAdjustment).toBe('AFTER');
  expect(storedPayday()).toBe(addDays(monday, 17));
});

test('A client that may have several pay schedules has to add at least one', async () => {
  vi.stubGlobal('vandrelDynamic', {
    landing: { featureSwitches: { CSO_MM_PAYSCHEDULE_TOGGLE: true } },
  });
  const { statusOf } = await openSchedule();
  await button('Continue').click();
  await expect.element(page.getByText('Add a pay schedule first.')).toBeVisible();
  await button('Add').click();
  await userEnters(monday);
  await button('Save').click();
  await expect.element(button(/^Every other week/)).toBeVisible();
  await expect.element(page.getByText('Add a pay schedule first.')).not.toBeInTheDocument();
  expect(statusOf()).toBe('IN_PROGRESS');
  await button('Continue').click();
  await expect.poll(statusOf).toBe('COMPLETED');
});

test('A client who opens the firm’s own setup is sent to the dashboard', async () => {
  await openApplication(manifest, 'CsoVdxSetupApp', 'owner');
  await expect.poll(() => inject(GlobalStateService).getState().app).toBe(dashboardAppId);
});
