import { addDays } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { EnteredAddress } from '../src/adding/adding';
import type {
  OnboardingWorker,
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

const bakeryPath = '/party-rem/companies/A10071';
const personalPathOf = (weid: string) => `${bakeryPath}/people/${weid}/personal`;
const recordOf = async (weid: string, username = 'admin'): Promise<PersonalData> =>
  jsonOf(username, `GET ${personalPathOf(weid)}`);
const save = async (
  weid: string,
  change: PersonalChange,
  username = 'admin',
): Promise<Required<Pick<SavedPersonal, 'personal'>> & SavedPersonal> => {
  const { content } = await jsonOf(username, `PATCH ${personalPathOf(weid)}`, change);
  return content;
};
const lastNamesIn = ({ workerEffectivity }: PersonalData) =>
  Object.values(workerEffectivity!).map(({ demographic }) => demographic!.lastName);

const company = () => sandbox.world.company('A10071')!;
const addressFor = ({ communication }: WorkerRecord) => Object.values(communication!.postal!)[0];
const today = () => sandbox.world.book('people', company()).today;
/** Returns the last name of the first employee outside of the people service. */
const lastNameElsewhere = () => {
  const { payees } = sandbox.world.book('payroll', company());
  const time = sandbox.world.book('time', company());
  const account = sandbox.world.users.find(({ weid }) => weid === 'W1000')!;
  return {
    payroll: payees.get('1')!.worker!.demographics.partyName!.lastName,
    time: time.nameOf(time.people[0]!).LastName,
    account: account.lastName,
  };
};
const everywhere = (lastName: string) => ({
  payroll: lastName,
  time: lastName,
  account: lastName,
});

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
  expect(lastNameElsewhere()).toEqual(everywhere('Alvarez'));
  sandbox.world.advanceClock(10 * 86_400_000);
  expect(lastNameElsewhere()).toEqual(everywhere('Alvarez Ruiz'));

  await save('W1000', { lastName: 'Alvarez' });
  expect(lastNameElsewhere()).toEqual(everywhere('Alvarez'));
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
  const { messages } = await jsonOf('admin', `PATCH ${personalPathOf('W1016')}`, wrong);
  expect(messages.map(({ entityIdList }: any) => entityIdList[0].entityKey)).toEqual([
    'taxId',
    'birthDate',
    'address.postalCode',
    'workEmail',
  ]);
  const change = { taxId: '123456780' };
  expect(await statusOf('supervisor', `PATCH ${personalPathOf('W1016')}`, change)).toBe(403);
});

test('Employees can add a missing tax ID at once, but changing it needs approval', async () => {
  const marisol = company().people[0]!;
  const facts = sandbox.world.book('people', company()).factsOf(marisol);
  facts.taxId = undefined;
  const added = await save('W1000', { taxId: '123456789' }, 'employee');
  expect(added.changeRequest).toBeUndefined();
  expect(facts.taxId).toBe('123-45-6789');
  const { changeRequest } = await save('W1000', { taxId: '123456780', pronoun: 'she' }, 'employee');
  expect(changeRequest).toMatchObject({
    wished: { taxId: '***-**-6780' },
    present: { taxId: '***-**-6789' },
  });
  expect(facts.taxId).toBe('123-45-6789');
  expect(facts.pronoun).toBe('she');
});

test.each<[username: string, address: string, status: number]>([
  ['colleague', personalPathOf('W1000'), 403],
  ['employee', '/party-rem/people?caid=A10071', 403],
  ['supervisor', personalPathOf('W1007'), 403],
  ['admin', personalPathOf('W9999'), 404],
  ['admin', '/party-rem/companies/A10120/people?weid=W1000', 403],
  ['employee', `${bakeryPath}/people/W1000/pay`, 200],
  ['supervisor', `${bakeryPath}/people/W1000/pay`, 403],
  ['employee', `${bakeryPath}/people/W1000/notes`, 403],
  ['bookkeeper', '/workertasks-rem/onboarding/summary?caid=A10071', 403],
  ['owner', '/workertasks-rem/onboarding/summary?caid=A10170', 200],
  ['bookkeeper', '/lmsbridge-rem/companies/A10071/learners/W1000/trainings', 403],
])('User %s requests %s, and gets the status %i', async (username, address, status) => {
  expect(await statusOf(username, `GET ${address}`)).toBe(status);
});

