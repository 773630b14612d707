import { standardFormatName } from '@vandrel/core/person-name';
import type { InsightWorker, PayrollInsight } from '@vandrel/payroll/records';
import { appIds } from '../shared/app-ids';
import type { Key } from './texts/en';

interface InsightWorkerPair {
  insight: PayrollInsight;
  /** Missing if the issue is about the company. */
  worker: InsightWorker | undefined;
}
export interface InsightGroup {
  type: string;
  subtype?: string;
  insightWorkerPairs: InsightWorkerPair[];
}

/** Groups the insights by kind. The groups have the order in which each kind first appears. */
export function aggregateInsightsWithWorkers(
  insights: readonly PayrollInsight[],
  workers: ReadonlyMap<string, InsightWorker>,
): InsightGroup[] {
  const groups = new Map<string, InsightGroup>();
  for (const insight of insights) {
    const { type, subtype, weid } = insight;
    const key = JSON.stringify([type, subtype]);
    const group = groups.get(key) ?? { type, subtype, insightWorkerPairs: [] };
    group.insightWorkerPairs.push({
      insight,
      worker: weid === undefined ? undefined : workers.get(weid),
    });
    groups.set(key, group);
  }
  return [...groups.values()];
}

export interface HealthIssue {
  title: Key;
  description: Key;
  args: readonly unknown[];
  subDetail?: string;
  /** "alert": the issue stops the payroll. */
  variant: 'warning' | 'alert';
  /** Id of the application that settles the issue. */
  app: string;
}

type BuildIssue = (pairs: readonly InsightWorkerPair[]) => HealthIssue;

const maxNames = 3;
const namesOf = (pairs: readonly InsightWorkerPair[]) => {
  const names = pairs.flatMap(({ worker }) => (worker ? [nameOf(worker)] : []));
  return names.length > maxNames ? `${names.slice(0, maxNames).join(', ')} …` : names.join(', ');
};
export const nameOf = ({ firstName, lastName }: Pick<InsightWorker, 'firstName' | 'lastName'>) =>
  standardFormatName(firstName, lastName) || '–';

const aboutPeople =
  (one: Key, several: Key, description: Key, app: string): BuildIssue =>
  (pairs) => ({
    title: pairs.length === 1 ? one : several,
    description,
    args: [pairs.length],
    subDetail: namesOf(pairs),
    variant: 'warning',
    app,
  });

/**
 * The row for each type of insight, and for subtypes that need another text. Types that are missing
 * here aren't shown.
 */
const issueBuilders: Readonly<Record<string, Readonly<Record<string, BuildIssue>>>> = {
  UNPAID_INVOICE: {
    default: () => ({
      title: 'health.issue.invoice',
      description: 'health.willBlockPayroll',
      args: [],
      variant: 'alert',
      app: appIds.INVOICE,
    }),
  },
  MISSING_PAY_RATE: {
    default: aboutPeople(
      'health.issue.rate',
      'health.issue.rates',
      'health.issue.ratesText',
      appIds.MISSING_PAY_RATES,
    ),
  },
  DIRECT_DEPOSIT_APPROVAL: {
    default: aboutPeople(
      'health.issue.bank',
      'health.issue.banks',
      'health.issue.banksText',
      appIds.BANK_CHANGES,
    ),
  },
};

/** Ignores inherited names such as "toString", as the key comes from the service. */
const ownValue = <T>(
  record: Readonly<Record<string, T>> | undefined,
  key: string | undefined,
): T | undefined =>
  record && key !== undefined && Object.hasOwn(record, key) ? record[key] : undefined;

export const issuesOf = (groups: readonly InsightGroup[]): HealthIssue[] =>
  groups.flatMap(({ type, subtype, insightWorkerPairs }) => {
    const bySubtype = ownValue(issueBuilders, type);
    const build = ownValue(bySubtype, subtype) ?? ownValue(bySubtype, 'default');
    return build ? [build(insightWorkerPairs)] : [];
  });
