import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { JobApplication, JobDraft, JobPosting } from '../src/records';

const sandbox = sandboxPerTest('admin');
const { ask, statusOf } = sandbox;
const base = '/canman-rem/account/A10071';
const jobs = `${base}/jobPosting`;
const read = async (address: string, sent?: object) => (await ask('admin', address, sent)).json();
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
  const now = async (): Promise<JobPosting> => read(`GET ${job}`);

  const { phase, boards } = await read(`POST ${job}/publish`, {
    boards: ['INDEED', 'ZIPRECRUITER'],
  });
  expect(phase).toBe('PUBLISHING');
  expect(boards.INDEED.status).toBe('PUBLISHING');
  wait(10);
  const refused = await now();
  expect(refused.phase).toBe('PUBLICATION_FAILED');
  expect(refused.boards).toMatchObject({
    INDEED: { status: 'PUBLISHED' },
    ZIPRECRUITER: { status: 'REFUSED', reason: expect.stringContaining('too busy') },
  });
  expect((await read(`PUT ${job}/boards/ZIPRECRUITER`, { selected: true })).phase).toBe(
    'PUBLISHING',
  );
  wait(10);
  expect((await now()).phase).toBe('PUBLISHED');

  const page = async (sent?: FormData) =>
    (await ask('employee', `${sent ? 'POST' : 'GET'} ${refused.applyUrl}`, sent)).text();
  expect(await page()).toContain('Bakes &lt;b&gt;bread&lt;/b&gt;.');
  const form = new FormData();
  for (const [name, value] of Object.entries({
    firstName: 'Jo',
    lastName: 'Doe',
    email: 'jo@example.com',
  }))
    form.append(name, value);
  await page(form);
  await page(form);
  wait(19 * 3600);
  const applied: JobApplication[] = await read(`GET ${job}/application`);
  expect(applied.filter(({ email }) => email === 'jo@example.com')).toHaveLength(1);
  expect(applied.map(({ status }) => status)).toEqual(Array(6).fill('New'));

  await read(`POST ${job}/close`);
  wait(24 * 3600);
  expect((await read(`GET ${jobs}/applicationCounts`))[id]).toEqual({ total: 6, unviewed: 6 });
  expect(await page()).not.toContain('<form');
});

test('A job that is sent twice is saved once', async () => {
  const { id }: JobPosting = await read(`POST ${jobs}`, draft);
  expect((await read(`POST ${jobs}`, draft)).id).toBe(id);
});

test('Saving a job keeps the data that only the service knows', async () => {
  const all: JobPosting[] = await read(`GET ${jobs}`);
  const { id } = all.find(({ boards = {} }) => 'CORKBOARD' in boards)!;
  const { details, state, phase, stages, boards }: JobPosting = await read(`GET ${jobs}/${id}`);
  const saved = await read(`PUT ${jobs}/${id}`, { details, state, boards: ['INDEED'] });
  expect(saved).toMatchObject({ phase, stages, boards });
  // The template can't change once there are applicants in its stages.
  const exchanged = await ask('admin', `PUT ${jobs}/${id}`, {
    ...saved,
    boards: ['INDEED'],
    hiringPipelineTemplateId: 'H2',
  });
  expect((await exchanged.json()).messages[0].entityIdList).toEqual([
    { entityKey: 'hiringPipelineTemplateId' },
  ]);
});

test('A draft can lack required fields, but can’t contain invalid values', async () => {
  const bare = { ...draft, details: { title: 'Baker', type: '', locationId: '', description: '' } };
  const { id }: JobPosting = await read(`POST ${jobs}`, bare);
  const fieldsIn = async (address: string, sent: object) => {
    const answer = await ask('admin', address, sent);
    return [
      answer.status,
      (await answer.json()).messages?.map((one: any) => one.entityIdList[0].entityKey),
    ];
  };
  expect(await fieldsIn(`POST ${jobs}/${id}/publish`, { boards: [] })).toEqual([
    422,
    ['type', 'locationId', 'description'],
  ]);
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
  expect(await fieldsIn(`POST ${jobs}`, wrong)).toEqual([
    422,
    ['title', 'locationId', 'salary', 'managers', 'questionnaireId'],
  ]);
});

test.each([
  ['advisor', 'only edits', [200, 200, 403, 403, 403]],
  ['supervisor', 'has no access', [403, 403, 403, 403, 403]],
])('Job permissions: the %s %s', async (username, _, statuses) => {
  const { id }: JobPosting = await read(`POST ${jobs}`, draft);
  const asked: Parameters<typeof ask>[] = [
    [username, `GET ${jobs}`],
    [username, `PUT ${jobs}/${id}`, draft],
    [username, `POST ${jobs}`, { ...draft, requestId: 'r2' }],
    [username, `POST ${jobs}/${id}/publish`, { boards: [] }],
    [username, `DELETE ${jobs}/${id}`],
  ];
  expect(await Promise.all(asked.map((one) => statusOf(...one)))).toEqual(statuses);
  expect(await statusOf('admin', `GET ${jobs.replace('A10071', 'A10088')}`)).toBe(403);
});
