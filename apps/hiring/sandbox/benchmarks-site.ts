import { type Asked, forUser, type Routes } from '@vandrel/sandbox/area';
import { outsidePage, paragraphs } from '@vandrel/sandbox/outside-page';
import { benchmarkedJobs } from './benchmarks-book';
import { benchmarkScript } from './benchmarks-script';

export const site = '/sandbox/outside/benchmarks';

const list = ({ book, parameters }: Asked<'benchmarks'>) =>
  benchmarkedJobs.map(({ jobId, en, es, pay }) => ({
    jobId,
    jobName: parameters['language'] === 'es' ? es : en,
    ...(book.isShown(jobId) && { pay }),
  }));

function allow({ book, body }: Asked<'benchmarks'>): void {
  // In seconds there.
  for (const { jobId, expiresAt } of body.jobIds) book.allowed.set(jobId, expiresAt * 1000);
}

/** The benchmark service itself, another company's. It shows what it is told to show, and knows nothing of credits. */
export const benchmarkSite: Routes<'benchmarks'> = {
  [`GET ${site}/jobs/assets/sdk.js`]: forUser(
    () => new Response(benchmarkScript, { headers: { 'content-type': 'text/javascript; charset=utf-8' } }),
  ),
  [`GET ${site}/identity/:ceid`]: ({ company }) => ({ ceid: company.ceid }),
  [`GET ${site}/jobs/list`]: list,
  [`POST ${site}/jobs/allowed`]: allow,
  [`GET ${site}/terms`]: forUser(() =>
    outsidePage(
      'Terms for pay benchmarks',
      paragraphs('Figures are for your own company.\nOne credit shows the pay for one job for a year.'),
    ),
  ),
};
