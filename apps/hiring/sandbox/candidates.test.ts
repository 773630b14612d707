import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test } from 'vitest';
import type { Candidate, FeedbackTask, Note, Screening } from '../src/candidates/records';
import type { JobApplication } from '../src/records';

/** The candidate of most tests. */
let candidate: JobApplication;
const sandbox = sandboxPerTest('admin');
const { ask, jsonOf, statusOf } = sandbox;
beforeEach(async () => {
  const { applications } = await search();
  candidate = applications[5]!;
});
const base = '/canman-rem/account/A10071';
const search = (
  query = '',
  username = 'admin',
  caid = 'A10071',
): Promise<{ applications: JobApplication[]; total: number; tooMany?: boolean }> =>
  jsonOf(username, `GET /canman-rem/account/${caid}/application/search?${query}`);
const wait = (seconds: number) => sandbox.world.advanceClock(seconds * 1000);
const applicationAddress = ({ jobPostId, applicantId } = candidate) =>
  `${base}/jobPosting/${jobPostId}/applicant/${applicantId}`;
const applicantAddress = () => `${base}/applicant/${candidate.applicantId}`;
const hire = (caid: string, username = 'admin') =>
  ask(username, `POST ${base}/application/${candidate.applicationId}/hire`, {
    worker: { caid, hireType: 'EMPLOYEE' },
  });
const runHireAction = (action: 'CLOSE_JOB' | 'TELL_OTHERS') =>
  ask('admin', `POST ${base}/application/${candidate.applicationId}/hireActions`, {
    actions: [action],
  });

test('Candidate search finds words in resumes, and reports when there are too many results', async () => {
  const countFound = async (query: string) => {
    const { total } = await search(query);
    return total;
  };
  expect(await countFound('')).toBe(60);
  expect(await countFound('searchKeywords=sourdough%20xyz')).toBe(0);
  expect(await countFound('searchKeywords=sourdough&searchType=PERSON')).toBe(0);
  const inEducation = 'searchType=RESUME&searchResumeSubTypes=EDUCATION';
  expect(await countFound(`searchKeywords=sourdough&${inEducation}`)).toBe(0);
  expect(await search('limit=59')).toEqual({ applications: [], total: 60, tooMany: true });
  const largeCompany = await search('', 'group', 'A10120');
  expect(largeCompany.total).toBeGreaterThan(2000);

  const bakers = await search('searchKeywords=SOURDOUGH');
  expect(bakers.total).toBeGreaterThan(2);
  expect(bakers.total).toBeLessThan(20);
  const resume = await ask('admin', `GET ${applicationAddress(bakers.applications[0])}/resume`);
  expect(await resume.text()).toMatch(/^%PDF-/);
});

test('A note is visible only to its chosen readers, whatever rights other users have', async () => {
  const draft = { text: 'Bakes well.', visibleTo: ['W1004'], requestId: 'n1' };
  const { id }: Note = await jsonOf('admin', `POST ${applicantAddress()}/note`, draft);
  const sentAgain: Note = await jsonOf('admin', `POST ${applicantAddress()}/note`, draft);
  expect(sentAgain.id).toBe(id);
  /** Returns the IDs of the notes, or the status if the user may not see any. */
  const notesSeenBy = async (username: string) => {
    const response = await ask(username, `GET ${applicantAddress()}/note`);
    if (!response.ok) return response.status;
    const notes: Note[] = await response.json();
    return notes.map((note) => note.id);
  };
  // The supervisor has no hiring right, and wasn't asked for feedback.
  expect(await notesSeenBy('admin')).toEqual([id]);
  expect(await notesSeenBy('cbennett')).toEqual([]);
  expect(await notesSeenBy('supervisor')).toBe(403);
  await jsonOf('admin', `POST ${applicationAddress()}/feedbackRequest`, {
    individuals: ['W1004', 'W1000'],
  });
  expect(await notesSeenBy('supervisor')).toEqual([id]);
  expect(await notesSeenBy('employee')).toEqual([]);

  const replied: Note = await jsonOf('supervisor', `POST ${applicantAddress()}/note/${id}/reply`, {
    text: 'He does.',
    requestId: 'r1',
  });
  expect(replied.replies).toMatchObject([{ text: 'He does.', isOwn: true }]);
  const secondReply = { text: 'Me, too.', requestId: 'r2' };
  const replyAddress = `POST ${applicantAddress()}/note/${id}/reply`;
  expect(await statusOf('employee', replyAddress, secondReply)).toBe(404);
  expect(await statusOf('supervisor', `PUT ${applicantAddress()}/note/${id}`, draft)).toBe(403);
});

