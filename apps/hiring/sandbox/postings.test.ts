import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { JobApplication, JobDraft, JobPosting } from '../src/records';

const sandbox = sandboxPerTest('admin');
const { ask, statusOf } = sandbox;
const base = '/canman-rem/account/A10071';
const jobs = `${base}/jobPosting`;
const read = (address: string, body?: object) => sandbox.jsonOf('admin', address, body);
const wait = (seconds: number) => sandbox.world.advanceClock(seconds * 1000);

const draft: JobDraft & { requestId: string } = {
  details: {
    title: 'Baker',
    type: 'FULL_TIME',
    locationId: 'P110',
    description: 'Bakes <b>bread</b>.',
  },
  state: 'ACTIVE',
  boards: ['INDEED'],
  requestId: 'r1',
};

test('A job can be published, sent again to a job board that refused it, and closed', async () => {
  const { id, ...added }: JobPosting = await read(`POST ${jobs}`, draft);
  expect(added).toMatchObject({ phase: 'DRAFT', boards: { INDEED: { selected: true } } });
  const job = `${jobs}/${id}`;
  const currentPosting = (): Promise<JobPosting> => read(`GET ${job}`);

  const { phase, boards } = await read(`POST ${job}/publish`, {
    boards: ['INDEED', 'ZIPRECRUITER'],
  });
  expect(phase).toBe('PUBLISHING');
  expect(boards.INDEED.status).toBe('PUBLISHING');
  wait(10);
  const refused = await currentPosting();
  expect(refused.phase).toBe('PUBLICATION_FAILED');
  expect(refused.boards).toMatchObject({
    INDEED: { status: 'PUBLISHED' },
    ZIPRECRUITER: { status: 'REFUSED', reason: expect.stringContaining('too busy') },
  });
  const sentAgain: JobPosting = await read(`PUT ${job}/boards/ZIPRECRUITER`, { selected: true });
  expect(sentAgain.phase).toBe('PUBLISHING');
  wait(10);
  const published = await currentPosting();
  expect(published.phase).toBe('PUBLISHED');

  await read(`POST ${job}/close`);
  const page = await ask('employee', `GET ${published.applyUrl}`);
  expect(await page.text()).not.toContain('<form');
});

test('People apply for a published job until it is closed, and each of them only once', async () => {
  const { id }: JobPosting = await read(`POST ${jobs}`, draft);
  const job = `${jobs}/${id}`;
  await read(`POST ${job}/publish`, { boards: ['INDEED'] });
  wait(10);
  const { applyUrl }: JobPosting = await read(`GET ${job}`);
  const page = await ask('employee', `GET ${applyUrl}`);
  expect(await page.text()).toContain('Bakes &lt;b&gt;bread&lt;/b&gt;.');

  const form = new FormData();
  form.append('firstName', 'Jo');
  form.append('lastName', 'Doe');
  form.append('email', 'jo@example.com');
  await ask('employee', `POST ${applyUrl}`, form);
  await ask('employee', `POST ${applyUrl}`, form);
  wait(19 * 3600);
  const applications: JobApplication[] = await read(`GET ${job}/application`);
  expect(applications.filter(({ email }) => email === 'jo@example.com')).toHaveLength(1);
  expect(applications).toHaveLength(6);
  expect(applications.every(({ status }) => status === 'New')).toBe(true);

  await read(`POST ${job}/close`);
  wait(24 * 3600);
  const counts = await read(`GET ${jobs}/applicationCounts`);
  expect(counts[id]).toEqual({ total: 6, unviewed: 6 });
});

test('A job that is sent twice is saved once', async () => {
  const first: JobPosting = await read(`POST ${jobs}`, draft);
  const second: JobPosting = await read(`POST ${jobs}`, draft);
  expect(second.id).toBe(first.id);
});

test('Saving a job keeps the data that only the service knows', async () => {
  const postings: JobPosting[] = await read(`GET ${jobs}`);
  const { id } = postings.find(({ boards = {} }) => 'CORKBOARD' in boards)!;
  const { details, state, phase, stages, boards }: JobPosting = await read(`GET ${jobs}/${id}`);
  const saved = await read(`PUT ${jobs}/${id}`, { details, state, boards: ['INDEED'] });
  expect(saved).toMatchObject({ phase, stages, boards });
  // The template can't change once there are applicants in its stages.
  const withOtherTemplate = { ...saved, boards: ['INDEED'], hiringPipelineTemplateId: 'H2' };
  const { messages } = await read(`PUT ${jobs}/${id}`, withOtherTemplate);
  expect(messages[0].entityIdList).toEqual([{ entityKey: 'hiringPipelineTemplateId' }]);
});

test('A draft can lack required fields, but can’t contain invalid values', async () => {
  const onlyTitle = { title: 'Baker', type: '', locationId: '', description: '' };
  const { id }: JobPosting = await read(`POST ${jobs}`, { ...draft, details: onlyTitle });
  /** Returns the fields for which the service has sent a message. */
  const wrongFieldsIn = async (address: string, body: object) => {
    const response = await ask('admin', address, body);
    expect(response.status).toBe(422);
    const { messages } = await response.json();
    return messages.map((message: any) => message.entityIdList[0].entityKey);
  };
  const missingFields = await wrongFieldsIn(`POST ${jobs}/${id}/publish`, { boards: [] });
  expect(missingFields).toEqual(['type', 'locationId', 'description']);
  const wrong = {
    ...draft,
    requestId: 'r2',
    details: {
      ...draft.details,
      title: ' ',
      locationId: 'P1',
      salary: { minimumPay: '20', maximumPay: '10', payPeriod: 'HOUR' },
    },
    managers: [{ ueid: 'W1', displayText: 'Nobody' }],
    questionnaireId: 'Q9',
  };
  expect(await wrongFieldsIn(`POST ${jobs}`, wrong)).toEqual([
    'title',
    'locationId',
    'salary',
    'managers',
    'questionnaireId',
  ]);
});

test.each([
  { username: 'advisor', can: 'only edit jobs', editStatus: 200 },
  { username: 'supervisor', can: 'not open jobs', editStatus: 403 },
])('Job permissions: the $username can $can', async ({ username, editStatus }) => {
  const { id }: JobPosting = await read(`POST ${jobs}`, draft);
  expect(await statusOf(username, `GET ${jobs}`)).toBe(editStatus);
  expect(await statusOf(username, `PUT ${jobs}/${id}`, draft)).toBe(editStatus);
  expect(await statusOf(username, `POST ${jobs}`, { ...draft, requestId: 'r2' })).toBe(403);
  expect(await statusOf(username, `POST ${jobs}/${id}/publish`, { boards: [] })).toBe(403);
  expect(await statusOf(username, `DELETE ${jobs}/${id}`)).toBe(403);
});

test('Jobs can’t be opened in a company that hasn’t bought hiring', async () => {
  expect(await statusOf('admin', `GET ${jobs.replace('A10071', 'A10088')}`)).toBe(403);
});
