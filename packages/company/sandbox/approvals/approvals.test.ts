import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { userRecord } from '@vandrel/sandbox/services/landing';
import { expect, test } from 'vitest';
import type { ApprovalRequest, ApprovalRule } from '../../src/approvals/approvals';
import { requestSender } from '../request-sender';

const sandbox = sandboxPerTest('admin');
const ask = requestSender(sandbox);

const bakery = '/approvals-rem/company/A10071';
const userBy = (name: string) => sandbox.world.users.find(({ username }) => username === name)!;
const requests = async (
  username = 'admin',
  state = 'current',
  of = bakery,
): Promise<ApprovalRequest[]> => (await ask(username, `GET ${of}/requests?state=${state}`)).content;
const about = async (name: string, username?: string, state?: string) =>
  (await requests(username, state)).find((one) => one.about?.name === name)!;
const decide = (username: string, { id }: ApprovalRequest, status = 'APPROVED', of = bakery) =>
  ask(username, `POST ${of}/requests/${id}/decision`, { status, reason: ' Seen. ' });

const byCole = (): Omit<ApprovalRule, 'id'> => ({
  changeTypes: ['PERSONAL_DATA'],
  changesBy: 'ADMINISTRATORS',
  approverType: 'PERSON',
  approver: { guid: userBy('cbennett').guid },
});
const addRule = (rule: object, requestId = 'first') =>
  ask('admin', `POST ${bakery}/rules?requestId=${requestId}`, rule);
const rename = async (username: string, lastName: string, effectiveDate?: string) =>
  (
    await ask(username, 'PATCH /party-rem/companies/A10071/people/W1002/personal', {
      lastName,
      effectiveDate,
    })
  ).content.changeRequest;
const nameNow = () => sandbox.world.company('A10071')!.people[2]!.lastName;

test('An approval rule holds an administrator’s change until the named approver approves it', async () => {
  expect(await rename('admin', 'Roy')).toBeUndefined();
  expect(nameNow()).toBe('Roy');
  const { content: rule } = await addRule(byCole());
  expect((await addRule(byCole())).content).toEqual(rule);

  const waiting = await rename('admin', 'Chowdhury');
  expect(waiting).toEqual(expect.objectContaining({ mayApprove: false }));
  expect(nameNow()).toBe('Roy');
  const request = await about('Anika Roy');
  expect(request).toMatchObject({
    canDecide: false,
    approvers: [{ name: 'Cole Bennett' }],
    changes: [{ name: 'Last name', before: 'Roy', after: 'Chowdhury' }],
  });
  // The request can't be approved by its author, by the firm's staff or by other supervisors,
  // neither here nor in the people service.
  for (const username of ['admin', 'staff', 'supervisor'])
    expect((await decide(username, request)).http).toBe(username === 'supervisor' ? 404 : 403);
  const key = {
    workerId: '3',
    clientId: '0071 4482',
    ssoCaid: 'A10071',
    changeRequestId: request.id,
    weid: 'W1002',
  };
  const inPeople = await ask(
    'staff',
    'POST /people-rem/do/json/PersonalRemote/approvePersonalChangeRequest',
    { params: [key] },
  );
  expect(inPeople.ids).toEqual(['PEOPLE110']);
  expect(nameNow()).toBe('Roy');

  await decide('cbennett', request);
  expect(nameNow()).toBe('Chowdhury');
  expect(await about('Anika Chowdhury', 'admin', 'history')).toMatchObject({
    status: 'APPROVED',
    decidedBy: { name: 'Cole Bennett' },
    reason: 'Seen.',
  });
  // An administrator's own change needs the approval of another administrator.
  expect(await rename('cbennett', 'Roy')).toEqual(expect.objectContaining({ mayApprove: false }));
  expect(nameNow()).toBe('Chowdhury');
  expect((await decide('cbennett', await about('Anika Chowdhury'))).http).toBe(403);
  await decide('admin', await about('Anika Chowdhury'));
  expect(nameNow()).toBe('Roy');
  await ask('admin', `DELETE ${bakery}/rules/${rule.id}`);
  expect(await rename('admin', 'Das')).toBeUndefined();
  expect(nameNow()).toBe('Das');
});

test('An approver sees the effective date of a change that doesn’t apply today', async () => {
  await addRule(byCole());
  await rename('admin', 'Roy', '2031-01-15');
  expect((await about('Anika Chowdhury', 'cbennett')).changes).toEqual([
    { name: 'Last name', before: 'Chowdhury', after: 'Roy' },
    { name: 'Effective date', after: 'January 15, 2031' },
  ]);
});

test('Requests go to the administrators when their approver loses the role', async () => {
  await addRule({ ...byCole(), changeTypes: ['DIRECT_DEPOSIT'], changesBy: 'EVERYBODY' });
  expect(await about('Mateo Moreno')).toMatchObject({
    canDecide: false,
    approvers: [{ name: 'Cole Bennett' }],
  });
  userBy('cbennett').kind = 'employee';
  const mateo = await about('Mateo Moreno');
  expect(mateo).toMatchObject({ canDecide: true, approvers: [{ name: 'Nora Okafor' }] });
  expect((await decide('cbennett', mateo)).http).toBe(403);
  expect((await decide('admin', mateo)).http).toBe(200);
});

