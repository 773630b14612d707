import { sandboxPerTest, signInToSandbox } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test } from 'vitest';
import { taxAgencies } from '../src/shared/agency-client';
import { taxCenter } from '../src/shared/client';
import { itemStatuses } from '../src/shared/codes';
import type { UpcomingDate } from '../src/shared/records';

const caid = 'A10071';
const baker = '513011';

const sandbox = sandboxPerTest('admin');
beforeEach(() => {
  sandbox.world.setClock('2026-12-10T12:00:00-05:00');
});
const ask = async (username: string, address: string, sent?: object) => {
  const [method, path] = address.split(' ');
  const answer = await sandbox.ask(username, `${method} /companytaxes-rem/${path}`, sent);
  return { status: answer.status, data: answer.status === 204 ? undefined : await answer.json() };
};
const messageIdOf = ({ data }: Awaited<ReturnType<typeof ask>>) => data?.messages?.[0]?.messageId;

test('Completed tax tasks disappear from the list, and changes to employees update it', async () => {
  const { world } = signInToSandbox('admin');
  const company = world.company(caid)!;
  const tasks = async () => {
    const tasks = await taxCenter.tasks({ caid });
    return Object.fromEntries(tasks.map(({ type, count }) => [type, count]));
  };
  expect(await tasks()).toEqual({
    CHECKLIST: 3,
    OCCUPATION_CODES: 6,
    AGENCY_IDS: 2,
    SOCIAL_SECURITY_NUMBERS: 1,
  });

  const lacking = await taxCenter.withoutCode({ caid });
  expect(new Set(lacking.map(({ employeeId }) => employeeId)).size).toBe(5);
  const workers = lacking.map(({ workerSOCCode: { workerId, regId } }) => ({
    workerId,
    suiRegId: regId,
  }));
  await taxCenter.giveCode({ caid }, { workers, occupationCode: baker });

  const [hana] = await taxCenter.withoutNumber({ caid });
  await taxCenter.remind({ caid, employeeId: hana!.employeeId! }, { isOn: true });
  expect(world.outbox.filter(({ to }) => to === 'hana.quispe@example.com')).toHaveLength(1);
  expect(await taxCenter.withoutNumber({ caid })).toMatchObject([
    { displayFirstName: 'Hana', isMissingSSNReminderOn: true },
  ]);

  const { today } = company;
  const currentQuarter = {
    caid,
    year: today.slice(0, 4),
    quarter: Math.ceil(Number(today.slice(5, 7)) / 3),
  };
  for (const { itemName, itemChecked } of await taxCenter.checklist(currentQuarter))
    if (itemChecked === itemStatuses.incomplete)
      await taxCenter.updateItem(
        { ...currentQuarter, itemName },
        { status: itemStatuses.complete },
      );
  for (const agencyId of ['NY-TAX', 'NY-UI'])
    await taxAgencies.applied({ caid, agencyId }, { appliedFor: 'PENDING_APPLICATION' });
  expect(await tasks()).toEqual({});

  const { firstName: _, ...others } = company.people[0]!;
  company.add({ ...others, firstName: 'Nia', firstDay: today });
  expect(await tasks()).toEqual({ OCCUPATION_CODES: 1 });
  world
    .book('people', company)
    .factsOf(company.people.find(({ weid }) => weid === hana!.weid)!).taxId = '987-06-5432';
  expect(await taxCenter.withoutNumber({ caid })).toEqual([]);
});

test('The dashboard leads tax center users to employees without a tax ID until they are reminded', async () => {
  const recommended = async (username: string) => {
    const { outlets } = await sandbox.jsonOf(
      username,
      `GET /dorezavur-ado/recommended-activities/${caid}`,
    );
    const activities = outlets
      .flatMap(({ contents }: any) => contents)
      .filter(({ activity }: any) => activity === 'MISSING_SSN');
    return activities.map(({ metadata }: any) => metadata.deeplinkcontexts[0].context[0].id);
  };
  expect(await recommended('supervisor')).toEqual([]);
  expect(await recommended('bookkeeper')).toEqual(['TaxCenterMissingSSNApp']);
  await ask('admin', `PUT company/${caid}/workers/117/numberReminder`, { isOn: true });
  expect(await recommended('bookkeeper')).toEqual([]);
});

test('Reminding an employee without an email address returns an error', async () => {
  const hana = sandbox.world
    .company(caid)!
    .people.find(({ employeeNumber }) => employeeNumber === '117')!;
  hana.email = '';
  const answer = await ask('admin', `PUT company/${caid}/workers/117/numberReminder`, {
    isOn: true,
  });
  expect(answer.status).toBe(422);
  expect(messageIdOf(answer)).toBe('TAXES314');
  expect(sandbox.world.outbox).toEqual([]);
});

