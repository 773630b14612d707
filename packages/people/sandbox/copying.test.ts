import { createSandbox, type Sandbox } from '@vandrel/sandbox';
import { clientAccessBookOf } from '@vandrel/sandbox/services/client-access';
import { beforeEach, expect, test } from 'vitest';
import {
  type CopiedPerson,
  type CopyJob,
  copyRefusals,
  type NewCopyJob,
} from '../src/copying/copying';

const markets = 'A10120';
const ashland = 'A10121';
const hazard = 'A10128';
let sandbox: Sandbox;
/** Signs in a user, and opens all companies for them. */
function signIn(username: string) {
  sandbox = createSandbox(username);
  const { world } = sandbox;
  for (const { displayId } of world.companies)
    clientAccessBookOf(world).begin(displayId, world.sessions.get(username)!, { takesOver: true });
}
beforeEach(() => signIn('group'));
const ask = async (address: string, sent?: object) => {
  const [method, path] = address.split(' ');
  const answer = await sandbox.fetch(`/party-rem/${path}`, {
    method,
    body: sent && JSON.stringify(sent),
  });
  const { content, messages } = await answer.json();
  return {
    http: answer.status,
    content,
    ids: messages?.map(({ messageId }: { messageId: string }) => messageId),
  };
};
const company = (caid: string) => sandbox.world.company(caid)!;
const weidsAt = (...places: number[]) => places.map((at) => company(markets).people[at]!.weid);
const start = (wished: Partial<NewCopyJob>, caid = markets) =>
  ask(`POST companies/${caid}/copy-jobs/new`, {
    requestId: 'r1',
    targetCaid: hazard,
    weids: weidsAt(20),
    sendQuonInvite: false,
    assignNewHireTasks: false,
    ...wished,
  });
const peopleOf = async (caid: string, other: string): Promise<CopiedPerson[]> =>
  (await ask(`GET companies/${caid}/copy-jobs/C1?additionalCaid=${other}`)).content;
const jobsOf = async (caid: string): Promise<CopyJob[]> =>
  (await ask(`POST companies/${caid}/copy-jobs`, {})).content;
const wait = (seconds: number) => sandbox.world.advanceClock(seconds * 1000);

test('Copied employees arrive one by one, with new IDs, in all areas of the other company', async () => {
  const weids = weidsAt(20, 24);
  const { content } = await start({ weids, sendQuonInvite: true, assignNewHireTasks: true });
  expect(content).toMatchObject({ copyJobStatus: 'IN_PROGRESS', total: 2, completed: 0 });
  const personStatuses = async () => {
    const people = await peopleOf(hazard, markets);
    return people.map(({ status }) => status);
  };
  expect(await personStatuses()).toEqual(['IN_PROGRESS', 'WAITING']);
  wait(3);
  expect(await personStatuses()).toEqual(['COMPLETED', 'IN_PROGRESS']);
  wait(3);
  const [first, manager] = await peopleOf(markets, hazard);
  const finishedJob = { copyJobStatus: 'COMPLETED', completed: 2 };
  expect(await jobsOf(markets)).toMatchObject([finishedJob]);
  expect(await jobsOf(hazard)).toMatchObject([finishedJob]);
  expect(await jobsOf(ashland)).toEqual([]);

  const { workerId = '' } = first!.target!;
  expect(weids).not.toContain(workerId);
  const directory = (await ask(`GET people?caid=${hazard}`)).content;
  expect(directory.map(({ worker }: any) => worker?.weid)).toContain(workerId);
  const copy = company(hazard).people.find(({ weid }) => weid === workerId)!;
  const { payees } = sandbox.world.book('payroll', company(hazard));
  expect(payees.get(copy.workerId)).toBeDefined();
  expect(company(hazard).units).toContain(copy.unit);
  expect(sandbox.world.book('people', company(hazard)).onboarding.tasksOf(copy)).not.toEqual([]);
  expect(sandbox.world.outbox.map(({ to }) => to)).toContain(copy.email);
  // One company pays every two weeks, the other one every week.
  const copiedManager = company(hazard).people.find(
    ({ weid }) => weid === manager!.target!.workerId,
  );
  expect(company(markets).people[24]!.pay.rate).toBe('2450.00');
  expect(copiedManager!.pay.rate).toBe('1225.00');
});