test('A rule can require another administrator or the supervisor to approve a change', async () => {
  const { content: rule } = await addRule({ ...byCole(), approverType: 'ADMINISTRATORS' });
  expect(await rename('cbennett', 'Roy')).toEqual(expect.objectContaining({ mayApprove: false }));
  expect(nameNow()).toBe('Chowdhury');
  expect((await about('Anika Chowdhury')).approvers).toMatchObject([{ name: 'Nora Okafor' }]);
  const changed = { ...rule, changesBy: 'EVERYBODY', approverType: 'SUPERVISOR' };
  await ask('admin', `PUT ${bakery}/rules/${rule.id}`, changed);
  // The changed rule also applies to requests that are waiting already.
  await decide('supervisor', await about('Anika Chowdhury', 'supervisor'));
  expect(nameNow()).toBe('Roy');
});

test('Pending changes from People and Payroll are listed as requests, and a decision applies in both areas', async () => {
  const siobhan = await about("Siobhán O'Keeffe");
  const mateo = await about('Mateo Moreno');
  expect(mateo.changes).toEqual([
    {
      name: 'Bank account',
      before: expect.stringMatching(/•••• \d{4}, 100%$/),
      after: expect.stringContaining('••••'),
    },
  ]);
  const inPayroll = async () =>
    (await ask('admin', 'GET /intelligentpayroll-rem/bankchanges/A10071')).content.changes.length;
  expect(await inPayroll()).toBe(1);
  expect((await decide('admin', mateo)).content.status).toBe('APPROVED');
  expect(await inPayroll()).toBe(0);
  const payee = [...sandbox.world.book('payroll', 'A10071').payees.values()].find(
    ({ person }) => person?.weid === mateo.about!.weid,
  );
  expect(mateo.changes![0]!.after).toContain(payee!.deposits[0]!.name);

  const key = {
    workerId: '15',
    clientId: '0071 4482',
    ssoCaid: 'A10071',
    changeRequestId: siobhan.id,
    weid: 'W1014',
  };
  await ask('admin', 'POST /people-rem/do/json/PersonalRemote/declinePersonalChangeRequest', {
    params: [key],
  });
  expect(await about("Siobhán O'Keeffe")).toBeUndefined();
  expect(await about("Siobhán O'Keeffe", 'admin', 'history')).toMatchObject({
    status: 'DECLINED',
    decidedBy: { name: 'Nora Okafor' },
  });
});

test('A user gets access to a company once it approves the request, and invalid requests are refused', async () => {
  const save = async (
    username: string,
    clientAccountNbr: string,
    ssoGuid = userBy(username).guid,
  ) => {
    const sent = { params: [{ clientAccountNbr, ssoGuid, comment: 'I do their books, too.' }] };
    const { data, http } = await ask(
      username,
      'POST /legacyuseraccess-rem/do/json/userRemote/saveChangeRequestForUser',
      sent,
    );
    return data?.responseCode ?? data?.changeRequestId ?? http;
  };
  const caterer = '/approvals-rem/company/A10088';
  expect(await save('bookkeeper', '0088 1720', userBy('admin').guid)).toBe(403);
  expect([
    await save('bookkeeper', '0088 1729'),
    await save('bookkeeper', '0071 4482'),
    await save('bookkeeper', '0170 6013'),
  ]).toEqual([...['USR_REM_102', 'USR_REM_104', 'USR_REM_107']]);
  const id = await save('bookkeeper', '00881720');
  expect(await save('bookkeeper', '0088 1720')).toBe('USR_REM_106');
  const request = (await requests('admin', 'current', caterer)).find((one) => one.id === id)!;
  expect(request).toMatchObject({
    requestedBy: { name: 'Adaeze Nwosu' },
    canDecide: true,
    comment: 'I do their books, too.',
  });
  // The firm's staff can't decide, because the company has its own administrator.
  expect((await decide('staff', request, 'APPROVED', caterer)).http).toBe(403);

  const companies = () =>
    userRecord(sandbox.world, userBy('bookkeeper')).clients.map(({ displayName }) => displayName);
  await decide('admin', request, 'DECLINED', caterer);
  expect(companies()).toEqual(['Juniper & Finch Bakery']);
  const again = await save('bookkeeper', '0088 1720');
  await decide('admin', { id: again } as ApprovalRequest, 'APPROVED', caterer);
  expect(companies()).toEqual(['Juniper & Finch Bakery', 'Finch Street Catering']);
});

test.each<[what: string, username: string, rule: object, http: number, id?: string]>([
  ['about nothing', 'admin', { changeTypes: [] }, 422, 'APPROVAL111'],
  [
    'for somebody of another company',
    'admin',
    { approver: { guid: 'guid-group-amsel' } },
    422,
    'APPROVAL112',
  ],
  ['for other people’s changes', 'admin', { changesBy: 'EMPLOYEES' }, 200],
  ['by a supervisor', 'supervisor', { changesBy: 'EMPLOYEES' }, 403],
])('Saves or refuses an approval rule %s, set by %s', async (_what, username, change, http, id) => {
  await addRule(byCole());
  const answer = await ask(username, `POST ${bakery}/rules?requestId=second`, {
    ...byCole(),
    ...change,
  });
  expect(answer.http).toEqual(http);
  expect(answer.ids?.[0]).toEqual(id);
});

test('A large company has over 1,000 approval requests of all types, each with a unique ID', async () => {
  const all = await requests('group', 'current', '/approvals-rem/company/A10120');
  expect(new Set(all.map(({ id }) => id)).size).toBe(all.length);
  expect(all.length).toBeGreaterThan(1000);
  expect(new Set(all.map(({ changeType }) => changeType)).size).toBe(3);
});
