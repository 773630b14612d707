import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { expectSameInAnyOrder } from '@vandrel/sandbox/any-order-for-tests';
import { button, menuitem, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';

const app = 'TAA_ADMIN_TIME_CARD_DETAILS_APP';
const saveOperation = 'SAVE_WORK_PUNCHES';
const timeFields = page.getByRole('textbox', { name: /^Time/ });
const inTime = timeFields.nth(0);
const outTime = timeFields.nth(1);
const savedMessage = page.getByText('The entry is saved.');
/** Leaving a field checks it, and can change the fields that depend on it. */
const leaveField = () => userEvent.tab();
/** Starts a new entry on Sunday. */
const userAddsEntry = () =>
  button(/^Add an entry on Sun/)
    .first()
    .click();
async function userAddsWork(from: string, until: string) {
  await userAddsEntry();
  await inTime.fill(from);
  await outTime.fill(until);
}

/**
 * Opens the time card of an employee. By default it is Omar Khalil, who forgot to clock out on the
 * first day of the last pay period.
 */
async function open({ width = 1200, visitor = signIn('admin'), name = 'Khalil, Omar' } = {}) {
  await page.viewport(width, 900);
  const { world, company } = visitor;
  world.setClock('2026-03-16T15:00:00-04:00');
  addManifests(manifest);
  const state = inject(GlobalStateService);
  await state.setState({ app, clients: [company] });
  const book = world.book('time', company.caid);
  const person = book.people.find(({ lastName }) => name.startsWith(lastName))!;
  const { UserID, FirstName, LastName } = book.nameOf(person);
  const element = await openHostedComponent(app, 'applications');
  const context = {
    fromDate: '2026-03-02',
    toDate: '2026-03-15',
    navigationMode: 'PayPeriod',
    selectedEE: { UserID, FirstName, LastName },
  };
  void element.load({ proposed: state.getState(), current: state.getState() }, context);
  await expect.element(page.getByRole('heading', { name })).toBeVisible();
  const day = '2026-03-03';
  const punches = () => book.shiftsOf(person, day)[0]!.punches;
  /** Moves the last punch of that day by a minute. */
  const colleagueMovesPunch = () => {
    const last = punches().at(-1)!;
    book.replaceShifts(person, day, [
      { day, punches: punches().with(-1, { ...last, at: last.at + 60_000 }) },
    ]);
  };
  /** Deletes the work before the meal. */
  const colleagueDeletesEntry = () =>
    book.replaceShifts(person, day, [{ day, punches: punches().slice(2) }]);
  /** Adds the same hours to the following Sunday. */
  const colleagueAddsWorkOnSunday = () => {
    const fiveDays = 5 * 86_400_000;
    book.replaceShifts(person, day, [
      {
        day: '2026-03-08',
        punches: punches().map((one) => ({ ...one, id: one.id + 1e6, at: one.at + fiveDays })),
      },
    ]);
  };
  return {
    ...visitor,
    colleagueMovesPunch,
    colleagueDeletesEntry,
    colleagueAddsWorkOnSunday,
  };
}

test('Saving shows a colleague’s change to the entry first and keeps what the user typed', async () => {
  const { colleagueMovesPunch, bodiesSentTo } = await open();
  await button(/^Out punch missing/).click();
  await expect.element(inTime).toHaveValue('10:32 AM');
  await outTime.fill('5p');
  colleagueMovesPunch();
  await button('Save').click();
  await expect.element(page.getByText('Someone else changed this entry')).toBeVisible();
  await expect.element(inTime).toHaveValue('10:33 AM');
  await expect.element(outTime).toHaveValue('5:00 PM');
  await button('Save').click();
  await expect.element(savedMessage).toBeInTheDocument();
  expect(bodiesSentTo(saveOperation)).toHaveLength(1);
});

test('Selecting another entry of the same day opens that entry for editing', async () => {
  await open();
  await button(/^In punch/)
    .first()
    .click();
  await expect.element(inTime).not.toHaveValue('10:32 AM');
  await button(/^Out punch missing/).click();
  await expect.element(inTime).toHaveValue('10:32 AM');

  await userAddsEntry();
  await inTime.fill('9a');
  await userAddsEntry();
  await button('Leave without saving').click();
  await expect.element(inTime).not.toHaveValue('9:00 AM');
});

test('Saving an entry that a colleague has deleted says so and keeps the form', async () => {
  const { colleagueDeletesEntry } = await open();
  await button(/^In punch/)
    .first()
    .click();
  await inTime.fill('6a');
  colleagueDeletesEntry();
  await button('Save').click();
  await expect.element(page.getByText('Someone else deleted this entry.')).toBeVisible();
  await expect.element(inTime).toHaveValue('6:00 AM');
});

test('Hours that a colleague has just added are shown before more are saved for that day', async () => {
  const { colleagueAddsWorkOnSunday, bodiesSentTo } = await open();
  await userAddsWork('9p', '11p');
  colleagueAddsWorkOnSunday();
  await button('Save').click();
  await expect.element(page.getByText(/^Someone else just changed this/)).toBeVisible();
  expect(bodiesSentTo(saveOperation)).toEqual([]);
  await button('Save').click();
  await expect.element(savedMessage).toBeInTheDocument();
});

test('A new entry is saved once, even after a double click and a lost response', async () => {
  const { loseNextAnswer, bodiesSentTo } = await open();
  await userAddsWork('9a', '11a');
  loseNextAnswer(saveOperation);
  await userEvent.dblClick(button('Save'));
  await expect.element(savedMessage).toBeInTheDocument();
  await expect.element(button(/^In punch: 9:00 AM/)).toBeVisible();
  expect(bodiesSentTo(saveOperation)).toHaveLength(1);
});

test('An entry gets the same times regardless of the order in which its fields are filled', async () => {
  await open();
  const fields = {
    In: page.getByRole('combobox', { name: 'In punch' }),
    Out: page.getByRole('combobox', { name: 'Out punch' }),
    from: inTime,
    until: outTime,
  };
  await expectSameInAnyOrder({
    fields: {
      In: ['Begin meal', 'End meal'],
      Out: ['Begin meal'],
      from: ['10p', '9a'],
      until: ['6a', '11a'],
    },
    open: userAddsEntry,
    enter: (name, value) =>
      name === 'In' || name === 'Out'
        ? fields[name].selectOptions(value)
        : fields[name].fill(value),
    async outcome() {
      await leaveField();
      const form = inTime.element().closest('form')!;
      const values = [
        ...form.querySelectorAll<HTMLInputElement | HTMLSelectElement>('input, select'),
      ].map(({ value }) => value);
      await button('Cancel').click();
      await button('Leave without saving').click();
      return values;
    },
  });
});

test('Clearing the out punch resets its day, and an end after midnight falls on the next day', async () => {
  await open();
  await userAddsEntry();
  const outDay = page.getByLabelText('Day').nth(1);
  const proposedDay = ((await outDay.element()) as HTMLInputElement).value;
  await outDay.fill('2026-03-12');
  await button('Clear: Out punch').click();
  await expect.element(outDay).toHaveValue(proposedDay);
  await inTime.fill('10p');
  await outTime.fill('6a');
  await leaveField();
  await expect.element(outDay).not.toHaveValue(proposedDay);
});

test('Time off isn’t saved with unreadable hours or more than 24 of them', async () => {
  const { bodiesSentTo } = await open();
  await userAddsEntry();
  await page.getByRole('combobox', { name: 'Type' }).selectOptions('Unpaid time off');
  await page.getByRole('textbox', { name: 'From' }).fill('9a');
  const hours = page.getByRole('textbox', { name: 'Hours' });
  for (const wrong of ['eight', '25']) {
    await hours.fill(wrong);
    await button('Save').click();
    await expect.element(hours).toBeInvalid();
  }
  expect(bodiesSentTo('SAVE_')).toEqual([]);
});

test('Changing a new entry after a lost response updates it instead of adding a second one', async () => {
  const { loseNextAnswer, conditions } = await open();
  await userAddsWork('9a', '11a');
  loseNextAnswer(saveOperation);
  conditions.add({ address: 'GET_TIMECARD', status: 500, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await inTime.fill('10a');
  await button('Save').click();
  await expect.element(savedMessage).toBeInTheDocument();
  await expect.element(button(/^In punch: 10:00 AM/)).toBeVisible();
  await expect.element(button(/^In punch: 9:00 AM/)).not.toBeInTheDocument();
});

test('An entry that was saved despite a lost response is on the time card after the user cancels', async () => {
  const { bodiesSentTo, conditions, loseNextAnswer, holdNextAnswer } = await open();
  await userAddsWork('9a', '11a');
  loseNextAnswer(saveOperation, 504);
  const release = holdNextAnswer(saveOperation);
  await button('Save').click();
  await expect.poll(() => bodiesSentTo(saveOperation)).toHaveLength(1);
  // The check whether the entry was saved fails, too.
  conditions.add({ address: 'GET_TIMECARD', status: 500, times: 1 });
  release();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Cancel').click();
  await button('Leave without saving').click();
  await expect.element(button(/^In punch: 9:00 AM/)).toBeVisible();
});

test.each([
  {
    more: /^More for Tue, Mar 3/,
    item: /^Delete all/,
    save: 'Delete',
    operation: 'DELETE_PUNCHES',
    done: 'Deleted.',
  },
  {
    more: /^More for Tue, Mar 3/,
    item: /^Move all/,
    save: 'Move',
    operation: 'MOVE_ENTRIES',
    done: 'Moved.',
  },
  {
    more: /^More for Work, 10:32 AM/,
    item: /^Modifiers/,
    save: 'Save',
    operation: 'SAVE_MODIFIERS',
    done: 'The modifiers are saved.',
  },
])(
  '$operation works after a colleague’s change and a retry, even if the response is lost',
  async ({ more, item, save, operation, done }) => {
    const { colleagueMovesPunch, loseNextAnswer, bodiesSentTo } = await open();
    await button(more).first().click();
    await menuitem(item).click();
    if (operation === 'MOVE_ENTRIES') await page.getByLabelText('To which day?').fill('2026-03-08');
    if (operation === 'SAVE_MODIFIERS')
      await page.getByRole('checkbox', { name: 'Excuse' }).click();
    colleagueMovesPunch();
    await button(save).click();
    await expect.element(page.getByText('Someone else just changed this time card')).toBeVisible();
    loseNextAnswer(operation);
    await button(save).click();
    await expect.element(page.getByText(done)).toBeInTheDocument();
    expect(bodiesSentTo(operation)).toHaveLength(1);
  },
);

test('The history of a moved entry shows its old and new day', async () => {
  await open();
  await button(/^More for Tue, Mar 3/).click();
  await menuitem(/^Move all/).click();
  await page.getByLabelText('To which day?').fill('2026-03-02');
  await button('Move').click();
  await expect.element(page.getByText('Moved.')).toBeVisible();
  await button(/^More for Work/)
    .first()
    .click();
  await menuitem('Change history').click();
  await expect.element(page.getByText(/^Tue, Mar 3 · \d/)).toBeVisible();
  await expect.element(page.getByText(/^Mon, Mar 2 · \d/)).toBeVisible();
});

test('Approving an entry succeeds without an error even if the response is lost', async () => {
  const { loseNextAnswer } = await open();
  await button(/^More for Work/)
    .last()
    .click();
  loseNextAnswer('TIMECARD.APPROVE');
  await menuitem('Approve').click();
  await expect.element(page.getByText('The entry is approved.')).toBeInTheDocument();
  await expect.element(page.getByText('Something went wrong')).not.toBeInTheDocument();
});

test('Two entries approved in quick succession are both approved', async () => {
  const { holdNextAnswer, bodiesSentTo } = await open({ name: 'Bennett, Cole' });
  const release = holdNextAnswer('TIMECARD.APPROVE');
  const approve = menuitem('Approve');
  const menus = button(/^More for Work/);
  await menus.nth(0).click();
  await approve.click();
  await menus.nth(1).click();
  await expect.element(approve).toBeDisabled();
  release();
  await approve.click();
  await expect.poll(() => bodiesSentTo('TIMECARD.APPROVE')).toHaveLength(2);
  await expect.element(page.getByText('The entry is approved.').last()).toBeInTheDocument();
});

test('A period without missing punches doesn’t offer to add any', async () => {
  await open();
  const add = button('Add missing punches');
  await expect.element(add).toBeVisible();
  await button('Next period').click();
  await expect.element(page.getByRole('heading', { name: 'Mar 16 – 29' })).toBeVisible();
  await expect.element(add).not.toBeInTheDocument();
});

test('Approving a period succeeds even if the response is lost and the first checks fail', async () => {
  const { loseNextAnswer, conditions } = await open({ name: 'Bennett, Cole' });
  loseNextAnswer('TIMECARD.APPROVE');
  conditions.add({ address: 'GET_TIMECARD', status: 503, times: 2 });
  await button('Approve period').click();
  await expect.element(page.getByText('The time card is approved.')).toBeInTheDocument();
  await expect.element(page.getByText('Something went wrong')).not.toBeInTheDocument();
});

test.each([
  ['admin', 'Different pay rate: $34.50'],
  ['supervisor', 'Different pay rate'],
])(
  'Signed in as %s, the user sees this modifier in the entry details: %s',
  async (username, shown) => {
    const visitor = signIn(username);
    const Modifiers = [
      { ModifierID: 1, ModifierName: 'Different pay rate', OverridenPayRate: '34.50' },
    ];
    visitor.alter('ADMIN.TIMECARD.GET_TIMECARD', ({ TimeCard }) => {
      for (const { TimeCardShiftDetails = [] } of TimeCard?.Days ?? [])
        for (const one of TimeCardShiftDetails) Object.assign(one, { Modifiers });
    });
    await open({ visitor, name: 'Chowdhury, Anika' });
    await button(/^More for .* AM/)
      .first()
      .click();
    await menuitem('Details').click();
    await expect.element(page.getByText(shown, { exact: true })).toBeVisible();
  },
);

test('The preference to show locations applies to the time card and to pay adjustments', async () => {
  const visitor = signIn('admin');
  await timeAccount(visitor.company).call('EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE', {
    UserPreference: { DisplayedOrgUnit: 2 },
  });
  await open({ visitor, name: 'Bennett, Cole' });
  for (const name of ['Time card', 'Pay adjustments']) {
    await page.getByRole('tab', { name }).click();
    const place = page
      .getByRole('tabpanel', { name })
      .getByRole('cell', { name: 'Main Street', exact: true });
    await expect.element(place.first()).toBeVisible();
  }
});

test('On a phone, links lead from the time card to a day and an entry, and back again', async () => {
  await open({ width: 390 });
  await button(/Missing punches/).click();
  await button('Edit').nth(1).click();
  await outTime.fill('5p');
  await page.getByRole('link', { name: /day, / }).click();
  await button('Stay').click();
  await button('Save').click();
  await expect.element(savedMessage).toBeInTheDocument();
  await expect.element(page.getByRole('heading', { name: /5:00 PM/ })).toBeVisible();
  await page.getByRole('link', { name: 'Khalil, Omar' }).click();
  await expect.element(page.getByRole('tab', { name: 'Totals' })).toBeVisible();
});