test('A colleague who was asked for feedback can see and rate only that candidate', async () => {
  expect(await statusOf('employee', `GET ${applicationAddress()}`)).toBe(403);
  await jsonOf('admin', `POST ${applicationAddress()}/feedbackRequest`, { individuals: ['W1000'] });
  const tasks = (): Promise<FeedbackTask[]> => jsonOf('employee', `GET ${base}/feedbackTask`);
  expect(await tasks()).toMatchObject([
    {
      applicantId: candidate.applicantId,
      jobPostId: candidate.jobPostId,
      requestedBy: 'Nora Okafor',
    },
  ]);

  const seenCandidate: Candidate = await jsonOf('employee', `GET ${applicationAddress()}`);
  expect(seenCandidate.rights).toEqual({ rate: true });
  const { applications } = await search();
  const move = { status: 'Hired', jobPostId: candidate.jobPostId };
  const refusedRequests: Parameters<typeof ask>[] = [
    ['employee', `GET ${base}/application/search`],
    ['employee', `GET ${applicationAddress(applications[7])}`],
    ['employee', `PUT ${applicantAddress()}/status`, move],
    ['employee', `POST ${applicantAddress()}/note`, { text: 'Hello', visibleTo: [] }],
    ['colleague', `POST ${applicationAddress()}/rating`, { stars: 1 }],
  ];
  for (const request of refusedRequests) expect(await statusOf(...request)).toBe(403);

  expect(seenCandidate.averageRating).toBe(0);
  await jsonOf('employee', `POST ${applicationAddress()}/rating`, { stars: 2 });
  await jsonOf('employee', `POST ${applicationAddress()}/rating`, {
    stars: 5,
    comment: 'After the trial shift.',
  });
  expect(await tasks()).toEqual([]);
  const rated: Candidate = await jsonOf('admin', `GET ${applicationAddress()}`);
  expect(rated.averageRating).toBe(5);
});

test.each([
  ['A10071', 200],
  ['A10088', 403],
])(
  'An advisor can read an offer only if she may see pay at the hiring company: %s returns %i',
  async (caid, status) => {
    const offers = `${base}/application/${candidate.applicationId}/offer`;
    await hire(caid);
    expect(await statusOf('admin', `GET ${offers}`)).toBe(200);
    expect(await statusOf('advisor', `GET ${offers}`)).toBe(status);
  },
);

/** Sends an offer to another applicant for the same job. */
async function sendOfferToAnother() {
  const { applications } = await search();
  const other = applications.find(
    (found) =>
      found.jobPostId === candidate.jobPostId &&
      found.applicationId !== candidate.applicationId &&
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
    const { other, page } = await sendOfferToAnother();
    if (how === 'moved there by hand') {
      const move = { status: 'Not selected', jobPostId: other.jobPostId };
      await jsonOf('admin', `PUT ${base}/applicant/${other.applicantId}/status`, move);
    } else {
      await hire('A10071');
      await runHireAction('TELL_OTHERS');
    }
    const offers = await jsonOf('admin', `GET ${base}/application/${other.applicationId}/offer`);
    expect(offers).toMatchObject([{ state: 'WITHDRAWN' }]);
    const offerPage = await ask('admin', `GET ${page}`);
    expect(await offerPage.text()).toContain('This offer has been withdrawn.');
  },
);

test('A candidate who has accepted an offer isn’t told that the job went to another candidate', async () => {
  const { other, page } = await sendOfferToAnother();
  await sandbox.fetch(
    new Request(`http://localhost${page}`, {
      method: 'POST',
      body: new URLSearchParams({ answer: 'ACCEPTED' }),
    }),
  );
  await hire('A10071');
  const emailsBefore = sandbox.world.outbox.length;
  await runHireAction('TELL_OTHERS');
  const recipients = sandbox.world.outbox.slice(emailsBefore).map(({ to }) => to);
  expect(recipients.length).toBeGreaterThan(0);
  expect(recipients).not.toContain(other.email);
  const { applications } = await search();
  const otherNow = applications.find(({ applicationId }) => applicationId === other.applicationId);
  expect(otherNow!.status).toBe(other.status);
});

test('A hire goes to the chosen company and is linked to the employee who is added there', async () => {
  const atForeignCompany = await hire('A10120');
  expect(atForeignCompany.status).toBe(422);
  const byAdvisor = await hire('A10088', 'advisor');
  expect(byAdvisor.status).toBe(403);
  const accepted = await hire('A10088');
  expect(await accepted.json()).toMatchObject({ status: 'Hired', hired: { caid: 'A10088' } });
  await runHireAction('CLOSE_JOB');
  const posting = await jsonOf('admin', `GET ${base}/jobPosting/${candidate.jobPostId}`);
  expect(posting.state).toBe('CLOSED');

  const worker = {
    workerType: 'EMPLOYEE',
    firstName: candidate.firstName,
    lastName: candidate.lastName,
    jobTitle: 'Cook',
    hireDate: '2026-01-05',
  };
  const { content } = await jsonOf('admin', 'POST /party-rem/companies/A10088/workers', {
    ...worker,
    applicationId: candidate.applicationId,
  });
  const { applications } = await search(`searchKeywords=${candidate.email}`);
  expect(applications[0]!.hired).toEqual({ caid: 'A10088', weid: content.weid });
});

