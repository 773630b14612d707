import { forUser, type Routes, type SandboxRequest } from '@vandrel/sandbox/area';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import { benchmarkedJobs } from './benchmarks-book';
import { benchmarkScript } from './benchmarks-script';

export const benchmarkSitePath = '/sandbox/outside/benchmarks';

const list = ({ book, parameters }: SandboxRequest<'benchmarks'>) =>
  benchmarkedJobs.map(({ jobId, en, es, pay }) => ({
    jobId,
    jobName: parameters['language'] === 'es' ? es : en,
    ...(book.isShown(jobId) && { pay }),
  }));

function allow({ book, body }: SandboxRequest<'benchmarks'>): void {
  // `expiresAt` is in seconds.
  for (const { jobId, expiresAt } of body.jobIds) book.allowedUntil.set(jobId, expiresAt * 1000);
}

/**
 * The website of the benchmark service, which belongs to another company. It shows the jobs that
 * the page allows, and knows nothing about credits.
 */
export const benchmarkSiteRoutes: Routes<'benchmarks'> = {
  [`GET ${benchmarkSitePath}/jobs/assets/sdk.js`]: forUser(
    () =>
      new Response(benchmarkScript, {
        headers: { 'content-type': 'text/javascript; charset=utf-8' },
      }),
  ),
  [`GET ${benchmarkSitePath}/identity/:ceid`]: ({ company }) => ({ ceid: company.ceid }),
  [`GET ${benchmarkSitePath}/jobs/list`]: list,
  [`POST ${benchmarkSitePath}/jobs/allowed`]: allow,
  [`GET ${benchmarkSitePath}/terms`]: forUser(() =>
    outsidePage(
      'Terms for pay benchmarks',
      paragraphMarkup(
        'Figures are for your own company.\nOne credit shows the pay for one job for a year.',
      ),
    ),
  ),
};