test('An occupation code is assigned to all of the listed employees or to none', async () => {
  const address = `PATCH company/${caid}/workers/occupationCode`;
  const loadWithoutCode = async () => {
    const { data } = await ask('admin', `GET company/${caid}/workers/withoutOccupationCode`);
    return data;
  };
  const withoutCode = await loadWithoutCode();
  const workers = withoutCode.map(({ workerSOCCode }: any) => ({
    workerId: workerSOCCode.workerId,
    suiRegId: workerSOCCode.regId,
  }));
  const [first] = workers;
  const give = (occupationCode: string, ...to: object[]) =>
    ask('admin', address, { workers: to, occupationCode });
  const unknownWorker = { workerId: '0', suiRegId: 'OH' };
  expect(messageIdOf(await give('993011', first))).toBe('TAXES301');
  expect(messageIdOf(await give(baker, first, unknownWorker))).toBe('TAXES302');
  expect(await give(baker)).toMatchObject({ status: 400 });
  expect(await loadWithoutCode()).toHaveLength(6);
  expect(await give(baker, first)).toMatchObject({ status: 204 });
  expect(await loadWithoutCode()).toHaveLength(5);
});

test.each([
  ['employee', 403, 403],
  ['supervisor', 403, 403],
  ['bookkeeper', 200, 403],
  ['limited', 200, 204],
  ['admin', 200, 204],
])(
  'The user %s gets the status %i for reading taxes and %i for changing them',
  async (username, readingStatus, changingStatus) => {
    const addresses = [
      'tasks',
      'upcomingDates',
      'workers/withoutNumber',
      'penalties?since=2026-01-01',
      'checklist/2026/4',
    ];
    const reading = { status: readingStatus };
    for (const address of addresses)
      expect(await ask(username, `GET company/${caid}/${address}`)).toMatchObject(reading);
    expect(await ask(username, 'GET occupations')).toMatchObject(reading);
    const item = `PUT company/${caid}/checklist/2026/4/CONFIRM_WORKERS`;
    const answer = await ask(username, item, { status: 'COMPLETE' });
    expect(answer.status).toBe(changingStatus);
  },
);

test('The list of occupations has unique codes, and a search for bread makers finds bakers', async () => {
  const { data } = await ask('admin', 'GET occupations');
  expect(data.length).toBeGreaterThan(800);
  expect(new Set(data.map(({ code }: any) => code)).size).toBe(data.length);
  expect(data.filter((one: object) => /bread maker/i.test(JSON.stringify(one)))).toMatchObject([
    { code: baker, name: 'Bakers' },
  ]);
});

test('Upcoming dates follow the current date, and bank holidays match the payroll calendar', async () => {
  sandbox.world.setClock('2027-07-01T12:00:00-04:00');
  const dates: UpcomingDate[] = (await ask('admin', `GET company/${caid}/upcomingDates`)).data;
  expect(dates.slice(0, 3)).toMatchObject([
    {
      name: 'INDEPENDENCE',
      actualDate: '2027-07-04',
      observedDate: '2027-07-05',
      isVandrelHoliday: true,
    },
    { name: 'Q2_OTL_DEADLINE', dateType: 'OTL_DEADLINE', actualDate: '2027-07-09' },
    { name: 'LABOUR_DAY', actualDate: '2027-09-06' },
  ]);
  const payroll = await sandbox.ask(
    'admin',
    `GET /intelligentpayroll-rem/companies/${caid}/calendar/upcoming-dates`,
  );
  const taxDates = new Map(
    dates.map(({ name, observedDate, actualDate }) => [
      `${name} ${actualDate.slice(0, 4)}`,
      observedDate ?? actualDate,
    ]),
  );
  for (const { name, actualDate } of (await payroll.json()).content)
    expect(taxDates.get(`${name} ${actualDate.slice(0, 4)}`)).toBe(actualDate);
});

test('Penalties are listed by their latest activity', async () => {
  const penaltyCountSince = async (day: string) => {
    const { data } = await ask('admin', `GET company/${caid}/penalties?since=${day}`);
    return data.content.penalties.length;
  };
  expect(await penaltyCountSince('2025-12-10')).toBe(8);
  expect(await penaltyCountSince('2024-12-10')).toBe(9);
  const ofOtherCompany = await ask('admin', 'GET company/A10088/penalties?since=2024-12-10');
  expect(ofOtherCompany.data).toEqual({});
});

test('The checklist of a closed quarter can’t be changed', async () => {
  const item = (quarter: string) => `PUT company/${caid}/checklist/${quarter}/CONFIRM_WORKERS`;
  const changingClosed = await ask('admin', item('2026/3'), { status: 'INCOMPLETE' });
  expect(changingClosed.status).toBe(422);
  expect(messageIdOf(changingClosed)).toBe('TAXES305');
  const changingUnknown = await ask('admin', item('2026/5'), { status: 'COMPLETE' });
  expect(changingUnknown.status).toBe(404);
  await ask('admin', item('2026/4'), { status: 'COMPLETE' });
  const statusIn = async (quarter: string) => {
    const { data } = await ask('admin', `GET company/${caid}/checklist/${quarter}`);
    return data.find(({ itemName }: any) => itemName === 'CONFIRM_WORKERS').itemChecked;
  };
  expect(await statusIn('2026/4')).toBe('COMPLETE');
  expect(await statusIn('2027/1')).toBe('INCOMPLETE');
});
