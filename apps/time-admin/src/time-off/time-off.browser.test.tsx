import { addDays, today, yearOf } from '@vandrel/core/day';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { lazyScreen as screen, tile } from '@vandrel/framework/manifests';
import type { TilePerson } from '@vandrel/framework/tile';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { durationTypes, payTypes, serviceStatusCodes } from '@vandrel/time/codes';
import { onNotice } from '@vandrel/time/notices';
import type { AdminTimeOffAccrual } from '@vandrel/time/time-off';
import { addMonths, lightFormat, nextWednesday, subDays } from 'date-fns';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { savePreference } from '../save-preference';
import type { TimeOffPerson } from './environment';
import { idempotentTimeOffSave } from './person/person';
import { TimeOffTile } from './person/time-off-tile';

const drawer = page.getByRole('dialog').last();
const press = (name: string) => drawer.getByRole('button', { name, exact: true }).click();

async function openTimeOff(
  username = 'admin',
  prepare?: (visitor: Awaited<ReturnType<typeof openApplication>>) => unknown,
) {
  const visitor = await openApplication(manifest, 'TAA_ADMIN', username);
  await prepare?.(visitor);
  await page.getByRole('tab', { name: 'Time off' }).click();
  return visitor;
}
/** Opens the drawer with Omar's time off. */
const openOmar = () => button('Khalil, Omar').first().click();
const chooseVacation = () =>
  drawer
    .getByLabelText('Time off type')
    .selectOptions(drawer.getByRole('option', { name: /Vacation/ }));

test('Refused time off shows the reason and keeps the form, and a double click schedules it once', async () => {
  const { bodiesSentTo, conditions } = await openTimeOff();
  await openOmar();
  await press('Schedule time off');
  await chooseVacation();
  const Messages = ['They already have that day off.'];
  conditions.add({
    address: 'SCHEDULE_TIME_OFF_REQUESTS',
    body: { Success: true, StatusCode: 200, Messages },
    times: 1,
  });
  await drawer.getByLabelText(/^Hours on/).fill('2');
  await press('Schedule');
  await expect.element(drawer.getByText('They already have that day off.')).toBeVisible();
  await expect.element(drawer.getByLabelText(/^Hours on/)).toHaveValue('2');
  await drawer.getByRole('button', { name: 'Schedule', exact: true }).dblClick();
  await expect.element(page.getByText('The time off is scheduled.')).toBeVisible();
  expect(bodiesSentTo('SCHEDULE_TIME_OFF_REQUESTS')).toHaveLength(2);
});

test.each([
  ['', 200],
  [', even if the employee’s time off couldn’t be loaded before', 503],
])(
  'A manager is warned if a colleague has just scheduled time off for the same employee%s',
  async (_, status) => {
    const { bodiesSentTo, conditions, world } = await openTimeOff();
    await openOmar();
    const loadCount = () => bodiesSentTo('GET_EMPLOYEE_TIME_OFF_REQUESTS').length;
    const loadCountBefore = loadCount();
    conditions.add({ address: 'GET_EMPLOYEE_TIME_OFF_REQUESTS', status });
    await press('Schedule time off');
    await chooseVacation();
    await drawer.getByLabelText(/^Hours on/).fill('2');
    await expect.poll(loadCount).toBeGreaterThan(loadCountBefore);
    conditions.clear();
    // In the meantime, a colleague schedules time off for Omar.
    const { timeOff, people, today: day } = world.book('time', 'A10071');
    const omar = people.find(({ lastName }) => lastName === 'Khalil')!;
    const type = timeOff.typesOf(omar, day).find(({ id }) => id === payTypes.VACATION)!;
    timeOff.addRequest(
      omar,
      { type, isBuyout: false, note: '', days: [{ day, start: '09:00', seconds: 7200 }] },
      'Approved',
    );
    await press('Schedule');
    await expect
      .element(drawer.getByText('Someone else has just given them time off'))
      .toBeVisible();
    expect(bodiesSentTo('SCHEDULE_TIME_OFF_REQUESTS')).toEqual([]);
    await press('Schedule');
    await expect.element(page.getByText('The time off is scheduled.')).toBeVisible();
  },
);

