import { button, openApplication, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { dayIn } from '@vandrel/time/clock';
import { payTypes, serviceStatusCodes } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';

const hoursFor = (name: string) => page.getByLabelText(`Hours for ${name}`, { exact: true });

/** Opens the page with the changes for many employees. `FAT` are the changes that a link allows. */
async function openBatchActions({ user = 'admin', FAT }: { user?: string; FAT?: object } = {}) {
  await page.viewport(1300, 900);
  const visitor = await openApplication(manifest, 'TAA_ADMIN', user);
  const element = await openHostedComponent('BatchActionHomeApp');
  await element.load({ FAT } as never, undefined);
  return visitor;
}
async function chooseType(type: string) {
  await page.getByLabelText('Time off type').selectOptions(type);
}

test('The time off page offers only the actions that the user has the rights for', async () => {
  await openBatchActions({ FAT: { PauseAcrual: true, AnchorPoint: true } });
  await expect.element(page.getByRole('link', { name: /^Pause accruals/ })).toBeVisible();
  expect(page.getByRole('link', { name: /balances|Schedule|accrued/ }).elements()).toHaveLength(0);
});

test('A link can’t offer a supervisor more actions than their own rights allow', async () => {
  await openBatchActions({
    user: 'supervisor',
    FAT: { ScheduleTimeOff: true, AdjustBalances: true, PauseAcrual: true },
  });
  await expect.element(page.getByRole('link', { name: /^Schedule time off/ })).toBeVisible();
  expect(page.getByRole('link', { name: /balances|Pause/ }).elements()).toHaveLength(0);
});

test('A supervisor who can’t see balances can schedule time off for their employees', async () => {
  const { bodiesSentTo, conditions } = await openBatchActions({ user: 'supervisor' });
  await page.getByRole('link', { name: /^Schedule time off/ }).click();
  await chooseType('Personal day');
  await page.getByLabelText('First day').fill('2027-01-15');
  await page.getByLabelText(/^Hours on/).fill('8');
  await button('Continue').click();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await button('Continue').click();
  await expect.element(page.getByRole('rowheader', { name: 'Alvarez, Marisol' })).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  expect(bodiesSentTo('GETTIMEOFFBALANCES')).toEqual([]);
  // Supervisors can't see time off either.
  const body = { Success: false, StatusCode: serviceStatusCodes.ACCESS_DENIED };
  conditions.add({ address: 'GET_TIME_OFF_REQUESTS', body });
  await button('Finish').click();
  await expect.element(page.getByText(/^The time off is scheduled/).first()).toBeVisible();
});

test('Scheduling time off for many skips employees who are already off that day', async () => {
  const { bodiesSentTo, world } = await openBatchActions();
  const { timeOff, people } = world.book('time', 'A10071');
  const marisol = people.find(({ lastName }) => lastName === 'Alvarez')!;
  const day = '2027-01-15';
  const type = timeOff.typesOf(marisol, day).find(({ id }) => id === payTypes.VACATION)!;
  timeOff.addRequest(
    marisol,
    { type, isBuyout: false, note: '', days: [{ day, start: '09:00', seconds: 28800 }] },
    'Approved',
  );
  await page.getByRole('link', { name: /^Schedule time off/ }).click();
  await chooseType('Personal day');
  await page.getByLabelText('First day').fill(day);
  await button('Continue').click();
  for (const name of [/Alvarez/, /Dubois/])
    await page.getByRole('row', { name }).getByRole('checkbox').click();
  await button('Continue').click();
  await button('Finish').click();
  await expect.element(page.getByText('The time off is scheduled. Employees: 1.')).toBeVisible();
  await expect.element(page.getByText('They’re already off then')).toBeVisible();
  expect(bodiesSentTo('SCHEDULE_TIMEOFF')).toMatchObject([{ UserIDs: [expect.any(Number)] }]);

  await button('Try these again (1)').click();
  await button('Finish').click();
  await expect.element(page.getByText('Nothing was changed.')).toBeVisible();
  expect(bodiesSentTo('SCHEDULE_TIMEOFF')).toHaveLength(1);
});

test.each([
  { circumstance: '', outcomeStatus: 503, message: 'The time off is scheduled. Employees: 2.' },
  {
    circumstance: ', even if the service can’t tell whether it was saved',
    outcomeStatus: 404,
    message: 'Nothing was changed.',
  },
])(
  'In a closure of several days, employees get the days that they don’t have off yet, once$circumstance',
  async ({ outcomeStatus, message }) => {
    const { bodiesSentTo, conditions, loseNextAnswer, world } = await openBatchActions();
    const { timeOff, people } = world.book('time', 'A10071');
    const personNamed = (name: string) => people.find(({ lastName }) => lastName === name)!;
    const marisol = personNamed('Alvarez');
    const mathieu = personNamed('Dubois');
    const closure = ['2027-01-14', '2027-01-15'] as const;
    const vacation = timeOff
      .typesOf(marisol, closure[0])
      .find(({ id }) => id === payTypes.VACATION)!;
    const days = [{ day: closure[1], start: '09:00', seconds: 28800 }];
    timeOff.addRequest(marisol, { type: vacation, isBuyout: false, note: '', days }, 'Approved');
    await page.getByRole('link', { name: /^Schedule time off/ }).click();
    await chooseType('Personal day');
    await page.getByLabelText('First day').fill(closure[0]);
    await page.getByLabelText('Last day').fill(closure[1]);
    await button('Continue').click();
    for (const name of [/Alvarez/, /Dubois/])
      await page.getByRole('row', { name }).getByRole('checkbox').click();
    await button('Continue').click();

    // Without knowing who is off, nothing is sent.
    conditions.add({ address: 'GET_TIME_OFF_REQUESTS', status: 503, times: 1 });
    await button('Finish').click();
    await expect.element(page.getByText('Something went wrong')).toBeVisible();
    expect(bodiesSentTo('SCHEDULE_TIMEOFF')).toEqual([]);

    loseNextAnswer('SCHEDULE_TIMEOFF');
    conditions.add({ address: 'GET_OUTCOME', status: outcomeStatus, times: 1 });
    await button('Finish').click();
    await expect.element(page.getByText(/^We’re not sure whether your changes/)).toBeVisible();
    await button('Finish').click();
    await expect.element(page.getByText(message)).toBeVisible();
    const daysOffOf = (person: typeof marisol) =>
      timeOff.daysOffBetween(person, ...closure).map(({ start }) => dayIn(start));
    expect(daysOffOf(marisol).sort()).toEqual(closure);
    expect(daysOffOf(mathieu).sort()).toEqual(closure);
  },
);

test('Accrued hours are added only once, and only for employees with that type of time off', async () => {
  const { bodiesSentTo, alter } = await openBatchActions();
  await page.getByRole('link', { name: /^Enter accrued hours/ }).click();
  await chooseType('Vacation');
  await hoursFor('Alvarez, Marisol').fill('4');
  await hoursFor('Dubois, Mathieu').fill('2.5');
  // In this test, Mathieu doesn't have the second type of time off.
  alter('GETEMPLOYEELIST', (answer) => {
    answer.EmployeeList = answer.EmployeeList.filter(
      ({ LastName }: { LastName: string }) => LastName !== 'Dubois',
    );
  });
  await chooseType('Sick time');
  await expect.element(page.getByText(/don’t have this type of time off: 1/)).toBeVisible();
  await expect.element(hoursFor('Alvarez, Marisol')).toHaveValue('4');
  await expect.element(page.getByText('Employees with hours: 1. Total hours: 4.00.')).toBeVisible();
  await button('Finish').click();
  // The confirmation shows the year too, so that a typing error is noticed in time.
  await expect
    .poll(() => document.querySelector('.qel-dialog-body')?.textContent)
    .toMatch(/Earned on\w{3} \d+, \d{4}/);
  await button('Add hours').dblClick();
  await expect.element(page.getByText('The hours are added. Employees: 1.').first()).toBeVisible();
  const [{ FormData, UserIDs }, ...others] = bodiesSentTo('SUBMITIMPORTACCRUAL') as [
    { FormData: any; UserIDs: number[] },
  ];
  expect(others).toEqual([]);
  expect(FormData).toMatchObject({
    Hours: 4,
    ImportAccrualData: [{ AccrualHours: 4, UserID: UserIDs[0] }],
  });
});

test('Employees who lack the newly chosen time off type are listed until they are selected again', async () => {
  const { alter } = await openBatchActions();
  let hasAll = true;
  alter('GETEMPLOYEELIST', (answer) => {
    answer.EmployeeList = answer.EmployeeList.filter(
      ({ LastName }: { LastName: string }) => hasAll || LastName !== 'Dubois',
    );
  });
  await page.getByRole('link', { name: /^Recalculate/ }).click();
  await chooseType('Vacation');
  await button('Continue').click();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  hasAll = false;
  await button('Back').click();
  await chooseType('Sick time');
  await button('Continue').click();
  await expect.element(page.getByText('These employees are no longer selected: 1')).toBeVisible();
  await expect.element(page.getByText('Dubois, Mathieu')).toBeVisible();

  hasAll = true;
  await button('Back').click();
  await chooseType('Vacation');
  await button('Continue').click();
  await expect.element(page.getByText('These employees are no longer selected: 1')).toBeVisible();
  await page
    .getByRole('row', { name: /Dubois/ })
    .getByRole('checkbox')
    .click();
  await expect.element(page.getByText(/no longer selected/)).not.toBeInTheDocument();
});

test('Hours of refused employees stay for a retry, and an unknown result is reported as such', async () => {
  const { bodiesSentTo, conditions } = await openBatchActions();
  const submit = async () => {
    await button('Finish').click();
    await button('Add hours').click();
  };
  await page.getByRole('link', { name: /^Enter accrued hours/ }).click();
  await chooseType('Vacation');
  await hoursFor('Alvarez, Marisol').fill('4');
  await page.getByLabelText('Search').fill('Valdés');
  await hoursFor('Valdés, Ines').fill('2.5');
  await submit();
  await button('Try these again (1)').click();
  await expect.element(hoursFor('Valdés, Ines')).toHaveValue('2.5');
  await expect.element(page.getByText('Employees with hours: 1. Total hours: 2.50.')).toBeVisible();

  conditions.add({ address: 'SUBMITIMPORTACCRUAL', body: {}, times: 1 });
  conditions.add({ address: 'GET_OUTCOME', status: 404, times: 1 });
  await submit();
  await expect.element(page.getByText(/may be made twice/)).toBeVisible();
  await expect.element(hoursFor('Valdés, Ines')).toHaveValue('2.5');

  conditions.add({
    address: 'SUBMITIMPORTACCRUAL',
    body: { Success: false, StatusCode: 9, Value: 'Not today.', Results: null },
    times: 1,
  });
  await submit();
  await expect.element(page.getByText('Not today.')).toBeVisible();
  await expect.element(hoursFor('Valdés, Ines')).toHaveValue('2.5');
  expect(bodiesSentTo('SUBMITIMPORTACCRUAL')).toHaveLength(3);
});

test.each([
  [
    'that the first change was saved',
    { status: 503, times: 1 },
    /^Your earlier attempt went through after all/,
  ],
  [
    'that it may have been saved, if the service never says',
    { status: 404 },
    /^We’re not sure whether your last changes went through/,
  ],
])(
  'Entering a balance change again after leaving before its response tells the user %s',
  async (_, outcomeFailure, message) => {
    const { bodiesSentTo, conditions, loseNextAnswer } = await openBatchActions({
      FAT: { AdjustBalances: true },
    });
    const adjust = page.getByRole('link', { name: /^Adjust balances/ });
    await adjust.click();
    await chooseType('Vacation');
    await page.getByLabelText(/^Hours to add/).fill('8');
    await button('Continue').click();
    await page.getByRole('checkbox', { name: 'Select all' }).click();
    await button('Continue').click();
    loseNextAnswer('ADJUST_BALANCES');
    conditions.add({ address: 'GET_OUTCOME', ...outcomeFailure });
    await button('Finish').click();
    await expect
      .element(page.getByText(/^We’re not sure whether your changes went through/))
      .toBeVisible();
    await button('Back').click();
    await button('Back').click();
    await button('Back').click();
    await button('Leave without saving').click();
    await adjust.click();
    await expect.element(page.getByText(message)).toBeVisible();
    expect(bodiesSentTo('ADJUST_BALANCES')).toHaveLength(1);
  },
);