test('An employee without a tax ID can’t be copied, and a company without onboarding assigns no tasks', async () => {
  signIn('admin');
  const bakery = 'A10071';
  const caterer = 'A10088';
  expect((await ask(`GET companies/${bakery}/copy-jobs/targets`)).content).toMatchObject([
    { caid: caterer, hasOnboarding: false },
  ]);
  await start({ targetCaid: caterer, weids: ['W1016', 'W1001'], assignNewHireTasks: true }, bakery);
  wait(5);
  const [hana, cole] = await peopleOf(caterer, bakery);
  expect(hana).toMatchObject({ reason: 'NO_TAX_ID' });
  expect(cole).toMatchObject({ status: 'COMPLETED' });
  const book = sandbox.world.book('people', company(caterer));
  expect(book.onboarding.newcomers.map(({ weid }) => weid)).not.toContain(cole!.target!.workerId);
  expect(sandbox.world.outbox).toEqual([]);
});

test('Copying an employee leaves out the data that the user may not see', async () => {
  const clinic = 'A10160';
  const [person] = company(clinic).people;
  // A tax id that nobody in the other company has.
  sandbox.world.book('people', company(clinic)).factsOf(person!).taxId = '987-00-0001';
  await start({ weids: [person!.weid] }, clinic);
  wait(3);
  const [copied] = await peopleOf(hazard, clinic);
  expect(copied).toMatchObject({ status: 'COMPLETED' });
  const copy = company(hazard).people.find(({ weid }) => weid === copied!.target!.workerId)!;
  expect(copy.taxId).toBeUndefined();
  expect(copy.pay.rate).toBe('');
  const facts = sandbox.world.book('people', company(hazard)).factsOf(copy);
  expect(facts.taxId).toBeUndefined();
  expect(facts.birthDate).toBeUndefined();
  expect(facts.genderIdentity).toBeUndefined();
  expect(facts.salary).toBeUndefined();
});

test.each<[string, () => Partial<NewCopyJob>]>([
  [copyRefusals.SAME_COMPANY, () => ({ targetCaid: markets })],
  [copyRefusals.NOT_ALLOWED, () => ({ targetCaid: 'A10071' })],
  [
    copyRefusals.TOO_MANY,
    () => ({
      weids: company(markets)
        .people.slice(0, 251)
        .map(({ weid }) => weid),
    }),
  ],
])('Refuses a whole copy job with %s', async (id, wished) => {
  expect(await start(wished())).toMatchObject({ http: 422, ids: [id] });
  expect(await jobsOf(markets)).toEqual([]);
});

test('Sending the same copy job twice starts only one', async () => {
  const first = await start({});
  const again = await start({});
  expect(again.content.copyJobId).toBe(first.content.copyJobId);
  expect(await jobsOf(markets)).toHaveLength(1);
});

test('A large company lists the employees to copy only after a search has narrowed them down', async () => {
  const search = async (searchText: string) => {
    const workersFilter = {
      employmentStatuses: ['ACTIVE'],
      employmentTypes: ['EMPLOYEE'],
      includeCompanyContractors: false,
    };
    const { content } = await ask('POST copy-jobs/people', {
      caids: [markets],
      filters: { workersFilter },
      searchText,
      largeClientSize: 250,
    });
    return content;
  };
  expect(await search('')).toMatchObject({ largeClient: true });
  for (const text of ['nguyen', '30101']) {
    const { largeClient, partyList } = await search(text);
    expect(largeClient).toBe(false);
    expect(partyList[0].directoryStyleName).toBe('Nguyen, Linh');
  }
});
