import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { userRecord } from '@vandrel/sandbox/services/landing';
import { expect, test } from 'vitest';
import type { ApprovalRequest, ApprovalRule } from '../../src/approvals/approvals';
import { requestSender } from '../request-sender';

const sandbox = sandboxPerTest('admin');
const ask = requestSender(sandbox);

const bakery = '/approvals-rem/company/A10071';
const userCalled = (name: string) => sandbox.world.users.find(({ username }) => username === name)!;
const requests = async (
  username = 'admin',
  state = 'current',
  of = bakery,
): Promise<ApprovalRequest[]> => (await ask(username, `GET ${of}/requests?state=${state}`)).content;
const requestAbout = async (name: string, username?: string) => {
  const current = await requests(username);
  return current.find(({ about }) => about?.name === name)!;
};
const decidedRequestAbout = async (name: string) => {
  const history = await requests('admin', 'history');
  return history.find(({ about }) => about?.name === name)!;
};
const decide = (username: string, { id }: ApprovalRequest, status = 'APPROVED', of = bakery) =>
  ask(username, `POST ${of}/requests/${id}/decision`, { status, reason: ' Seen. ' });

/** A rule by which Cole has to approve the changes of administrators. */
const coleApproves = (): Omit<ApprovalRule, 'id'> => ({
  changeTypes: ['PERSONAL_DATA'],
  changesBy: 'ADMINISTRATORS',
  approverType: 'PERSON',
  approver: { guid: userCalled('cbennett').guid },
});
const addRule = (rule: object, requestId = 'first') =>
  ask('admin', `POST ${bakery}/rules?requestId=${requestId}`, rule);
/** Changes Anika's last name. Returns the request if the change needs an approval. */
const renameAnika = async (username: string, lastName: string, effectiveDate?: string) => {
  const path = '/party-rem/companies/A10071/people/W1002/personal';
  const { content } = await ask(username, `PATCH ${path}`, { lastName, effectiveDate });
  return content.changeRequest;
};
const lastNameOfAnika = () => sandbox.world.company('A10071')!.people[2]!.lastName;

test('An approval rule holds an administrator’s change until the named approver approves it', async () => {
  expect(await renameAnika('admin', 'Roy')).toBeUndefined();
  expect(lastNameOfAnika()).toBe('Roy');
  const { content: rule } = await addRule(coleApproves());
  expect((await addRule(coleApproves())).content).toEqual(rule);

  const waiting = await renameAnika('admin', 'Chowdhury');
  expect(waiting).toEqual(expect.objectContaining({ mayApprove: false }));
  expect(lastNameOfAnika()).toBe('Roy');
  const request = await requestAbout('Anika Roy');
  expect(request).toMatchObject({
    canDecide: false,
    approvers: [{ name: 'Cole Bennett' }],
    changes: [{ name: 'Last name', before: 'Roy', after: 'Chowdhury' }],
  });
  // The request can't be approved by its author, by the firm's staff or by other supervisors,
  // neither here nor in the people service.
  expect((await decide('admin', request)).http).toBe(403);
  expect((await decide('staff', request)).http).toBe(403);
  expect((await decide('supervisor', request)).http).toBe(404);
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
  expect(lastNameOfAnika()).toBe('Roy');

  await decide('cbennett', request);
  expect(lastNameOfAnika()).toBe('Chowdhury');
  expect(await decidedRequestAbout('Anika Chowdhury')).toMatchObject({
    status: 'APPROVED',
    decidedBy: { name: 'Cole Bennett' },
    reason: 'Seen.',
  });
  // An administrator's own change needs the approval of another administrator.
  expect(await renameAnika('cbennett', 'Roy')).toEqual(
    expect.objectContaining({ mayApprove: false }),
  );
  expect(lastNameOfAnika()).toBe('Chowdhury');
  expect((await decide('cbennett', await requestAbout('Anika Chowdhury'))).http).toBe(403);
  await decide('admin', await requestAbout('Anika Chowdhury'));
  expect(lastNameOfAnika()).toBe('Roy');
  await ask('admin', `DELETE ${bakery}/rules/${rule.id}`);
  expect(await renameAnika('admin', 'Das')).toBeUndefined();
  expect(lastNameOfAnika()).toBe('Das');
});

test('An approver sees the effective date of a change that doesn’t apply today', async () => {
  await addRule(coleApproves());
  await renameAnika('admin', 'Roy', '2031-01-15');
  expect((await requestAbout('Anika Chowdhury', 'cbennett')).changes).toEqual([
    { name: 'Last name', before: 'Chowdhury', after: 'Roy' },
    { name: 'Effective date', after: 'January 15, 2031' },
  ]);
});

test('Requests go to the administrators when their approver loses the role', async () => {
  await addRule({ ...coleApproves(), changeTypes: ['DIRECT_DEPOSIT'], changesBy: 'EVERYBODY' });
  expect(await requestAbout('Mateo Moreno')).toMatchObject({
    canDecide: false,
    approvers: [{ name: 'Cole Bennett' }],
  });
  userCalled('cbennett').kind = 'employee';
  const mateo = await requestAbout('Mateo Moreno');
  expect(mateo).toMatchObject({ canDecide: true, approvers: [{ name: 'Nora Okafor' }] });
  expect((await decide('cbennett', mateo)).http).toBe(403);
  expect((await decide('admin', mateo)).http).toBe(200);
});

