import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { button } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { sendNotice } from '@vandrel/time/notices';
import { readEmployees } from '@vandrel/time/schedule-client';
import { sumBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { openSchedule } from './schedules-for-tests';

const rowOf = (name: string) => page.getByRole('row', { name: new RegExp(name) });

/** Opens the schedule for a user who can view it, but not add or edit shifts. */
const openScheduleWithRights = ({ canDelete }: { canDelete: boolean }) =>
  openSchedule(({ alter }) =>
    alter('GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA', (answer) => {
      const rights = {
        SectionType: 'SCHEDULES_VISUALSCHEDULER',
        AllowView: true,
        AllowAdd: false,
        AllowEdit: false,
        AllowDelete: canDelete,
      };
      Object.assign(answer, { HasFullAccess: false, FeatureAccessTemplateDetails: [rights] });
    }),
  );

async function showDay(day: string) {
  await button('Day').click();
  await page.getByLabelText('Go to a date').fill(day);
}

test('A user who can only view schedules can’t change anything', async () => {
  await openScheduleWithRights({ canDelete: false });
  await expect.element(rowOf('Alvarez').getByText('4 AM – 12:30 PM').first()).toBeVisible();
  expect(rowOf('Alvarez').getByRole('button').elements()).toHaveLength(1);
  expect(button('Notify employees').query()).toBeNull();
});

test('A user with only the right to delete can delete a shift directly in the schedule', async () => {
  await openScheduleWithRights({ canDelete: true });
  const shifts = rowOf('Alvarez').getByText('4 AM – 12:30 PM');
  await expect.element(shifts.first()).toBeVisible();
  const shiftCountBefore = shifts.elements().length;
  await rowOf('Alvarez')
    .getByRole('button', { name: /^Delete shift/ })
    .first()
    .click();
  // The question names the shift, because the delete buttons are close together.
  await expect
    .element(page.getByText(/^Delete this: Alvarez, Marisol \(101\), \w+, \w+ \d+, 4.*12:30.*\?$/))
    .toBeVisible();
  await button('Delete').click();
  await expect.poll(() => shifts.elements().length).toBe(shiftCountBefore - 1);
});

test('Shifts are shown even if conflicts are incomplete and hours and availability fail to load', async () => {
  await openSchedule(({ alter, conditions }) => {
    alter('GET_BASIC_SCHEDULE_VIEW_INFO', (answer) => {
      answer.ShiftConflictList = [
        { ScheduleID: -1, UserFirstName: 'Rosa', ConflictingMealDetails: [{}] },
      ];
    });
    for (const address of ['GET_WORKER_SCHEDULED_TIME', 'GET_WORKER_AVAILABILITY'])
      conditions.add({ address, status: 500 });
  });
  await expect.element(page.getByText('Rosa has a meal conflict.')).toBeVisible();
  await expect.element(page.getByText(/^Some details, such as hours/)).toBeVisible();
  await expect.element(rowOf('Alvarez').getByText('4 AM – 12:30 PM').first()).toBeVisible();
});

test('Time off in a refused response is shown, with a note that some may be missing', async () => {
  await openSchedule(({ alter, bodiesSentTo }) =>
    alter('GET_TIME_OFF_REQUESTS', (answer) => {
      const { userIDs, startDate } = bodiesSentTo('GET_TIME_OFF_REQUESTS').at(-1);
      const day = startDate.slice(0, 10);
      const request = {
        TimeOffRequestID: 1,
        UserID: userIDs[0],
        StatusType: 'Approved',
        PayTypeName: 'Jury duty',
        StartDateTime: `${day}T08:00:00`,
        EndDateTime: `${day}T16:00:00`,
      };
      Object.assign(answer, {
        Success: false,
        StatusCode: 9,
        TimeOffRequests: [{ PayTypeRequests: [{ Requests: [request] }] }],
      });
    }),
  );
  await expect.element(page.getByText('Jury duty').first()).toBeVisible();
  await expect.element(page.getByText(/^Some time off may be missing/)).toBeVisible();
});

test('A shift conflict is hidden when its employee is filtered out', async () => {
  let UserID: number;
  await openSchedule(({ alter, bodiesSentTo }) =>
    alter('GET_BASIC_SCHEDULE_VIEW_INFO', (answer) => {
      UserID ??= bodiesSentTo('GET_BASIC_SCHEDULE_VIEW_INFO')[0].SelectedUserIDs[0];
      const rosa = { ScheduleID: -1, UserFirstName: 'Rosa', UserID, ConflictingMealDetails: [{}] };
      answer.ShiftConflictList = [rosa];
    }),
  );
  await expect.element(page.getByText('Rosa has a meal conflict.')).toBeVisible();
  await page.getByRole('searchbox').fill('zzzz');
  await expect.element(page.getByText('Rosa has a meal conflict.')).not.toBeInTheDocument();
});

test('Selecting the week view again returns to the current week', async () => {
  await openSchedule();
  const title = page.getByRole('heading', { level: 3 }).first();
  const currentWeek = title.element().textContent;
  await button('Next week').click();
  await expect.element(title).not.toHaveTextContent(currentWeek);
  await button('Week').click();
  await expect.element(title).toHaveTextContent(currentWeek);
});

test('A night shift is shown an hour shorter when the clocks go forward', async () => {
  await openSchedule();
  await page.getByRole('searchbox').fill('tetteh');
  await showDay('2026-03-08');
  for (let clicks = 0; clicks < 4; clicks++) await button('Earlier hours').click();
  const night = rowOf('Tetteh')
    .getByRole('button', { name: /10:00 PM – 6:30 AM/ })
    .first();
  await expect.element(night).toBeVisible();
  const hour = page.getByRole('columnheader', { name: '2 AM', exact: true });
  const hourWidth = hour.element().getBoundingClientRect().width;
  const nightWidth = night.element().getBoundingClientRect().width;
  expect(nightWidth / hourWidth).toBeCloseTo(8.5, 1);
});

test('The schedule shows a changed availability immediately', async () => {
  await openSchedule();
  await showDay('2026-03-05');
  /** Returns how much of the row is shaded, in percent. */
  const shadedPercent = () => {
    const row = rowOf('Alvarez').element();
    const backgrounds = [...row.querySelectorAll<HTMLElement>('.timeline-background')];
    return sumBy(backgrounds, ({ style }) => Number.parseFloat(style.width));
  };
  await expect.poll(shadedPercent).toBeLessThan(100);
  const account = timeAccount();
  const people = await readEmployees(account, {
    SelectedTemplateIDs: [],
    SelectedEmploymentStatuses: [1],
    SelectedOrganizationIDs: [],
  });
  const { UserID } = people.find(({ LastName }) => LastName === 'Alvarez')!;
  await account.call('ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY', {
    UserId: UserID,
    Availability: [],
  });
  sendNotice('ADMIN_SCHEDULE_AVAILABILITY_UPDATED', { WorkerUserId: UserID });
  await expect.poll(shadedPercent).toBeCloseTo(100);
});

test('A shift opened during a move that is then refused shows its saved times', async () => {
  let refuse!: () => void;
  await openSchedule(({ conditions, holdNextAnswer }) => {
    conditions.add({ address: 'UPSERT_SHIFT', status: 500 });
    refuse = holdNextAnswer('UPSERT_SHIFT');
  });
  await showDay('2026-03-05');
  const shiftAt = (times: RegExp) => rowOf('Alvarez').getByRole('button', { name: times });
  await expect.element(shiftAt(/4:00/)).toBeVisible();
  (shiftAt(/4:00/).element() as HTMLElement).focus();
  await userEvent.keyboard(' {ArrowRight} ');
  const hours = rowOf('Alvarez').getByText(/^40\.00 h/);
  await expect.element(hours).not.toBeInTheDocument();
  await shiftAt(/4:15/).click();
  refuse();
  await expect.element(hours).toBeInTheDocument();
  await expect
    .element(page.getByRole('dialog').getByLabelText('Start time'))
    .toHaveValue('4:00 AM');
});

test('Leaving doesn’t ask to notify employees whom a colleague has already notified', async () => {
  let isNotified = false;
  await openSchedule(({ alter }) =>
    alter('SCHEDULEINFO.GET_WORKER_SCHEDULE', ({ WorkerScheduleList = [] }) => {
      for (const shift of WorkerScheduleList) shift.UserHasBeenNotified = isNotified;
    }),
  );
  await expect.element(rowOf('Alvarez').getByText('4 AM – 12:30 PM').first()).toBeVisible();
  const leave = () => inject(FormManager).mayLeave();
  const leaving = leave().catch(() => undefined);
  await button('Close').click();
  await leaving;
  isNotified = true;
  await leave();
});
