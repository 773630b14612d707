import { addDays, type Day, today, weekStart } from '@vandrel/core/day';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { TemplateShift } from '@vandrel/time/schedule';
import { readEmployees, readSchedule } from '@vandrel/time/schedule-client';
import { delay } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { schedulesOnlyManifest } from '../for-tests';
import { readTemplateShifts, readTemplates } from '../shifts/template-shift';
import { everybodyFilter, saveTemplate } from './template-records';

/** Opens the templates of the bakery. */
async function openTemplates() {
  const visitor = await openApplication(schedulesOnlyManifest, 'TAA_ADMIN');
  await button('Schedule templates').click();
  await expect.element(page.getByRole('heading', { name: 'Shop, early' })).toBeVisible();
  const account = timeAccount();
  const from = addDays(weekStart(today()), 7);
  const shiftsOf = async (name: string, days = { from, to: addDays(from, 13) }) => {
    const people = await readEmployees(account, everybodyFilter);
    const userIds = people.filter(({ LastName }) => LastName === name).map(({ UserID }) => UserID);
    const { shifts } = await readSchedule(account, {
      shownUserIds: userIds,
      allUserIds: userIds,
      days,
      week: days,
    });
    return shifts.map(({ StartDateTime }) => StartDateTime.slice(0, 16));
  };
  return { ...visitor, account, from, shiftsOf };
}
const typeDay = (name: string, day: Day) => page.getByLabelText(name).fill(day);
async function readTemplateNames(account: TimeAccount) {
  const templates = await readTemplates(account);
  return templates.map(({ ScheduleTempName }) => ScheduleTempName);
}
async function readTemplate(account: TimeAccount, name: string) {
  const templates = await readTemplates(account);
  return templates.find(({ ScheduleTempName }) => ScheduleTempName === name)!;
}

