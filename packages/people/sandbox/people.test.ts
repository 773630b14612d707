import { addDays } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type {
  PersonalChange,
  PersonalData,
  PersonResource,
  SavedPersonal,
  Training,
  WorkerRecord,
  WorkerTask,
} from '../src/records/records';

const sandbox = sandboxPerTest('admin');
const { ask, jsonOf, statusOf } = sandbox;

const bakery = '/party-rem/companies/A10071';
const personal = (weid: string) => `${bakery}/people/${weid}/personal`;
const recordOf = async (weid: string, username = 'admin'): Promise<PersonalData> =>
  jsonOf(username, `GET ${personal(weid)}`);
const save = async (
  weid: string,
  change: PersonalChange,
  username = 'admin',
): Promise<Required<Pick<SavedPersonal, 'personal'>> & SavedPersonal> =>
  (await jsonOf(username, `PATCH ${personal(weid)}`, change)).content;
const lastNamesIn = ({ workerEffectivity }: PersonalData) =>
  Object.values(workerEffectivity!).map(({ demographic }) => demographic!.lastName);

const company = () => sandbox.world.company('A10071')!;
const addressFor = ({ communication }: WorkerRecord) => Object.values(communication!.postal!)[0];
const today = () => sandbox.world.book('people', company()).today;
const namesElsewhere = async () => {
  const { payees } = sandbox.world.book('payroll', company());
  const time = sandbox.world.book('time', company());
  const account = sandbox.world.users.find(({ weid }) => weid === 'W1000')!;
  return [
    payees.get('1')!.worker!.demographics.partyName!.lastName,
    time.nameOf(time.people[0]!).LastName,
    account.lastName,
  ];
};

test('A name change applies in payroll, time tracking and the user account from its effective date', async () => {
  expect(lastNamesIn(await recordOf('W1000'))).toEqual(['Ibarra', 'Ibarra', 'Alvarez', 'Alvarez']);

  // This date is between her two moves, and before her wedding.
  const former = await save('W1000', {
    lastName: 'Ibarra Ruiz',
    effectiveDate: addDays(today(), -500),
  });
  expect(lastNamesIn(former.personal)).toEqual([
    'Ibarra',
    'Ibarra',
    'Ibarra Ruiz',
    'Alvarez',
    'Alvarez',
  ]);

  await save('W1000', { lastName: 'Alvarez Ruiz', effectiveDate: addDays(today(), 10) });
  expect(await namesElsewhere()).toEqual(['Alvarez', 'Alvarez', 'Alvarez']);
  sandbox.world.advanceClock(10 * 86_400_000);
  expect(await namesElsewhere()).toEqual(['Alvarez Ruiz', 'Alvarez Ruiz', 'Alvarez Ruiz']);

  await save('W1000', { lastName: 'Alvarez' });
  expect(await namesElsewhere()).toEqual(['Alvarez', 'Alvarez', 'Alvarez']);
});

test.each([
  ['admin', '987-65-2300', /^\d{4}-\d\d-\d\d$/],
  ['advisor', '***-**-2300', /^\*{4}-\*\*-\*\*$/],
  ['bookkeeper', '***-**-****', undefined],
  ['supervisor', undefined, /^\*{4}-\d\d-\d\d$/],
  // The employee sees her own record.
  ['employee', '987-65-2300', /^\d{4}-\d\d-\d\d$/],
])(
  'User %s sees only the permitted parts of a tax ID and a birth date',
  async (username, taxId, birthDate) => {
    const { workerEffectivity } = await recordOf('W1000', username);
    for (const { taxIdentification, demographic } of Object.values(workerEffectivity!)) {
      expect(taxIdentification?.id).toBe(taxId);
      expect(demographic!.dateOfBirth).toEqual(birthDate && expect.stringMatching(birthDate));
    }
  },
);