test('A rule can require another administrator or the supervisor to approve a change', async () => {
  const { content: rule } = await addRule({ ...coleApproves(), approverType: 'ADMINISTRATORS' });
  expect(await renameAnika('cbennett', 'Roy')).toEqual(
    expect.objectContaining({ mayApprove: false }),
  );
  expect(lastNameOfAnika()).toBe('Chowdhury');
  expect((await requestAbout('Anika Chowdhury')).approvers).toMatchObject([
    { name: 'Nora Okafor' },
  ]);
  const changed = { ...rule, changesBy: 'EVERYBODY', approverType: 'SUPERVISOR' };
  await ask('admin', `PUT ${bakery}/rules/${rule.id}`, changed);
  // The changed rule also applies to requests that are waiting already.
  await decide('supervisor', await requestAbout('Anika Chowdhury', 'supervisor'));
  expect(lastNameOfAnika()).toBe('Roy');
});

test('Pending changes from People and Payroll are listed as requests, and a decision applies in both areas', async () => {
  const siobhan = await requestAbout("Siobhán O'Keeffe");
  const mateo = await requestAbout('Mateo Moreno');
  expect(mateo.changes).toEqual([
    {
      name: 'Bank account',
      before: expect.stringMatching(/•••• \d{4}, 100%$/),
      after: expect.stringContaining('••••'),
    },
  ]);
  const countInPayroll = async () => {
    const { content } = await ask('admin', 'GET /intelligentpayroll-rem/bankchanges/A10071');
    return content.changes.length;
  };
  expect(await countInPayroll()).toBe(1);
  expect((await decide('admin', mateo)).content.status).toBe('APPROVED');
  expect(await countInPayroll()).toBe(0);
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
  expect(await requestAbout("Siobhán O'Keeffe")).toBeUndefined();
  expect(await decidedRequestAbout("Siobhán O'Keeffe")).toMatchObject({
    status: 'DECLINED',
    decidedBy: { name: 'Nora Okafor' },
  });
});

test('A user gets access to a company once it approves the request, and invalid requests are refused', async () => {
  /** Returns the id of the request, or why it was refused. */
  const requestAccess = async (
    clientAccountNbr: string,
    ssoGuid = userCalled('bookkeeper').guid,
  ) => {
    const { data, http } = await ask(
      'bookkeeper',
      'POST /legacyuseraccess-rem/do/json/userRemote/saveChangeRequestForUser',
      { params: [{ clientAccountNbr, ssoGuid, comment: 'I do their books, too.' }] },
    );
    return data?.responseCode ?? data?.changeRequestId ?? http;
  };
  const caterer = '/approvals-rem/company/A10088';
  const [unknown, linked, beingSetUp] = ['0088 1729', '0071 4482', '0170 6013'] as const;
  expect(await requestAccess('0088 1720', userCalled('admin').guid)).toBe(403);
  expect(await requestAccess(unknown)).toBe('USR_REM_102');
  expect(await requestAccess(linked)).toBe('USR_REM_104');
  expect(await requestAccess(beingSetUp)).toBe('USR_REM_107');
  const requestId = await requestAccess('00881720');
  expect(await requestAccess('0088 1720')).toBe('USR_REM_106');
  const atCaterer = await requests('admin', 'current', caterer);
  const request = atCaterer.find(({ id }) => id === requestId)!;
  expect(request).toMatchObject({
    requestedBy: { name: 'Adaeze Nwosu' },
    canDecide: true,
    comment: 'I do their books, too.',
  });
  // The firm's staff can't decide, because the company has its own administrator.
  expect((await decide('staff', request, 'APPROVED', caterer)).http).toBe(403);

  const companies = () =>
    userRecord(sandbox.world, userCalled('bookkeeper')).clients.map(
      ({ displayName }) => displayName,
    );
  await decide('admin', request, 'DECLINED', caterer);
  expect(companies()).toEqual(['Juniper & Finch Bakery']);
  const secondId = await requestAccess('0088 1720');
  await decide('admin', { id: secondId } as ApprovalRequest, 'APPROVED', caterer);
  expect(companies()).toEqual(['Juniper & Finch Bakery', 'Finch Street Catering']);
});

test.each<{ title: string; username: string; change: object; http: number; id?: string }>([
  {
    title: 'about nothing',
    username: 'admin',
    change: { changeTypes: [] },
    http: 422,
    id: 'APPROVAL111',
  },
  {
    title: 'for somebody of another company',
    username: 'admin',
    change: { approver: { guid: 'guid-group-amsel' } },
    http: 422,
    id: 'APPROVAL112',
  },
  {
    title: 'for other people’s changes',
    username: 'admin',
    change: { changesBy: 'EMPLOYEES' },
    http: 200,
  },
  {
    title: 'by a supervisor',
    username: 'supervisor',
    change: { changesBy: 'EMPLOYEES' },
    http: 403,
  },
])(
  'Saves or refuses an approval rule $title, set by $username',
  async ({ username, change, http, id }) => {
    await addRule(coleApproves());
    const answer = await ask(username, `POST ${bakery}/rules?requestId=second`, {
      ...coleApproves(),
      ...change,
    });
    expect(answer.http).toEqual(http);
    expect(answer.ids?.[0]).toEqual(id);
  },
);

test('A large company has over 1,000 approval requests of all types, each with a unique ID', async () => {
  const all = await requests('group', 'current', '/approvals-rem/company/A10120');
  expect(new Set(all.map(({ id }) => id)).size).toBe(all.length);
  expect(all.length).toBeGreaterThan(1000);
  expect(new Set(all.map(({ changeType }) => changeType)).size).toBe(3);
});
