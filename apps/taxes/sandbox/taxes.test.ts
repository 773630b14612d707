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
const refusalOf = ({ status, data }: Awaited<ReturnType<typeof ask>>) => [
  status,
  data?.messages?.[0]?.messageId,
];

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
  const now = { caid, year: today.slice(0, 4), quarter: Math.ceil(Number(today.slice(5, 7)) / 3) };
  for (const { itemName, itemChecked } of await taxCenter.checklist(now))
    if (itemChecked === itemStatuses.incomplete)
      await taxCenter.updateItem({ ...now, itemName }, { status: itemStatuses.complete });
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
  expect(refusalOf(answer)).toEqual([422, 'TAXES314']);
  expect(sandbox.world.outbox).toEqual([]);
});

test('An occupation code is assigned to all of the listed employees or to none', async () => {
  const address = `PATCH company/${caid}/workers/occupationCode`;
  const left = async () =>
    (await ask('admin', `GET company/${caid}/workers/withoutOccupationCode`)).data;
  const workers = (await left()).map(({ workerSOCCode }: any) => ({
    workerId: workerSOCCode.workerId,
    suiRegId: workerSOCCode.regId,
  }));
  const [first] = workers;
  const give = async (occupationCode: string, ...to: object[]) =>
    refusalOf(await ask('admin', address, { workers: to, occupationCode }));
  expect(await give('993011', first)).toEqual([422, 'TAXES301']);
  expect(await give(baker, first, { workerId: '0', suiRegId: 'OH' })).toEqual([422, 'TAXES302']);
  expect(await give(baker)).toEqual([400, undefined]);
  expect(await left()).toHaveLength(6);
  expect(await give(baker, first)).toEqual([204, undefined]);
  expect(await left()).toHaveLength(5);
});

test.each([
  ['employee', 403, 403],
  ['supervisor', 403, 403],
  ['bookkeeper', 200, 403],
  ['limited', 200, 204],
  ['admin', 200, 204],
])(
  'The user %s gets the status %i for reading taxes and %i for changing them',
  async (username, look, change) => {
    const looks = [
      'tasks',
      'upcomingDates',
      'workers/withoutNumber',
      'penalties?since=2026-01-01',
      'checklist/2026/4',
    ];
    for (const one of looks)
      expect((await ask(username, `GET company/${caid}/${one}`)).status).toBe(look);
    expect((await ask(username, 'GET occupations')).status).toBe(look);
    const item = `PUT company/${caid}/checklist/2026/4/CONFIRM_WORKERS`;
    expect((await ask(username, item, { status: 'COMPLETE' })).status).toBe(change);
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
  const known = new Map(
    dates.map(({ name, observedDate, actualDate }) => [
      `${name} ${actualDate.slice(0, 4)}`,
      observedDate ?? actualDate,
    ]),
  );
  for (const { name, actualDate } of (await payroll.json()).content)
    expect(known.get(`${name} ${actualDate.slice(0, 4)}`)).toBe(actualDate);
});

test('Penalties are listed by their latest activity, and the checklist of a closed quarter is locked', async () => {
  const since = async (day: string, of = caid) =>
    (await ask('admin', `GET company/${of}/penalties?since=${day}`)).data;
  expect((await since('2025-12-10')).content.penalties).toHaveLength(8);
  expect((await since('2024-12-10')).content.penalties).toHaveLength(9);
  expect(await since('2024-12-10', 'A10088')).toEqual({});

  const item = (quarter: string) => `PUT company/${caid}/checklist/${quarter}/CONFIRM_WORKERS`;
  expect(refusalOf(await ask('admin', item('2026/3'), { status: 'INCOMPLETE' }))).toEqual([
    422,
    'TAXES305',
  ]);
  expect((await ask('admin', item('2026/5'), { status: 'COMPLETE' })).status).toBe(404);
  await ask('admin', item('2026/4'), { status: 'COMPLETE' });
  const statusIn = async (quarter: string) =>
    (await ask('admin', `GET company/${caid}/checklist/${quarter}`)).data.find(
      ({ itemName }: any) => itemName === 'CONFIRM_WORKERS',
    ).itemChecked;
  expect(await statusIn('2026/4')).toBe('COMPLETE');
  expect(await statusIn('2027/1')).toBe('INCOMPLETE');
});
