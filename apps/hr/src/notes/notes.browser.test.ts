import { DrawerManager } from '@vandrel/framework/drawers';
import { inject, provide } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { userInfo } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Note } from '../data/notes';
import { manifest } from '../manifest';
import type { NoteListDrawerContext } from './list-controller';
import { formOf, inputOf } from './note-form';
import { notes } from './notes-service';

const caid = 'A10071';
const marisol = 'W1000';
const tove = 'W1004';
beforeEach(() => provide('VandrelQuon', quon));

/** The button of the question that is shown above the drawer. */
const buttonInQuestion = (name: string) => button(name).last();

async function openNotes(username: string, context: NoteListDrawerContext) {
  const visitor = await openApplication(manifest, 'HRO_ADM', username, { caid });
  const incomingDrawerContext = { ssoCaid: caid, ...context };
  void inject(DrawerManager).pushDrawer(
    'vandrel.app.humanresources.drawers.hlAdminNoteListDrawer',
    'appDrawer',
    { incomingDrawerContext },
  );
  return visitor;
}
async function fillInNote(title: string, text: string) {
  await page.getByLabelText('Title').fill(title);
  await page.getByLabelText('What you talked about').fill(text);
}
/** Saves the note, but loses the response and fails the request that looks it up. */
async function saveAndLoseAnswer(
  { conditions, bodiesSentTo }: Awaited<ReturnType<typeof openNotes>>,
  method: string,
) {
  const formerCount = bodiesSentTo('/logs').length;
  conditions.add({ address: '/logs', method, status: 504, isDone: true, times: 1, delay: 100 });
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/logs')).toHaveLength(formerCount + 1);
  conditions.add({ address: '/logs', method: 'GET', status: 503, times: 1 });
  await expect.element(page.getByText('Something went wrong').last()).toBeVisible();
}
const sentNote = async (form: FormData, part = 'newLog') =>
  JSON.parse(await (form.get(part) as Blob).text());

test('A file with a virus has to be removed before a note can be saved, and the text is kept', async () => {
  const { bodiesSentTo } = await openNotes('supervisor', { weid: marisol });
  await button('Add note').click();
  await fillInNote('Rye', 'She bakes it alone.');
  await button('Add file').click();
  await userEvent.upload(page.getByLabelText('Choose a file'), new File(['x'], 'infected.pdf'));
  await button('Add').click();
  await button('Save').click();
  await expect.element(page.getByText(/virus/i).first()).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
  await button('Remove infected.pdf').click();
  await expect.element(page.getByLabelText('Title')).toHaveValue('Rye');
  await button('Save').dblClick();
  await expect.element(page.getByRole('heading', { name: 'Rye' })).toBeVisible();
  expect(bodiesSentTo('/logs')).toHaveLength(2);
});

test('A saved attachment with a virus can’t be opened and has to be removed before saving', async () => {
  const { alter } = await openNotes('supervisor', { weid: marisol });
  alter('/logs', ({ content }) => {
    for (const note of [content].flat())
      note.attachments = [{ docId: '7', name: 'plan.pdf', hasVirus: true }];
  });
  await button('Options for “Early shifts”').click();
  await menuitem('Edit note').click();
  await expect.element(page.getByText('This file has a virus')).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
  expect(button('plan.pdf').query()).toBe(null);
  await button('Remove plan.pdf').click();
  await expect.element(button('Save')).toBeEnabled();
});

test('Saved notes appear in the list even if the response is lost', async () => {
  const { conditions } = await openNotes('supervisor', { weid: marisol });
  const loseAnswer = (method: string) =>
    conditions.add({ address: '/logs', method, status: 504, isDone: true, times: 1 });
  await button('Add note').click();
  await fillInNote('Rye', 'She bakes it alone.');
  loseAnswer('POST');
  await button('Save').click();
  await expect.element(page.getByText('4 notes')).toBeVisible();
  await button('Options for “Rye”').click();
  await menuitem('Edit note').click();
  await fillInNote('Spelt', 'She bakes it alone.');
  loseAnswer('PUT');
  await button('Save').click();
  await expect.element(page.getByRole('heading', { name: 'Spelt' })).toBeVisible();
});

test('Editing a note again after a lost response doesn’t cause a conflict', async () => {
  const visitor = await openNotes('supervisor', { weid: marisol });
  await button('Options for “Early shifts”').click();
  await menuitem('Edit note').click();
  await fillInNote('Late shifts', 'From four on.');
  await saveAndLoseAnswer(visitor, 'PUT');
  await fillInNote('Late shifts', 'From five on.');
  await button('Save').click();
  await expect.element(page.getByText('From five on.')).toBeVisible();
  await expect.element(button('Add note')).toBeVisible();
});

