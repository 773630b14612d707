import { page, textsInUserLanguage } from '@vandrel/framework/answers';
import { measured } from '@vandrel/framework/measured';
import { get, restService } from '@vandrel/framework/rest-service';
import type { OnboardingSummary, OnboardingWorker } from '@vandrel/people/records';

const remote = restService(
  'tovlik.workertasks.remote.url',
  {
    summary: page(get<OnboardingSummary>()('/workertasks-rem/onboarding/summary?caid=:caids?')),
    workers: page(
      get<OnboardingWorker>()('/workertasks-rem/onboarding/workers?caid=:caids?&search=:search?'),
    ),
  },
  textsInUserLanguage,
);

const timed = { category: 'PeopleApp' };

/**
 * Returns how many new employees have not started, and how many are in progress. Returns
 * `undefined` if there are too many to count.
 */
export async function onboardingWorkerSummary(
  caids: readonly string[],
): Promise<Required<OnboardingSummary>['summary'] | undefined> {
  const { rows, metadata } = await measured('Load [PeopleApp OnboardingSummary]', timed, () =>
    remote.summary({ caids }),
  );
  if (metadata['additionalData']?.largeClient) return undefined;
  return { notStarted: 0, inProgress: 0, ...rows[0]?.summary };
}

export interface FoundWorkers {
  rows: OnboardingWorker[];
  workerCount: number;
  /** True if a company has too many employees to list all of them. */
  largeClient: boolean;
  searchText?: string;
}

export async function onboardingWorkerSearch(
  caids: readonly string[],
  search: string,
): Promise<FoundWorkers> {
  const ask = () => remote.workers({ caids, search: search || undefined });
  const found = await measured('Search [PeopleApp Onboarding]', timed, ask);
  const { largeClient = false, searchText } = found.metadata['additionalData'] ?? {};
  const rows = found.rows.filter(({ worker }) => worker);
  return { rows, workerCount: found.total ?? rows.length, largeClient, searchText };
}
