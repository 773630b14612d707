import { addDays, today } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import { openDrawer } from '@vandrel/framework/drawers';
import { tellChange } from '@vandrel/framework/eventing';
import { provide } from '@vandrel/framework/injector';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { usePlace } from '@vandrel/framework/place';
import { xlsx } from '@vandrel/framework/spreadsheet';
import { PEOPLE } from '@vandrel/people/adding';
import { guardedFieldRights } from '@vandrel/people/codes';
import { quon } from '@vandrel/quon/quon';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import type { PlanClassification } from '../shared/census-records';
import { loadCurrentSelection } from '../shared/current-selection';
import { censusDrawers } from '../shared/drawers';
import { workersOf } from '../shared/workers';

beforeEach(() => provide('VandrelQuon', quon));

const field = (name: string) => page.getByLabelText(name, { exact: true });

interface OpenOptions {
  /** The classification that the service returns for the employee. */
  classification?: PlanClassification;
  /** A right that the user doesn't have. */
  withoutRight?: string;
}

/**
 * Opens one of the drawers for the bakery's plan, over an empty page. `lastName` is that of the
 * employee.
 */
async function open(
  id: OneOf<typeof censusDrawers>,
  lastName = '',
  { classification, withoutRight }: OpenOptions = {},
) {
  let place: ReturnType<typeof usePlace> | undefined;
  const Empty = () => {
    place = usePlace();
    return null;
  };
  const visitor = await openApplication(
    { ...manifest, applications: { PLAN: screen(async () => Empty) } },
    'PLAN',
  );
  if (withoutRight) visitor.withdrawRights(withoutRight);
  const { company } = (await loadCurrentSelection(place!))!;
  const people = async () => (await workersOf(company)).retirementWorkers;
  const personNamed = async (name: string) => {
    const all = await people();
    return all.find((person) => person.lastName === name);
  };
  const employee = (await personNamed(lastName))!;
  if (classification)
    visitor.conditions.add({
      address: '/classification',
      body: { content: classification },
      times: 2,
    });
  openDrawer(id, { company, employee });
  return { ...visitor, people, personNamed };
}

/** Fills in the steps of a new employee, up to the last one. */
async function fillInUntilLastStep(taxNumber: string) {
  await field('First name').fill('Nadia');
  await field('Last name').fill('Berg');
  await field('Social Security number').fill(taxNumber);
  await field('Birth date').fill('1990-02-03');
  await button('Continue').click();
  await field('Hire date').fill(addDays(today(), -3));
  await button('Continue').click();
}

test('Returning to a Social Security number by keyboard lets the user type over it', async () => {
  await open(censusDrawers.add);
  const number = field('Social Security number');
  await userEvent.type(number, '123456789{Tab}{Shift>}{Tab}{/Shift}987654321');
  expect((number.element() as HTMLInputElement).value).toBe('987-65-4321');
});

test('An employee is added once despite a lost response, and an error leads back to its step', async () => {
  const { people, loseNextAnswer } = await open(censusDrawers.add);
  const initialCount = (await people()).length;
  await button('Continue').click();
  await expect.element(page.getByText('This is missing.').first()).toBeVisible();
  // The tax number of Marisol Alvarez.
  await fillInUntilLastStep('987652300');
  await page.getByRole('radio', { name: 'No' }).first().click();
  await button('Save').click();
  const number = field('Social Security number');
  await expect.element(number).toHaveFocus();
  await expect.element(page.getByText('Someone in the plan already has this.')).toBeVisible();

  await userEvent.fill(number, '1234');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Enter all nine digits.')).toBeVisible();
  await userEvent.fill(number, '123456789');
  expect(document.body.innerHTML).not.toMatch(/123-?45-?6789/);
  await userEvent.keyboard('{Enter}');
  await expect.element(field('Hire date')).toBeVisible();
  expect((number.element() as HTMLInputElement).value).toBe('***-**-6789');
  await button('Continue').click();
  loseNextAnswer('/employees');
  await button('Save').click();
  await expect.element(page.getByText('The employee has been added to the plan.')).toBeVisible();
  await expect.element(page.getByText('Still missing: Employee ID.')).toBeVisible();
  expect((await people()).slice(initialCount)).toMatchObject([
    { firstName: 'Nadia', lastName: 'Berg' },
  ]);
  await button('Add another').click();
  await expect.element(field('First name')).toHaveFocus();
  expect((number.element() as HTMLInputElement).value).toBe('');
});

