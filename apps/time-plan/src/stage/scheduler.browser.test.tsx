import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests, findScreen } from '@vandrel/framework/manifests';
import { quon } from '@vandrel/quon/quon';
import { button, menuitem, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { openSchedule } from './schedules-for-tests';

const rowOf = (name: string) => page.getByRole('row', { name: new RegExp(name) });

async function openScheduler(prepare?: Parameters<typeof openSchedule>[0]) {
  const visitor = await openSchedule(prepare);
  await button('Scheduler').click();
  await expect.element(rowOf('Alvarez').getByText('4 AM – 12:30 PM').first()).toBeVisible();
  return visitor;
}

test('Shifts are shown even if hours, conflicts, time off and wages fail to load', async () => {
  await openScheduler(({ conditions }) => {
    for (const address of [
      'SCHEDULED_TIME_WITH_DRAFTS',
      'PEOPLE_SCHEDULE_CONFLICTS',
      'GETTIMEOFFREQUESTS',
      'WAGE_ESTIMATES',
    ])
      conditions.add({ address, status: 500 });
  });
  await expect.element(page.getByText(/^Some details, such as time off/)).toBeVisible();
});

test('A shift shows its paid hours', async () => {
  await openScheduler();
  await expect
    .element(
      rowOf('Alvarez')
        .getByText(/^8\.00 h · /)
        .first(),
    )
    .toBeVisible();
});

test('The week shows when an employee is available and which time off they have', async () => {
  await openScheduler(({ world }) => world.setClock('2026-03-11T09:00:00-04:00'));
  for (const text of ['Unavailable all day', '4 AM – 4 PM'])
    await expect.element(rowOf('Alvarez').getByText(text).first()).toBeVisible();
  await page.getByLabelText('Go to a date').fill('2026-03-31');
  await expect
    .element(rowOf('Alvarez').getByText('8.00 h · Vacation, approved').first())
    .toBeVisible();
});

test('Planning by staffing need shows a message if there are no groups', async () => {
  const { alter } = await openScheduler();
  alter('GET_CAPACITY_SCHEDULE', (answer) => {
    answer.CapacityRows = [];
  });
  await button('By staffing need').click();
  await expect.element(page.getByText('There are no groups to schedule')).toBeVisible();
});

test('A transfer shows its department, even if that is loaded after the shift', async () => {
  let sendDepartments = () => {};
  await openScheduler(({ holdNextAnswer }) => {
    sendDepartments = holdNextAnswer('GET_ALL_LABORLEVEL_DETAIL');
  });
  await userEvent.type(page.getByPlaceholder('Find an employee'), 'Tetteh');
  await expect
    .element(
      rowOf('Tetteh')
        .getByText(/^Transfer/)
        .first(),
    )
    .toBeVisible();
  await expect.element(rowOf('Tetteh').getByText('Deliveries')).not.toBeInTheDocument();
  sendDepartments();
  await expect
    .element(rowOf('Tetteh').getByText('Deliveries', { exact: true }).first())
    .toBeVisible();
});

test('Copying and deleting all shifts is disabled if no employees are shown', async () => {
  await openScheduler();
  await userEvent.type(page.getByPlaceholder('Find an employee'), 'nobody');
  await expect.element(page.getByText('No employees found')).toBeVisible();
  await button('Options').click();
  for (const name of ['Copy to other days', 'Delete everything shown'])
    await expect.element(menuitem(name)).toBeDisabled();
});

test('A user who can only view the schedule can’t change anything', async () => {
  await openScheduler(({ alter }) =>
    alter('GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA', (answer) => {
      const sections = ['SCHEDULES_VISUALSCHEDULER', 'SCHEDULES_ADVANCEDSCHEDULER'];
      const viewOnly = {
        AllowView: true,
        AllowAdd: false,
        AllowEdit: false,
        AllowDelete: false,
      };
      const rights = sections.map((SectionType) => ({ SectionType, ...viewOnly }));
      Object.assign(answer, { HasFullAccess: false, FeatureAccessTemplateDetails: rights });
    }),
  );
  expect(rowOf('Alvarez').getByRole('button').elements()).toHaveLength(1);
  expect(button('Publish').query()).toBeNull();
  await button('By staffing need').click();
  await expect.element(page.getByText('6 of 6').first()).toBeVisible();
  // The only button is the name of the group.
  expect(rowOf('Main Street, Bakery').getByRole('button').elements()).toHaveLength(1);
  await button('Options').click();
  const menuitems = page.getByRole('menuitem').elements();
  expect(menuitems.map(({ textContent }) => textContent)).toEqual(['Choose groups']);
});

test('A shift can be opened and edited while the schedule is being published', async () => {
  const { conditions } = await openScheduler();
  const shift = rowOf('Alvarez')
    .getByRole('button', { name: /4 AM – 12:30 PM/ })
    .last();
  (shift.element() as HTMLElement).focus();
  await userEvent.keyboard(' {ArrowDown}{Enter}');
  conditions.add({ address: 'PUBLISH_DRAFTED_WORKER_SCHEDULES', delay: 1500, times: 1 });
  await button('Publish').click();
  await expect.element(button('Publishing…')).toBeVisible();
  await shift.click();
  await page.getByLabelText('Note for the employee').fill('Bring the keys.');
  await expect.element(page.getByText('The schedule is published.')).toBeVisible();
  await button('Save').click();
  await expect.element(page.getByText('The shift is saved.')).toBeVisible();
});

test('Employees are notified of published and deleted shifts, including a shift they have lost', async () => {
  const { world } = await openScheduler();
  const shift = rowOf('Alvarez')
    .getByRole('button', { name: /4 AM – 12:30 PM/ })
    .last();
  const sentMessages = () => world.outbox.map(({ text }) => text).join('\n');
  (shift.element() as HTMLElement).focus();
  await userEvent.keyboard(' {ArrowDown}{Enter}');
  await button('Publish').click();
  await expect.poll(sentMessages).toContain('Not anymore');
  const messageCountBefore = world.outbox.length;
  (shift.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowRight}{Enter}');
  await menuitem('Delete shift').click();
  await expect
    .element(page.getByText(/^Delete this: Alvarez, Marisol \(101\), \w+, \w+ \d+, 4.*12:30.*\?$/))
    .toBeVisible();
  await button('Delete').click();
  await expect.poll(() => world.outbox.length).toBe(messageCountBefore + 1);
});

test('The keyboard can move a shift and reach its menu with the next arrow key', async () => {
  await openScheduler();
  const first = rowOf('Alvarez')
    .getByRole('button', { name: /4 AM – 12:30 PM/ })
    .first();
  (first.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(document.activeElement?.ariaLabel).toMatch(/^More for 4:00\sAM/);
  await userEvent.keyboard('{ArrowLeft} {ArrowLeft}{Enter}');
  await expect
    .element(rowOf('Alvarez').getByRole('button', { name: /^Mon.*4 AM – 12:30 PM.*Draft/ }))
    .toBeVisible();
});

test('Other hosts can open the scheduler under both of its names and set its date', async () => {
  const { company } = signIn('admin');
  addManifests(manifest);
  await inject(GlobalStateService).setState({ clients: [company] });
  const names = ['ScheduleContainerStandalone', 'TAAAdminScheduleContainer'];
  const [view, same] = await Promise.all(
    names.map((name) => findScreen('components', name)!.load()),
  );
  expect(same).toBe(view);
  const element = await openHostedComponent('ScheduleContainerStandalone');
  void element.load({ forceDefaultView: true });
  await expect.element(rowOf('Alvarez')).toBeVisible();
  await quon.bus.fire('TAA_ADVANCED_SCHEDULER_UPDATE_DATE', '2027-02-03');
  await expect.element(page.getByLabelText('Go to a date')).toHaveValue('2027-02-03');
});
