import { addDays } from '@vandrel/core/day';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { durationTypes, serviceStatusCodes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import type { ShiftRequester } from '@vandrel/time/tasks';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { savePreference } from '../save-preference';
import { Inbox } from './inbox';

const drawer = page.getByRole('dialog').last();
const row = (...parts: string[]) =>
  parts.reduce((found, text) => found.filter({ hasText: text }), page.getByRole('button')).first();
const press = async (name: string) => {
  const found = drawer.getByRole('button', { name, exact: true });
  await expect.element(found).toBeEnabled();
  await found.click();
};
const openInbox = (username = 'admin') => openApplication(manifest, 'TAA_ADMIN_TASKS', username);
type Visitor = Awaited<ReturnType<typeof openInbox>>;

/** Khalil and their time off request in the sample service, where colleagues can change it. */
function khalilIn({ world }: Visitor) {
  const { people, timeOff } = world.book('time', 'A10071');
  const khalil = people.find(({ lastName }) => lastName === 'Khalil')!;
  const requestOfKhalil = () => timeOff.pendingRequests().find(({ weid }) => weid === khalil.weid)!;
  return { khalil, timeOff, requestOfKhalil };
}
const hoursOf = ({ days }: { days: readonly { seconds: number }[] }) =>
  days.map(({ seconds }) => seconds / 3600);

test('A manager decides each requested day separately, and the comment stays after a refusal', async () => {
  const { bodiesSentTo, conditions, alter } = await openInbox();
  alter('GET_REQUEST', (answer) => Object.assign(answer, { AvailableTimeOffBalance: 17.13 }));
  await row('Usmani', 'Time off').click();
  await expect.element(drawer.getByText('1.13 h')).toBeVisible();
  await press('Approve or deny each day');
  await drawer.getByRole('checkbox').last().click();
  await press('Submit');
  await drawer.getByRole('textbox').fill('Only the first day');
  conditions.add({ address: 'DECIDE_REQUEST', refusal: 'Not today.', times: 1 });
  await press('Submit');
  await expect.element(drawer.getByText('Not today.')).toBeVisible();
  await press('Submit');
  await expect.element(drawer.getByRole('textbox')).toHaveValue('Only the first day');
  await drawer.getByRole('button', { name: 'Submit' }).dblClick();
  await expect
    .element(page.getByText('Some days are approved, the others are denied.'))
    .toBeVisible();
  const [, decision, ...others] = bodiesSentTo('DECIDE_REQUEST');
  expect(decision.Days).toMatchObject([{ IsApproved: true }, { IsApproved: false }]);
  expect(others).toEqual([]);
  await expect.element(row('Usmani', 'Time off')).not.toBeInTheDocument();
  await expect.poll(() => document.activeElement?.textContent).toContain('Alvarez, Marisol');
});

test('A comp time request with an unknown status can still be decided', async () => {
  const { alter } = await openInbox();
  alter('GET_COMP_TIME_REQUESTS', (answer) => Object.assign(answer, { RequestStatus: 7 }));
  await row('Comp time').click();
  await expect.element(drawer.getByRole('button', { name: 'Approve' })).toBeEnabled();
});

test('Days added to a request are checked against colleagues’ time off and approved with the others', async () => {
  const { bodiesSentTo } = await openInbox();
  await row('Khalil', 'Time off').click();
  await press('Edit');
  const last = drawer.getByLabelText('Last day');
  await expect.element(last).toBeVisible();
  const former = (last.element() as HTMLInputElement).value;
  // Time off can't be longer than 92 days, also in a changed request.
  await last.fill(addDays(former, 100));
  await expect.element(drawer.getByText(/92/)).toBeVisible();
  await last.fill(addDays(former, 3));
  await drawer.getByLabelText('Hours per day').fill('2');
  await drawer.getByLabelText('Reason for the change').fill('Three days more');
  await press('Save');
  await expect.element(page.getByText('The request is saved.')).toBeVisible();
  await expect.poll(() => bodiesSentTo('GET_OTHER_PEOPLE_TIME_OFF_REQUESTS')).toHaveLength(2);
  const [before, present] = bodiesSentTo('GET_OTHER_PEOPLE_TIME_OFF_REQUESTS');
  expect(present.EndDateTime > before.EndDateTime).toBe(true);
  await press('Approve');
  await expect.element(drawer.getByRole('textbox')).toBeVisible();
  await press('Approve');
  await expect.element(page.getByText('The request is approved.')).toBeVisible();
  const { Days } = bodiesSentTo('DECIDE_REQUEST')[0];
  expect(Days.length).toBeGreaterThan(2);
  expect(Days.every((day: { IsApproved: boolean }) => day.IsApproved)).toBe(true);
});

test('Editing a time off request keeps approved days, half days and a type that a colleague has changed', async () => {
  const { khalil, timeOff, requestOfKhalil } = khalilIn(await openInbox());
  const request = requestOfKhalil();
  const firstDay = request.days[0]!;
  Object.assign(firstDay, { seconds: 4 * 3600, status: 'Approved' });
  await row('Khalil', 'Time off').click();
  await press('Edit');
  await drawer.getByLabelText('Reason for the change').fill('As agreed');
  // In the meantime, a colleague changes the type.
  const otherType = timeOff.typesOf(khalil, firstDay.day).find((type) => type !== request.type)!;
  request.type = otherType;
  await press('Save');
  await expect.element(page.getByText('The request is saved.')).toBeVisible();
  expect(hoursOf(requestOfKhalil())).toEqual([4, 8]);
  expect(request.type).toBe(otherType);

  await press('Edit');
  await drawer.getByLabelText('Hours per day').fill('2');
  await drawer.getByLabelText('Reason for the change').fill('As agreed');
  // In the meantime, a colleague approves the request.
  const approved = requestOfKhalil();
  for (const day of approved.days) day.status = 'Approved';
  await press('Save');
  await expect.element(drawer.getByText('Someone has already handled this')).toBeVisible();
  expect(hoursOf(approved)).toEqual([4, 8]);
  await press('Cancel');
  await button('Leave without saving').click();
  await expect.element(drawer.getByRole('heading', { name: 'Time off' })).toBeVisible();
  await expect.element(drawer.getByRole('button', { name: 'Approve' })).not.toBeInTheDocument();
});

test('With hours shown as "7:30", a time off request uses that format and rejects "7.30"', async () => {
  const { bodiesSentTo } = await openInbox();
  await savePreference(timeAccount(), { TimeDurationType: durationTypes.MINUTES });
  await row('Khalil', 'Time off').click();
  await press('Edit');
  const hours = drawer.getByLabelText('Hours per day');
  await expect.element(hours).toHaveValue('8:00');
  await drawer.getByLabelText('Reason for the change').fill('As agreed');
  await hours.fill('7.30');
  await press('Save');
  await expect.element(hours).toBeInvalid();
  await hours.fill('7:30');
  await press('Save');
  await expect.element(page.getByText('The request is saved.')).toBeVisible();
  expect(bodiesSentTo('EDIT_REQUEST')).toMatchObject([{ HoursPerDay: 7.5 }]);
});

test('Changing only the type of a request keeps its skipped workdays and a colleague’s new dates', async () => {
  const { requestOfKhalil } = khalilIn(await openInbox());
  const requestedDays = () => requestOfKhalil().days.map(({ day }) => day);
  const [first, last] = requestOfKhalil().days;
  last!.day = addDays(first!.day, 7);
  await row('Khalil', 'Time off').click();
  await press('Edit');
  await drawer.getByLabelText('Time off type').selectOptions('Unpaid time off (No limit)');
  // In the meantime, a colleague moves the last day.
  last!.day = addDays(first!.day, 8);
  const daysOfColleague = requestedDays();
  await drawer.getByLabelText('Reason for the change').fill('As agreed');
  await press('Save');
  await expect.element(page.getByText('The request is saved.')).toBeVisible();
  expect(requestedDays()).toEqual(daysOfColleague);
});

test('Saving a time off request doesn’t overwrite days that a colleague has changed since', async () => {
  const visitor = await openInbox();
  const { requestOfKhalil } = khalilIn(visitor);
  await row('Khalil', 'Time off').click();
  await press('Edit');
  const last = drawer.getByLabelText('Last day');
  await expect.element(last).toBeVisible();
  await last.fill(addDays((last.element() as HTMLInputElement).value, 3));
  await drawer.getByLabelText('Reason for the change').fill('Three days more');
  // In the meantime, a colleague removes the last day.
  requestOfKhalil().days.pop();
  await press('Save');
  await expect.element(drawer.getByText('Someone else changed this to')).toBeVisible();
  expect(visitor.bodiesSentTo('EDIT_REQUEST')).toEqual([]);
});

test('The hours of a request can be changed back after the response to a save was lost', async () => {
  const visitor = await openInbox();
  const { requestOfKhalil } = khalilIn(visitor);
  await row('Khalil', 'Time off').click();
  await press('Edit');
  await drawer.getByLabelText('Reason for the change').fill('Half days');
  const hours = drawer.getByLabelText('Hours per day');
  await hours.fill('4');
  visitor.loseNextAnswer('EDIT_REQUEST', 502);
  await press('Save');
  await expect.element(drawer.getByText('Something went wrong')).toBeVisible();
  await hours.fill('8');
  await press('Save');
  await expect.element(page.getByText('The request is saved.')).toBeVisible();
  expect(hoursOf(requestOfKhalil())).toEqual([8, 8]);
});

test('The amount of a pay adjustment can be changed back after the response to a save was lost', async () => {
  const { loseNextAnswer } = await openInbox();
  await row('Bennett', 'Pay adjustment').click();
  await press('Edit');
  const amount = drawer.getByLabelText('Amount in dollars');
  await amount.fill('60');
  loseNextAnswer('SAVE_PAY_ADJUSTMENT_DATA', 502);
  await press('Save');
  await expect.element(drawer.getByText('Something went wrong')).toBeVisible();
  await press('Save');
  await expect.element(drawer.getByText('$60.00')).toBeVisible();
  await press('Edit');
  await amount.fill('70');
  loseNextAnswer('SAVE_PAY_ADJUSTMENT_DATA', 502);
  await press('Save');
  await expect.element(drawer.getByText('Something went wrong')).toBeVisible();
  await amount.fill('17.50');
  await press('Save');
  await expect.element(drawer.getByText('$17.50')).toBeVisible();
});

test('A supervisor who can’t see balances can edit a time off request', async () => {
  await openInbox('supervisor');
  await row('Alvarez', 'Time off').click();
  await press('Edit');
  await drawer.getByLabelText('Reason for the change').fill('As agreed');
  await press('Save');
  await expect.element(page.getByText('The request is saved.')).toBeVisible();
});

const nothingToDo = drawer.getByText('There’s nothing left to do here');

test('A request that a colleague has already decided says so and leaves the list', async () => {
  const { requestOfKhalil } = khalilIn(await openInbox());
  await expect.element(row('Khalil', 'Time off')).toBeVisible();
  const decided = { by: 'Rita Moreno', on: '2026-03-09T10:00:00Z' };
  for (const day of requestOfKhalil().days) Object.assign(day, { status: 'Approved', decided });
  await row('Khalil', 'Time off').click();
  await expect.element(nothingToDo).toBeVisible();
  await expect.element(drawer).toHaveTextContent('Approved byRita Moreno');
  await expect.element(row('Khalil', 'Time off')).not.toBeInTheDocument();
});

test('A task that the service no longer knows says so, and its drawer closes without a question', async () => {
  const { conditions, bodiesSentTo } = await openInbox();
  await row('Moreno', 'Offered shift').click();
  conditions.add({
    address: 'DECIDE_SHIFT_SWAP_REQUEST',
    body: { Success: false, StatusCode: serviceStatusCodes.INVALID_REQUEST },
    times: 1,
  });
  await press('Deny');
  await expect.element(nothingToDo).toBeVisible();
  await press('Close');
  await expect.element(drawer).not.toBeInTheDocument();
  expect(bodiesSentTo('DECIDE_SHIFT_SWAP_REQUEST')).toHaveLength(1);
});

test('A task of another company can’t be decided', async () => {
  const { conditions } = await openInbox();
  conditions.add({
    address: 'GET_TIMECARD_EXCEPTION',
    body: { Success: false, StatusCode: serviceStatusCodes.CUSTOMER_NOT_FOUND },
    times: 1,
  });
  await page.getByText('Absent from a scheduled shift').last().click();
  await expect.element(drawer.getByText('This belongs to another company')).toBeVisible();
  await expect.element(drawer.getByRole('button', { name: 'Acknowledge' })).not.toBeInTheDocument();
});

test('A manager is warned before deciding a request that another manager has changed or decided', async () => {
  const { alter, bodiesSentTo } = await openInbox();
  const approve = async () => {
    await press('Approve');
    await expect.element(drawer.getByRole('textbox')).toBeVisible();
    await press('Approve');
  };
  await row('Khalil', 'Time off').click();
  await expect.element(drawer).toHaveTextContent(/Requested\d/);
  alter('GET_REQUEST', (answer) => Object.assign(answer, { RequestedHours: 3 }));
  await approve();
  await button('Reload').click();
  await expect.element(drawer).toHaveTextContent('Requested3');
  alter('GET_REQUEST', (answer) => {
    answer.RequestStatus = 'Denied';
    for (const day of answer.TimeOffRequestDetails)
      Object.assign(day, { DetailStatus: 'Denied', ActionedBy: 'Rita Moreno' });
  });
  await approve();
  await expect.element(nothingToDo).toBeVisible();
  await expect.element(drawer).toHaveTextContent('Denied byRita Moreno');
  expect(bodiesSentTo('DECIDE_REQUEST')).toEqual([]);
});

test('A decision counts as made if only its response was lost, but not if the request never arrived', async () => {
  const { conditions, loseNextAnswer, bodiesSentTo } = await openInbox();
  await row('Moreno', 'Offered shift').click();
  conditions.add({ address: 'DECIDE_SHIFT_SWAP_REQUEST', status: 504, times: 1 });
  await press('Deny');
  await expect.element(drawer.getByText('Something went wrong')).toBeVisible();
  loseNextAnswer('DECIDE_SHIFT_SWAP_REQUEST', 504);
  await press('Deny');
  await expect.element(page.getByText('The request is denied.')).toBeVisible();
  await expect.element(row('Moreno', 'Offered shift')).not.toBeInTheDocument();
  expect(bodiesSentTo('DECIDE_SHIFT_SWAP_REQUEST')).toHaveLength(2);
});

test.each([
  ['approves again, and the request counts as approved', 'Approve', 'The request is approved.'],
  ['denies instead, and it is too late', 'Deny', 'There’s nothing left to do here'],
])(
  'After the response to an approval and the connection are lost, a manager %s',
  async (_what, secondDecision, message) => {
    const { conditions, loseNextAnswer, bodiesSentTo, holdNextAnswer } = await openInbox();
    const decide = async (button: string) => {
      await press(button);
      await expect.element(drawer.getByRole('textbox')).toBeVisible();
      await press(button);
    };
    await row('Khalil', 'Time off').click();
    const releaseAnswer = holdNextAnswer('DECIDE_REQUEST');
    loseNextAnswer('DECIDE_REQUEST', 504);
    await decide('Approve');
    await expect.poll(() => bodiesSentTo('DECIDE_REQUEST')).toHaveLength(1);
    conditions.add({ address: 'GET_REQUEST', status: 504, times: 4 });
    releaseAnswer();
    await expect.element(drawer.getByText('Something went wrong')).toBeVisible();
    await decide(secondDecision);
    await expect.element(page.getByText(message)).toBeVisible();
    expect(bodiesSentTo('DECIDE_REQUEST')).toHaveLength(1);
  },
);

test('A missing punch needs a note if the company requires notes for time card changes', async () => {
  const { alter, bodiesSentTo, user } = await openInbox('supervisor');
  alter('FEATURE_ACCESS_TEMPLATE', ({ FeatureAccessTemplateDetailSettings: settings }) =>
    settings.push({ AdditionalSettingsType: 'REQUIRE_MANAGER_NOTE_WITH_EDIT', IsEnabled: true }),
  );
  timeAccount(user.clients[0]!).forget('access');
  await row('Alvarez', 'Missing punch').click();
  await drawer.getByLabelText('Time').fill('3:45');
  await press('Save');
  await expect.element(drawer.getByLabelText('Your note')).toBeInvalid();
  expect(bodiesSentTo('ADD_MISSING_PUNCHES')).toEqual([]);
  await drawer.getByLabelText('Your note').fill('Clock was offline');
  await press('Save');
  await expect.element(page.getByText('The punch is added.')).toBeVisible();
});

test('A missing punch that can’t be added stays in the form, and closing the drawer asks first', async () => {
  const { conditions, bodiesSentTo } = await openInbox();
  await row('Haas', 'Missing punch').click();
  const day = drawer.getByLabelText('Day');
  await expect.element(day).toBeVisible();
  const { value } = day.element() as HTMLInputElement;
  await day.fill('2030-01-05');
  await drawer.getByLabelText('Time').fill('3:45');
  await press('Save');
  await expect.element(drawer.getByText('within 24 hours after the in punch')).toBeVisible();
  await day.fill(value);
  conditions.add({
    address: 'ADD_MISSING_PUNCHES',
    refusal: 'This time is in the future.',
    times: 1,
  });
  await press('Save');
  await expect.element(drawer.getByText('This time is in the future.')).toBeVisible();
  await press('Close');
  await button('Leave without saving').click();
  await expect.element(drawer).not.toBeInTheDocument();

  await row('Haas', 'Missing punch').click();
  await press('Close');
  await button('Stay').click();
  await press('Cancel');
  await expect.element(drawer).not.toBeInTheDocument();

  await row('Haas', 'Missing punch').click();
  // The other punch was in the morning, so 3:45 means the afternoon.
  await drawer.getByLabelText('Time').fill('3:45');
  await press('Save');
  await expect.element(page.getByText('The punch is added.')).toBeVisible();
  await expect.element(row('Haas', 'Missing punch')).not.toBeInTheDocument();
  expect(bodiesSentTo('ADD_MISSING_PUNCHES')).toMatchObject([
    {},
    { Punches: [{ TransactionLocalDateTime: expect.stringContaining('T15:45') }] },
  ]);
});

test('A manager who can’t see the amount of a pay adjustment can edit only its note', async () => {
  const { alter, bodiesSentTo } = await openInbox();
  alter('GET_PAY_ADJUSTMENT_DATA', (answer) =>
    Object.assign(answer, { Amount: null, PayPerUnit: null }),
  );
  await row('Nwosu', 'Pay adjustment').click();
  await expect.element(drawer.getByText('You can’t see amounts')).toBeVisible();
  await press('Edit');
  await expect.element(drawer.getByLabelText('Amount in dollars')).not.toBeInTheDocument();
  await drawer.getByLabelText('Note').fill('For December');
  await press('Save');
  await expect.element(drawer.getByText('For December')).toBeVisible();
  expect(Object.keys(bodiesSentTo('SAVE_PAY_ADJUSTMENT_DATA')[0])).toEqual([
    'userId',
    'payAdjustmentDataID',
    'HashCode',
    'Notes',
  ]);
  await press('Acknowledge');
  await expect.element(page.getByText('The pay adjustment is acknowledged.')).toBeVisible();
});

test('An amount isn’t saved if a colleague has changed the type of the pay adjustment', async () => {
  const { bodiesSentTo } = await openInbox();
  await row('Nwosu', 'Pay adjustment').click();
  await press('Edit');
  await drawer.getByLabelText('Amount in dollars').fill('60');
  const [{ userId, payAdjustmentDataID }] = bodiesSentTo('GET_PAY_ADJUSTMENT_DATA');
  const colleagueChangesItToMiles = () =>
    timeAccount().call('UPDATEPAYADJUSTMENTDATAV2', {
      UserId: userId,
      PayAdjustmentDataID: payAdjustmentDataID,
      MgrApproved: false,
      Note: '',
      UseExtendedCheck: true,
      UseEnhancedValidation: true,
      PayAdjustmentDataModel: {
        Unit: 8,
        PayAdjustmentID: 1,
        PayAdjustmentDate: '2026-12-22T00:00:00',
        JCDetailID: 0,
        LDDetailID: 0,
      },
    } as any);
  await colleagueChangesItToMiles();
  await press('Save');
  await expect.element(page.getByText('Someone else made a change')).toBeVisible();
  await button('Reload').click();
  await expect.element(drawer.getByText('Mileage')).toBeVisible();
  await expect.element(drawer.getByText('8.00 miles')).toBeVisible();
});

const miles = { UseFormula: true, UnitLabel: 'miles', OperatorType: 0 };
test.each<{ what: string; change: object; label: string; value: string }>([
  {
    what: 'comes without its id and its hash code',
    change: { ...miles, PayAdjustmentDataID: undefined, HashCode: undefined, Unit: 7 },
    label: 'miles',
    value: '7',
  },
  {
    what: 'has an amount but no units',
    change: { Unit: 0, Amount: 25 },
    label: 'Amount',
    value: '25',
  },
  {
    what: 'is a deduction without units',
    change: { Unit: null, Amount: -25 },
    label: 'Amount',
    value: '25',
  },
  {
    what: 'has empty figures and an unknown formula',
    change: { ...miles, Unit: '', PayPerUnit: '', OperatorType: 7 },
    label: 'miles',
    value: '',
  },
])(
  'A manager can correct and acknowledge a pay adjustment that $what',
  async ({ change, label, value }) => {
    const { alter, bodiesSentTo } = await openInbox();
    alter('GET_PAY_ADJUSTMENT_DATA', (answer) => Object.assign(answer, change));
    await row('Nwosu', 'Pay adjustment').click();
    await press('Edit');
    const figure = drawer.getByLabelText(label);
    await expect.element(figure).toBeVisible();
    expect((figure.element() as HTMLInputElement).value.replace('.00', '')).toBe(value);
    if (!value) await figure.fill('12.5');
    await drawer.getByLabelText('Note').fill('For December');
    await press('Save');
    await expect.element(drawer.getByText('For December')).toBeVisible();
    await press('Acknowledge');
    await expect.element(page.getByText('The pay adjustment is acknowledged.')).toBeVisible();
    const [{ PayAdjustments }] = bodiesSentTo('ACKNOWLEDGE_PAY_ADJUSTMENTS');
    expect(PayAdjustments).toEqual([
      { PayAdjustmentDataID: expect.any(Number), HashCode: expect.stringMatching(/./) },
    ]);
  },
);

test('One of several requesters gets the open shift, with a warning about conflicts and overtime', async () => {
  const { bodiesSentTo } = await openInbox();
  await row('Ishii', 'Open shift request').click();
  await drawer.getByLabelText('Santos').click();
  await drawer.getByLabelText('Ishii').click();
  await expect.element(drawer.getByText('No shifts are left.')).toBeVisible();
  // The button denies all requesters, not only the selected one.
  await expect.element(drawer.getByRole('button', { name: 'Deny all' })).toBeVisible();
  await press('Approve');
  await expect
    .element(
      page.getByText(/is off at that time: Leilani Santos.*put Leilani Santos into overtime/),
    )
    .toBeVisible();
  await button('Cancel').last().click();
  await drawer.getByLabelText('Santos').click();
  await drawer.getByLabelText('Ishii').click();
  await press('Approve');
  await expect.element(page.getByText('The request is approved.')).toBeVisible();
  const [decision, ...others] = bodiesSentTo('DECIDE_SHIFT_SWAP_REQUEST');
  expect(decision.ShiftSwapRequestIDs).toHaveLength(1);
  expect(others).toEqual([]);
});

test('The inbox is empty only if both task lists have loaded without tasks', async () => {
  const { company, alter, conditions } = signIn('admin');
  alter('TASK_LIST_FOR_USER', (answer) => Object.assign(answer, { taskList: [], totalCount: 0 }));
  conditions.add({ address: 'GET_APPROVAL_TASK_LIST', status: 500, times: 1 });
  const tasks = new Inbox();
  for (const end of tasks.connect({ id: 'TAA_ADMIN_TASKS', company })) onTestFinished(end);
  await expect.poll(() => tasks.approvals.load.state).toBe('failed');
  await expect.poll(() => tasks.actionItems.load.state).toBe('loaded');
  expect(tasks.isEmpty).toBe(false);
  await tasks.approvals.load.reload();
  expect(tasks.isEmpty).toBe(true);
});

test('Tasks are listed even if the service doesn’t support preferences', async () => {
  const { company, conditions } = signIn('admin');
  conditions.add({ address: 'GET_USER_PREFERENCE_ASSIGNMENT', status: 404 });
  const tasks = new Inbox();
  for (const end of tasks.connect({ id: 'TAA_ADMIN_TASKS', company })) onTestFinished(end);
  await expect.poll(() => tasks.approvals.count).toBeGreaterThan(0);
  await expect.poll(() => tasks.actionItems.count).toBeGreaterThan(0);
});

test('A shift that a colleague has moved is shown again before a manager approves a request for it', async () => {
  const { alter, bodiesSentTo } = await openInbox();
  await row('Ishii', 'Open shift request').click();
  await drawer.getByLabelText('Ishii').click();
  alter('GET_SHIFT_SWAP_REQUEST', (answer) =>
    Object.assign(answer, { EndDateTime: answer.EndDateTime.replace(/T.*/, 'T23:45:00') }),
  );
  await press('Approve');
  await button('Reload').click();
  await expect.element(drawer).toHaveTextContent('11:45 PM');
  expect(bodiesSentTo('DECIDE_SHIFT_SWAP_REQUEST')).toEqual([]);
});

test('A manager chooses someone else if the selected employee has withdrawn their request for a shift', async () => {
  const { alter, bodiesSentTo } = await openInbox();
  await row('Ishii', 'Open shift request').click();
  await drawer.getByLabelText('Ishii').click();
  alter('GET_SHIFT_SWAP_REQUEST', (answer) => {
    answer.Requesters = answer.Requesters.filter(
      ({ LastName }: ShiftRequester) => LastName !== 'Ishii',
    );
  });
  await press('Approve');
  await button('Reload').click();
  await expect.element(drawer.getByLabelText('Ishii')).not.toBeInTheDocument();
  await drawer.getByLabelText('Santos').click();
  await press('Approve');
  await button('Approve').last().click();
  await expect.element(page.getByText('The request is approved.')).toBeVisible();
  expect(bodiesSentTo('DECIDE_SHIFT_SWAP_REQUEST')).toHaveLength(1);
});

test('A missing punch that a colleague has already added isn’t added again', async () => {
  const { alter, bodiesSentTo } = await openInbox();
  await row('Haas', 'Missing punch').click();
  await drawer.getByLabelText('Time').fill('3:45');
  alter('GET_MISSING_PUNCHES', ({ Shifts }) => {
    for (const shift of Shifts)
      Object.assign(shift, { MissingPunchTypeIn: 0, MissingPunchTypeOut: 0 });
  });
  await press('Save');
  await expect.element(nothingToDo).toBeVisible();
  expect(bodiesSentTo('ADD_MISSING_PUNCHES')).toEqual([]);
});