test('Corrected personal data also changes in payroll, and invalid values are reported by field', async () => {
  const payee = () => sandbox.world.book('payroll', company()).payees.get('17')!.worker!;
  expect(payee().ssn).toBeUndefined();
  const address = { line1: 'PO Box 7', city: 'Dublin', state: 'OH', postalCode: '43017-1234' };
  const { personal: saved } = await save('W1016', {
    taxId: '123456789',
    address,
    workEmail: 'hana@example.com',
    mobilePhone: '6145550199',
  });
  expect(payee().ssn).toBe('***-**-6789');
  const record = Object.values(saved.workerEffectivity!).at(-1)!;
  expect(record.taxIdentification).toEqual({ type: 'SSN', id: '123-45-6789' });
  expect(addressFor(record)).toMatchObject({
    addressLine1: 'PO Box 7',
    postalCode: '430171234',
    poBoxIndicator: true,
  });
  expect(company().people.find(({ weid }) => weid === 'W1016')!.email).toBe('hana@example.com');

  const wrong = {
    taxId: '987-65-2300',
    birthDate: '2090-01-01',
    workEmail: 'hana@',
    address: { ...address, postalCode: '4' },
  };
  const { messages } = await jsonOf('admin', `PATCH ${personal('W1016')}`, wrong);
  expect(messages.map(({ entityIdList }: any) => entityIdList[0].entityKey)).toEqual([
    'taxId',
    'birthDate',
    'address.postalCode',
    'workEmail',
  ]);
  expect(await statusOf('supervisor', `PATCH ${personal('W1016')}`, { taxId: '123456780' })).toBe(
    403,
  );
});

test('Employees can add a missing tax ID at once, but changing it needs approval', async () => {
  const marisol = company().people[0]!;
  const facts = sandbox.world.book('people', company()).factsOf(marisol);
  facts.taxId = undefined;
  expect((await save('W1000', { taxId: '123456789' }, 'employee')).changeRequest).toBeUndefined();
  expect(facts.taxId).toBe('123-45-6789');
  const { changeRequest } = await save('W1000', { taxId: '123456780', pronoun: 'she' }, 'employee');
  expect(changeRequest).toMatchObject({
    wished: { taxId: '***-**-6780' },
    present: { taxId: '***-**-6789' },
  });
  expect(facts.taxId).toBe('123-45-6789');
  expect(facts.pronoun).toBe('she');
});

test('Users can open only the people and records that their role allows', async () => {
  const cases: [username: string, address: string, status: number][] = [
    ['colleague', personal('W1000'), 403],
    ['employee', '/party-rem/people?caid=A10071', 403],
    ['supervisor', personal('W1007'), 403],
    ['admin', personal('W9999'), 404],
    ['admin', '/party-rem/companies/A10120/people?weid=W1000', 403],
    ['employee', `${bakery}/people/W1000/pay`, 200],
    ['supervisor', `${bakery}/people/W1000/pay`, 403],
    ['employee', `${bakery}/people/W1000/notes`, 403],
    ['bookkeeper', '/workertasks-rem/onboarding/summary?caid=A10071', 403],
    ['owner', '/workertasks-rem/onboarding/summary?caid=A10170', 200],
    ['bookkeeper', '/lmsbridge-rem/companies/A10071/learners/W1000/trainings', 403],
  ];
  for (const [username, address, status] of cases)
    expect(await statusOf(username, `GET ${address}`), `${username} ${address}`).toBe(status);

  const find = async (username: string, query: string) =>
    ((await jsonOf(username, `GET /party-rem/people?${query}`)).content as PersonResource[]).map(
      ({ caid, worker, user }) =>
        `${caid} ${worker?.companyName ?? worker?.name?.familyName ?? user?.lastName}`,
    );
  expect(await find('admin', 'caid=A10071&caid=A10088&search=abara')).toEqual(['A10088 Abara']);
  expect(await find('admin', 'caid=A10071&search=nora%20okafor')).toEqual(['A10071 Okafor']);
  expect(await find('admin', 'search=rosenthal')).toEqual(['A10071 Rosenthal Repairs']);
  expect(await find('admin', 'caid=A10071&search=GRABOWSKI%20luk')).toEqual(['A10071 Grabowski']);
  expect(await find('supervisor', 'search=haas')).toEqual([]);
  expect((await find('group', 'caid=A10120')).length).toBeGreaterThan(500);
});

