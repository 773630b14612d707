import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test } from 'vitest';
import type { Candidate, FeedbackTask, Note, Screening } from '../src/candidates/records';
import type { JobApplication } from '../src/records';

let one: JobApplication;
const sandbox = sandboxPerTest('admin');
const { ask, jsonOf, statusOf } = sandbox;
beforeEach(async () => {
  one = (await search()).applications[5]!;
});
const base = '/canman-rem/account/A10071';
const search = (
  query = '',
  username = 'admin',
  caid = 'A10071',
): Promise<{ applications: JobApplication[]; total: number; tooMany?: boolean }> =>
  jsonOf(username, `GET /canman-rem/account/${caid}/application/search?${query}`);
const wait = (seconds: number) => sandbox.world.advanceClock(seconds * 1000);
const applied = ({ jobPostId, applicantId } = one) =>
  `${base}/jobPosting/${jobPostId}/applicant/${applicantId}`;
const person = () => `${base}/applicant/${one.applicantId}`;

test('Candidate search finds words in resumes, and reports when there are too many results', async () => {
  const all = await search();
  const some = await search('searchKeywords=SOURDOUGH');
  const { applications: none } = await search('searchKeywords=sourdough%20xyz');
  expect(all.total).toBe(60);
  expect(none).toEqual([]);
  expect(some.total).toBeGreaterThan(2);
  expect(some.total).toBeLessThan(20);
  expect((await search('searchKeywords=sourdough&searchType=PERSON')).total).toBe(0);
  expect(
    (await search('searchKeywords=sourdough&searchType=RESUME&searchResumeSubTypes=EDUCATION'))
      .total,
  ).toBe(0);
  expect(await search('limit=59')).toEqual({ applications: [], total: 60, tooMany: true });
  expect((await search('', 'group', 'A10120')).total).toBeGreaterThan(2000);
  const file = await ask('admin', `GET ${applied(some.applications[0])}/resume`);
  const text = await file.text();
  expect(text.slice(0, 5)).toBe('%PDF-');
});

test('A note is visible only to its chosen readers, whatever rights other users have', async () => {
  const draft = { text: 'Bakes well.', visibleTo: ['W1004'], requestId: 'n1' };
  const { id }: Note = await jsonOf('admin', `POST ${person()}/note`, draft);
  expect((await jsonOf('admin', `POST ${person()}/note`, draft)).id).toBe(id);
  const seenBy = async (username: string) => {
    const answer = await ask(username, `GET ${person()}/note`);
    return answer.ok ? (await answer.json()).map((note: Note) => note.id) : answer.status;
  };
  // The supervisor has no hiring right, and wasn't asked for feedback.
  expect(await seenBy('admin')).toEqual([id]);
  expect(await seenBy('cbennett')).toEqual([]);
  expect(await seenBy('supervisor')).toBe(403);
  await jsonOf('admin', `POST ${applied()}/feedbackRequest`, { individuals: ['W1004', 'W1000'] });
  expect(await seenBy('supervisor')).toEqual([id]);
  expect(await seenBy('employee')).toEqual([]);

  const replied: Note = await jsonOf('supervisor', `POST ${person()}/note/${id}/reply`, {
    text: 'He does.',
    requestId: 'r1',
  });
  expect(replied.replies).toMatchObject([{ text: 'He does.', isOwn: true }]);
  expect(
    await statusOf('employee', `POST ${person()}/note/${id}/reply`, {
      text: 'Me, too.',
      requestId: 'r2',
    }),
  ).toBe(404);
  expect(await statusOf('supervisor', `PUT ${person()}/note/${id}`, draft)).toBe(403);
});

test('A colleague who was asked for feedback can see and rate only that candidate', async () => {
  expect(await statusOf('employee', `GET ${applied()}`)).toBe(403);
  await jsonOf('admin', `POST ${applied()}/feedbackRequest`, { individuals: ['W1000'] });
  const tasks = (): Promise<FeedbackTask[]> => jsonOf('employee', `GET ${base}/feedbackTask`);
  expect(await tasks()).toMatchObject([
    { applicantId: one.applicantId, jobPostId: one.jobPostId, requestedBy: 'Nora Okafor' },
  ]);

  const candidate: Candidate = await jsonOf('employee', `GET ${applied()}`);
  expect(candidate.rights).toEqual({ rate: true });
  const refused: Parameters<typeof ask>[] = [
    ['employee', `GET ${base}/application/search`],
    ['employee', `GET ${applied((await search()).applications[7])}`],
    ['employee', `PUT ${person()}/status`, { status: 'Hired', jobPostId: one.jobPostId }],
    ['employee', `POST ${person()}/note`, { text: 'Hello', visibleTo: [] }],
    ['colleague', `POST ${applied()}/rating`, { stars: 1 }],
  ];
  expect(await Promise.all(refused.map((asked) => statusOf(...asked)))).toEqual([
    403, 403, 403, 403, 403,
  ]);

  const before = candidate.averageRating;
  await jsonOf('employee', `POST ${applied()}/rating`, { stars: 2 });
  await jsonOf('employee', `POST ${applied()}/rating`, {
    stars: 5,
    comment: 'After the trial shift.',
  });
  expect(before).toBe(0);
  expect(await tasks()).toEqual([]);
  expect((await jsonOf('admin', `GET ${applied()}`)).averageRating).toBe(5);
});