test('A search finds only people in the user’s companies, by any of their names', async () => {
  const find = async (username: string, query: string) => {
    const { content } = await jsonOf(username, `GET /party-rem/people?${query}`);
    return (content as PersonResource[]).map(({ caid, worker, user }) => {
      const name = worker?.companyName ?? worker?.name?.familyName ?? user?.lastName;
      return `${caid} ${name}`;
    });
  };
  expect(await find('admin', 'caid=A10071&caid=A10088&search=abara')).toEqual(['A10088 Abara']);
  expect(await find('admin', 'caid=A10071&search=nora%20okafor')).toEqual(['A10071 Okafor']);
  expect(await find('admin', 'search=rosenthal')).toEqual(['A10071 Rosenthal Repairs']);
  expect(await find('admin', 'caid=A10071&search=GRABOWSKI%20luk')).toEqual(['A10071 Grabowski']);
  expect(await find('supervisor', 'search=haas')).toEqual([]);
  const peopleOfMarkets = await find('group', 'caid=A10120');
  expect(peopleOfMarkets.length).toBeGreaterThan(500);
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
  const approve = (username: string, sentKey = key) =>
    ask(username, 'POST /people-rem/do/json/PersonalRemote/approvePersonalChangeRequest', {
      params: [sentKey],
    });
  const bySupervisor = await approve('supervisor');
  expect(bySupervisor.status).toBe(403);
  const withWrongClientId = await approve('admin', { ...key, clientId: 'A10071' });
  expect(withWrongClientId.status).toBe(400);
  expect(company().people[2]!.firstName).toBe('Anika');

  for (const _request of ['first', 'repeated']) {
    const approval = await approve('admin');
    expect(await approval.json()).toEqual({ data: true, messages: [] });
  }
  expect(company().people[2]!.firstName).toBe('Annika');
  const pending = await jsonOf('admin', `GET ${personalPathOf('W1002')}/change-request`);
  expect(pending.content).toBeUndefined();
});

test('Employees can correct or withdraw a change request while it is pending', async () => {
  const address = { line1: '5 Mill Stret', city: 'Columbus', state: 'OH', postalCode: '43215' };
  const userEnters = async (entered: EnteredAddress) => {
    const { changeRequest } = await save('W1000', { address: entered }, 'employee');
    return changeRequest;
  };
  const first = await userEnters(address);
  const corrected = await userEnters({ ...address, line1: '5 Mill Street' });
  expect(corrected).toMatchObject({
    wished: { address: { addressLine1: '5 Mill Street' } },
    mayReplace: true,
  });

  // Entering the current address withdraws the request.
  const { addressLine1, city, state, postalCode } = corrected!.present!.address!;
  const withdrawn = await userEnters({ line1: addressLine1, city, state, postalCode });
  expect(withdrawn).toBeUndefined();
  const { content: history } = await jsonOf(
    'admin',
    'GET /approvals-rem/company/A10071/requests?state=history',
  );
  const withStatus = (id: string) => ({ id, status: 'WITHDRAWN' });
  expect(history).toContainEqual(expect.objectContaining(withStatus(first!.id)));
  expect(history).toContainEqual(expect.objectContaining(withStatus(corrected!.id)));
});

test('Paging through pending bank changes lists each employee once', async () => {
  const query = 'changeRequestType=direct-deposit&finalApprover=affected-person&size=20';
  const page = (number: number) =>
    jsonOf(
      'group',
      `GET /party-rem/companies/A10120/change-requests/workers?${query}&page=${number}`,
    );
  const first = await page(0);
  const second = await page(1);
  const third = await page(2);
  const workerIds = [...first.content, ...second.content].map(({ workerId }) => workerId);
  const { total } = second.metadata.pagination;
  expect(total).toBeGreaterThan(20);
  expect(first.content).toHaveLength(20);
  expect(new Set(workerIds).size).toEqual(total);
  expect(third.content).toEqual([]);
});