test('A new template is created once, and its published shifts appear in the schedule', async () => {
  const { conditions, loseNextAnswer, account, from, shiftsOf } = await openTemplates();
  await button('New template').click();
  await page.getByLabelText('Name').fill('Market');
  await page.getByLabelText('Repeats after how many days').fill('3');
  await typeDay('Date of day 1', from);
  await page.getByLabelText('Replace shifts of other templates').click();
  const namesBefore = await readTemplateNames(account);
  loseNextAnswer('ADD_EDIT_SCHEDULE_TEMPLATE', 504);
  conditions.add({ address: 'GET_ALL_SCHEDULE_TEMPLATES', status: 504, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await page.getByLabelText('Name').fill('Fair');
  await button('Save').click();
  await expect.element(page.getByRole('heading', { name: 'Fair' })).toBeVisible();
  const names = await readTemplateNames(account);
  expect(names.toSorted()).toEqual([...namesBefore, 'Fair'].toSorted());

  await button('Add shift').click();
  await page.getByLabelText('Start time').fill('10p');
  await page.getByLabelText('End time').fill('6a');
  await button('Save').click();
  await expect.element(page.getByText('Total hours: 8.00')).toBeVisible();
  await expect
    .element(page.getByRole('row', { name: /Day 1/ }).getByRole('button', { name: '10 PM' }))
    .toBeVisible();

  await button('Assign employees').click();
  await page.getByRole('checkbox', { name: /Haas/ }).click();
  await expect.element(page.getByText('Luca Haas is assigned to another template')).toBeVisible();
  await button('Apply').click();
  await button('Employees: 1').click();
  await expect.element(page.getByRole('checkbox', { name: /Haas/ })).toBeChecked();
  await button('Cancel').click();

  // The first time, the template's own days are published. Afterwards, the user can choose the
  // days.
  conditions.add({ address: 'GET_ALL_SCHEDULE_TEMPLATES', delay: 1000, times: 1 });
  await button('Publish').click();
  await expect
    .poll(() => shiftsOf('Haas', { from, to: addDays(from, 2) }))
    .toEqual([`${from}T22:00`]);
  await expect.element(button('Publish')).not.toHaveAttribute('aria-busy');
  await button('Publish').click();
  await typeDay('First day', from);
  await typeDay('Last day', addDays(from, 13));
  await page.getByRole('dialog').getByRole('button', { name: 'Publish' }).click();
  await expect
    .poll(() => shiftsOf('Haas'))
    .toEqual([0, 3, 6, 9, 12].map((day) => `${addDays(from, day)}T22:00`));
});

test('Canceling after a lost response shows what was saved', async () => {
  const { conditions, from } = await openTemplates();
  const lostResponse = { status: 504, times: 1 };
  const cancel = async () => {
    await expect.element(page.getByText('Something went wrong')).toBeVisible();
    await button('Cancel').click();
    await button('Leave without saving').click();
  };
  await button('Employees: 3').click();
  await page.getByRole('checkbox', { name: /Quispe/ }).click();
  conditions.add({ address: 'ADD_SCHEDULE_TEMPLATE_ASSIGNMENT', isDone: true, ...lostResponse });
  conditions.add({ address: 'GET_SCHEDULE_TEMPLATE_ASSIGNMENTS', refusal: 'Not now.', times: 1 });
  await button('Apply').click();
  await cancel();
  await expect.element(button('Employees: 4')).toBeVisible();

  await button('New template').click();
  await page.getByLabelText('Name').fill('Fair');
  await typeDay('Date of day 1', from);
  conditions.add({ address: 'ADD_EDIT_SCHEDULE_TEMPLATE', isDone: true, ...lostResponse });
  conditions.add({ address: 'GET_ALL_SCHEDULE_TEMPLATES', ...lostResponse });
  await button('Save').click();
  await cancel();
  await expect.element(button(/^Fair/)).toBeVisible();
});

test('Publishing a template with past dates asks for new ones and keeps a colleague’s changes', async () => {
  const { account, from } = await openTemplates();
  await button('New template').click();
  await page.getByLabelText('Name').fill('Summer');
  await typeDay('Date of day 1', addDays(from, -28));
  await button('Save').click();
  await expect.element(page.getByRole('heading', { name: 'Summer' })).toBeVisible();
  await button('Publish').click();
  await typeDay('Last day', addDays(from, 6));
  await typeDay('First day', from);
  const template = await readTemplate(account, 'Summer');
  await saveTemplate(account, { ...template, ScheduleTempName: 'Summer fair', NoOfDays: 14 });
  await page.getByLabelText('Replace shifts of other templates').click();
  await button('Publish').last().click();
  await expect
    .poll(() => readTemplate(account, 'Summer fair'))
    .toMatchObject({
      NoOfDays: 14,
      OverrideAutoGenerated: true,
      HasBeenPublished: true,
    });
});

test('If a template fails to load, the previous one stays open, and the last one selected is shown', async () => {
  const { conditions } = await openTemplates();
  conditions.add({ address: 'GET_SCHEDULE_TEMPLATE_SHIFTS', status: 500, times: 1 });
  await button(/^Night baking/).click();
  await expect.element(page.getByText('Try again in a moment.')).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'Shop, early' })).toBeVisible();
  conditions.add({ address: 'GET_SCHEDULE_TEMPLATE_SHIFTS', delay: 400, times: 1 });
  await button(/^Night baking/).click();
  await button(/^Holiday market/).click();
  await expect.element(page.getByRole('heading', { name: 'Holiday market' })).toBeVisible();
  await delay(500);
  await expect.element(page.getByRole('heading', { name: 'Holiday market' })).toBeVisible();
});