test('A hired applicant can’t read the ratings and notes that colleagues wrote about them', async () => {
  const { applications } = await search();
  const own = applications.find(({ hired }) => hired?.weid)!;
  const addresses = [
    `GET ${applicationAddress(own)}/rating`,
    `GET ${base}/applicant/${own.applicantId}/note`,
  ];
  const statuses = () => Promise.all(addresses.map((address) => statusOf('cbennett', address)));
  expect(await statuses()).toEqual([200, 200]);
  sandbox.world.users.find(({ username }) => username === 'cbennett')!.weid = own.hired!.weid;
  expect(await statuses()).toEqual([403, 403]);
});

test('A hire can be undone by moving the candidate to another stage', async () => {
  await hire('A10071');
  const moved = await jsonOf('admin', `PUT ${applicantAddress()}/status`, {
    status: 'Phone call',
    jobPostId: candidate.jobPostId,
  });
  expect(moved.status).toBe('Phone call');
  expect(moved.hired).toBeUndefined();
});

test.each([
  { source: 'that of their stage', text: 'See you next time.' },
  { source: 'a general one if their stage sends none', text: undefined },
])('After a hire, each of the other candidates gets one message: $source', async ({ text }) => {
  const { world } = sandbox;
  const { applications: keptApplications } = world.book('postings', 'A10071');
  const { posting } = keptApplications.find(({ id }) => id === candidate.applicationId)!;
  const { applications } = await search();
  const others = applications.filter(
    (other) =>
      other.jobPostId === candidate.jobPostId && other.applicationId !== candidate.applicationId,
  );
  const isRefused = ({ status }: JobApplication) => status === 'Not selected';
  expect(others.some(isRefused)).toBe(true);
  expect(others.every(isRefused)).toBe(false);
  if (text) {
    const stage = posting.stages.find(({ name }) => name === 'Not selected')!;
    stage.actions = [{ trigger: 'STAGE_REACHED', type: 'SEND_MESSAGE', recipients: [], text }];
  }

  await hire('A10071');
  const emailsBefore = world.outbox.length;
  await runHireAction('TELL_OTHERS');
  const emails = world.outbox.slice(emailsBefore);
  // Applicants who were already in that stage don't get its message again.
  const recipients = text ? others.filter((other) => !isRefused(other)) : others;
  expect(emails.map(({ to }) => to).sort()).toEqual(recipients.map(({ email }) => email).sort());
  if (text) expect(emails.every((email) => email.text === text)).toBe(true);
});

test('A background screening is completed after some time and then has a report', async () => {
  const order = (requestId: string) =>
    ask(
      'admin',
      `POST ${base}/jobPosting/${candidate.jobPostId}/application/${candidate.applicationId}/bgScreen`,
      { requestId },
    );
  const response = await order('s1');
  const { orders }: Screening = await response.json();
  const link = `GET ${base}/bgScreen/reportLink/${orders[0]!.orderId}`;
  expect(await statusOf('admin', link)).toBe(409);
  wait(61);
  const screening: Screening = await jsonOf('admin', `GET ${applicationAddress()}/bgScreen`);
  expect(screening.orders).toMatchObject([{ status: 'Complete', hasReport: true }]);
  const { url } = await jsonOf('admin', link);
  expect(await statusOf('admin', `GET ${url}`)).toBe(200);
  expect(await statusOf('admin', `GET ${url.split('?')[0]}`)).toBe(403);
});

test('A file with a virus is refused, and a document that is sent twice is added once', async () => {
  const send = (name: string) => {
    const form = new FormData();
    form.append('file', new File(['%PDF-'], name, { type: 'application/pdf' }));
    return ask('admin', `POST ${applicantAddress()}/document?requestId=${name}`, form);
  };
  const documents = async () => {
    const opened: Candidate = await jsonOf('admin', `GET ${applicationAddress()}`);
    return opened.documents ?? [];
  };
  const infected = await send('Infected.pdf');
  expect(infected.headers.get('x-virus-id')).toBeTruthy();

  const documentsBefore = await documents();
  await send('License.pdf');
  const sentAgain = await send('License.pdf');
  expect(await documents()).toHaveLength(documentsBefore.length + 1);
  const { documentId } = await sentAgain.json();
  const file = await ask('admin', `GET ${applicantAddress()}/document/${documentId}`);
  expect(await file.text()).toBe('%PDF-');
});