test('Changing the text of a note keeps the title that the user has changed in another window', async () => {
  await openNotes('supervisor', { weid: marisol });
  await button('Options for “Early shifts”').click();
  await menuitem('Edit note').click();
  const text = page.getByLabelText('What you talked about');
  await text.fill('From five on.');
  const subject = { ssoCaid: caid, weid: marisol };
  const storedNotes = (await notes.list(subject)) as Note[];
  const note = storedNotes.find(({ title }) => title === 'Early shifts')!;
  const { guid } = userInfo();
  await notes.update(subject, {
    ...inputOf(formOf(note, guid), subject, guid, note),
    title: 'Late shifts',
    logId: note.logId,
  });
  await button('Save').click();
  await expect.element(page.getByRole('heading', { name: 'Late shifts' })).toBeVisible();
  await expect.element(page.getByText('From five on.')).toBeVisible();
});

test('A note that may have been saved appears in the list after the user leaves its form', async () => {
  const visitor = await openNotes('supervisor', { weid: marisol });
  const giveUp = async (method: string) => {
    await saveAndLoseAnswer(visitor, method);
    await button('Cancel').click();
    await button('Leave without saving').click();
  };
  await button('Add note').click();
  await fillInNote('Rye', 'She bakes it alone.');
  await giveUp('POST');
  await expect.element(page.getByText('4 notes')).toBeVisible();
  await button('Options for “Rye”').click();
  await menuitem('Edit note').click();
  await fillInNote('Spelt', 'She bakes it alone.');
  await giveUp('PUT');
  await expect.element(page.getByRole('heading', { name: 'Spelt' })).toBeVisible();
});

test('A late response for a former filter doesn’t change the list', async () => {
  const { holdNextAnswer } = await openNotes('supervisor', { weid: marisol });
  await expect.element(page.getByText('3 notes')).toBeVisible();
  const toggleTagFilter = async (tag: string) => {
    await button(/^Filter/).click();
    await page.getByRole('checkbox', { name: tag }).click();
    await button('Apply').click();
  };
  const releaseAnswer = holdNextAnswer('/logs');
  await toggleTagFilter('Training');
  await toggleTagFilter('Training');
  await expect.element(page.getByText('3 notes')).toBeVisible();
  releaseAnswer();
  await delay(200);
  await expect.element(page.getByText('3 notes')).toBeVisible();
});

test.each([
  {
    title: 'an administrator can’t read notes about themselves',
    username: 'supervisor',
    context: { weid: tove },
    explanation: 'These notes are about you',
  },
  {
    title: 'the user doesn’t work at the company',
    username: 'admin',
    context: {},
    explanation: 'You don’t have any notes because you don’t work at this company.',
  },
  { title: 'none were written', username: 'supervisor', context: {}, explanation: 'No notes yet' },
])(
  'Explains why there are no notes to show: $title',
  async ({ username, context, explanation }) => {
    await openNotes(username, context);
    await expect.element(page.getByText(explanation)).toBeVisible();
  },
);

test('An employee without a supervisor can’t save a note', async () => {
  await openNotes('cbennett', {});
  await button('Add note').click();
  await expect.element(page.getByText('No one can read your note')).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
});

test('Sharing a note that has replies needs confirmation, and the review period is the default filter', async () => {
  const { bodiesSentTo, fetch, alter } = await openNotes('supervisor', {
    weid: marisol,
    defaultFilter: true,
    showDefaultFilterTooltip: true,
    assessmentData: {
      scheduleTypeId: 1,
      reviewPeriodStartDate: '2020-01-01T12:00:00',
      reviewPeriodEndDate: '2020-06-30T12:00:00',
    },
  });
  await expect.element(page.getByText('No notes found')).toBeVisible();
  const requestedAddresses = decodeURIComponent(`${fetch.mock.calls.map(([address]) => address)}`);
  expect(requestedAddresses).toMatch(/startDate=2020-01-01T[\d:]+Z&endDate=2020-07-01T/);
  await button('Remove all filters').click();
  await button('Options for “A raise in the fall?”').click();
  await menuitem('Edit note').click();
  await page.getByRole('checkbox', { name: /^Share with/ }).click();
  // Colleagues have replied since the note was opened.
  alter('/logs/', ({ content }) => Object.assign(content, { replyCount: 2 }));
  await button('Save').click();
  await buttonInQuestion('Share and save').click();
  await expect.poll(() => bodiesSentTo('/logs/')).toHaveLength(1);
  const { hasAccess } = await sentNote(bodiesSentTo('/logs/')[0], 'updateLog');
  expect(hasAccess).toContainEqual({ weid: marisol, hasChanged: true });
  expect(hasAccess).toHaveLength(4);
});

test('A note can be edited after one of its readers is no longer an administrator', async () => {
  const { world } = await openNotes('supervisor', { weid: marisol });
  world.users.find(({ username }) => username === 'cbennett')!.kind = 'employee';
  await button('Options for “A raise in the fall?”').click();
  await menuitem('Edit note').click();
  await page.getByLabelText('Title').fill('A raise in July?');
  await button('Save').click();
  await expect.element(page.getByRole('heading', { name: 'A raise in July?' })).toBeVisible();
});

