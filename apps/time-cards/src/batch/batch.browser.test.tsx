import { addDays } from '@vandrel/core/day';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { button, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { punchTypes, unassigned } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { nothingChosen } from '@vandrel/time/labor-levels';
import { uniq } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { manageAdjustments } from './adjustments';
import { type CardOptions, placeReviewLine } from './options';

const app = 'TAA_ADMIN_TIMECARD_BATCHACTION';
const proceed = () => button('Continue').click();
const selectAll = page.getByRole('checkbox', { name: 'Select all' });
const field = (name: string | RegExp) => page.getByLabelText(name, { exact: true });

/**
 * Opens a batch action for a construction company with 40 employees, on a Thursday. The time cards
 * of three employees are closed through the last pay period.
 */
async function open(action: string) {
  await page.viewport(1200, 900);
  const visitor = signIn('group', 'A10140');
  const { world, company } = visitor;
  world.setClock('2026-03-12T12:00:00-04:00');
  addManifests(manifest);
  const state = inject(GlobalStateService);
  await state.setState({ app, clients: [company] });
  const element = await openHostedComponent(app, 'applications');
  void element.load({ proposed: state.getState(), current: state.getState() }, undefined);
  await page.getByRole('link', { name: action }).click();
  return visitor;
}

const fill = (name: string | RegExp, value: string) => field(name).first().fill(value);
const choose = (name: string, option: string) => field(name).first().selectOptions(option);
async function fillDays(from: string, to: string) {
  await fill('First day', from);
  await fill('Last day', to);
}

interface BatchCase {
  operation: string;
  fillFields(): Promise<unknown>;
  /** The request body that the service gets. */
  sent: object;
  /** True if the action has no step for choosing employees. */
  isForAll?: true;
  /** True if the action can't be undone, so that it asks for confirmation. */
  needsConfirmation?: true;
}

const cases: Record<string, BatchCase> = {
  'Add punch': {
    operation: 'ADD_PUNCH',
    fillFields: () => fill('Day', '2026-03-10'),
    sent: {
      Punch: {
        TransactionLocalDateTime: '2026-03-10T09:00:00',
        TransactionType: punchTypes.CLOCK_IN,
      },
    },
  },
  'Add work shifts': {
    operation: 'ADD_WORK_SHIFT',
    fillFields: () => fill('Day', '2026-03-08'),
    sent: { Punches: [{}, { TransactionLocalDateTime: '2026-03-08T17:00:00' }] },
  },
  'Manage modifiers': {
    operation: 'MANAGE_MODIFIERS',
    async fillFields() {
      await fillDays('2026-03-09', '2026-03-10');
      await field('Different pay rate').click();
      await fill(/^Different hourly rate/, '21.5');
      await field('Add points').click();
      await page.getByLabelText('Points rule group').selectOptions('Attendance');
      await page.getByRole('textbox', { name: /^Points/ }).fill('1.5');
      await proceed();
      await expect.element(page.getByText('$21.50')).toBeVisible();
      await expect
        .element(page.getByText('Different pay rate; Add points (Attendance, 1.5)'))
        .toBeVisible();
      await button('Back').click();
    },
    sent: {
      ActionType: 'APPLY_MODIFIERS',
      OverridenPayRate: '21.5',
      ModifiersDetailsList: [{ ModifierID: 1 }, { ModifierID: 4, ModifierParam3: 1.5 }],
    },
  },
  'Manage pay adjustments': {
    operation: 'ADD_PAYADJUSTMENT',
    async fillFields() {
      await choose('Pay adjustment', 'Tool allowance');
      await fill('Day', '2026-03-10');
      await fill(/^Amount/, '50');
    },
    sent: { PayAdjustmentDate: '2026-03-10T00:00:00', Unit: 50, LLDetailIDs: [] },
  },
  'Reassign labor levels': {
    operation: 'REASSIGN_LABOR_LEVELS',
    async fillFields() {
      await fillDays('2026-03-09', '2026-03-10');
      await proceed();
      await expect.element(page.getByText('Choose where to charge this work.')).toBeVisible();
      await button(/Leave as it is/)
        .first()
        .click();
      await page.getByRole('treeitem').last().click();
    },
    sent: { StartDate: '2026-03-09', EndDate: '2026-03-10' },
  },
  'Delete time cards': {
    operation: 'DELETE_TIME_CARDS',
    needsConfirmation: true,
    fillFields: () => fillDays('2026-03-09', '2026-03-10'),
    sent: { Note: '' },
  },
  'Close or lock time cards': {
    operation: 'CLOSE_OR_LOCK',
    isForAll: true,
    async fillFields() {
      await fill('Through this day', '2062-03-11');
      await proceed();
      await expect.element(page.getByText('Choose a day no more than a year ahead.')).toBeVisible();
      await fill('Through this day', '2026-03-11');
    },
    sent: { ActionType: 'CLOSE', EffectiveDate: '2026-03-11' },
  },
  'Open time cards': {
    operation: 'OPEN_TIMECARDS',
    fillFields: () => fill('From this day on', '2026-02-16'),
    sent: { EffectiveDate: '2026-02-16', LockThisTimeCardAfterOpening: false },
  },
  'Forecast time cards': {
    operation: 'FORECAST_TIMECARDS',
    fillFields: () => fillDays('2026-03-13', '2026-03-20'),
    sent: { StartDate: '2026-03-13' },
  },
  'Reprocess time cards': {
    operation: 'REPROCESS_TIMECARDS',
    isForAll: true,
    async fillFields() {
      await fillDays('2026-03-09', '2026-03-10');
      await fill('Email (optional)', 'ana@example.com');
    },
    sent: { Email: 'ana@example.com' },
  },
};

test.each(Object.entries(cases))(
  '“%s” reports the number of changed employees',
  async (action, { operation, fillFields, sent, isForAll, needsConfirmation }) => {
    const visitor = await open(action);
    if (!isForAll) {
      await selectAll.click();
      await proceed();
    }
    await fillFields();
    await proceed();
    await button('Finish').click();
    if (needsConfirmation) await button('Delete').click();
    await expect.element(page.getByText(/Employees: \d+\.$/)).toBeVisible();
    expect(visitor.bodiesSentTo(operation)).toMatchObject([sent]);
  },
);

test('A pay adjustment for several employees needs a date within a year', async () => {
  await open('Manage pay adjustments');
  await selectAll.click();
  await proceed();
  await choose('Pay adjustment', 'Tool allowance');
  await fill(/^Amount/, '50');
  await fill('Day', '2062-03-10');
  await proceed();
  await expect.element(page.getByText('Choose a day no more than a year away.')).toBeVisible();
  await fill('Day', '2026-03-10');
  await proceed();
  await expect.element(button('Finish')).toBeVisible();
});

test('The review says that the job will be unassigned before the change is sent', async () => {
  await open('Reassign labor levels');
  const details = { ...nothingChosen, JobCostingDetailID: unassigned };
  const [, place] = placeReviewLine(details, { levels: {} } as CardOptions);
  expect(place).toBe('Job: Unassigned');
});

const operation = 'ADD_NON_WORK_SHIFT';
const finish = button('Finish');

/**
 * Fills in a day off for 40 employees, up to the review step. It is the first day that is open for
 * most of them.
 */
async function fillDayOff() {
  const visitor = await open('Add non-work shift');
  const { EmployeeList: people } = await timeAccount(visitor.company).call('GETEMPLOYEES', {
    ShowOnlyEmployeesAssignedToForecastPolicy: false,
  });
  const closedDays = people!.map((person) => person.TimeCardClosedThru!.slice(0, 10)).sort();
  const day = addDays(closedDays[0]!, 1);
  await selectAll.click();
  await proceed();
  await fill('Day', day);
  await proceed();
  await expect.element(page.getByText('Choose a type.')).toBeVisible();
  await choose('Type', 'Personal day');
  await proceed();
  await expect.element(finish).toBeVisible();
  return { ...visitor, day };
}

test('Employees with closed time cards are listed before sending and skipped', async () => {
  const { bodiesSentTo } = await fillDayOff();
  await expect.element(page.getByText('Time cards closed or locked by then: 3')).toBeVisible();
  expect(bodiesSentTo(operation)).toEqual([]);
  await finish.dblClick();
  await expect
    .element(page.getByText('The non-work shift was added. Employees: 36.'))
    .toBeVisible();
  await expect
    .element(page.getByText('Their pay is being calculated right now. Try again later.'))
    .toBeVisible();
  await expect.element(page.getByRole('heading', { name: /^Skipped/ })).toHaveTextContent('(3)');
  expect(bodiesSentTo(operation)).toHaveLength(1);
  expect(bodiesSentTo(operation)[0].UserIDs).toHaveLength(37);

  await button('Try these again (1)').click();
  await finish.click();
  await expect.element(page.getByText('Nothing was changed.')).toBeVisible();
  const [first, second] = bodiesSentTo(operation);
  expect(second.UserIDs).toHaveLength(1);
  expect(second.RequestID).not.toBe(first.RequestID);
});

test('Employees who are already off that day aren’t charged for it twice', async () => {
  const { world, day } = await fillDayOff();
  const { timeOff, people } = world.book('time', 'A10140');
  const person = people[3]!;
  const [type] = timeOff.typesOf(person, day);
  timeOff.addRequest(
    person,
    { type: type!, isBuyout: false, note: '', days: [{ day, start: '09:00', seconds: 28800 }] },
    'Approved',
  );
  await finish.click();
  await expect
    .element(page.getByText('The non-work shift was added. Employees: 35.'))
    .toBeVisible();
  await expect.element(page.getByText('They’re already off then')).toBeVisible();
});

test('After a lost response, the form keeps its values and a retry changes no employee twice', async () => {
  const { bodiesSentTo, conditions, loseNextAnswer, day } = await fillDayOff();
  loseNextAnswer(operation);
  conditions.add({ address: 'GET_OUTCOME', status: 503, times: 1 });
  await finish.click();
  await expect
    .element(page.getByText(/^We’re not sure whether your changes went through/))
    .toBeVisible();
  await button('Back').click();
  await expect.element(field('Day')).toHaveValue(day);
  await fill('Note', 'Snow');
  await proceed();
  await finish.click();
  await expect
    .element(page.getByText('The non-work shift was added. Employees: 36.'))
    .toBeVisible();
  await expect
    .element(page.getByText(/^Your earlier attempt went through after all/))
    .toBeVisible();
  const requestIds = bodiesSentTo(operation).map(({ RequestID }) => RequestID);
  expect(uniq(requestIds)).toHaveLength(1);
});

test('A change with a lost response is confirmed by the service, and a refused one can be sent again', async () => {
  const { bodiesSentTo, conditions, loseNextAnswer } = await fillDayOff();
  conditions.add({ address: operation, refusal: 'Not today.', times: 1 });
  await finish.click();
  await expect.element(page.getByText('Not today.')).toBeVisible();
  loseNextAnswer(operation);
  await finish.click();
  await expect
    .element(page.getByText('The non-work shift was added. Employees: 36.'))
    .toBeVisible();
  await expect.element(page.getByText(/^Your earlier attempt/)).not.toBeInTheDocument();
  expect(bodiesSentTo(operation)).toHaveLength(2);
});

test('A change that takes the service longer than the request timeout still completes', async () => {
  const { bodiesSentTo, fetch } = await fillDayOff();
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation(async (address, init) => {
    if (!`${address}`.includes(operation)) return answer(address, init);
    setTimeout(() => void answer(address, init), 1500);
    throw new DOMException('Nobody waits any longer.', 'TimeoutError');
  });
  await finish.click();
  await expect
    .element(page.getByText('The non-work shift was added. Employees: 36.'))
    .toBeVisible();
  expect(bodiesSentTo(operation)).toHaveLength(1);
});

test.each([
  { canSeeRates: true, isDeduction: false, amount: '$1.81' },
  { canSeeRates: true, isDeduction: true, amount: '-$1.81' },
  { canSeeRates: false, isDeduction: false, amount: undefined },
])(
  'The review shows the mileage amount only to users who can see rates ($canSeeRates), negative for deductions ($isDeduction)',
  ({ canSeeRates: AllowView, isDeduction: IsDeduction, amount }) => {
    const miles = {
      PayAdjustmentID: 1,
      PayAdjustmentName: 'Mileage',
      UnitLabel: 'miles',
      UseFormula: true,
      PayPerUnit: 0.725,
      OperatorType: 0,
      IsDeduction,
    };
    const rates = { SectionType: 'PAYADJUSTMENTRATES', AllowView };
    const access = {
      HasFullAccess: false,
      FeatureAccessTemplateDetails: [rates],
      FeatureAccessTemplateDetailSettings: [],
    };
    const details = {
      kind: 'ADD_PAYADJUSTMENT',
      type: '1',
      day: '2026-03-10',
      units: '2.5',
      where: nothingChosen,
      note: '',
    };
    const lines = manageAdjustments.reviewLines(
      details,
      { PayAdjustmentTypes: [miles], levels: {} },
      { access } as never,
    );
    expect(new Map(lines).get('vandrel.app.time.batch.adjustments.amount')).toBe(amount);
  },
);