test.each([
  ['A10071', 200],
  ['A10088', 403],
])(
  'An advisor can read an offer only if she may see pay at the hiring company: %s returns %i',
  async (caid, status) => {
    const application = `${base}/application/${one.applicationId}`;
    await jsonOf('admin', `POST ${application}/hire`, { worker: { caid, hireType: 'EMPLOYEE' } });
    expect(await statusOf('admin', `GET ${application}/offer`)).toBe(200);
    expect(await statusOf('advisor', `GET ${application}/offer`)).toEqual(status);
  },
);

/** Sends an offer to another applicant for the same job. */
async function offerToAnother() {
  const { applications } = await search();
  const other = applications.find(
    (found) =>
      found.jobPostId === one.jobPostId &&
      found.applicationId !== one.applicationId &&
      !found.isStatusFinal,
  )!;
  const offer = { text: 'Welcome', startDate: '2099-03-01', requestId: 'o1' };
  await jsonOf('admin', `POST ${base}/application/${other.applicationId}/offer`, offer);
  const [page] = /\/sandbox\S+/.exec(`${sandbox.world.outbox.at(-1)!.text}`)!;
  return { other, page };
}

test.each(['moved there by hand', 'told that the job is filled'])(
  'An offer can’t be accepted after the candidate moves to Not selected: %s',
  async (how) => {
    const { other, page } = await offerToAnother();
    if (how === 'moved there by hand') {
      const move = { status: 'Not selected', jobPostId: other.jobPostId };
      await jsonOf('admin', `PUT ${base}/applicant/${other.applicantId}/status`, move);
    } else {
      await jsonOf('admin', `POST ${base}/application/${one.applicationId}/hire`, {
        worker: { caid: 'A10071', hireType: 'EMPLOYEE' },
      });
      await ask('admin', `POST ${base}/application/${one.applicationId}/hireActions`, {
        actions: ['TELL_OTHERS'],
      });
    }
    expect(
      await jsonOf('admin', `GET ${base}/application/${other.applicationId}/offer`),
    ).toMatchObject([{ state: 'WITHDRAWN' }]);
    expect(await (await ask('admin', `GET ${page}`)).text()).toContain(
      'This offer has been withdrawn.',
    );
  },
);

test('A candidate who has accepted an offer isn’t told that the job went to another candidate', async () => {
  const { other, page } = await offerToAnother();
  await sandbox.fetch(
    new Request(`http://localhost${page}`, {
      method: 'POST',
      body: new URLSearchParams({ answer: 'ACCEPTED' }),
    }),
  );
  await jsonOf('admin', `POST ${base}/application/${one.applicationId}/hire`, {
    worker: { caid: 'A10071', hireType: 'EMPLOYEE' },
  });
  const before = sandbox.world.outbox.length;
  await ask('admin', `POST ${base}/application/${one.applicationId}/hireActions`, {
    actions: ['TELL_OTHERS'],
  });
  const told = sandbox.world.outbox.slice(before).map(({ to }) => to);
  expect(told.length).toBeGreaterThan(0);
  expect(told).not.toContain(other.email);
  const now = (await search()).applications.find(
    ({ applicationId }) => applicationId === other.applicationId,
  );
  expect(now!.status).toBe(other.status);
});

test('A hire goes to the chosen company and is linked to the employee who is added there', async () => {
  const hire = (caid: string, username = 'admin') =>
    ask(username, `POST ${base}/application/${one.applicationId}/hire`, {
      worker: { caid, hireType: 'EMPLOYEE' },
    });
  expect((await hire('A10120')).status).toBe(422);
  expect((await hire('A10088', 'advisor')).status).toBe(403);
  expect(await (await hire('A10088')).json()).toMatchObject({
    status: 'Hired',
    hired: { caid: 'A10088' },
  });
  await ask('admin', `POST ${base}/application/${one.applicationId}/hireActions`, {
    actions: ['CLOSE_JOB'],
  });
  expect((await jsonOf('admin', `GET ${base}/jobPosting/${one.jobPostId}`)).state).toBe('CLOSED');

  const worker = {
    workerType: 'EMPLOYEE',
    firstName: one.firstName,
    lastName: one.lastName,
    jobTitle: 'Cook',
    hireDate: '2026-01-05',
  };
  const { content } = await jsonOf('admin', 'POST /party-rem/companies/A10088/workers', {
    ...worker,
    applicationId: one.applicationId,
  });
  const [application] = (await search(`searchKeywords=${one.email}`)).applications;
  expect(application!.hired).toEqual({ caid: 'A10088', weid: content.weid });
});

