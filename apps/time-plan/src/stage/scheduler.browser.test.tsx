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

test('the shifts are there when the service says nothing of hours, conflicts, time off and wages', async () => {
  await openScheduler(({ conditions }) => {
    for (const address of ['SCHEDULED_TIME_WITH_DRAFTS', 'PEOPLE_SCHEDULE_CONFLICTS', 'GETTIMEOFFREQUESTS', 'WAGE_ESTIMATES'])
      conditions.add({ address, status: 500 });
  });
  await expect.element(page.getByText(/^Some details, such as time off/)).toBeVisible();
});

test('a shift tells the hours that are paid, as its week does', async () => {
  await openScheduler();
  await expect
    .element(
      rowOf('Alvarez')
        .getByText(/^8\.00 h · /)
        .first(),
    )
    .toBeVisible();
});

test('a week tells when somebody can work, and what they have off', async () => {
  await openScheduler(({ world }) => world.setClock('2026-03-11T09:00:00-04:00'));
  for (const text of ['Unavailable all day', '4 AM – 4 PM']) await expect.element(rowOf('Alvarez').getByText(text).first()).toBeVisible();
  await page.getByLabelText('Go to a date').fill('2026-03-31');
  await expect.element(rowOf('Alvarez').getByText('8.00 h · Vacation, approved').first()).toBeVisible();
});

test('who plans by needs is told where there is nothing to plan for', async () => {
  const { alter } = await openScheduler();
  alter('GET_CAPACITY_SCHEDULE', (answer) => {
    answer.CapacityRows = [];
  });
  await button('By staffing need').click();
  await expect.element(page.getByText('There are no groups to schedule')).toBeVisible();
});

test('a transfer says where it leads, also when that is known only after the shift', async () => {
  let letGo = () => {};
  await openScheduler(({ holdNextAnswer }) => {
    letGo = holdNextAnswer('GET_ALL_LABORLEVEL_DETAIL');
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
  letGo();
  await expect.element(rowOf('Tetteh').getByText('Deliveries', { exact: true }).first()).toBeVisible();
});

test('while it is not known who is planned on these days, nothing is done with all of them', async () => {
  await openScheduler();
  await userEvent.type(page.getByPlaceholder('Find an employee'), 'nobody');
  await expect.element(page.getByText('No employees found')).toBeVisible();
  await button('Options').click();
  for (const name of ['Copy to other days', 'Delete everything shown']) await expect.element(menuitem(name)).toBeDisabled();
});

test('whoever may only look changes nothing', async () => {
  await openScheduler(({ alter }) =>
    alter('GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA', (answer) => {
      const sections = ['SCHEDULES_VISUALSCHEDULER', 'SCHEDULES_ADVANCEDSCHEDULER'];
      const none = { AllowAdd: false, AllowEdit: false, AllowDelete: false };
      const only = sections.map((SectionType) => ({ SectionType, AllowView: true, ...none }));
      Object.assign(answer, { HasFullAccess: false, FeatureAccessTemplateDetails: only });
    }),
  );
  expect(rowOf('Alvarez').getByRole('button').elements()).toHaveLength(1);
  expect(button('Publish').query()).toBeNull();
  await button('By staffing need').click();
  await expect.element(page.getByText('6 of 6').first()).toBeVisible();
  // The only button is the name of the group.
  expect(rowOf('Main Street, Bakery').getByRole('button').elements()).toHaveLength(1);
  await button('Options').click();
  expect(
    page
      .getByRole('menuitem')
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(['Choose groups']);
});

test('a shift that is pressed while the schedule is being published opens, and can be changed', async () => {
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

test('those whom a published or deleted shift concerns are told, also who has lost one', async () => {
  const { world } = await openScheduler();
  const shift = rowOf('Alvarez')
    .getByRole('button', { name: /4 AM – 12:30 PM/ })
    .last();
  const told = () => world.outbox.map(({ text }) => text).join('\n');
  (shift.element() as HTMLElement).focus();
  await userEvent.keyboard(' {ArrowDown}{Enter}');
  await button('Publish').click();
  await expect.poll(told).toContain('Not anymore');
  const before = world.outbox.length;
  (shift.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowRight}{Enter}');
  await menuitem('Delete shift').click();
  await expect.element(page.getByText(/^Delete this: Alvarez, Marisol \(101\), \w+, \w+ \d+, 4.*12:30.*\?$/)).toBeVisible();
  await button('Delete').click();
  await expect.poll(() => world.outbox.length).toBe(before + 1);
});

test('the keyboard moves a shift, and its menu is the next stop', async () => {
  await openScheduler();
  const first = rowOf('Alvarez')
    .getByRole('button', { name: /4 AM – 12:30 PM/ })
    .first();
  (first.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(document.activeElement?.ariaLabel).toMatch(/^More for 4:00\sAM/);
  await userEvent.keyboard('{ArrowLeft} {ArrowLeft}{Enter}');
  await expect.element(rowOf('Alvarez').getByRole('button', { name: /^Mon.*4 AM – 12:30 PM.*Draft/ })).toBeVisible();
});

test('other hosts open it alone, by either name, and turn it to another day', async () => {
  const { company } = signIn('admin');
  addManifests(manifest);
  await inject(GlobalStateService).setState({ clients: [company] });
  const names = ['ScheduleContainerStandalone', 'TAAAdminScheduleContainer'];
  const [view, same] = await Promise.all(names.map((name) => findScreen('components', name)!.load()));
  expect(same).toBe(view);
  const element = await openHostedComponent('ScheduleContainerStandalone');
  void element.load({ forceDefaultView: true });
  await expect.element(rowOf('Alvarez')).toBeVisible();
  await quon.bus.fire('TAA_ADVANCED_SCHEDULER_UPDATE_DATE', '2027-02-03');
  await expect.element(page.getByLabelText('Go to a date')).toHaveValue('2027-02-03');
});