test('A holiday defaults to 0 hours even if the employee’s existing time off can’t be loaded', async () => {
  const { conditions } = await openTimeOff();
  await openOmar();
  await press('Schedule time off');
  conditions.add({ address: 'GET_EMPLOYEE_TIME_OFF_REQUESTS', status: 503 });
  await drawer.getByLabelText('First day').fill(`${yearOf(today()) + 1}-01-01`);
  await expect.element(drawer.getByText('New Year’s Day')).toBeVisible();
  await expect.element(drawer.getByLabelText(/^Hours on/)).toHaveValue('0');
});

test('Time off more than a year ahead is scheduled once even if the response is lost', async () => {
  const { bodiesSentTo, loseNextAnswer } = await openTimeOff();
  await openOmar();
  await press('Schedule time off');
  await chooseVacation();
  const day = lightFormat(nextWednesday(addMonths(new Date(), 15)), 'yyyy-MM-dd');
  await drawer.getByLabelText('First day').fill(day);
  loseNextAnswer('SCHEDULE_TIME_OFF_REQUESTS', 504);
  await press('Schedule');
  await expect.element(page.getByText('The time off is scheduled.')).toBeVisible();
  expect(bodiesSentTo('SCHEDULE_TIME_OFF_REQUESTS')).toHaveLength(1);
});

test('With hours shown as "7:30", balance adjustments are entered and shown in that format', async () => {
  const { bodiesSentTo } = await openTimeOff('admin', ({ user }) =>
    savePreference(timeAccount(user.clients[0]!), { TimeDurationType: durationTypes.MINUTES }),
  );
  await openOmar();
  await press('Adjust balances');
  await chooseVacation();
  const hours = drawer.getByLabelText(/^Hours to add/);
  await hours.fill('-1.20');
  await press('Save');
  await expect.element(hours).toBeInvalid();
  await hours.fill('-1:20');
  await press('Save');
  await drawer.getByRole('tab', { name: 'History' }).click();
  await drawer.getByRole('button', { name: /^Adjusted/ }).click();
  await expect.element(hours).toHaveValue('-1:20');
  expect(bodiesSentTo('SAVE_ADJUSTMENTS')).toEqual([
    expect.objectContaining({ Adjustments: [expect.objectContaining({ DurationSecs: -4800 })] }),
  ]);
});

test('A balance adjustment for one employee is limited to 999.99 hours', async () => {
  const { bodiesSentTo } = await openTimeOff();
  await openOmar();
  await press('Adjust balances');
  await chooseVacation();
  await drawer.getByLabelText(/^Hours to add/).fill('8000');
  await press('Save');
  await expect.element(drawer.getByText('Enter 999.99 hours at most.')).toBeVisible();
  expect(bodiesSentTo('SAVE_ADJUSTMENTS')).toEqual([]);
});

test('A balance adjustment isn’t saved over a colleague’s change of its time off type', async () => {
  const { bodiesSentTo, user } = await openTimeOff();
  await openOmar();
  await press('Adjust balances');
  await chooseVacation();
  await drawer.getByLabelText(/^Hours to add/).fill('8');
  await press('Save');
  await drawer.getByRole('tab', { name: 'History' }).click();
  await drawer.getByRole('button', { name: /^Adjusted/ }).click();
  const sick = drawer.getByRole('option', { name: /Sick/ });
  const PayTypeID = Number(((await sick.findElement()) as HTMLOptionElement).value);
  const colleagueChangesTypeToSick = async () => {
    const account = timeAccount(user.clients[0]!);
    const [{ TLRUserID, Adjustments }] = bodiesSentTo('SAVE_ADJUSTMENTS') as any[];
    const [savedAdjustment] = Adjustments;
    const { TimeOffAccruals } = await account.call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA',
      {
        TLRUserID,
        PayTypeID: savedAdjustment.PayTypeID,
        TimeOffAccrualTypes: ['ADJUSTMENT'],
      },
    );
    const { TimeOffDataID } = TimeOffAccruals!.find(
      ({ DurationSecs }) => DurationSecs === 8 * 3600,
    )!;
    const change = { ...savedAdjustment, ActionType: 'UPDATE', TimeOffDataID, PayTypeID };
    await account.call('ADMIN.TIMEOFF.SAVE_ADJUSTMENTS', { TLRUserID, Adjustments: [change] });
  };
  await colleagueChangesTypeToSick();
  await drawer.getByLabelText(/^Hours to add/).fill('4');
  await press('Save');
  await expect.element(drawer.getByText(/^Someone else changed this/)).toBeVisible();
  expect(bodiesSentTo('SAVE_ADJUSTMENTS')).toHaveLength(2);
});