test('A hired applicant can’t read the ratings and notes that colleagues wrote about them', async () => {
  const own = (await search()).applications.find(({ hired }) => hired?.weid)!;
  const addresses = [`GET ${applied(own)}/rating`, `GET ${base}/applicant/${own.applicantId}/note`];
  const statuses = () => Promise.all(addresses.map((address) => statusOf('cbennett', address)));
  expect(await statuses()).toEqual([200, 200]);
  sandbox.world.users.find(({ username }) => username === 'cbennett')!.weid = own.hired!.weid;
  expect(await statuses()).toEqual([403, 403]);
});

test('A hire can be undone by moving the candidate to another stage', async () => {
  await ask('admin', `POST ${base}/application/${one.applicationId}/hire`, {
    worker: { caid: 'A10071', hireType: 'EMPLOYEE' },
  });
  const moved = await jsonOf('admin', `PUT ${person()}/status`, {
    status: 'Phone call',
    jobPostId: one.jobPostId,
  });
  expect(moved.status).toBe('Phone call');
  expect(moved.hired).toBeUndefined();
});

test.each([
  ['that of their stage', 'See you next time.'],
  ['one on the hire, where the stage writes none', undefined],
])('After a hire, each of the other candidates gets one message: %s', async (_what, text) => {
  const { world } = sandbox;
  const { posting } = world
    .book('postings', 'A10071')
    .applications.find(({ id }) => id === one.applicationId)!;
  const others = (await search()).applications.filter(
    (other) => other.jobPostId === one.jobPostId && other.applicationId !== one.applicationId,
  );
  const isRefused = ({ status }: JobApplication) => status === 'Not selected';
  expect(others.some(isRefused)).toBe(true);
  expect(others.every(isRefused)).toBe(false);
  const action = {
    trigger: 'STAGE_REACHED',
    type: 'SEND_MESSAGE',
    recipients: [],
    ...(text && { text }),
  };
  if (text) posting.stages.find(({ name }) => name === 'Not selected')!.actions = [action];

  await ask('admin', `POST ${base}/application/${one.applicationId}/hire`, {
    worker: { caid: 'A10071', hireType: 'EMPLOYEE' },
  });
  const before = world.outbox.length;
  await ask('admin', `POST ${base}/application/${one.applicationId}/hireActions`, {
    actions: ['TELL_OTHERS'],
  });
  const letters = world.outbox.slice(before);
  // Applicants who were already in that stage don't get its message again.
  const told = text ? others.filter((other) => !isRefused(other)) : others;
  expect(letters.map(({ to }) => to).sort()).toEqual(told.map(({ email }) => email).sort());
  if (text) expect(letters.every((letter) => letter.text === text)).toBe(true);
});

test('A background screening is completed after some time and then has a report', async () => {
  const order = (requestId: string) =>
    ask(
      'admin',
      `POST ${base}/jobPosting/${one.jobPostId}/application/${one.applicationId}/bgScreen`,
      { requestId },
    );
  const { orders }: Screening = await (await order('s1')).json();
  const link = `GET ${base}/bgScreen/reportLink/${orders[0]!.orderId}`;
  expect(await statusOf('admin', link)).toBe(409);
  wait(61);
  expect((await jsonOf('admin', `GET ${applied()}/bgScreen`)).orders).toMatchObject([
    { status: 'Complete', hasReport: true },
  ]);
  const { url } = await jsonOf('admin', link);
  expect(await statusOf('admin', `GET ${url}`)).toBe(200);
  expect(await statusOf('admin', `GET ${url.split('?')[0]}`)).toBe(403);
});

test('A file with a virus is refused, and a document that is sent twice is added once', async () => {
  const send = (name: string) => {
    const form = new FormData();
    form.append('file', new File(['%PDF-'], name, { type: 'application/pdf' }));
    return ask('admin', `POST ${person()}/document?requestId=${name}`, form);
  };
  expect((await send('Infected.pdf')).headers.get('x-virus-id')).toBeTruthy();
  const before = ((await jsonOf('admin', `GET ${applied()}`)).documents ?? []).length;
  await send('License.pdf');
  const { documentId } = await (await send('License.pdf')).json();
  const { documents } = await jsonOf('admin', `GET ${applied()}`);
  expect(documents).toHaveLength(before + 1);
  expect(await (await ask('admin', `GET ${person()}/document/${documentId}`)).text()).toBe('%PDF-');
});
