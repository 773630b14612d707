import { addDays } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { NewWorker } from '../src/adding/adding';

const sandbox = sandboxPerTest('admin');
/** Sends a new worker, or the new job of a person whom the company already knows by a `weid`. */
const add = async (worker: object, { caid = 'A10088', username = 'admin', weid = '' } = {}) => {
  const path = weid ? `/${weid}/hire` : '';
  const answer = await sandbox.ask(
    username,
    `POST /party-rem/companies/${caid}/workers${path}`,
    worker,
  );
  const { content, messages = [] } = await answer.json();
  return {
    status: answer.status,
    weid: content?.weid,
    fields: messages.map((one: any) => one.entityIdList[0].entityKey),
  };
};
const company = (caid = 'A10088') => sandbox.world.company(caid)!;
const book = (caid?: string) => sandbox.world.book('people', company(caid));

const cook: NewWorker & { requestId: string } = {
  workerType: 'EMPLOYEE',
  firstName: 'Jo',
  lastName: 'Doe',
  email: 'jo@example.com',
  phone: '(614) 555-0123',
  taxId: '123-45-6789',
  birthDate: '1990-05-17',
  jobTitle: 'Cook',
  hireDate: '2020-01-06',
  pay: { amount: '23.50', per: 'HOUR' },
  address: { line1: '1 Mill Street', city: 'Tacoma', state: 'WA', postalCode: '98402-1234' },
  applicationId: 'A1-1',
  requestId: 'r1',
};

test('An added employee appears in all areas with exactly the data that was entered', async () => {
  const { weid } = await add(cook);
  const person = company().people.find((one) => one.weid === weid)!;
  expect(sandbox.world.outbox.map(({ to, subject }) => [to, subject])).toEqual([
    [cook.email, 'Finch Street Catering invites you to the portal'],
  ]);
  expect(person).toMatchObject({
    status: 'active',
    taxId: '***-**-6789',
    pay: { type: 'hourly', rate: '23.50' },
  });
  const { payees } = sandbox.world.book('payroll', company());
  expect(payees.get(person.workerId)?.worker?.demographics.partyName).toEqual({
    firstName: 'Jo',
    lastName: 'Doe',
  });

  const answer = await sandbox.ask(
    'admin',
    `GET /party-rem/companies/A10088/people/${weid}/personal`,
  );
  const [record] = Object.values<any>((await answer.json()).workerEffectivity);
  expect(record).toMatchObject({
    taxIdentification: { id: '123-45-6789' },
    demographic: { dateOfBirth: '1990-05-17' },
    communication: {
      telecom: [{ cityCode: '614', subscriber: '5550123' }],
      postal: { home: { postalCode: '984021234' } },
    },
  });
  expect(record.demographic).not.toHaveProperty('gender');
  expect(record).not.toHaveProperty('ethnicity');
});

test('Sending the same new employee twice adds them only once', async () => {
  const { weid } = await add(cook);
  const { length } = company().people;
  const repeated = await add(cook);
  expect(repeated.weid).toBe(weid);
  expect(company().people).toHaveLength(length);
  expect(await add({ ...cook, applicationId: undefined, requestId: 'r3' })).toMatchObject({
    status: 422,
    fields: ['taxId'],
  });
});

/** The job data of an application with which somebody is hired. */
const newJob = () => ({
  workerType: cook.workerType,
  jobTitle: cook.jobTitle,
  hireDate: addDays(book('A10071').today, -1),
  applicationId: 'A1-2',
});
const personNamed = (name: string) =>
  book('A10071').everybody.find(({ lastName }) => lastName === name)!;

test('A rehired employee gets their former record back, with new tasks and pay', async () => {
  const { everybody, onboarding } = book('A10071');
  const pavel = personNamed('Novák');
  const payroll = sandbox.world.book('payroll', company('A10071'));
  const isInNextPayroll = () =>
    payroll.payeesOf(payroll.payPeriods.at(-1)!).some(({ person }) => person === pavel);
  expect(isInNextPayroll()).toBe(false);
  expect(onboarding.tasksOf(pavel)).toEqual([]);

  const rehire = (job: object) => add(job, { caid: 'A10071', weid: pavel.weid });
  const withoutPay = await rehire(newJob());
  expect(withoutPay.fields).toEqual(['pay']);
  const { length } = everybody;
  const rehired = await rehire({ ...newJob(), pay: cook.pay });
  expect(rehired.weid).toBe(pavel.weid);
  expect(pavel).toMatchObject({
    status: 'active',
    job: 'Cook',
    pay: { type: 'hourly', rate: '23.50' },
  });
  expect(isInNextPayroll()).toBe(true);
  expect(book('A10071').everybody).toHaveLength(length);
  const taskStatuses = onboarding.tasksOf(pavel).map(({ workerTaskStatus }) => workerTaskStatus);
  expect(taskStatuses).toContain('NOT_STARTED');
});