test('Canceling the policy editor without changes asks for no confirmation', async () => {
  await openTimeOff();
  await openOmar();
  await drawer.getByRole('button', { name: /^Standard/ }).click();
  await press('Edit');
  await press('Cancel');
  await expect.element(drawer.getByRole('button', { name: 'Schedule time off' })).toBeVisible();
});

test('Adding months of service doesn’t invent an accrual start date for an employee without one', async () => {
  const { bodiesSentTo, alter } = await openTimeOff();
  alter('GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL', (policy) =>
    Object.assign(policy, { AccrualStartDate: '1900-01-01T00:00:00' }),
  );
  await openOmar();
  await drawer.getByRole('button', { name: /^Standard/ }).click();
  await press('Edit');
  await drawer.getByRole('spinbutton').fill('12');
  await press('Save');
  await expect
    .poll(() => bodiesSentTo('UPDATE_EMPLOYEE_TIME_OFF_ACCRUALS_DATA'))
    .toMatchObject([{ AccrualsStartDate: '1900-01-01' }]);
});

test('Canceling at the warning about a later policy assigns nothing and keeps the selection', async () => {
  const { bodiesSentTo, alter } = await openTimeOff();
  alter('VALIDATE_TIME_OFF_POLICY_ASSIGN', (answer) =>
    Object.assign(answer, { IsFuturePolicyAssignmentExist: true }),
  );
  await openOmar();
  await press('Assign policy');
  await drawer.getByRole('combobox').selectOptions(drawer.getByRole('option').nth(2));
  await press('Save');
  await expect
    .element(drawer.getByRole('heading', { name: 'There’s a later policy' }))
    .toBeVisible();
  await press('Cancel');
  await expect.element(drawer.getByRole('combobox')).toBeEnabled();
  expect(bodiesSentTo('ASSIGN_TIME_OFF_POLICY')).toHaveLength(0);
  await press('Save');
  await press('Assign');
  await expect.element(page.getByText('The policy is assigned.')).toBeVisible();
  expect(bodiesSentTo('ASSIGN_TIME_OFF_POLICY')).toMatchObject([{ KeepFutureAssignFlag: true }]);
});

test('Later policies are removed only after the user has seen all of them, including a colleague’s', async () => {
  const { bodiesSentTo, user } = await openTimeOff();
  await openOmar();
  await press('Assign policy');
  await drawer.getByRole('combobox').selectOptions(drawer.getByRole('option').nth(1));
  const { value } = drawer.getByRole('option').nth(2).element() as HTMLOptionElement;
  const [{ TLRUserID }] = bodiesSentTo('GET_POLICY_HISTORY') as [{ TLRUserID: number }];
  const colleagueAssignsPolicyIn = (days: number) =>
    timeAccount(user.clients[0]!).call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY', {
      TLRUserID,
      TimeOffPolicyID: Number(value),
      EffectiveDate: addDays(today(), days),
    });
  await colleagueAssignsPolicyIn(90);
  await press('Save');
  await drawer.getByLabelText(/^Remove it/).click();
  await colleagueAssignsPolicyIn(120);
  await press('Assign');
  await expect.element(drawer.getByText('Policies after this change: 4')).toBeVisible();
  expect(bodiesSentTo('POLICY.ASSIGN_TIME_OFF_POLICY')).toHaveLength(2);
  await drawer.getByLabelText(/^Remove it/).click();
  await press('Assign');
  await expect.element(page.getByText('The policy is assigned.')).toBeVisible();
});