test('A template shift returns to its place if its move is refused, and the reason is shown', async () => {
  const { conditions, bodiesSentTo } = await openTemplates();
  const first = page.getByRole('row', { name: /Day 2/ }).getByRole('button', { name: '7 AM' });
  conditions.add({ address: 'ADD_EDIT_TEMPLATE_SHIFT', refusal: 'Not today.', times: 1 });
  await expect.element(first).toBeVisible();
  (first.element() as HTMLElement).focus();
  await userEvent.keyboard(' {ArrowDown}{Enter}');
  await expect.element(page.getByText('Not today.')).toBeVisible();
  await expect.element(first).toBeVisible();
  (first.element() as HTMLElement).focus();
  await userEvent.keyboard(' {ArrowUp}{Enter}');
  await expect
    .element(page.getByRole('row', { name: /Day 1/ }).getByRole('button', { name: '7 AM' }))
    .toBeVisible();
  // The shift is shown in the new place before it is saved.
  await expect.poll(() => bodiesSentTo('ADD_EDIT_TEMPLATE_SHIFT')).toHaveLength(2);
});

test('A template is reported as deleted, to analytics as well, even if the response is lost', async () => {
  const { loseNextAnswer, analyticsOf } = await openTemplates();
  loseNextAnswer('DELETE_SCHEDULE_TEMPLATE', 504);
  await button('More for Shop, early').click();
  await menuitem('Delete template').click();
  await button('Delete').last().click();
  await expect.element(page.getByText('“Shop, early” is deleted.')).toBeVisible();
  expect(analyticsOf('Delete Template: Confirm')).toMatchObject([
    { dimension33: 'Success', dimension170: 'Delete' },
  ]);
});

test('Deleting a template that a colleague has already deleted succeeds', async () => {
  const { account } = await openTemplates();
  const { ScheduleTempID } = await readTemplate(account, 'Shop, early');
  await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_SCHEDULE_TEMPLATE', {
    userId: 1,
    scheduleTemplateId: ScheduleTempID,
  });
  await button('More for Shop, early').click();
  await menuitem('Delete template').click();
  await button('Delete').last().click();
  await expect.element(page.getByText('“Shop, early” is deleted.')).toBeVisible();
});

test('Deleting a shift removes it from the template', async () => {
  await openTemplates();
  await page.getByRole('row', { name: /Day 2/ }).getByRole('button', { name: '7 AM' }).click();
  await button('Delete shift').click();
  await button('Delete').last().click();
  await expect.element(page.getByText('Total hours: 32.00')).toBeVisible();
});

test('A template shift that a colleague has deleted disappears when the user edits or deletes it', async () => {
  const { account } = await openTemplates();
  const shiftOn = (day: number) =>
    page.getByRole('row', { name: `Day ${day}` }).getByRole('button', { name: '7 AM' });
  const openAndDeleteAsColleague = async (day: number) => {
    const [template] = await readTemplates(account);
    const templateShifts = await readTemplateShifts(account, template!);
    const shift = templateShifts.find(({ DayIndexIn }) => DayIndexIn === day)!;
    await shiftOn(day).click();
    await expect.element(page.getByLabelText('End time')).toBeVisible();
    await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_TEMPLATE_SHIFT', {
      scheduleTempScheduleID: shift.ShiftID,
    });
  };
  await openAndDeleteAsColleague(2);
  await button('Delete shift').click();
  await button('Delete').last().click();
  await expect.element(page.getByText('Total hours: 32.00')).toBeVisible();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();

  await openAndDeleteAsColleague(3);
  await page.getByLabelText('End time').fill('5p');
  await button('Save').click();
  await expect.element(page.getByText('This shift no longer exists.')).toBeVisible();
  await expect.element(page.getByText('Total hours: 24.00')).toBeVisible();
});

