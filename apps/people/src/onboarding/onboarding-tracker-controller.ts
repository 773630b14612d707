import { httpStatusOf } from '@vandrel/framework/errors';
import { type List, list } from '@vandrel/framework/list';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import type { DirectoryCompany, OnboardingWorker } from '@vandrel/people/records';
import { workerTasks } from '@vandrel/people/tasks';
import { type FoundWorkers, onboardingWorkerSearch } from './onboarding-service';
import { HireDate, Progress, Review, WorkerName } from './worker-cells';

export interface OnboardingWorkerRow extends OnboardingWorker {
  /** The company's account number. `companyName` is only set if several companies are selected. */
  clientId: string;
  companyName?: string;
}

/**
 * The state of the onboarding page, with the new employees of all selected companies that offer
 * onboarding.
 */
export class OnboardingTrackerController {
  readonly workers: List<OnboardingWorkerRow, Record<never, never>>;
  private found: FoundWorkers | 'closed' | undefined = undefined;
  private readonly companies: ReadonlyMap<string, DirectoryCompany>;

  constructor(private readonly chosen: readonly DirectoryCompany[]) {
    const withOnboarding = chosen.filter((one) => one.onboardingTrackerSupported !== false);
    this.companies = new Map(withOnboarding.map((one) => [one.caid, one]));
    const caids = [...this.companies.keys()];
    this.workers = list<OnboardingWorkerRow>()({
      key: ({ worker }) => `${worker.caid} ${worker.weid}`,
      subject: () => caids,
      load: (_, { search }) => this.find(search.trim(), caids),
      columns: {
        name: {
          text: 'people.onboarding.name',
          // A space sorts people without a last name first, as the list does with those without a
          // date.
          value: ({ worker }) => worker.partyName?.lastName || ' ',
          draw: WorkerName,
          sort: 'asc',
          search: true,
        },
        hireDate: {
          text: 'people.onboarding.hireDate',
          value: ({ worker }) => (worker.hireDate ? Date.parse(worker.hireDate) : 0),
          draw: HireDate,
          sort: 'asc',
          phone: false,
        },
        progress: {
          text: 'people.onboarding.progress',
          value: progressOf,
          draw: Progress,
          sort: 'asc',
        },
        review: { text: 'people.onboarding.actions', draw: Review },
      },
      size: 25,
      remember: 'people.onboarding',
      onChange: (changed) => workerTasks.onChange((caid) => this.companies.has(caid) && changed()),
    });
    observed(this);
  }

  connect(place: Place) {
    return this.hasAccess ? this.workers.connect(place) : undefined;
  }

  get hasAccess(): boolean {
    return this.companies.size > 0 && this.found !== 'closed';
  }
  get count(): number | undefined {
    if (typeof this.found !== 'object' || this.found.largeClient) return undefined;
    return this.found.workerCount;
  }
  /**
   * Set if there are too many people to list: `all` without a search, `found` with one. If the
   * service returns some people of a large company nevertheless, they are listed.
   */
  get excess(): 'all' | 'found' | undefined {
    if (typeof this.found !== 'object' || !this.found.largeClient || this.found.rows.length > 0)
      return undefined;
    if (!this.found.searchText) return 'all';
    return this.found.workerCount > 0 ? 'found' : undefined;
  }

  private async find(search: string, caids: readonly string[]): Promise<OnboardingWorkerRow[]> {
    const answer = await onboardingWorkerSearch(caids, search).catch((error) => {
      if (httpStatusOf(error) !== 403) throw error;
      return 'closed' as const;
    });
    this.found = answer;
    if (answer === 'closed') return [];
    return answer.rows.map((row) => {
      const company = this.companies.get(row.worker.caid);
      return {
        ...row,
        clientId: company?.clientId ?? '',
        companyName: this.chosen.length > 1 ? company?.companyName : undefined,
      };
    });
  }
}

/**
 * Returns the value for sorting by progress. People who are done come after all others, whatever
 * their percentage.
 */
const progressOf = ({ onboardingStatus: { complete, progress } = {} }: OnboardingWorker) =>
  (complete ? 1000 : 0) + (progress?.percentComplete ?? 0);
