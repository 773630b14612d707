import type { CompanyJob } from '@vandrel/company/records';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { pick } from 'es-toolkit';
import { expect, test } from 'vitest';
import { asEndedYesterday, startDateToday } from '../charges/job-or-assignment-form';
import { loadJobs, saveJob, saveJobs } from './job-service';

test('An empty response counts as saved only if the company has the job as it was sent', async () => {
  const { conditions, user } = signInToSandbox('group');
  const company = user.clients.find(({ caid }) => caid === 'A10140')!;
  const {
    jobs: [job],
  } = await loadJobs(company);
  const answerNextSaveEmpty = ({ isSaved }: { isSaved: boolean }) =>
    conditions.add({ address: '/jobs', body: {}, isDone: isSaved, times: 1 });
  for (const change of [
    { ...job!, segmentThree: 'Attic ' },
    { segmentOne: '7700', ...startDateToday() },
    asEndedYesterday(job!),
  ]) {
    answerNextSaveEmpty({ isSaved: false });
    await expect(saveJob(company, change)).rejects.toThrow();
    answerNextSaveEmpty({ isSaved: true });
    expect(await saveJob(company, change)).toMatchObject({ segmentOne: change.segmentOne });
  }
});

test('A saved job is found even if the service returns little more than numbers and dates', async () => {
  const { alter, user } = signInToSandbox('group');
  const company = user.clients.find(({ caid }) => caid === 'A10140')!;
  const { shifts } = await loadJobs(company);
  alter('/jobs', (answer) => {
    if (answer.jobs)
      answer.jobs = answer.jobs.map((one: CompanyJob) =>
        pick(one, ['primaryId', 'segmentOne', 'startDate']),
      );
    else delete answer.job;
  });
  const job = { segmentOne: '7700', shift: shifts[0]!, ...startDateToday() };
  expect(await saveJob(company, job)).toMatchObject({
    segmentOne: '7700',
    primaryId: expect.anything(),
  });
});

test('Imported jobs are created once, despite a lost response or a colleague with the same file', async () => {
  const { loseNextAnswer, user } = signInToSandbox('group');
  const company = user.clients.find(({ caid }) => caid === 'A10140')!;
  const jobs = ['7701', '7702'].map((segmentOne) => ({ segmentOne, ...startDateToday() }));
  const importedNumbers = async () => {
    const { jobs: stored } = await loadJobs(company);
    const numbers = stored.map(({ segmentOne = '' }) => segmentOne);
    return numbers.filter((number) => number.startsWith('770')).toSorted();
  };
  loseNextAnswer('/jobs/several', 504);
  await expect(saveJobs(company, jobs.slice(0, 1))).rejects.toThrow();
  expect(await saveJobs(company, jobs)).toMatchObject([{ faults: [] }, { faults: [] }]);
  expect(await importedNumbers()).toEqual(['7701', '7702']);
});