test('A supervisor’s change to a name waits for an administrator’s approval', async () => {
  const { changeRequest, personal: unchanged } = await save(
    'W1002',
    { firstName: 'Annika', preferredFirstName: 'Ani' },
    'supervisor',
  );
  expect(unchanged.workerEffectivity!['1800-01-01']!.demographic).toMatchObject({
    firstName: 'Anika',
    preferredFirstName: 'Ani',
  });
  expect(changeRequest).toMatchObject({
    wished: { firstName: 'Annika' },
    present: { firstName: 'Anika' },
    mayApprove: false,
  });

  const key = {
    workerId: '3',
    clientId: '0071 4482',
    ssoCaid: 'A10071',
    changeRequestId: changeRequest!.id,
    weid: 'W1002',
  };
  const decide = (username: string, decision = 'approve', sent: object = key) =>
    ask(username, `POST /people-rem/do/json/PersonalRemote/${decision}PersonalChangeRequest`, {
      params: [sent],
    });
  expect((await decide('supervisor')).status).toBe(403);
  expect((await decide('admin', 'approve', { ...key, clientId: 'A10071' })).status).toBe(400);
  expect(company().people[2]!.firstName).toBe('Anika');
  for (const _ of ['once', 'sent again'])
    expect(await (await decide('admin')).json()).toEqual({ data: true, messages: [] });
  expect(company().people[2]!.firstName).toBe('Annika');
  expect(
    (await jsonOf('admin', `GET ${personal('W1002')}/change-request`)).content,
  ).toBeUndefined();
});

test('Employees can correct or withdraw a change request while it is pending', async () => {
  const address = { line1: '5 Mill Stret', city: 'Columbus', state: 'OH', postalCode: '43215' };
  const wish = async (line1: string) =>
    (await save('W1000', { address: { ...address, line1 } }, 'employee')).changeRequest;
  const first = await wish('5 Mill Stret');
  const second = await wish('5 Mill Street');
  expect(second).toMatchObject({
    wished: { address: { addressLine1: '5 Mill Street' } },
    mayReplace: true,
  });

  const { line1, ...place } = address;
  const { addressLine1, city, state, postalCode } = second!.present!.address!;
  expect(
    (
      await save(
        'W1000',
        { address: { ...place, line1: addressLine1, city, state, postalCode } },
        'employee',
      )
    ).changeRequest,
  ).toBeUndefined();
  const { content } = await jsonOf(
    'admin',
    'GET /approvals-rem/company/A10071/requests?state=history',
  );
  const become = (id?: string) => content.find((one: { id: string }) => one.id === id)?.status;
  expect(become(first?.id)).toBe('WITHDRAWN');
  expect(become(second?.id)).toBe('WITHDRAWN');
});

test('Paging through pending bank changes lists each employee once', async () => {
  const query = 'changeRequestType=direct-deposit&finalApprover=affected-person&size=20';
  const page = (at: number) =>
    jsonOf('group', `GET /party-rem/companies/A10120/change-requests/workers?${query}&page=${at}`);
  const first = await page(0);
  const second = await page(1);
  const third = await page(2);
  const keys = [...first.content, ...second.content].map(({ workerId }) => workerId);
  const { total } = second.metadata.pagination;
  expect(total).toBeGreaterThan(20);
  expect(first.content).toHaveLength(20);
  expect(new Set(keys).size).toEqual(total);
  expect(third.content).toEqual([]);
});

test('Completing onboarding tasks updates the summary and the list at once', async () => {
  const summary = async () =>
    (await jsonOf('group', 'GET /workertasks-rem/onboarding/summary?caid=A10121&caid=A10150'))
      .content.summary;
  const rows = async () =>
    (await jsonOf('group', 'GET /workertasks-rem/onboarding/workers?caid=A10121&caid=A10150'))
      .content;
  const open = (await rows()).find(({ onboardingStatus }: any) => !onboardingStatus.complete);
  const { caid, weid } = open.worker;
  const before = await summary();
  const tasks: WorkerTask[] = (
    await jsonOf('group', `GET /workertasks-rem/companies/${caid}/worker-tasks?weid=${weid}`)
  ).content;
  for (const { id } of tasks)
    await ask('group', `PATCH /workertasks-rem/companies/${caid}/worker-tasks/${id}/complete`);
  const after = (await rows()).find(({ worker }: any) => worker.weid === weid).onboardingStatus;
  expect(after).toEqual({ complete: true });
  const now = await summary();
  expect(now.notStarted + now.inProgress).toBe(before.notStarted + before.inProgress - 1);
});

