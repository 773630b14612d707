import { DataError } from '@vandrel/framework/errors';
import { pageVariables, serviceBase } from '@vandrel/framework/page';
import { fetchScript } from '../fetch-script';
import type { BenchmarkApplication, BenchmarkEvents } from './records';

type Visier = ((...call: unknown[]) => void) & { q?: unknown[][] };
const visier = (...call: unknown[]): void => {
  const script = pageVariables.get<Visier>('visier');
  if (!script) throw new DataError('Visier context not initialized');
  script(...call);
};

const scriptId = '/jobs/assets/sdk.js';
let loading: { ceid: string; application: Promise<BenchmarkApplication> } | undefined;

/**
 * Loads the script of the benchmark service, once for each company. After a failure, it can be
 * called again.
 */
export function loadBenchmarkApplication(ceid: string): Promise<BenchmarkApplication> {
  if (loading?.ceid !== ceid) {
    const application = load(ceid);
    loading = { ceid, application };
    application.catch(() => {
      if (loading?.application === application) loading = undefined;
    });
  }
  return loading.application;
}

async function load(ceid: string): Promise<BenchmarkApplication> {
  const site = serviceBase('quon.reporting.visier.url');
  // Without the address, the page would load a script from its own server.
  if (!site || !ceid) throw new DataError('Nobody knows where the benchmark service is.');
  const configuration = {
    visierUrl: `${site}/jobs/`,
    idpUrl: `${serviceBase('quon.reporting.visier.auth0.url')}${ceid}`,
  };
  if (!pageVariables.get('visier')) {
    const queue: Visier = (...call) => void queue.q!.push(call);
    queue.q = [];
    pageVariables.publish({ visier: queue });
  }
  pageVariables.publish({ VisierCompBenchmarksManager: 'visier' });
  if (!document.getElementById(scriptId)) await fetchScript(`${site}${scriptId}`, scriptId);
  return new Promise((resolve) => visier('bootstrap', configuration, resolve));
}

/** Allows the benchmark service to show a job for a year. `expiresAt` is in whole seconds. */
export function allowJob(jobId: string): void {
  const end = new Date();
  end.setFullYear(end.getFullYear() + 1);
  visier('trigger', 'ALLOW_JOBS', {
    jobIds: [{ jobId, expiresAt: Math.floor(end.getTime() / 1000) }],
  });
}
export const denyJob = (message: string): void => visier('trigger', 'DENY_JOBS', { message });

export function onBenchmark<Name extends keyof BenchmarkEvents>(
  name: Name,
  listener: (event: BenchmarkEvents[Name]) => void,
): () => void {
  visier('on', name, listener);
  return () => visier('off', name, listener);
}
