import { addDays, type Day } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { deliveryMethods, jobFileType, noWorkersFoundId } from '../src/codes/codes';
import type {
  AccountAddress,
  CompanyJob,
  CompanyJobs,
  JobOutcome,
  JobScan,
  LaborAssignment,
  LaborDistribution,
  NewPackageOverride,
  PackageOverride,
  PositionWorker,
} from '../src/records/records';
import { requestSender } from './request-sender';

const sandbox = sandboxPerTest('admin');
const ask = requestSender(sandbox);
const today = () => CalendarDate.from(sandbox.world.now()).day;
const payPeriodsOf = (caid: string) => sandbox.world.book('payroll', caid).payPeriods;

// Packages that the firm sends to the company

const bakery = '/company-rem/A10071';
const account = 'cltacctnbrs=CA:0071%204482';
const overrides = async (): Promise<PackageOverride[]> =>
  (await ask('admin', `GET ${bakery}/deliverypackages/overrides?${account}&asOf=${today()}`))
    .content[0].packageOverrides;
const addresses = async (searchPhrase: string): Promise<AccountAddress[]> =>
  (
    await ask('admin', `POST ${bakery}/clientaccountaddresses/search`, {
      caids: ['A10071'],
      searchPhrase,
    })
  ).content;

function wished(days: readonly Day[], more: Partial<NewPackageOverride> = {}): NewPackageOverride {
  const { deliveryMethodName, deliveryMethodCode } = deliveryMethods.fedex;
  return {
    deliveryPackage: {
      deliveryPackageName: 'Checks and reports',
      deliveryPackageType: 'PAYROLL',
      displaySequence: 1,
      deliveryInstruction: '',
      clientDeliveryItems: [],
    },
    deliveryMethodName,
    deliveryMethodCode,
    productCode: 'PAYROLL',
    packageOvrdCheckDate: days.map((day) => `${day.slice(5)}-${day.slice(0, 4)}`),
    packageNotification: true,
    ...more,
  };
}
const send = (packageId: number, override: NewPackageOverride) =>
  ask('admin', `POST ${bakery}/deliverypackages/${packageId}/overrides?${account}`, override);

test('A different delivery address for one payday applies only to the checks, and payroll shows it', async () => {
  const [next] = payPeriodsOf('A10071').filter(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  );
  const [shop] = await addresses('harbor');
  const reviewed = async () => {
    const ofPayroll = `&projection=payperiod&payPeriodId=${next!.primaryId.entityKey}`;
    const data = await ask(
      'admin',
      `GET ${bakery}/deliverypackages/overrides?${account}&asOf=${next!.checkDate.day}${ofPayroll}`,
    );
    const sent: PackageOverride[] = data.content[0].packageOverrides;
    return sent.map(({ deliveryPackageName, deliveryAddress }) => [
      deliveryPackageName,
      deliveryAddress.postalAddress?.entUuid,
    ]);
  };
  const before = await reviewed();
  expect(before.map(([name]) => name)).toEqual([
    'Online reports',
    'Checks and reports',
    'Journal for the accountant',
  ]);

  await send(12, wished([next!.checkDate.day], { existingEntAcctAddrId: shop!.id }));
  expect(await reviewed()).toEqual(
    before.map(([name, id]) => [name, name === 'Checks and reports' ? shop!.id : id]),
  );
});

test('The saved part of a failed change can be removed without touching a colleague’s changes', async () => {
  const colleagues = await overrides();
  const [next, later] = payPeriodsOf('A10071').filter(
    ({ frequencyType, checkDate }) => frequencyType && checkDate.day > today(),
  );
  expect(colleagues.map(({ checkDate }) => checkDate)).toEqual([
    later!.checkDate.day,
    later!.checkDate.day,
  ]);

  const failed = await send(12, wished([next!.checkDate.day, addDays(next!.checkDate.day, 1)]));
  expect(failed.http).toBe(400);
  expect(failed.ids).toEqual(['DELIVERY217']);
  const made = (await overrides()).filter(
    ({ overrideEventId }) => !colleagues.some((one) => one.overrideEventId === overrideEventId),
  );
  expect(made.map(({ checkDate }) => checkDate)).toEqual([next!.checkDate.day]);

  const remove = (overrideId: string, eventIds: readonly string[]) =>
    ask(
      'admin',
      `DELETE ${bakery}/deliverypackages/12/overrides/${overrideId}?${account}&overrideeventids=${eventIds.join()}`,
    );
  const eventIds = [...made, ...colleagues].map(({ overrideEventId }) => overrideEventId);
  expect((await remove(made[0]!.temporaryDeliveryOverrideId, eventIds)).http).toBe(204);
  expect(await overrides()).toEqual(colleagues);
});