test('In a company with too many people to list, new hires are found by search', async () => {
  const search = async (text: string) =>
    jsonOf('group', `GET /workertasks-rem/onboarding/workers?caid=A10120&search=${text}`);
  expect((await search('')).content.length).toBeGreaterThan(100);
  sandbox.world.setHeadcount(sandbox.world.company('A10120')!, 600);
  expect(await search('')).toMatchObject({
    content: [],
    metadata: { additionalData: { largeClient: true } },
  });
  expect(await search('a')).toMatchObject({
    content: [],
    metadata: { additionalData: { largeClient: true, searchText: 'a' } },
  });
  const { content, metadata } = await search('nguyen');
  expect(content).toHaveLength(1);
  expect(metadata).toEqual({
    contentItemCount: 1,
    additionalData: { largeClient: false, searchText: 'nguyen' },
  });
});

test('An assigned training appears in the employee’s own list at once', async () => {
  const learning = '/lmsbridge-rem/companies/A10071';
  const own = async (): Promise<Training[]> =>
    (await jsonOf('employee', `GET ${learning}/my-trainings`)).trainings;
  const before = await own();
  const [offered] = (
    await jsonOf('admin', `GET ${learning}/trainings?trainingType=Program&search=shift`)
  ).content;
  const assign = (username: string, weid = 'W1000') =>
    statusOf(username, `POST ${learning}/learners/${weid}/trainings`, {
      trainingType: 'Program',
      trainingId: offered.id,
    });
  expect(await assign('supervisor')).toBe(403);
  expect(await assign('admin')).toBe(200);
  expect(await assign('admin', 'W1031')).toBe(404);
  const after = await own();
  expect(after.slice(0, -1)).toEqual(before);
  expect(after.at(-1)).toMatchObject({
    title: 'Leading a shift',
    completedDate: null,
    dueDate: expect.any(String),
  });
});

test('Payroll shows the notes and photos that were saved in People', async () => {
  await ask('admin', `POST ${bakery}/people/W1004/notes`, { text: ' Paid by check until May. ' });
  const noted = await jsonOf('admin', 'POST /payroll-rem/workernotes?clientId=0071%204482', {
    partyIds: ['W1004'],
  });
  expect(noted.data['W1004']).toMatchObject([
    { text: 'Paid by check until May.', author: 'Nora Okafor' },
  ]);

  const form = new FormData();
  form.append('photo', new File(['tove'], 'tove.png', { type: 'image/png' }));
  const { photoId } = (await jsonOf('supervisor', `PUT ${bakery}/people/W1004/photo`, form))
    .content;
  const avatars = (await jsonOf('admin', 'GET /payroll-rem/avatars?clientId=0071%204482')).data;
  expect(avatars).toContainEqual({ workerPK: '5', imgGuid: photoId });
  expect(await (await ask('admin', `GET /photos-rem/workers/${photoId}.jpg`)).text()).toBe('tove');
});

test('Users can change their own photo, and administrators their company’s image', async () => {
  const put = (username: string, address: string) => {
    const form = new FormData();
    form.append('photo', new File(['new'], 'new.png', { type: 'image/png' }));
    return ask(username, `PUT /landing_remote/v1/${address}`, form);
  };
  const guidOf = (username: string) =>
    sandbox.world.users.find((one) => one.username === username)!.guid;
  for (const username of ['admin', 'employee']) {
    const address = `user-image/${guidOf(username)}`;
    const { id } = await (await put(username, address)).json();
    expect(await jsonOf(username, `GET /landing_remote/v1/${address}`)).toEqual({ id });
  }
  expect((await put('employee', `user-image/${guidOf('admin')}`)).status).toBe(403);

  expect((await put('employee', 'company-images/A10071')).status).toBe(403);
  const { id } = await (await put('admin', 'company-images/A10071')).json();
  expect(await jsonOf('employee', 'GET /landing_remote/v1/company-images?caid=A10071')).toEqual({
    A10071: id,
  });
});
