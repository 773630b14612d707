import './jobs.css';
import { openDrawer } from '@vandrel/framework/drawers';
import { refusalReasonOf } from '@vandrel/framework/errors';
import { optionsFilter } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterPills } from '@vandrel/framework/kit/filter-pills';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { translator, useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { jobStatuses } from './codes';
import { jobBoardAnalytics, jobTimings, listNames } from './job-board-analytics';
import { isJobBoardBlocked, JobBoardBlockedAlert } from './job-board-blocked';
import { JOBS_CHANGED, jobBoardService } from './job-board-service';
import { shownOf, trackListChoices } from './list-analytics';
import { MarkedName, SearchedListContext } from './marked';
import type { PostedJob } from './records';
import { SeenJobs } from './seen-jobs';
import { sponsorshipText } from './sponsorship';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const statusTexts = {
  [jobStatuses.active]: 'jobs.status.Active',
  [jobStatuses.paused]: 'jobs.status.Paused',
  [jobStatuses.closed]: 'jobs.status.Closed',
} as const satisfies Record<string, Key>;
const looks: Readonly<Record<string, string>> = {
  [jobStatuses.active]: 'SUCCESS',
  [jobStatuses.paused]: 'WARNING',
};

const Title = ({ row: { title } }: { row: PostedJob }) => (
  <MarkedName text={title ?? useText<Key>()('jobs.untitled')} />
);
const Status = ({ row: { status } }: { row: PostedJob }) => (
  <QelStatusIndicator
    statusType={looks[status ?? ''] ?? 'WAITING'}
    text={status && (statusTexts[status] ?? status)}
  />
);
export class PostedJobsController {
  private hasLoaded = false;
  private loadedJobs: { caid: string; jobs: readonly PostedJob[] } = { caid: '', jobs: [] };
  readonly list = list<PostedJob>()({
    key: ({ id }) => id,
    load: (company: ClientSelectionItem) => this.load(company),
    columns: {
      title: { text: 'jobs.title', sort: 'asc', search: true, draw: Title },
      dateTicks: {
        text: 'jobs.posted',
        value: ({ dateTicks }) => dateTicks && new Date(dateTicks).toISOString(),
        date: 'medium',
        sort: 'desc',
      },
      budget: {
        text: 'jobs.sponsored',
        value: ({ budget }) => sponsorshipText(textOf, budget),
      },
      status: { text: 'jobs.status', sort: 'asc', draw: Status },
    },
    sortedBy: 'dateTicks',
    filters: { status: optionsFilter(statusTexts) },
    remember: 'hr.jobs',
    follows: JOBS_CHANGED,
  });

  constructor(private readonly listName: typeof listNames.view | typeof listNames.drawer) {}

  connect(place: Place) {
    const reports = {
      sort: jobBoardAnalytics.sort,
      select: jobBoardAnalytics.chooseFilter,
      apply: jobBoardAnalytics.applyFilters,
      search: jobBoardAnalytics.search,
      clear: jobBoardAnalytics.clearSearch,
      sortStart: jobTimings.beginSort,
      sortStop: jobTimings.endSort,
    };
    return [
      ...this.list.connect(place),
      ...trackListChoices(this.list, () => this.visibleList, reports),
    ];
  }

  /** True if the company has to do something else first, such as connect to the job board. */
  get isBlocked(): boolean {
    return this.list.state === 'failed' && isJobBoardBlocked(this.list.error);
  }
  get canPost(): boolean {
    return !this.isBlocked && refusalReasonOf(this.list.error) !== 'notAllowed';
  }
  get visibleList() {
    return shownOf(this.list, this.listName, this.loadedJobs.jobs.length);
  }
  /** Remembers the list while the user looks at the candidates of a job. */
  remember(): void {
    inject(SeenJobs).keep({ ...this.loadedJobs, visibleList: this.visibleList });
  }
  readonly trackFilter = (event: 'open' | 'cancel'): void => {
    if (event === 'open') jobBoardAnalytics.openFilters(this.visibleList);
    else jobBoardAnalytics.cancelFilters(this.visibleList);
  };
  post(): void {
    jobBoardAnalytics.addFromList(this.visibleList);
    openDrawer('vandrel.app.humanresources.drawers.pjPostingJobDrawer', {
      stage: listNames.drawer,
    });
  }

  private async load({ caid }: ClientSelectionItem): Promise<readonly PostedJob[]> {
    jobTimings.beginList();
    try {
      const rememberedJobs = this.hasLoaded ? undefined : inject(SeenJobs).take(caid);
      this.hasLoaded = true;
      const jobs = rememberedJobs ?? (await jobBoardService.list(caid));
      this.loadedJobs = { caid, jobs };
      return jobs;
    } finally {
      jobTimings.endList();
    }
  }
}

interface PostedJobsProps {
  postedJobs: PostedJobsController;
  onOpen(job: PostedJob): void;
}

export const PostedJobs = observer(function PostedJobs({ postedJobs, onOpen }: PostedJobsProps) {
  const { list: jobs } = postedJobs;
  if (postedJobs.isBlocked)
    return <JobBoardBlockedAlert error={jobs.error} onConnected={jobs.reload} />;
  const open = (job: PostedJob) => {
    postedJobs.remember();
    onOpen(job);
  };
  return (
    <SearchedListContext value={jobs}>
      <QelList
        list={jobs}
        label="jobs.all"
        onOpen={open}
        autoId="hr-posted-jobs"
        ids={{ error: 'hr-posted-jobs-error' }}
        tools={<QelFilterPills filters={jobs.filters} onUse={postedJobs.trackFilter} />}
        empty={
          <QelEmptyStateMessage
            icon="quon-g-app-glyph-hiring"
            title="jobs.none"
            description="jobs.none.text"
          />
        }
      />
    </SearchedListContext>
  );
});