test('Completing onboarding tasks updates the summary and the list at once', async () => {
  const read = async (address: string) => {
    const { content } = await jsonOf('group', `GET /workertasks-rem${address}`);
    return content;
  };
  const unfinishedCount = async () => {
    const { summary } = await read('/onboarding/summary?caid=A10121&caid=A10150');
    return summary.notStarted + summary.inProgress;
  };
  const newEmployees = (): Promise<OnboardingWorker[]> =>
    read('/onboarding/workers?caid=A10121&caid=A10150');

  const countBefore = await unfinishedCount();
  const employees = await newEmployees();
  const unfinished = employees.find(({ onboardingStatus }) => !onboardingStatus!.complete)!;
  const { caid, weid } = unfinished.worker;
  const tasks: WorkerTask[] = await read(`/companies/${caid}/worker-tasks?weid=${weid}`);
  for (const { id } of tasks)
    await ask('group', `PATCH /workertasks-rem/companies/${caid}/worker-tasks/${id}/complete`);

  const employeesAfter = await newEmployees();
  const finished = employeesAfter.find(({ worker }) => worker.weid === weid)!;
  expect(finished.onboardingStatus).toEqual({ complete: true });
  expect(await unfinishedCount()).toBe(countBefore - 1);
});

test('In a company with too many people to list, new hires are found by search', async () => {
  const search = async (text: string) =>
    jsonOf('group', `GET /workertasks-rem/onboarding/workers?caid=A10120&search=${text}`);
  const all = await search('');
  expect(all.content.length).toBeGreaterThan(100);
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
  const ownTrainings = async (): Promise<Training[]> => {
    const { trainings } = await jsonOf('employee', `GET ${learning}/my-trainings`);
    return trainings;
  };
  const trainingsBefore = await ownTrainings();
  const offered = await jsonOf(
    'admin',
    `GET ${learning}/trainings?trainingType=Program&search=shift`,
  );
  const assign = (username: string, weid = 'W1000') =>
    statusOf(username, `POST ${learning}/learners/${weid}/trainings`, {
      trainingType: 'Program',
      trainingId: offered.content[0].id,
    });
  expect(await assign('supervisor')).toBe(403);
  expect(await assign('admin')).toBe(200);
  expect(await assign('admin', 'W1031')).toBe(404);
  const trainingsAfter = await ownTrainings();
  expect(trainingsAfter.slice(0, -1)).toEqual(trainingsBefore);
  expect(trainingsAfter.at(-1)).toMatchObject({
    title: 'Leading a shift',
    completedDate: null,
    dueDate: expect.any(String),
  });
});

test('Payroll shows the notes and photos that were saved in People', async () => {
  await ask('admin', `POST ${bakeryPath}/people/W1004/notes`, {
    text: ' Paid by check until May. ',
  });
  const noted = await jsonOf('admin', 'POST /payroll-rem/workernotes?clientId=0071%204482', {
    partyIds: ['W1004'],
  });
  expect(noted.data['W1004']).toMatchObject([
    { text: 'Paid by check until May.', author: 'Nora Okafor' },
  ]);

  const form = new FormData();
  form.append('photo', new File(['tove'], 'tove.png', { type: 'image/png' }));
  const saved = await jsonOf('supervisor', `PUT ${bakeryPath}/people/W1004/photo`, form);
  const { photoId } = saved.content;
  const avatars = await jsonOf('admin', 'GET /payroll-rem/avatars?clientId=0071%204482');
  expect(avatars.data).toContainEqual({ workerPK: '5', imgGuid: photoId });
  const photo = await ask('admin', `GET /photos-rem/workers/${photoId}.jpg`);
  expect(await photo.text()).toBe('tove');
});

test('Users can change their own photo, and administrators their company’s image', async () => {
  const uploadImage = (username: string, address: string) => {
    const form = new FormData();
    form.append('photo', new File(['new'], 'new.png', { type: 'image/png' }));
    return ask(username, `PUT /landing_remote/v1/${address}`, form);
  };
  const guidOf = (username: string) =>
    sandbox.world.users.find((one) => one.username === username)!.guid;
  for (const username of ['admin', 'employee']) {
    const address = `user-image/${guidOf(username)}`;
    const saved = await uploadImage(username, address);
    const { id } = await saved.json();
    expect(await jsonOf(username, `GET /landing_remote/v1/${address}`)).toEqual({ id });
  }
  const ofColleague = await uploadImage('employee', `user-image/${guidOf('admin')}`);
  expect(ofColleague.status).toBe(403);

  const byEmployee = await uploadImage('employee', 'company-images/A10071');
  expect(byEmployee.status).toBe(403);
  const byAdmin = await uploadImage('admin', 'company-images/A10071');
  const { id } = await byAdmin.json();
  expect(await jsonOf('employee', 'GET /landing_remote/v1/company-images?caid=A10071')).toEqual({
    A10071: id,
  });
});
