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
const overridesFrom = async (day: Day, filter = ''): Promise<PackageOverride[]> => {
  const query = `${account}&asOf=${day}${filter}`;
  const { content } = await ask('admin', `GET ${bakery}/deliverypackages/overrides?${query}`);
  return content[0].packageOverrides;
};
const findAddress = async (searchPhrase: string): Promise<AccountAddress> => {
  const path = `${bakery}/clientaccountaddresses/search`;
  const { content } = await ask('admin', `POST ${path}`, { caids: ['A10071'], searchPhrase });
  return content[0];
};

function overrideFor(
  checkDates: readonly Day[],
  change: Partial<NewPackageOverride> = {},
): NewPackageOverride {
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
    packageOvrdCheckDate: checkDates.map((day) => `${day.slice(5)}-${day.slice(0, 4)}`),
    packageNotification: true,
    ...change,
  };
}
const checksPackage = 12;
const yearEndPackage = 14;
const sendOverride = (packageId: number, override: NewPackageOverride) =>
  ask('admin', `POST ${bakery}/deliverypackages/${packageId}/overrides?${account}`, override);

test('A different delivery address for one payday applies only to the checks, and payroll shows it', async () => {
  const [next] = payPeriodsOf('A10071').filter(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  );
  const payday = next!.checkDate.day;
  const shop = await findAddress('harbor');
  const packagesInPayroll = async () => {
    const filter = `&projection=payperiod&payPeriodId=${next!.primaryId.entityKey}`;
    const packages = await overridesFrom(payday, filter);
    return packages.map(({ deliveryPackageName: name, deliveryAddress }) => ({
      name,
      addressId: deliveryAddress.postalAddress?.entUuid,
    }));
  };
  const packagesBefore = await packagesInPayroll();
  expect(packagesBefore.map(({ name }) => name)).toEqual([
    'Online reports',
    'Checks and reports',
    'Journal for the accountant',
  ]);

  await sendOverride(checksPackage, overrideFor([payday], { existingEntAcctAddrId: shop.id }));
  const [online, checks, journal] = packagesBefore;
  expect(await packagesInPayroll()).toEqual([online, { ...checks, addressId: shop.id }, journal]);
});

test('The saved part of a failed change can be removed without touching a colleague’s changes', async () => {
  const ofColleague = await overridesFrom(today());
  const [next, later] = payPeriodsOf('A10071').filter(
    ({ frequencyType, checkDate }) => frequencyType && checkDate.day > today(),
  );
  const payday = next!.checkDate.day;
  const laterPayday = later!.checkDate.day;
  expect(ofColleague.map(({ checkDate }) => checkDate)).toEqual([laterPayday, laterPayday]);

  const failed = await sendOverride(checksPackage, overrideFor([payday, addDays(payday, 1)]));
  expect(failed.http).toBe(400);
  expect(failed.ids).toEqual(['DELIVERY217']);
  const all = await overridesFrom(today());
  const savedOverrides = all.filter(
    ({ overrideEventId }) => !ofColleague.some((one) => one.overrideEventId === overrideEventId),
  );
  expect(savedOverrides.map(({ checkDate }) => checkDate)).toEqual([payday]);

  const remove = (overrideId: string, eventIds: readonly string[]) =>
    ask(
      'admin',
      `DELETE ${bakery}/deliverypackages/${checksPackage}/overrides/${overrideId}?${account}&overrideeventids=${eventIds.join()}`,
    );
  const eventIds = [...savedOverrides, ...ofColleague].map(
    ({ overrideEventId }) => overrideEventId,
  );
  expect((await remove(savedOverrides[0]!.temporaryDeliveryOverrideId, eventIds)).http).toBe(204);
  expect(await overridesFrom(today())).toEqual(ofColleague);
});

test('A package with an invalid delivery method or address is refused, and nothing is saved', async () => {
  const box = await findAddress('post office');
  const toBox = { existingPostalCommAddressId: box.clientPostalAddress.postalAddressId };
  const street = {
    postalAddressType: 'STREET_ADDRESS',
    address1: '4 Elm Court',
    city: 'Columbus',
    postalCode: '43215',
    country: 'US',
  } as const;
  const next = payPeriodsOf('A10071').find(({ checkDate }) => checkDate.day > today())!;
  const payday = next.checkDate.day;
  const refused: [override: NewPackageOverride, status: number, id?: string][] = [
    [overrideFor([payday], toBox), 409, 'DELIVERY215'],
    [overrideFor([payday], { deliveryMethodCode: 'BY.HAND' }), 409, 'DELIVERY216'],
    [overrideFor([addDays(payday, 1)]), 400, 'DELIVERY217'],
    [overrideFor([payday], { postalAddress: { ...street, state: 'ONTARIO' } }), 400, 'ADDRESS220'],
    [{ ...overrideFor([payday]), $selected: true } as never, 400],
  ];
  const before = await overridesFrom(today());
  for (const [override, status, id] of refused) {
    const answer = await sendOverride(checksPackage, override);
    expect(answer.http).toEqual(status);
    expect(answer.ids[0]).toEqual(id);
  }
  expect(await overridesFrom(today())).toEqual(before);
  // Yearly forms may go to a PO box by courier. By post, every package may.
  const byCourier = overrideFor([payday], toBox);
  expect((await sendOverride(yearEndPackage, byCourier)).http).toBe(204);
  const { deliveryMethodName, deliveryMethodCode } = deliveryMethods.usps;
  const byPost = { ...byCourier, deliveryMethodName, deliveryMethodCode };
  expect((await sendOverride(checksPackage, byPost)).http).toBe(204);
});

// Jobs and labor assignments