test('Staff can go through all steps to add an employee, but can’t save', async () => {
  const { bodiesSentTo } = await open(censusDrawers.add);
  vi.stubGlobal('jspVars', { isExternalUser: false });
  await fillInUntilLastStep('123456789');
  await page.getByRole('radio', { name: 'No' }).first().click();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Save')).toBeDisabled();
  await expect.element(page.getByText('Only the company itself can save this.')).toBeVisible();
  expect(bodiesSentTo('/employees')).toEqual([]);
});

test('A missing hire date can be added, and a name that is on file can’t be emptied', async () => {
  const { personNamed, fetch } = await open(censusDrawers.edit, 'Santos');
  await button('Edit Employment').click();
  await field('Hire date').fill('2024-05-06');
  await button('Save').click();
  await expect.element(page.getByText('May 6, 2024')).toBeVisible();
  expect(await personNamed('Santos')).toMatchObject({ hireDate: '2024-05-06' });
  const [, patch] = fetch.mock.calls.find(([, request]) => request?.method === 'PATCH')!;
  expect(new Headers(patch!.headers).get('x-vndl-account-type')).toBe('ADMIN');

  await button('Edit Personal').click();
  await expect.element(field('Social Security number')).toBeDisabled();
  await field('First name').fill(' ');
  await button('Save').click();
  await expect
    .element(page.getByText('You can change this, but you can’t leave it empty.'))
    .toBeVisible();
});

test('Invalid values from another system can stay while other fields of an employee are changed', async () => {
  const { alter, bodiesSentTo } = await open(censusDrawers.edit, 'Bennett');
  alter('/census/employees/', ({ content }) => {
    const [employee] = [content].flat();
    Object.assign(employee, { phoneNumber: '5550110', homeEmailAddress: 'none' });
    employee.retirementInfo = { ...employee.retirementInfo, excludeType: { code: 'CLASS_7' } };
  });
  tellChange(PEOPLE);
  await expect.element(page.getByText('none', { exact: true })).toBeVisible();
  await button('Edit Personal').click();
  await field('Middle name').fill('Jo');
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/employees')).toHaveLength(1);
  expect(bodiesSentTo('/employees')[0].jsonPatch).toEqual([
    { op: 'replace', path: '/middleName', value: 'Jo' },
  ]);
  await button('Edit Retirement').click();
  await page.getByRole('radio', { name: 'No' }).first().click();
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/employees')).toHaveLength(2);
  expect(JSON.stringify(bodiesSentTo('/employees')[1])).not.toContain('excludeType');
});

test('A user who can’t see birth dates can add a missing one, but not replace it afterwards', async () => {
  const { personNamed } = await open(censusDrawers.edit, 'Ishii', {
    withoutRight: guardedFieldRights.birthDate,
  });
  await button('Edit Personal').click();
  await field('Birth date').fill('1990-02-03');
  await button('Save').click();
  const missingInfo = async () => {
    const person = await personNamed('Ishii');
    return person?.missingInfo;
  };
  await expect.poll(missingInfo).toBeUndefined();
  await button('Edit Personal').click();
  await expect.element(field('First name')).toBeVisible();
  await expect.element(field('Birth date')).not.toBeInTheDocument();
});

test('Editing an employee puts the focus on the missing field', async () => {
  await open(censusDrawers.edit, 'Whitlock');
  await expect.element(page.getByText('Missing', { exact: true })).toBeVisible();
  await button('Edit Personal').click();
  await expect.element(field('Employee ID')).toHaveFocus();
});

