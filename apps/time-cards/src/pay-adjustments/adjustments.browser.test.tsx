import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { button, menuitem, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import type { NewPersonAdjustment } from '@vandrel/time/person-adjustments';
import { delay } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const app = 'TAA_ADMIN_TIME_CARD_DETAILS_APP';
const row = (name: RegExp) => page.getByRole('row', { name });
const mileage = 1;
const allowance = 2;

/**
 * Opens the adjustments of Mathieu Dubois. He has mileage on Monday and a tool allowance on
 * Tuesday.
 */
async function open({ username = 'admin', isClassic = false } = {}) {
  await page.viewport(1300, 900);
  const visitor = signIn(username);
  const { world, company } = visitor;
  world.setClock('2026-03-12T15:00:00-04:00');
  addManifests(manifest);
  const state = inject(GlobalStateService);
  await state.setState({ app, clients: [company] });
  const book = world.book('time', company.caid);
  const { UserID, FirstName, LastName } = book.nameOf(book.person('Dubois'));
  const account = timeAccount(company);
  const add = (
    PayAdjustmentID: number,
    Unit: number,
    day: string,
    more: Partial<NewPersonAdjustment> = {},
  ) =>
    account.call('ADDPAYADJUSTMENTDATA', {
      EmployeeID: UserID,
      PayAdjustmentID,
      Unit,
      PayAdjustmentDate: `${day}T00:00:00`,
      Note: '',
      LLDetailIDs: [],
      LLDetailIDJC: 0,
      LLDetailIDLD: 0,
      CheckExactCopy: false,
      ...more,
    });
  await add(mileage, 10, '2026-03-09');
  await add(allowance, 25, '2026-03-10');

  const element = await (isClassic
    ? openHostedComponent('PayAdjustmentDetailsView')
    : openHostedComponent(app, 'applications'));
  const globalState = { proposed: state.getState(), current: state.getState() };
  const fromDate = '2026-03-02';
  const toDate = '2026-03-15';
  const person = { UserID, FirstName, LastName };
  if (isClassic)
    void element.load({
      globalState,
      tcDetailContext: { nameColumnInfo: person, dateNavigatorModel: { fromDate, toDate } },
    });
  else {
    void element.load(globalState, {
      fromDate,
      toDate,
      navigationMode: 'PayPeriod',
      selectedEE: person,
    });
    await page.getByRole('tab', { name: 'Pay adjustments' }).click();
  }
  await expect.element(row(/Mileage/)).toBeVisible();
  return { ...visitor, account, UserID, add };
}

interface Correction {
  Unit: number;
  Note?: string;
  type?: number;
  day?: string;
}

/** Changes the mileage on Monday. */
async function colleagueCorrects(
  { account, UserID }: Pick<Awaited<ReturnType<typeof open>>, 'account' | 'UserID'>,
  { Unit, Note = '', type = mileage, day = '2026-03-09' }: Correction,
) {
  const { PayAdjustments } = await account.call('GETPAYADJUSTMENTSBYUSER', {
    EmployeeID: UserID,
    FromDate: '2026-03-09T00:00:00',
    ToDate: '2026-03-09T00:00:00',
    SortAscending: true,
    SortedColumn: 'date',
  });
  const units = Object.fromEntries(
    Array.from({ length: 11 }, (_, index) => [`LLDetailID${index + 1}`, 0]),
  ) as any;
  const model = {
    ...units,
    PayAdjustmentID: type,
    PayAdjustmentDate: `${day}T00:00:00`,
    Unit,
    JCDetailID: 0,
    LDDetailID: 0,
  };
  await account.call('UPDATEPAYADJUSTMENTDATAV2', {
    UserId: UserID,
    PayAdjustmentDataID: PayAdjustments![0]!.PayAdjustmentDataID,
    MgrApproved: false,
    Note,
    UseExtendedCheck: true,
    UseEnhancedValidation: true,
    PayAdjustmentDataModel: model,
  });
}

const openMenuOf = (name: RegExp) =>
  row(name)
    .getByRole('button', { name: /^More for/ })
    .click();
async function userEditsMileage() {
  await openMenuOf(/Mileage/);
  await menuitem('Edit').click();
}

test('A pay adjustment can be edited if the service doesn’t say whether it is a payout', async () => {
  const { alter } = await open();
  alter('GETUSERPAYADJUSTMENTTYPESBYDATE', ({ PayAdjustments }) => {
    for (const one of PayAdjustments) if (!one.IsBuyout) delete one.IsBuyout;
  });
  await userEditsMileage();
  await page.getByLabelText('Number of miles').fill('12');
  await page.getByLabelText('Note', { exact: true }).fill('One way');
  await button('Save').click();
  await expect.element(row(/Mileage 12\.00 miles.*One way/)).toBeVisible();
});

test('No total is shown for a possible deduction until the service has calculated it', async () => {
  const { alter } = await open();
  alter('GETUSERPAYADJUSTMENTTYPESBYDATE', ({ PayAdjustments }) => {
    for (const one of PayAdjustments) delete one.IsDeduction;
  });
  await button('Add entry').click();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-11');
  await page.getByLabelText('Type', { exact: true }).selectOptions('Uniform');
  await page.getByLabelText('Amount in dollars').fill('50');
  await expect.element(page.getByText('$50.00')).not.toBeInTheDocument();
  await button('Save').click();
  await expect.element(row(/Uniform -\$50\.00/)).toBeVisible();
});

test('A colleague’s correction is kept, or shown before the user overwrites it', async () => {
  const visitor = await open();
  await userEditsMileage();
  await page.getByLabelText('Note', { exact: true }).fill('Both ways');
  await colleagueCorrects(visitor, { Unit: 99 });
  await button('Save').click();
  await expect.element(row(/Mileage 99\.00 miles.*Both ways/)).toBeVisible();

  await userEditsMileage();
  await page.getByLabelText('Number of miles').fill('12');
  await colleagueCorrects(visitor, { Unit: 15, Note: 'Both ways' });
  await button('Save').click();
  await expect.element(page.getByText('Someone else changed this to: 15')).toBeVisible();
  await button('Save').click();
  await expect.element(row(/Mileage 12\.00 miles/)).toBeVisible();

  // A new type clears the value, because 14 miles are not 14 dollars.
  await userEditsMileage();
  await page.getByLabelText('Number of miles').fill('14');
  await colleagueCorrects(visitor, { Unit: 12, Note: 'Both ways', type: allowance });
  await button('Save').click();
  await expect
    .element(page.getByText('Someone else changed this to: Tool allowance'))
    .toBeVisible();
  await button('Save').click();
  await expect.element(row(/Mileage 14\.00 miles/)).toBeVisible();
});

test('A pay adjustment that a colleague has changed isn’t acknowledged before the user sees the change', async () => {
  const visitor = await open();
  await colleagueCorrects(visitor, { Unit: 99 });
  await button('Acknowledge all (2)').click();
  await expect.element(page.getByText('Someone else made a change')).toBeVisible();
  await button('Reload').click();
  await expect.element(row(/99\.00 miles.*Pending review/)).toBeVisible();
  await expect.element(row(/Tool allowance.*Acknowledged/)).toBeVisible();
  await expect.element(button('Acknowledge all (1)')).toBeVisible();
});

test('A double click acknowledges one pay adjustment, not the next one in the list', async () => {
  await open();
  await page.getByText('Show unacknowledged only').click();
  await row(/Mileage/)
    .getByRole('button', { name: 'Acknowledge entry' })
    .dblClick({ delay: 300 });
  await expect.element(row(/Mileage/)).not.toBeInTheDocument();
  await delay(500);
  await expect.element(row(/Tool/)).toBeVisible();
});

test('Acknowledging pay adjustments succeeds even if the response is lost', async () => {
  const { loseNextAnswer } = await open();
  loseNextAnswer('ACKNOWLEDGEPAYADJUSTMENTS', 500);
  await button('Acknowledge all (2)').click();
  await expect.element(page.getByText('The pay adjustments are acknowledged.')).toBeVisible();
  await expect.element(page.getByText('Something went wrong')).not.toBeInTheDocument();
});

test('After all open pay adjustments are acknowledged, the list shows them again', async () => {
  await open();
  await page.getByText('Show unacknowledged only').click();
  await button('Acknowledge all (2)').click();
  await expect.element(row(/Mileage.*Acknowledged/)).toBeVisible();
});

test('A pay adjustment that failed to save is sent again unchanged, with all its days', async () => {
  const { conditions, bodiesSentTo } = await open();
  await button('Add entry').click();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-11');
  await page.getByLabelText('Type', { exact: true }).selectOptions('Tool allowance');
  await page.getByLabelText('Amount in dollars').fill('10.05');
  await button('Repeat on more days…').click();
  await button('Apply').click();
  conditions.add({ address: 'ADDPAYADJUSTMENTDATA', status: 500, times: 1 });
  const countBefore = bodiesSentTo('ADDPAYADJUSTMENTDATA').length;
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Save').click();
  await expect.element(row(/Thu, Mar 12 Tool allowance \$10\.05/)).toBeVisible();
  const [first, second] = bodiesSentTo('ADDPAYADJUSTMENTDATA').slice(countBefore);
  expect(second).toEqual(first);
});

test('The pay adjustment form keeps its values if the service can’t be reached', async () => {
  const { conditions } = await open();
  await button('Add entry').click();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-11');
  await page.getByLabelText('Type', { exact: true }).selectOptions('Mileage');
  await page.getByLabelText('Number of miles').fill('7');
  conditions.add({ address: 'PAYADJUSTMENT', status: 503 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await expect.element(page.getByLabelText('Number of miles')).toHaveValue('7');
  conditions.clear();
  await button('Save').click();
  await expect.element(row(/Wed, Mar 11 Mileage 7\.00 miles/)).toBeVisible();
});

test('A pay adjustment can’t be saved for a department that has ended by that date', async () => {
  const { alter } = await open();
  alter('GET_LABOR_LEVEL_ASSIGNMENTS_FOR_DATE', ({ value }) => {
    for (const unit of value!) unit.DetailEndDate = '2026-03-10T23:59:59';
  });
  await button('Add entry').click();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-11');
  await page.getByLabelText('Type', { exact: true }).selectOptions('Mileage');
  await page.getByLabelText('Number of miles').fill('7');
  await button('Save').click();
  await expect.element(page.getByText('This department ends on Mar 10, 2026.')).toBeVisible();
});

test('A pay adjustment isn’t repeated past the day on which the employee changes departments', async () => {
  const { alter, bodiesSentTo, conditions } = await open();
  await button('Add entry').click();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-11');
  await page.getByLabelText('Type', { exact: true }).selectOptions('Mileage');
  await page.getByLabelText('Number of miles').fill('7');
  const count = bodiesSentTo('ADDPAYADJUSTMENTDATA').length;
  await button('Repeat on more days…').click();
  await button('Apply').click();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-12');
  await expect.element(page.getByText('No other days yet.')).toBeVisible();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-11');
  await expect.element(page.getByText(/^On 1 more/)).toBeVisible();
  // Without knowing where the employee belongs by then, nothing is saved.
  const assignments = 'GETPAYADJUSTMENTLABORLEVELHIERARCHYFORUSERWITHRATE';
  conditions.add({ address: assignments, status: 503, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(bodiesSentTo('ADDPAYADJUSTMENTDATA')).toHaveLength(count);
  alter(assignments, ({ LaborLevelAssignments: all }) => {
    for (const one of all) one.IsHomeLaborLevel = one.OrdinalPosition < 3;
  });
  await button('Save').click();
  await expect
    .element(page.getByText(/^By Mar 12, 2026, this employee belongs to another department/))
    .toBeVisible();
  expect(bodiesSentTo('ADDPAYADJUSTMENTDATA')).toHaveLength(count);
});

test('A user who can’t see pay sees no rates or amounts and can’t edit them', async () => {
  await open({ username: 'advisor' });
  await expect.element(row(/Mileage 10\.00 miles/)).not.toHaveTextContent('$');
  await openMenuOf(/Tool allowance/);
  await expect.element(menuitem('Acknowledge entry')).toBeVisible();
  await expect.element(menuitem('Edit')).not.toBeInTheDocument();
});

test('Pay adjustments on a closed day can’t be changed', async () => {
  const { alter } = await open();
  alter('GETPAYADJUSTMENTSBYUSER', ({ PayAdjustments }) => {
    for (const one of PayAdjustments)
      Object.assign(one, { IsLockedOrClosed: true, IsClosed: true });
  });
  await button('Date').click();
  await expect.element(button(/^Acknowledge all/)).not.toBeInTheDocument();
  await openMenuOf(/Mileage/);
  await expect.element(menuitem('Change history')).toBeVisible();
  for (const name of ['Edit', 'Acknowledge entry', 'Delete…'])
    await expect.element(menuitem(name)).not.toBeInTheDocument();
});

test('Without a pay period for these dates, the page explains why it shows a month', async () => {
  const { alter } = await open();
  alter('GET_TIME_CARD_PAY_PERIOD_DATE_RANGE', (found) =>
    Object.assign(found, { OutsideCustomDateRange: true }),
  );
  await button('Next period').click();
  await expect
    .element(page.getByText('There isn’t a custom pay period active for these dates.'))
    .toBeVisible();
});

test('The classic time card lists the same pay adjustments, but offers no time off payout', async () => {
  await open({ isClassic: true });
  await button('Add entry').click();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-11');
  const type = page.getByLabelText('Type', { exact: true });
  await expect.element(type).toHaveTextContent('Mileage');
  await expect.element(type).not.toHaveTextContent('Time off paid out');
  await type.selectOptions('Mileage');
  await page.getByLabelText('Number of miles').fill('5');
  await button('Save').click();
  await expect.element(row(/Wed, Mar 11 Mileage 5\.00 miles/)).toBeVisible();
});

test.each([
  {
    what: 'corrected',
    miles: 500,
    day: '2026-03-09',
    changedRow: /Mon, Mar 9 Mileage 500\.00 miles/,
  },
  {
    what: 'moved to another day',
    miles: 10,
    day: '2026-03-11',
    changedRow: /Wed, Mar 11 Mileage 10\.00 miles/,
  },
])(
  'A pay adjustment that a colleague has $what is shown again before it is deleted',
  async ({ miles, day, changedRow }) => {
    const visitor = await open();
    await openMenuOf(/Mileage/);
    await menuitem('Delete…').click();
    await page.getByLabelText('Note').fill('Entered twice');
    await colleagueCorrects(visitor, { Unit: miles, day });
    await button('Delete').click();
    await expect.element(page.getByText(/^Someone else just changed this/)).toBeVisible();
    await expect.element(row(changedRow)).toBeInTheDocument();
    await button('Delete').click();
    await expect.element(row(/Mileage/)).not.toBeInTheDocument();
  },
);