test('A package with an invalid delivery method or address is refused, and nothing is saved', async () => {
  const [box] = await addresses('post office');
  const toBox = { existingPostalCommAddressId: box!.clientPostalAddress.postalAddressId };
  const street = {
    postalAddressType: 'STREET_ADDRESS',
    address1: '4 Elm Court',
    city: 'Columbus',
    postalCode: '43215',
    country: 'US',
  } as const;
  const { deliveryMethodName, deliveryMethodCode } = deliveryMethods.usps;
  const payday = payPeriodsOf('A10071').find(({ checkDate }) => checkDate.day > today())!.checkDate
    .day;
  const refused: [override: NewPackageOverride, status: number, id?: string][] = [
    [wished([payday], toBox), 409, 'DELIVERY215'],
    [wished([payday], { deliveryMethodCode: 'BY.HAND' }), 409, 'DELIVERY216'],
    [wished([addDays(payday, 1)]), 400, 'DELIVERY217'],
    [wished([payday], { postalAddress: { ...street, state: 'ONTARIO' } }), 400, 'ADDRESS220'],
    [{ ...wished([payday]), $selected: true } as never, 400],
  ];
  const before = await overrides();
  for (const [override, status, id] of refused) {
    const answer = await send(12, override);
    expect(answer.http).toEqual(status);
    expect(answer.ids[0]).toEqual(id);
  }
  expect(await overrides()).toEqual(before);
  // Yearly forms may go to a PO box by courier. By post, every package may.
  expect((await send(14, wished([payday], toBox))).http).toBe(204);
  expect(
    (await send(12, wished([payday], { ...toBox, deliveryMethodName, deliveryMethodCode }))).http,
  ).toBe(204);
});

// Jobs and labor assignments

const builders = '/company-rem/A10140';
const allJobs = () => ask<CompanyJobs>('group', `GET ${builders}/jobs`);
const saveJob = (job: CompanyJob) =>
  ask<{ job: CompanyJob }>('group', `POST ${builders}/jobs`, { job });
const inPayroll = async (checkdate: Day, search: string): Promise<string[]> => {
  const { data } = await ask(
    'group',
    `GET /payroll-rem/jobs?clientId=0140%205518&checkdate=${checkdate}&search=${search}`,
  );
  return data.map(({ name }: { name: string }) => name);
};

test('An ended job can be charged until its last day, and also appears in time tracking', async () => {
  const [next, later] = payPeriodsOf('A10140').filter(
    ({ frequencyType, payPeriodStatusType }) =>
      frequencyType && payPeriodStatusType.id === 'INITIAL',
  );
  const first = next!.startDate.day;
  const barn = { segmentOne: '4001', segmentTwo: 'Barn' };
  const { job } = await saveJob({ ...barn, startDate: CalendarDate.of(first) });
  const { laborLevels } = sandbox.world.book('time', 'A10140');
  expect(laborLevels.allDetails().map(({ DetailName }) => DetailName)).toContain('4001 Barn');

  await saveJob({ ...job, endDate: CalendarDate.of(addDays(first, 1)), deleted: true });
  expect(await inPayroll(next!.checkDate.day, 'barn')).toEqual(['4001 Barn']);
  expect(await inPayroll(later!.checkDate.day, 'barn')).toEqual([]);

  // A job that ends before it has started is deleted.
  const mistake = await saveJob({ ...barn, startDate: CalendarDate.of(today()) });
  await saveJob({ ...mistake.job, endDate: CalendarDate.of(addDays(today(), -1)), deleted: true });
  const { jobs } = await allJobs();
  expect(jobs.filter(({ segmentTwo }) => segmentTwo === 'Barn')).toHaveLength(1);
});