test.each([
  [
    'published',
    async () => {
      await button('Publish').click();
      await typeDay('From', addDays(today(), 1));
      await page.getByRole('dialog').getByRole('button', { name: 'Publish' }).click();
    },
  ],
  [
    'deleted',
    async () => {
      await button('More for Shop, early').click();
      await menuitem('Delete template').click();
      await button('Delete').last().click();
    },
  ],
])(
  'A template whose shifts a colleague has changed isn’t %s before the user sees the change',
  async (_what, act) => {
    const { account, bodiesSentTo } = await openTemplates();
    const [template] = await readTemplates(account);
    const [first] = await readTemplateShifts(account, template!);
    const Shift = { ...first!, ShiftEndDate: first!.ShiftEndDate.replace(/T\d\d/, 'T17') };
    await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_TEMPLATE_SHIFT', {
      ScheduleTemplateId: template!.ScheduleTempID,
      Shift,
    });
    await act();
    await expect
      .element(page.getByText('Someone else has changed the shifts of this template.'))
      .toBeVisible();
    expect(bodiesSentTo('PUBLISH_SCHEDULE_TEMPLATE')).toEqual([]);
    expect(bodiesSentTo('DELETE_SCHEDULE_TEMPLATE')).toEqual([]);
  },
);

test('Correcting a shortened template shift keeps what a colleague has changed meanwhile', async () => {
  const { account } = await openTemplates();
  const [template] = await readTemplates(account);
  const readShift = async () => {
    const templateShifts = await readTemplateShifts(account, template!);
    return templateShifts.find(({ DayIndexIn }) => DayIndexIn === 2)!;
  };
  const change = (Shift: TemplateShift) =>
    account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_TEMPLATE_SHIFT', {
      ScheduleTemplateId: template!.ScheduleTempID,
      Shift,
    });
  const shift = await readShift();
  const at = (time: string) => `${shift.ShiftEndDate.slice(0, 11)}${time}:00`;
  const { SelectedLLDetailID, SelectedJCDetailID, SelectedLDDetailID } = shift;
  const meal = {
    ShiftDetailID: 0,
    PayType: 'Meal',
    ShiftDetailStartDate: at('14:00'),
    ShiftDetailEndDate: at('14:30'),
  } as const;
  const levels = { SelectedLLDetailID, SelectedJCDetailID, SelectedLDDetailID };
  await change({
    ...shift,
    ShiftEndDate: at('14:30'),
    ShiftDetails: [{ ...levels, ...meal, DayIndexIn: 2, DayIndexOut: 2 }],
  });
  await button(/^Holiday market/).click();
  await button(/^Shop, early/).click();
  const block = page.getByRole('row', { name: /Day 2/ }).getByRole('button', { name: '7 AM' });
  await expect.element(block).toBeVisible();
  (block.element() as HTMLElement).focus();
  await userEvent.keyboard(' {Shift>}{ArrowLeft}{ArrowLeft}{ArrowLeft}{ArrowLeft}{/Shift}{Enter}');
  await expect.element(button('Remove this: Meal')).toBeVisible();
  const other = SelectedLLDetailID === 111 ? 112 : 111;
  const current = await readShift();
  await change({ ...current, SelectedLLDetailID: other });
  await button('Remove this: Meal').click();
  await button('Save').click();
  await expect.poll(readShift).toMatchObject({ ShiftDetails: [], SelectedLLDetailID: other });
});

test('Renaming a template that no longer publishes itself doesn’t start it again', async () => {
  const { account } = await openTemplates();
  const early = await readTemplate(account, 'Shop, early');
  await saveTemplate(account, { ...early, PublishUntil: '2020-06-30T00:00:00' });
  const rename = async (name: string) => {
    await button(/^More for/).click();
    await menuitem('Edit template').click();
    await page.getByLabelText('Name').fill(name);
    await button('Save').click();
    await expect.element(page.getByRole('heading', { name })).toBeVisible();
  };
  await button(/^Holiday market/).click();
  await expect.element(page.getByRole('heading', { name: 'Holiday market' })).toBeVisible();
  // Renaming loads all templates again.
  await rename('Fair');
  await button(/^Shop, early/).click();
  await expect.element(page.getByRole('heading', { name: 'Shop, early' })).toBeVisible();
  await rename('Old shop');
  const renamed = await readTemplate(account, 'Old shop');
  expect(dayIn(renamed.PublishUntil)).toBe('2020-06-30');
});