test('A time off policy is assigned once and reported as assigned even if the response is lost', async () => {
  const { bodiesSentTo, loseNextAnswer } = await openTimeOff();
  await openOmar();
  await press('Assign policy');
  await drawer.getByRole('combobox').selectOptions(drawer.getByRole('option').nth(2));
  loseNextAnswer('POLICY.ASSIGN_TIME_OFF_POLICY', 504);
  await press('Save');
  await expect.element(page.getByText('The policy is assigned.')).toBeVisible();
  expect(bodiesSentTo('POLICY.ASSIGN_TIME_OFF_POLICY')).toHaveLength(1);
});

test('Assigning a policy warns about one that a colleague has just assigned from the same day', async () => {
  const { bodiesSentTo, user } = await openTimeOff();
  await openOmar();
  await press('Assign policy');
  const choice = drawer.getByRole('combobox');
  await choice.selectOptions(drawer.getByRole('option').nth(2));
  const otherPolicy = drawer.getByRole('option').nth(1).element() as HTMLOptionElement;
  const [{ TLRUserID }] = bodiesSentTo('GET_POLICY_HISTORY') as [{ TLRUserID: number }];
  const colleagueAssignsOtherPolicy = () =>
    timeAccount(user.clients[0]!).call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY', {
      TLRUserID,
      TimeOffPolicyID: Number(otherPolicy.value),
      EffectiveDate: today(),
    });
  await colleagueAssignsOtherPolicy();
  await press('Save');
  await expect
    .element(drawer.getByText(`Someone else changed this to: ${otherPolicy.text}`))
    .toBeVisible();
  expect(bodiesSentTo('POLICY.ASSIGN_TIME_OFF_POLICY')).toHaveLength(1);
  await press('Save');
  await expect.element(page.getByText('The policy is assigned.')).toBeVisible();
});

test('Time off until midnight counts as one day, and is listed even if the policy fails to load', async () => {
  const { conditions, alter } = await openTimeOff();
  conditions.add({ address: 'GET_EMPLOYEE_TIME_OFF_POLICY', status: 500 });
  alter('GET_EMPLOYEE_TIME_OFF_REQUESTS', ({ Requests }) => {
    const year = new Date().getFullYear() + 1;
    const times = {
      StartDateTime: `${year}-01-12T16:00:00`,
      EndDateTime: `${year}-01-13T00:00:00`,
    };
    const [from, to] = [subDays(new Date(), 1), new Date()].map((date) =>
      lightFormat(date, 'yyyy-MM-dd'),
    );
    const yesterday = {
      TimeOffRequestID: 1,
      StartDateTime: `${from}T16:00:00`,
      EndDateTime: `${to}T00:00:00`,
    };
    Requests.splice(0, Infinity, { ...Requests[0], ...times }, { ...Requests[0], ...yesterday });
  });
  await openOmar();
  await drawer.getByRole('tab', { name: 'Requests' }).click();
  await expect.element(drawer.getByText(/^Jan 12, \d{4}$/)).toBeVisible();
  expect(drawer.getByText('Dec 23').query()).toBeNull();
  await drawer.getByRole('tab', { name: 'Past' }).click();
  await expect.element(drawer.getByText('Dec 23')).toBeVisible();
});

const openTimeOffWithInsights = () =>
  openTimeOff('admin', ({ alter }) =>
    alter('GET_CUSTOMER_FEATURE_ASSIGNMENTS', ({ value }) =>
      value.push({ FeatureType: 'AITORRECOMMENDATIONS' }),
    ),
  );

test('The quick view of a request says why it wasn’t approved, and the manager can try again', async () => {
  const { conditions, bodiesSentTo } = await openTimeOffWithInsights();
  await button('At a glance: Omar Khalil').click();
  await expect.element(page.getByText('Also off')).toBeVisible();
  conditions.add({
    address: 'DECIDE_REQUEST',
    body: { Success: false, StatusCode: serviceStatusCodes.CANNOT_EDIT_LOCKED_TIMECARD },
    times: 1,
  });
  const approve = button('Approve');
  await approve.click();
  await expect.element(page.getByText('The time card is locked')).toBeVisible();
  await button('Got it').click();
  conditions.add({ address: 'DECIDE_REQUEST', status: 504, times: 1 });
  await approve.click();
  await expect.element(page.getByText('It may have been saved')).toBeVisible();
  await button('Got it').click();
  await approve.click();
  await expect.element(page.getByText('The request is approved.')).toBeVisible();
  await expect.poll(() => button('At a glance: Omar Khalil').elements()).toHaveLength(0);
  expect(bodiesSentTo('DECIDE_REQUEST')).toHaveLength(3);
});