test('An invalid job is refused with the reasons, and the other jobs stay unchanged', async () => {
  const { jobs, shifts } = await allJobs();
  const shift = shifts.at(-1)!;
  const cases: [job: CompanyJob, ...ids: string[]][] = [
    [{ segmentTwo: ' ' }, 'JOB206'],
    [
      {
        segmentOne: 'New',
        startDate: CalendarDate.of('2026-03-02'),
        endDate: CalendarDate.of('2026-03-01'),
      },
      'DAY204',
    ],
    [{ segmentOne: 'New', shift: { ...shift, primaryId: { entityKey: 'S0' } } }, 'GONE201'],
    [{ segmentOne: 'New', startDate: CalendarDate.of(today()), shift }, 'SHIFT205'],
    [{ primaryId: { entityKey: 'J0' }, segmentOne: 'New' }, 'GONE202'],
  ];
  for (const [job, ...ids] of cases) expect((await saveJob(job)).ids).toEqual(ids);
  expect((await allJobs()).jobs).toEqual(jobs);
});

test('A job import reports all invalid rows, and only the one without a name can’t be saved', async () => {
  const rows = Array.from(
    { length: 300 },
    (_, index) => `${5000 + index},"Lot ${index}, east",4/1/2026,PA,Night`,
  );
  rows[7] = '5007,Lot 7,31.4.2026,PA,Night';
  rows[8] = '5000,"Lot 0, east",4/1/2026,PA,Night';
  rows[9] = ',,4/1/2026,Texas,Twilight';
  const scan = (lines: readonly string[]) =>
    ask<JobScan>('group', `POST ${builders}/jobs/scan`, {
      clientNumber: '0140 5518',
      fileType: jobFileType,
      fileName: 'jobs.csv',
      fileContents: ['Job number,Segment 2,Start date,State,Shift', ...lines].join('\n'),
    });
  const { status, data } = await scan(rows);
  const faulty = data.jobs.filter(({ faults }) => faults.length > 0);
  expect(status).toBe('WITH_ERRORS');
  expect(
    faulty.map(({ line, faults }) => [
      line,
      ...faults.map(({ field, message }) => `${field} ${message.messageId}`),
    ]),
  ).toEqual([
    [9, 'startDate DAY203'],
    [10, 'segmentOne JOB207'],
    [11, 'shift GONE201', 'segmentOne JOB206', 'taxStates GONE201'],
  ]);

  const before = (await allJobs()).jobs.length;
  const { jobs } = await ask<{ jobs: JobOutcome[] }>('group', `POST ${builders}/jobs/several`, {
    jobs: data.jobs.map(({ job }) => job),
  });
  // Only one of the three is refused here: the last one, which has no name.
  expect(jobs.filter(({ faults }) => faults.length > 0).length).toBe(1);
  expect((await allJobs()).jobs.length).toEqual(before + 299);
  expect(await scan([])).toMatchObject({ data: { messages: [{ messageId: 'FILE208' }] } });
});

test('Labor assignments are suggested from employees’ jobs and locations, and saved only once', async () => {
  const markets = '/company-rem/A10120';
  const present = async () =>
    (await ask<LaborDistribution>('group', `GET ${markets}/laborassignments`)).laborAssignments;
  const propose = async (byLocation: boolean): Promise<LaborAssignment[]> =>
    (
      await ask('group', `POST ${markets}/laborassignments/generate`, {
        laborAssignments: await present(),
        byLocation,
      })
    ).laborAssignments;
  const save = (laborAssignments: readonly LaborAssignment[]) =>
    ask('group', `POST ${markets}/laborassignments`, { laborAssignments });

  const [first, second, ...others] = await propose(true);
  expect(first!.name).toBe('Cashier, Branch 001');
  expect(first!.organization).toBe(null);
  expect(others.length).toBeGreaterThan(50);
  expect((await save([first!])).items.laborAssignments).toMatchObject([
    { name: first!.name, locationName: 'Branch 001' },
  ]);
  // A colleague has saved the first one already. The second one is saved all the same.
  expect((await save([first!, second!])).ids).toEqual(['STATUS120']);
  const presentRows = await present();
  expect(presentRows.slice(-2).map(({ name }) => name)).toEqual([first!.name, second!.name]);
  expect(await propose(true)).toHaveLength(others.length);

  const { people } = sandbox.world.company('A10120')!;
  people[0]!.job = 'Florist';
  expect((await propose(true)).map(({ name }) => name)).toContain('Florist, Branch 001');
  const nowhere = { ...first!, name: 'Anything', location: null, position: null };
  expect((await save([second!, nowhere])).ids).toEqual(['LABOR212']);
  expect((await save([{ ...second!, rate: { amount: '0' } }])).ids).toEqual(['LABOR214']);
});

