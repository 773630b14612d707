import type { Answer } from '@vandrel/framework/answers';
import { answers, rowsOf } from '@vandrel/framework/answers';
import { measured } from '@vandrel/framework/measured';
import { get, restService } from '@vandrel/framework/rest-service';
import type { OnboardingSummary, OnboardingWorker } from '@vandrel/people/records';

const remote = restService(
  'tovlik.workertasks.remote.url',
  {
    summary: get<Answer<OnboardingSummary>>()('/workertasks-rem/onboarding/summary?caid=:caids?'),
    workers: get<Answer<OnboardingWorker[]>>()('/workertasks-rem/onboarding/workers?caid=:caids?&search=:search?'),
  },
  answers,
);

const timed = { category: 'PeopleApp' };

/** How many have begun; undefined where there are too many to count. */
export async function onboardingWorkerSummary(caids: readonly string[]): Promise<Required<OnboardingSummary>['summary'] | undefined> {
  const { content, metadata } = await measured('Load [PeopleApp OnboardingSummary]', timed, () => remote.summary({ caids }));
  if (metadata?.additionalData?.largeClient) return undefined;
  return { notStarted: content?.summary?.notStarted ?? 0, inProgress: content?.summary?.inProgress ?? 0 };
}

export interface FoundWorkers {
  rows: OnboardingWorker[];
  workerCount: number;
  /** A company has so many people that not all are listed. */
  largeClient: boolean;
  searchText?: string;
}

/** All that match, of several companies. */
export async function onboardingWorkerSearch(caids: readonly string[], search: string): Promise<FoundWorkers> {
  const ask = () => remote.workers({ caids, search: search || undefined });
  const answer = await measured('Search [PeopleApp Onboarding]', timed, ask);
  const { metadata } = answer;
  const { largeClient = false, searchText } = metadata?.additionalData ?? {};
  const rows = rowsOf(answer).filter(({ worker }) => worker);
  return { rows, workerCount: metadata?.contentItemCount ?? rows.length, largeClient, searchText };
}
