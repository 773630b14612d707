import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { JobInput, PostedJob } from '../src/job-board/records';

const sandbox = sandboxPerTest('admin');
const { ask, statusOf, jsonOf } = sandbox;

const token = '/rest_hiring/security/account/A10071/token';
const jobs = '/rest_hiring/jobs/account/A10071';
const agreement = '/sandbox/outside/job-board/connect?caid=A10071';
const formWith = (answer: 'allow' | 'refuse') => {
  const form = new FormData();
  form.append('answer', answer);
  return form;
};
const connect = () => ask('admin', `POST ${agreement}`, formWith('allow'));
async function postedJobs(): Promise<PostedJob[]> {
  const answer = await jsonOf('admin', `GET ${jobs}`);
  return answer.jobs;
}

test('A company is connected to the job board once an authorized user agrees, until it is disconnected', async () => {
  await ask('admin', `DELETE ${token}`);
  expect(await statusOf('admin', `HEAD ${token}`)).toBe(404);
  expect(await statusOf('admin', `GET ${jobs}/count`)).toBe(401);

  expect(await statusOf('cbennett', `POST ${agreement}`, formWith('allow'))).toBe(403);
  await ask('admin', `POST ${agreement}`, formWith('refuse'));
  expect(await statusOf('admin', `HEAD ${token}`)).toBe(404);

  await connect();
  expect(await statusOf('cbennett', `HEAD ${token}`)).toBe(204);
  expect(await jsonOf('admin', `GET ${jobs}/count`)).toEqual({
    httpStatusCode: 200,
    activeJobCount: 3,
  });

  expect(await statusOf('admin', `DELETE ${token}`)).toBe(204);
  expect(await statusOf('admin', `HEAD ${token}`)).toBe(404);
  expect(await statusOf('admin', `GET ${jobs}`)).toBe(401);
});

test('An expired job board connection has to be renewed, and a locked account shows the reasons', async () => {
  expect(await statusOf('group', 'HEAD /rest_hiring/security/account/A10121/token')).toBe(204);
  expect(await statusOf('group', 'GET /rest_hiring/jobs/account/A10121/count')).toBe(401);
  await ask('group', 'POST /sandbox/outside/job-board/connect?caid=A10121', formWith('allow'));
  expect(await statusOf('group', 'GET /rest_hiring/jobs/account/A10121/count')).toBe(200);

  expect(await statusOf('group', 'GET /rest_hiring/jobs/account/A10122/count')).toBe(200);
  const locked = await ask('group', 'GET /rest_hiring/jobs/account/A10122');
  expect(locked.status).toBe(403);
  const { messages } = await locked.json();
  expect(messages).toHaveLength(2);
});

const job: JobInput = {
  company: 'Juniper & Finch Bakery',
  country: 'US',
  status: 'Active',
  title: 'Shop manager',
  description: 'Runs the shop in Main Street.',
  location: 'Columbus, OH',
  jobType: 'FULL_TIME',
  isResumeRequired: true,
  applyMethod: { type: 'EMAIL', value: 'jobs@example.com' },
  salary: { payPeriod: 'HOUR', minimumPay: '24.10', maximumPay: '28.75' },
};

test('A job that is sent twice is posted once, and an invalid sponsorship budget is refused', async () => {
  await connect();
  const jobsBefore = await postedJobs();
  const { id } = await jsonOf('admin', `POST ${jobs}`, { ...job, requestId: 'one' });
  const sentAgain = await jsonOf('admin', `POST ${jobs}`, { ...job, requestId: 'one' });
  expect(sentAgain).toEqual({ httpStatusCode: 200, id });
  expect(await postedJobs()).toHaveLength(jobsBefore.length + 1);

  const sponsor = (budget: object) => statusOf('admin', `PUT ${jobs}/budget/${id}`, budget);
  const currentBudget = async () => {
    const posted = await postedJobs();
    return posted.find((one) => one.id === id)?.budget;
  };
  const tooSmall = { amount: '4.99', plan: 'DAILY' };
  expect(await sponsor(tooSmall)).toBe(422);
  const endsInThePast = { amount: '25.00', plan: 'DAILY', endDate: '2020-01-01T00:00:00Z' };
  expect(await sponsor(endsInThePast)).toBe(422);
  const withoutPlan = { amount: '25.00' };
  expect(await sponsor(withoutPlan)).toBe(400);
  expect(await currentBudget()).toBeUndefined();

  const budget = { amount: '5.00', plan: 'DAILY', endDate: '2040-07-01T00:00:00Z' };
  expect(await sponsor(budget)).toBe(200);
  expect(await currentBudget()).toEqual(budget);
  expect(await sponsor({})).toBe(200);
  expect(await currentBudget()).toBeUndefined();
});

test.each<[keyof JobInput, Partial<JobInput>]>([
  ['title', { title: ' ' }],
  ['location', { location: 'Columbus' }],
  ['applyMethod', { applyMethod: { type: 'URL', value: 'jobs.example.com' } }],
  ['salary', { salary: { payPeriod: 'HOUR', minimumPay: '0' } }],
  ['salary', { salary: { payPeriod: 'HOUR', minimumPay: '9.50', maximumPay: '10,000' } }],
  ['salary', { salary: { payPeriod: 'HOUR', minimumPay: '10.00', maximumPay: '9.50' } }],
])('An invalid %s is reported for that field', async (entityKey, wrong) => {
  await connect();
  const response = await ask('admin', `POST ${jobs}`, { ...job, ...wrong });
  expect(response.status).toBe(422);
  const { messages } = await response.json();
  expect(messages).toMatchObject([{ entityIdList: [{ entityKey }] }]);
});

test('Candidates apply to a posted job as time passes', async () => {
  await connect();
  const { id } = await jsonOf('admin', `POST ${jobs}`, job);
  const statuses = async (): Promise<string[]> => {
    const { candidates } = await jsonOf(
      'admin',
      `GET /rest_hiring/candidates/account/A10071?jobId=${id}`,
    );
    return candidates.map(({ status }: { status: string }) => status);
  };
  expect(await statuses()).toEqual([]);
  sandbox.world.setClock(new Date(Date.now() + 2 * 3_600_000));
  expect(await statuses()).toEqual(['New']);
  sandbox.world.setClock(new Date(Date.now() + 20 * 86_400_000));
  expect(new Set(await statuses()).size).toBeGreaterThan(2);
});