test('A position lists its current employees, and returns a 404 if it has none', async () => {
  const employees = async (id: string) => {
    const { http, content, errors } = await ask('admin', `GET ${bakery}/positions/${id}/employees`);
    return [http, content?.map(({ partyID }: PositionWorker) => partyID) ?? errors[0].code];
  };
  const { people } = sandbox.world.company('A10071')!;
  const dishwasher = people.find(({ job }) => job === 'Dishwasher')!;
  const { entityKey } = sandbox.world
    .book('company', 'A10071')
    .places.positionOf(dishwasher).primaryId;
  expect(await employees(entityKey)).toEqual([200, [dishwasher.weid]]);
  dishwasher.job = 'Baker';
  expect(await employees(entityKey)).toEqual([404, noWorkersFoundId]);
});

test('Users can view and change only the company data that their role allows', async () => {
  const job = { job: { segmentOne: 'Shed' } };
  const end = { ids: ['J1'], endDate: addDays(today(), 3) };
  const cases: [username: string, address: string, status: number, sent?: object][] = [
    ['limited', `GET ${builders}/jobs`, 200],
    ['limited', `POST ${builders}/jobs`, 403, job],
    ['limited', 'POST /payroll-rem/jobs/end?clientId=0140%205518', 403, end],
    ['limited', `PUT ${bakery}/deliverypackages/12?${account}`, 204, { attention: 'Cole Bennett' }],
    ['staff', `POST ${builders}/jobs`, 200, job],
    ['bookkeeper', `GET ${bakery}/deliverypackages?${account}`, 200],
    [
      'bookkeeper',
      `PUT ${bakery}/deliverypackages/12?${account}`,
      403,
      { attention: 'Adaeze Nwosu' },
    ],
    ['supervisor', `GET ${bakery}/deliverypackages?${account}`, 403],
    ['employee', `GET ${bakery}/deliverypackages?${account}`, 403],
    ['admin', `GET ${bakery}/jobs`, 403],
    ['admin', `GET ${builders}/jobs`, 403],
    ['admin', `GET ${bakery}/deliverypackages?cltacctnbrs=CA:A10071`, 400],
    ['admin', `GET ${bakery}/deliverypackages?${account}&userguid=QELSSO:guid-staff-lindgren`, 403],
  ];
  for (const [username, address, status, sent] of cases)
    expect((await ask(username, address, sent)).http, `${username} ${address}`).toBe(status);
});

// Taxes

test('An added local tax is no longer offered, and is offered again once it is deleted', async () => {
  const taxes = (operation: string, sent: object) =>
    ask('admin', `POST /company-rem/client-tax/${operation}?caid=A10071`, sent);
  const asked = { stateGeoAreaType: { value: 'OHIO', name: 'Ohio' }, asOfDate: null };
  const offered = async () =>
    (await taxes('loadAvailableLocalTaxes', asked)).availableLocalTaxes.map(
      ({ regIds }: any) => regIds[0],
    );
  const [first, ...others] = await offered();
  const contract = (name: string, value: unknown) => ({
    ns: 'com.vandrel.company.withholdingsAndTaxes.dto',
    attrs: [{ name, value }],
  });
  const localTaxInfoGroup = contract('localTax', contract('regIds', [first]));
  await taxes('addLocalTaxes', [{ name: 'localTaxInfoGroup', value: localTaxInfoGroup }] as never);
  expect(await offered()).toEqual(others);
  const { taxInfoGroup } = await taxes('loadClientTaxDetailData', { pkList: [first] });
  await taxes('deleteClientTaxes', { taxInfoGroup, asOfDate: null });
  expect(await offered()).toEqual([first, ...others]);
});
