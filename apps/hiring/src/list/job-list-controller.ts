import { logAndSwallow } from '@vandrel/framework/errors';
import { loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { list } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { countBy, isNotNil } from 'es-toolkit';
import { trackListUse } from '../analytics/list-use';
import { hiringService, POSTINGS_CHANGED } from '../client';
import { jobPhases } from '../codes';
import { rowOf } from '../posting/job-record';
import { JobStatus, shownStatusKeyOf, statusTexts } from '../posting/status';
import type { JobRow } from '../records';
import type { HiringStageController } from '../stage/hiring-stage-controller';
import { CandidateCounts, JobMenu } from './cells';
import { type JobsShown, jobListAnalytics } from './job-list-analytics';

const textOf = translator();

/** How often the page checks whether the boards show a job yet, in milliseconds. */
const refreshInterval = 2500;
/** Up to this number, the locations are a simple list. Longer lists have a search. */
const maxLocationsWithoutSearch = 12;

/**
 * Controls the list of a company's jobs. Jobs that are being published are refreshed until they
 * are.
 */
export class JobListController {
  /** The number of jobs without a search or filter. */
  private totalCount = 0;
  private isRefreshing = false;
  readonly list = list<JobRow>()({
    key: ({ id }) => id,
    load: (company: ClientSelectionItem) => this.load(company),
    columns: {
      title: { text: 'hiring.job', sort: 'asc', search: true },
      location: {
        text: 'hiring.location',
        value: ({ locationDetails }) => locationDetails.name,
        sort: 'asc',
        search: true,
      },
      status: { text: 'hiring.status', value: shownStatusKeyOf, sort: 'asc', draw: JobStatus },
      candidates: {
        text: 'hiring.candidates',
        value: ({ candidateCount }) => candidateCount?.total,
        sort: 'desc',
        align: 'end',
        draw: CandidateCounts,
      },
      created: { text: 'hiring.created', date: 'medium', sort: 'desc' },
      place: {
        text: 'hiring.location',
        value: ({ locationDetails }) => locationDetails.id,
        hidden: true,
      },
      menu: { text: 'hiring.options', hasTools: true, draw: JobMenu },
    },
    sortedBy: 'created',
    filters: {
      status: optionsFilter(statusTexts),
      place: {
        ...loadedOptionsFilter(async () => this.stage.locations),
        areFew: this.stage.locations.length <= maxLocationsWithoutSearch,
      },
    },
    size: 50,
    sizes: [50, 100, 200],
    remember: 'hiring.jobs',
    follows: POSTINGS_CHANGED,
  });

  constructor(private readonly stage: HiringStageController) {}

  connect(place: Place) {
    const caid = place.company?.caid ?? '';
    return [
      ...this.list.connect(place),
      repeatWhileVisible(
        () => void this.refresh(caid).catch(logAndSwallow('The jobs are refreshed again soon.')),
        refreshInterval,
      ),
      ...trackListUse(this.list, {
        sort: (sortBefore) => jobListAnalytics.sort(this.visibleJobs, sortBefore),
        search: () => jobListAnalytics.search(this.visibleJobs),
        clearSearch: () => jobListAnalytics.clearSearch(this.visibleJobs),
      }),
    ];
  }

  get visibleJobs(): JobsShown {
    const { rows, total, sort, search, filters } = this.list;
    const { status, place } = filters.applied;
    const criteria = [
      ...status.map((statusKey) => textOf(statusTexts[statusKey])),
      ...place.map(({ name }) => name),
    ];
    return { rows, found: total, total: this.totalCount, sort, search, criteria };
  }

  private async load({ caid }: ClientSelectionItem): Promise<JobRow[]> {
    const [postings, counts] = await Promise.all([
      hiringService.postings({ caid }),
      hiringService
        .counts({ caid })
        .catch(logAndSwallow('The jobs say enough without their candidates.')),
    ]);
    const countByTitle = countBy(postings, ({ details }) => details?.title ?? '');
    const rows = postings.map((posting) => {
      const row = rowOf(posting, this.stage.locations, counts);
      return { ...row, hasNamesake: countByTitle[row.title]! > 1 };
    });
    this.totalCount = rows.length;
    return rows;
  }

  /** Loads the jobs that are being published again. */
  private async refresh(caid: string) {
    const publishing = this.list.rows.filter(({ phase }) => phase === jobPhases.publishing);
    if (this.isRefreshing || publishing.length === 0) return;
    this.isRefreshing = true;
    try {
      const requests = publishing.map(async ({ id, candidateCount, hasNamesake }) => {
        const posting = await hiringService.posting({ caid, jobPostId: id });
        return { ...rowOf(posting, this.stage.locations), candidateCount, hasNamesake };
      });
      // A deleted job must not keep the others from being refreshed.
      const refreshed = await Promise.all(
        requests.map((request) =>
          request.catch(logAndSwallow('This job is refreshed again soon.')),
        ),
      );
      if (this.stage.company?.caid === caid)
        this.list.applyChange({ edit: refreshed.filter(isNotNil) });
    } finally {
      this.isRefreshing = false;
    }
  }
}