test('A current employee who is hired again keeps their job and pay', async () => {
  const marisol = personNamed('Alvarez');
  const before = { ...marisol };
  const hired = await add(newJob(), { caid: 'A10071', weid: marisol.weid });
  expect(hired.weid).toBe(marisol.weid);
  expect({ ...marisol }).toEqual(before);
  expect(book('A10071').hiredPersonOf('A1-2')).toEqual(marisol);
});

test('A new employee appears among the people and on the schedule from their first day', async () => {
  const { today } = book('A10071');
  const hireDate = addDays(today, 5);
  const { weid } = await add({ ...cook, hireDate }, { caid: 'A10071' });
  const isAmongPeople = () => company('A10071').people.some((one) => one.weid === weid);
  const time = sandbox.world.book('time', company('A10071'));
  expect(isAmongPeople()).toBe(false);
  expect(book('A10071').find(weid)?.status).toBe('to begin');
  sandbox.world.advanceClock(12 * 86_400_000);
  expect(isAmongPeople()).toBe(true);
  const person = time.people.find((one) => one.weid === weid)!;
  const shiftsBetween = (firstDay: number, lastDay: number) =>
    time.roster.shiftsBetween(person, addDays(today, firstDay), addDays(today, lastDay));
  expect(shiftsBetween(-14, 4)).toEqual([]);
  expect(shiftsBetween(5, 12)).not.toEqual([]);
});

test('A person who starts later is among the people from their first day', () => {
  const starter = book('A10071').find('W1031')!;
  expect(company('A10071').people).not.toContain(starter);
  sandbox.world.setClock(`${book('A10071').factsOf(starter).hireDate}T12:00:00Z`);
  expect(company('A10071').people).toContain(starter);
});

test.each<[string, object, string[]]>([
  [
    'employee',
    { firstName: ' ', hireDate: '', jobTitle: '' },
    ['firstName', 'hireDate', 'jobTitle'],
  ],
  ['day that doesn’t exist', { birthDate: '1990-02-31' }, ['birthDate']],
  ['number that stands for none', { taxId: '000-00-0000' }, ['taxId']],
  ['pay', { pay: { amount: '1,200', per: 'YEAR' } }, ['pay']],
  [
    'department elsewhere',
    { organizationUnitId: '112', locationId: 'P120' },
    ['organizationUnitId'],
  ],
  [
    'contractor',
    {
      workerType: 'CONTRACTOR',
      firstName: '',
      lastName: '',
      companyName: 'Doe Ovens',
      hireDate: undefined,
    },
    [],
  ],
])('Validates the fields of a new worker: %s', async (_, change, fields) => {
  const answer = await add({ ...cook, ...change }, { caid: 'A10071' });
  expect(answer.fields).toEqual(fields);
});

test.each(['advisor', 'supervisor', 'employee'])(
  'User %s can’t add people, because they may not change the company’s people',
  async (username) => {
    const { status } = await add(cook, { caid: 'A10071', username });
    expect(status).toBe(403);
  },
);

test('Pay entered for a new employee can be corrected until they are paid', async () => {
  const { weid } = await add(cook);
  const payroll = sandbox.world.book('payroll', company());
  const payee = [...payroll.payees.values()].find(({ person }) => person?.weid === weid)!;
  const open = payroll.payPeriods.find(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  )!;
  payroll.payStandard(open, payee);
  const gross = () => Number(payroll.checksOf(open, payee)[0]!.grossAmount);
  const address = `/party-rem/companies/A10088/people/${weid}/pay`;
  const enteredPay = async () => {
    const { content } = await sandbox.jsonOf('admin', `GET ${address}`);
    return content.typed;
  };
  const userCorrects = (pay: object, username = 'admin') =>
    sandbox.statusOf(username, `PUT ${address}`, pay);
  expect(gross()).toBe(940);
  expect(await enteredPay()).toEqual(cook.pay);

  const wages = { amount: '25.5', per: 'HOUR' };
  expect(await userCorrects(wages, 'advisor')).toBe(403);
  expect(await userCorrects({ ...wages, amount: '0' })).toBe(422);
  expect(await userCorrects(wages)).toBe(200);
  expect(gross()).toBe(1020);

  const salary = { amount: '60000', per: 'YEAR' };
  expect(await userCorrects(salary)).toBe(200);
  expect(gross()).toBe(1153.85);
  expect(await enteredPay()).toEqual(salary);
  expect(await userCorrects({ ...salary, amount: '52000' })).toBe(200);
  expect(gross()).toBe(1000);

  open.payPeriodStatusType.id = 'SUBMITTED';
  expect(await enteredPay()).toBeUndefined();
});