test('If no dates can be selected, a template is published for its own dates', async () => {
  const { world, account } = await openTemplates();
  world.company('A10071')!.features.set('EXCLUDETEMPLATEPUBLISHDATES', true);
  account.forget('features');
  await button('Publish').click();
  await expect.element(page.getByText('The template is published.')).toBeVisible();
});

test('The first publication of a template succeeds even if the response is lost', async () => {
  const { loseNextAnswer } = await openTemplates();
  await button(/^Holiday market/).click();
  await expect.element(page.getByRole('heading', { name: 'Holiday market' })).toBeVisible();
  loseNextAnswer('PUBLISH_SCHEDULE_TEMPLATE', 504);
  await button('Publish').click();
  await expect.element(page.getByText('The template is published.')).toBeVisible();
});

test('An employee removed from a template is notified once when it is published', async () => {
  const { loseNextAnswer, bodiesSentTo, from } = await openTemplates();
  await button('Employees: 3').click();
  await page.getByRole('dialog').getByRole('checkbox', { checked: true }).first().click();
  loseNextAnswer('ADD_SCHEDULE_TEMPLATE_ASSIGNMENT', 504);
  await button('Apply').click();
  await expect.element(button('Employees: 2')).toBeVisible();
  const [{ scheduleTemplateAssignments }] = bodiesSentTo('ADD_SCHEDULE_TEMPLATE_ASSIGNMENT') as [
    { scheduleTemplateAssignments: any[] },
  ];
  await button('Publish').click();
  await typeDay('From', from);
  await button('Publish').last().click();
  await expect.element(page.getByText('The template is published.')).toBeVisible();
  expect(bodiesSentTo('PUBLISH_SCHEDULE_TEMPLATE')).toMatchObject([
    { SpecificEmployeeIDsToNotify: [scheduleTemplateAssignments[0].userID] },
  ]);
});

test('A template that a colleague has just published asks for dates before it is published again', async () => {
  const { account, from } = await openTemplates();
  await button(/^Holiday market/).click();
  await expect.element(page.getByRole('heading', { name: 'Holiday market' })).toBeVisible();
  const { ScheduleTempID } = await readTemplate(account, 'Holiday market');
  await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.PUBLISH_SCHEDULE_TEMPLATE', {
    ScheduleTempID,
    UserIDToProcess: -1,
    DeleteAfterFirstRun: true,
    GenerateFrom: from,
    GenerateTo: addDays(from, 13),
  });
  await button('Publish').click();
  await expect.element(page.getByLabelText('First day')).toBeVisible();
});

test('Clicking Publish while another template is loading doesn’t publish the previous one', async () => {
  const { conditions, account } = await openTemplates();
  await button(/^Holiday market/).click();
  await expect.element(page.getByRole('heading', { name: 'Holiday market' })).toBeVisible();
  conditions.add({ address: 'GET_SCHEDULE_TEMPLATE_SHIFTS', delay: 1500, times: 1 });
  await button(/^Night baking/).click();
  await button('Publish').click();
  await expect.element(page.getByLabelText('First day')).toBeVisible();
  const { HasBeenPublished } = await readTemplate(account, 'Holiday market');
  expect(HasBeenPublished).toBe(false);
});

test('Shifts on days that a shortened template no longer has are neither shown nor counted', async () => {
  const { alter } = await openTemplates();
  await expect.element(page.getByText('Total hours: 40.00')).toBeVisible();
  // This service keeps the shifts of days 4 to 6.
  alter('GET_SCHEDULE_TEMPLATE_SHIFTS', (answer) => {
    answer.Shifts = [2, 3, 4, 5, 6].map((day) => ({
      ...answer.Shifts[0],
      ShiftID: day,
      DayIndexIn: day,
      DayIndexOut: day,
    }));
  });
  await button('More for Shop, early').click();
  await menuitem('Edit template').click();
  await page.getByLabelText('Repeats after how many days').fill('3');
  await button('Save').click();
  await expect.element(page.getByText('Total hours: 16.00')).toBeVisible();
  await expect.element(button(/7 AM – 3:30 PM/)).toHaveLength(2);
});