test('Answering No resets an employee’s classification for a year, and Yes needs a reason', async () => {
  const { bodiesSentTo } = await open(censusDrawers.classification, 'Santos');
  const types = field('Highly compensated');
  await expect.element(types.first()).toBeDisabled();
  for (const answer of ['No', 'Yes'])
    await page.getByRole('radio', { name: answer }).first().click();
  await button('Save').click();
  await expect
    .element(types.first())
    .toHaveAccessibleDescription('At least one of these can’t be “No.”');
  await types.first().selectOptions('Owns more than 5%');
  await page.getByRole('radio', { name: 'Yes' }).last().click();
  await types.last().selectOptions('By their pay');
  await page.getByRole('radio', { name: 'No' }).last().click();
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/classification')).toHaveLength(1);
  expect(bodiesSentTo('/classification')).toMatchObject([
    { currentYear: { hceType: 'owner' }, priorYear: { hceType: 'nonHighlyCompensated' } },
  ]);
});

test('An unknown classification type doesn’t prevent other changes', async () => {
  const classification: PlanClassification = {
    currentYear: { hceType: 'owner' },
    planAllocationGroups: [{ groupNumber: 1, groupDescription: 'Owners' }],
  };
  const { bodiesSentTo } = await open(censusDrawers.classification, 'Santos', { classification });
  const group = field(`${new Date().getFullYear()}`);
  await group.selectOptions('Owners');
  // An employee in a group can't be without one again, so the empty option is gone.
  await expect.element(group).toHaveTextContent(/^Owners$/);
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/classification')).toHaveLength(1);
  expect(bodiesSentTo('/classification')).toMatchObject([
    { currentYear: { hceType: 'owner', allocationGroup: { groupNumber: 1 } } },
  ]);
});

test('An employee can be excluded from the plan, and answering Yes again restores the classification', async () => {
  const { personNamed } = await open(censusDrawers.edit, 'Bennett');
  await button('Edit Retirement').click();
  await field('Excluded from the plan').selectOptions('By the terms of the plan');
  await page.getByRole('radio', { name: 'No' }).first().click();
  await page.getByRole('radio', { name: 'Yes' }).first().click();
  await expect.element(field('Highly compensated').first()).toHaveDisplayValue('Owns more than 5%');
  await button('Save').click();
  await expect.element(page.getByText('By the terms of the plan')).toBeVisible();
  expect(await personNamed('Bennett')).toMatchObject({ enrollmentStatus: 'NOT_ELIGIBLE' });
});

const columns = ['First name', 'Last name', 'Social Security number', 'Birth date', 'Hire date'];
const spreadsheet = (...rows: string[][]) =>
  new File([xlsx({ columns, rows })], 'summer.xlsx', {
    type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  });

test('A spreadsheet with only existing employees adds nobody, and a message says so', async () => {
  await open(censusDrawers.addFromFile);
  // The data of Marisol Alvarez.
  const known = spreadsheet(['Marisol', 'Alvarez', '987-65-2300', '1984-03-14', '2019-04-01']);
  await userEvent.upload(page.getByLabelText('Your spreadsheet').last(), known);
  await expect
    .element(page.getByText(/^Everyone in this file is already in the plan/))
    .toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
});

test('A spreadsheet is checked when it is chosen, and the corrected one is imported once', async () => {
  const { people, loseNextAnswer } = await open(censusDrawers.addFromFile);
  const initialCount = (await people()).length;
  await button('Save').click();
  await expect.element(page.getByText('Choose a file first.')).toBeVisible();
  const input = page.getByLabelText('Your spreadsheet').last();
  const withoutLastName = spreadsheet(['Ida', '', '987-65-0001', '2001-02-03', '2026-06-01']);
  await userEvent.upload(input, withoutLastName);
  await expect.element(page.getByText('In B2.')).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();

  await button('Remove summer.xlsx').click();
  const corrected = spreadsheet(['Ida', 'Moss', '987-65-0001', '2001-02-03', '2026-06-01']);
  await userEvent.upload(input, corrected);
  await expect.element(page.getByText('Ready to be added: 1.')).toBeVisible();
  loseNextAnswer('/bulk');
  await button('Save').click();
  await expect.element(page.getByText('Employees added to the plan: 1')).toBeVisible();
  expect((await people()).slice(initialCount)).toMatchObject([
    { firstName: 'Ida', lastName: 'Moss' },
  ]);
});