const builders = '/company-rem/A10140';
const allJobs = () => ask<CompanyJobs>('group', `GET ${builders}/jobs`);
const saveJob = (job: CompanyJob) =>
  ask<{ job: CompanyJob }>('group', `POST ${builders}/jobs`, { job });
const jobsInPayroll = async (checkdate: Day, search: string): Promise<string[]> => {
  const query = `clientId=0140%205518&checkdate=${checkdate}&search=${search}`;
  const { data } = await ask('group', `GET /payroll-rem/jobs?${query}`);
  return data.map(({ name }: { name: string }) => name);
};

test('An ended job can be charged until its last day, and also appears in time tracking', async () => {
  const [next, later] = payPeriodsOf('A10140').filter(
    ({ frequencyType, payPeriodStatusType }) =>
      frequencyType && payPeriodStatusType.id === 'INITIAL',
  );
  const firstDay = next!.startDate.day;
  const barn = { segmentOne: '4001', segmentTwo: 'Barn' };
  const { job } = await saveJob({ ...barn, startDate: CalendarDate.of(firstDay) });
  const { laborLevels } = sandbox.world.book('time', 'A10140');
  expect(laborLevels.allDetails().map(({ DetailName }) => DetailName)).toContain('4001 Barn');

  await saveJob({ ...job, endDate: CalendarDate.of(addDays(firstDay, 1)), deleted: true });
  expect(await jobsInPayroll(next!.checkDate.day, 'barn')).toEqual(['4001 Barn']);
  expect(await jobsInPayroll(later!.checkDate.day, 'barn')).toEqual([]);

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
  expect(status).toBe('WITH_ERRORS');
  const faults = data.jobs.flatMap((job) =>
    job.faults.map(({ field, message }) => `Line ${job.line}: ${field} ${message.messageId}`),
  );
  expect(faults).toEqual([
    'Line 9: startDate DAY203',
    'Line 10: segmentOne JOB207',
    'Line 11: shift GONE201',
    'Line 11: segmentOne JOB206',
    'Line 11: taxStates GONE201',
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
  const savedAssignments = async () => {
    const answer = await ask<LaborDistribution>('group', `GET ${markets}/laborassignments`);
    return answer.laborAssignments;
  };
  const proposeByLocation = async (): Promise<LaborAssignment[]> => {
    const sent = { laborAssignments: await savedAssignments(), byLocation: true };
    const answer = await ask('group', `POST ${markets}/laborassignments/generate`, sent);
    return answer.laborAssignments;
  };
  const save = (laborAssignments: readonly LaborAssignment[]) =>
    ask('group', `POST ${markets}/laborassignments`, { laborAssignments });

  const [first, second, ...others] = await proposeByLocation();
  expect(first!.name).toBe('Cashier, Branch 001');
  expect(first!.organization).toBe(null);
  expect(others.length).toBeGreaterThan(50);
  expect((await save([first!])).items.laborAssignments).toMatchObject([
    { name: first!.name, locationName: 'Branch 001' },
  ]);
  // A colleague has saved the first one already. The second one is saved all the same.
  expect((await save([first!, second!])).ids).toEqual(['STATUS120']);
  const saved = await savedAssignments();
  expect(saved.slice(-2).map(({ name }) => name)).toEqual([first!.name, second!.name]);
  expect(await proposeByLocation()).toHaveLength(others.length);

  const { people } = sandbox.world.company('A10120')!;
  people[0]!.job = 'Florist';
  expect((await proposeByLocation()).map(({ name }) => name)).toContain('Florist, Branch 001');
  const nowhere = { ...first!, name: 'Anything', location: null, position: null };
  expect((await save([second!, nowhere])).ids).toEqual(['LABOR212']);
  expect((await save([{ ...second!, rate: { amount: '0' } }])).ids).toEqual(['LABOR214']);
});

test('A position lists its current employees, and returns a 404 if it has none', async () => {
  const { people } = sandbox.world.company('A10071')!;
  const dishwasher = people.find(({ job }) => job === 'Dishwasher')!;
  const { places } = sandbox.world.book('company', 'A10071');
  const positionId = places.positionOf(dishwasher).primaryId.entityKey;
  const loadEmployees = () => ask('admin', `GET ${bakery}/positions/${positionId}/employees`);

  const { content } = await loadEmployees();
  expect(content.map(({ partyID }: PositionWorker) => partyID)).toEqual([dishwasher.weid]);

  dishwasher.job = 'Baker';
  const { http, errors } = await loadEmployees();
  expect(http).toBe(404);
  expect(errors[0].code).toBe(noWorkersFoundId);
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
  const callTaxService = (operation: string, sent: object) =>
    ask('admin', `POST /company-rem/client-tax/${operation}?caid=A10071`, sent);
  const inOhio = { stateGeoAreaType: { value: 'OHIO', name: 'Ohio' }, asOfDate: null };
  const offeredIds = async () => {
    const { availableLocalTaxes } = await callTaxService('loadAvailableLocalTaxes', inOhio);
    return availableLocalTaxes.map(({ regIds }: any) => regIds[0]);
  };
  const [first, ...others] = await offeredIds();
  const contract = (name: string, value: unknown) => ({
    ns: 'com.vandrel.company.withholdingsAndTaxes.dto',
    attrs: [{ name, value }],
  });
  const localTaxInfoGroup = contract('localTax', contract('regIds', [first]));
  await callTaxService('addLocalTaxes', [
    { name: 'localTaxInfoGroup', value: localTaxInfoGroup },
  ] as never);
  expect(await offeredIds()).toEqual(others);
  const { taxInfoGroup } = await callTaxService('loadClientTaxDetailData', { pkList: [first] });
  await callTaxService('deleteClientTaxes', { taxInfoGroup, asOfDate: null });
  expect(await offeredIds()).toEqual([first, ...others]);
});