test('Before a reply is sent, the employee is told if more people can read the note now', async () => {
  const { world, bodiesSentTo } = await openNotes('employee', {});
  await button(/^View reply/).click();
  await page.getByLabelText('Your reply').fill('Please keep this between us.');
  await expect
    .element(page.getByText('Shared with you', { exact: true }).first())
    .toBeInTheDocument();
  const { guid } = world.users.find(({ username }) => username === 'admin')!;
  const note = world.book('notes', caid).notes.find(({ title }) => title === 'Early shifts')!;
  note.access = [...note.access, { ueid: guid }];
  await button('Send').click();
  await expect.element(page.getByText('More people can read this note now.')).toBeVisible();
  await expect.element(page.getByText('Shared with you and one administrator')).toBeVisible();
  expect(bodiesSentTo('/replies')).toEqual([]);
  await button('Send').click();
  await expect.element(page.getByText('Your reply is sent.')).toBeVisible();
});

test('An employee’s note to their supervisor is sent only after confirmation', async () => {
  const { bodiesSentTo } = await openNotes('employee', {});
  await button('Add note').click();
  await expect
    .element(page.getByText('You and your supervisor, Tove Eriksen, can read this note.'))
    .toBeVisible();
  await fillInNote('Holidays', 'In July?');
  await button('Save').click();
  await buttonInQuestion('Cancel').click();
  expect(bodiesSentTo('/logs')).toEqual([]);
  await button('Save').click();
  await buttonInQuestion('Save note').click();
  await expect.poll(() => bodiesSentTo('/logs')).toHaveLength(1);
  const note = await sentNote(bodiesSentTo('/logs')[0]);
  expect(note).not.toHaveProperty('hasAccess');
  expect(note.subjectWEId).toMatch(/./);
});

test('An employee’s note isn’t sent while it is unknown whom it is about, but the next attempt works', async () => {
  const { conditions, bodiesSentTo } = await openNotes('employee', {});
  await button('Add note').click();
  await fillInNote('Holidays', 'In July?');
  const save = async () => {
    await button('Save').click();
    await buttonInQuestion('Save note').click();
  };
  const address = '/rest_performancemanagement/companies/A10071/worker';
  conditions.add({ address, status: 500, times: 1 });
  await save();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(bodiesSentTo('/logs')).toEqual([]);
  await save();
  await expect.poll(() => bodiesSentTo('/logs')).toHaveLength(1);
  const note = await sentNote(bodiesSentTo('/logs')[0]);
  expect(note.subjectWEId).toBe(marisol);
});

test('An administrator sees that a note is shared with them and with one other administrator', async () => {
  await openNotes('admin', { weid: marisol });
  await expect
    .element(page.getByText('Shared with you and one administrator', { exact: true }))
    .toBeVisible();
});

test('An employee is warned before a changed note is saved a second time', async () => {
  const { loseConnection } = await openNotes('employee', {});
  const save = async () => {
    await button('Save').click();
    await buttonInQuestion('Save note').click();
  };
  await button('Add note').click();
  await fillInNote('Rye', 'I bake it alone.');
  const reconnect = loseConnection('/logs');
  await save();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  reconnect();
  await fillInNote('Rye', 'I bake it alone, and like it.');
  await save();
  await expect.element(page.getByText('Your first note was saved after all.')).toBeVisible();
  await button('Cancel').click();
  await button('Leave without saving').click();
  await expect.element(page.getByText('I bake it alone.')).toBeVisible();
  await expect.element(page.getByText('3 notes')).toBeVisible();
});

test('Analytics record whose notes are read, and each opened menu only once', async () => {
  const fire = vi.spyOn(Tracker.events, 'fire');
  await openNotes('supervisor', { weid: marisol });
  await button('Options for “Early shifts”').click();
  const listShown = [
    'Drawer Displayed',
    expect.objectContaining({ dimension167: 'guid-employee-alvarez' }),
  ];
  await expect.poll(() => fire.mock.calls).toContainEqual(listShown);
  await menuitem('Edit note').click();
  await expect.element(page.getByLabelText('Title')).toHaveValue('Early shifts');
  const people = 'People: People List: People Drawer: 1:1 Log';
  const openedMenusAndForms = fire.mock.calls.filter(
    ([action]) => action.includes('1:1 Log') && action.includes('Initiate'),
  );
  expect(openedMenusAndForms).toEqual([
    [
      '1:1 Log Overflow: Initiate',
      expect.objectContaining({
        dimension34: 'Kabob',
        dimension154: '2 Tags, 2 People Shared With, 1 Replies',
      }),
    ],
    [
      'Edit 1:1 Log: Initiate',
      expect.objectContaining({
        dimension32: people,
        dimension92: `${people}: Edit Log`,
        dimension93: '3 Logs',
      }),
    ],
  ]);
});