test('The quick view of a request doesn’t approve it if it has changed since', async () => {
  const { alter, bodiesSentTo } = await openTimeOffWithInsights();
  await button('At a glance: Noor Usmani').click();
  const approve = button('Approve');
  await expect.element(approve).toBeVisible();
  alter('GET_REQUEST', (answer) => Object.assign(answer, { RequestedHours: 3 }));
  await approve.click();
  await expect.element(page.getByText('This request has changed')).toBeVisible();
  await button('Got it').click();
  await expect.element(approve).not.toBeInTheDocument();
  expect(bodiesSentTo('DECIDE_REQUEST')).toEqual([]);
});

test('A calendar month that fails to load can be retried', async () => {
  const { conditions } = await openTimeOff();
  conditions.add({ address: 'GET_ADMIN_CALENDAR_DATA', status: 500, times: 1 });
  await button('Calendar').click();
  await expect.element(page.getByText('We can’t load these days right now')).toBeVisible();
  await button('Try again').click();
  await expect.element(button(/Freya Larsen/).first()).toBeVisible();
  await expect
    .element(page.getByText('We can’t load these days right now'))
    .not.toBeInTheDocument();
});

test('A new accrual pause has no last day until the user enters one', async () => {
  await openTimeOff();
  await openOmar();
  await press('Pause accruals');
  await expect.element(drawer.getByLabelText('First day')).toHaveValue(today());
  await expect.element(drawer.getByLabelText('Last day')).toHaveValue('');
});

test('An accrual pause without a known end keeps its last day empty', async () => {
  const { alter } = await openTimeOff();
  alter('GET_TIME_OFF_ACCRUAL_DATA', ({ TimeOffAccruals }) =>
    Object.assign(
      TimeOffAccruals.find(
        ({ ApplyToDateTime = '' }: AdminTimeOffAccrual) => ApplyToDateTime < today(),
      ),
      { ActionType: 'PAUSE', TimeOffPausedUserID: 7, PausedUntil: '1900-01-01T00:00:00' },
    ),
  );
  await openOmar();
  await drawer.getByRole('tab', { name: 'History' }).click();
  await drawer.getByRole('button', { name: /^Paused/ }).click();
  await expect.element(drawer.getByLabelText('Last day')).toHaveValue('');
});

test('The history filter stays when the user switches tabs', async () => {
  await openTimeOff();
  await openOmar();
  const filter = drawer.getByRole('button', { name: /^Filter/ });
  await drawer.getByRole('tab', { name: 'History' }).click();
  await filter.click();
  await page.getByLabelText('Select Taken').click();
  await button('Apply').click();
  await drawer.getByRole('tab', { name: 'Requests' }).click();
  await drawer.getByRole('tab', { name: 'History' }).click();
  await expect.element(filter).toHaveTextContent('1');
});

test('A decided request opens with all its details and can’t be decided again', async () => {
  await openTimeOff('admin', ({ alter }) => {
    alter('GET_TIMEOFF_REQUESTS', ({ Requests }) =>
      Requests.splice(0, Infinity, {
        ...Requests[0],
        StatusType: 'Denied',
        IsBuyoutRequest: false,
      }),
    );
    alter('GET_REQUEST', (answer) => {
      const days = answer.TimeOffRequestDetails.map((day: object) => ({
        ...day,
        DetailStatus: 'Denied',
        ActionedBy: 'Rita Moreno',
      }));
      Object.assign(answer, { RequestStatus: 'Denied', TimeOffRequestDetails: days });
    });
  });
  await page.getByRole('row').last().getByRole('button').nth(1).click();
  await expect.element(drawer).toHaveTextContent('Denied byRita Moreno');
  await expect.element(drawer.getByText('Requested', { exact: true })).toBeVisible();
  await expect.element(drawer.getByText('There’s nothing left to do here')).not.toBeInTheDocument();
  await expect.element(drawer.getByRole('button', { name: 'Approve' })).not.toBeInTheDocument();
});

