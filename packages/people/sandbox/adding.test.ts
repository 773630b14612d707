import { addDays } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { NewWorker } from '../src/adding/adding';

const sandbox = sandboxPerTest('admin');
const add = async (worker: object, caid = 'A10088', username = 'admin', known = '') => {
  const answer = await sandbox.ask(
    username,
    `POST /party-rem/companies/${caid}/workers${known}`,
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
  expect((await add(cook)).weid).toBe(weid);
  expect(company().people).toHaveLength(length);
  expect(await add({ ...cook, applicationId: undefined, requestId: 'r3' })).toMatchObject({
    status: 422,
    fields: ['taxId'],
  });
});

test('A rehired employee gets their former record back, and a current employee keeps their job and pay', async () => {
  const { everybody, onboarding } = book('A10071');
  const [pavel, marisol] = ['Novák', 'Alvarez'].map(
    (name) => everybody.find(({ lastName }) => lastName === name)!,
  );
  const payroll = sandbox.world.book('payroll', company('A10071'));
  const isPaid = () =>
    payroll.payeesOf(payroll.payPeriods.at(-1)!).some(({ person }) => person === pavel);
  expect(isPaid()).toBe(false);
  expect(onboarding.tasksOf(pavel!)).toEqual([]);
  const { jobTitle, workerType } = cook;
  const hire = (person: typeof pavel, work: object) =>
    add(work, 'A10071', 'admin', `/${person!.weid}/hire`);
  const work = {
    workerType,
    jobTitle,
    hireDate: addDays(book('A10071').today, -1),
    applicationId: 'A1-2',
  };
  expect((await hire(pavel, work)).fields).toEqual(['pay']);
  const { length } = everybody;
  expect((await hire(pavel, { ...work, pay: cook.pay })).weid).toBe(pavel!.weid);
  expect(pavel).toMatchObject({
    status: 'active',
    job: 'Cook',
    pay: { type: 'hourly', rate: '23.50' },
  });
  expect(isPaid()).toBe(true);
  expect(book('A10071').everybody).toHaveLength(length);
  expect(onboarding.tasksOf(pavel!).map(({ workerTaskStatus }) => workerTaskStatus)).toContain(
    'NOT_STARTED',
  );

  const before = { ...marisol };
  expect((await hire(marisol, { ...work, applicationId: 'A1-3' })).weid).toBe(marisol!.weid);
  expect({ ...marisol }).toEqual(before);
  expect(book('A10071').hiredPersonOf('A1-3')).toEqual(marisol);
});

test('A new employee appears among the people and on the schedule from their first day', async () => {
  const { today } = book('A10071');
  const hireDate = addDays(today, 5);
  const { weid } = await add({ ...cook, hireDate }, 'A10071');
  const present = () => company('A10071').people.some((one) => one.weid === weid);
  const time = sandbox.world.book('time', company('A10071'));
  expect(present()).toBe(false);
  expect(book('A10071').find(weid)?.status).toBe('to begin');
  sandbox.world.advanceClock(12 * 86_400_000);
  expect(present()).toBe(true);
  const person = time.people.find((one) => one.weid === weid)!;
  const worked = (from: number, to: number) =>
    time.roster.between(person, addDays(today, from), addDays(today, to)).length > 0;
  expect(worked(-14, 4)).toBe(false);
  expect(worked(5, 12)).toBe(true);

  const starter = book('A10071').find('W1031')!;
  const begins = () => company('A10071').people.includes(starter);
  expect(begins()).toBe(false);
  sandbox.world.setClock(`${book('A10071').factsOf(starter).hireDate}T12:00:00Z`);
  expect(begins()).toBe(true);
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
  expect((await add({ ...cook, ...change }, 'A10071')).fields).toEqual(fields);
});

test('Only users who may change a company’s people can add new ones', async () => {
  const statuses = ['advisor', 'supervisor', 'employee'].map(
    async (username) => (await add(cook, 'A10071', username)).status,
  );
  expect(await Promise.all(statuses)).toEqual([403, 403, 403]);
});

test('Pay entered for a new employee can be corrected until they are paid', async () => {
  const { weid } = await add(cook);
  const payroll = sandbox.world.book('payroll', company());
  const payee = [...payroll.payees.values()].find(({ person }) => person?.weid === weid)!;
  const open = payroll.payPeriods.find(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  )!;
  payroll.payStandard(open, payee);
  const gross = () => Number(payroll.checksOf(open, payee)[0]!.grossAmount);
  const ask = async (method: string, sent?: object, username = 'admin') => {
    const answer = await sandbox.ask(
      username,
      `${method} /party-rem/companies/A10088/people/${weid}/pay`,
      sent,
    );
    return { status: answer.status, typed: (await answer.json()).content?.typed };
  };
  expect(gross()).toBe(940);
  expect((await ask('GET')).typed).toEqual(cook.pay);
  const wages = { amount: '25.5', per: 'HOUR' };
  expect((await ask('PUT', wages, 'advisor')).status).toBe(403);
  expect((await ask('PUT', { ...wages, amount: '0' })).status).toBe(422);
  await ask('PUT', wages);
  expect(gross()).toBe(1020);
  const salary = { amount: '60000', per: 'YEAR' };
  await ask('PUT', salary);
  expect(gross()).toBe(1153.85);
  expect((await ask('GET')).typed).toEqual(salary);
  await ask('PUT', { ...salary, amount: '52000' });
  expect(gross()).toBe(1000);

  open.payPeriodStatusType.id = 'SUBMITTED';
  expect((await ask('GET')).typed).toBeUndefined();
});