test('A user who can’t see pay rates can pay out hours without seeing an amount', async () => {
  await openTimeOff('advisor');
  await openOmar();
  await press('Pay out time off');
  await chooseVacation();
  await drawer.getByLabelText('Hours to pay out').fill('2');
  await expect.element(drawer).toHaveTextContent('Pay period');
  await expect.element(drawer).not.toHaveTextContent('$');
});

test('Paying out the same hours again needs a confirmation', async () => {
  const { bodiesSentTo } = await openTimeOff();
  await openOmar();
  const payOut = async () => {
    await press('Pay out time off');
    await chooseVacation();
    await drawer.getByLabelText('Hours to pay out').fill('2');
    await press('Save');
  };
  await payOut();
  await expect.element(page.getByText('The hours will be paid.')).toBeVisible();
  await payOut();
  await expect
    .element(page.getByText(/^Already being paid out: 2.00 h of Vacation, for /))
    .toBeVisible();
  await button('Cancel').last().click();
  await expect.element(page.getByText('Pay out these hours again?')).not.toBeInTheDocument();
  expect(bodiesSentTo('ADD_BUYOUT_REQUEST')).toHaveLength(1);
});

test('Hours changed after a lost response aren’t reported as saved or added again without confirmation', async () => {
  const storedRequests: { id: number; hours: number }[] = [];
  let isConnectionLost = false;
  const saver = idempotentTimeOffSave<number, (typeof storedRequests)[number]>(
    { userId: 1 } as TimeOffPerson,
    {
      send: async (hours) => {
        storedRequests.push({ id: storedRequests.length, hours });
        if (isConnectionLost) throw new Error('The answer was lost.');
      },
      find: async () => {
        if (isConnectionLost && storedRequests.length > 0) throw new Error('Nobody answers.');
        return storedRequests;
      },
      idOf: ({ id }) => id,
      isIt: (saved, hours) => saved.hours === hours,
    },
  );
  const listsReload = vi.fn();
  onTestFinished(onNotice('TIME_OFF_CHANGED', listsReload));
  isConnectionLost = true;
  await expect(saver.save(4)).rejects.toThrow('lost');
  // A user who doesn't try again still sees the saved hours.
  expect(listsReload).toHaveBeenCalledWith({ userId: 1 });
  isConnectionLost = false;
  await expect(saver.save(8)).rejects.toMatchObject({
    messageGroup: { messages: [{ messageStatus: 'ERROR' }] },
  });
  expect(storedRequests.map(({ hours }) => hours)).toEqual([4]);
  await saver.save(8);
  expect(storedRequests.map(({ hours }) => hours)).toEqual([4, 8]);
});

/** Opens the page of one of the bakery's employees. `index` is their position in the list. */
async function openDashboard(index: number) {
  const worker: TilePerson = {
    ssoCaid: 'A10071',
    clientId: '0071 4482',
    workerId: `${index + 1}`,
    weid: `W${1000 + index}`,
    workerPk: `${index + 1}`,
    ssoGuid: '',
    workerPromise: Promise.resolve({}),
  };
  const timeOff = tile(
    screen(async () => TimeOffTile),
    { title: '', pages: ['PERSON'] },
  );
  const dashboard = screen(async () => () => <DashboardTiles worker={worker} />);
  await openApplication(
    { ...manifest, tiles: { timeOff }, applications: { PERSON: dashboard } },
    'PERSON',
  );
}

test('The employee dashboard leaves paid out hours out of upcoming time off', async () => {
  await openDashboard(11);
  await expect.element(page.getByText('Vacation')).toBeVisible();
  await expect.element(page.getByText('Upcoming')).not.toBeInTheDocument();
  await button('All time off').click();
  await drawer.getByRole('tab', { name: 'Requests' }).click();
  await expect.element(drawer.getByText('Payout')).toBeVisible();
});

test('The employee dashboard marks upcoming days as pending until they are approved', async () => {
  await openDashboard(0);
  const upcoming = page.getByRole('listitem').filter({ hasText: /^[A-Z][a-z]{2} \d/ });
  await expect.element(upcoming.first()).not.toHaveTextContent('Pending');
  await expect.element(upcoming.last()).toHaveTextContent('Pending');
});
