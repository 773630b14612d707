import './jobs.css';
import { optionsFilter } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterPills } from '@vandrel/framework/kit/filter-pills';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { candidateStatuses } from './codes';
import { jobBoardAnalytics, listNames } from './job-board-analytics';
import { isJobBoardBlocked, JobBoardBlockedAlert } from './job-board-blocked';
import { jobBoardService } from './job-board-service';
import { shownOf, trackListChoices } from './list-analytics';
import { MarkedName, SearchedListContext } from './marked';
import type { JobBoardCandidate, PostedJob } from './records';
import { SeenJobs } from './seen-jobs';
import type { Key } from './texts/en';

const { new: unread, reviewed, contacting, hired, rejected } = candidateStatuses;
const statusTexts = {
  [unread]: 'jobs.candidate.New',
  [reviewed]: 'jobs.candidate.Reviewed',
  [contacting]: 'jobs.candidate.Contacting',
  [hired]: 'jobs.candidate.Hired',
  [rejected]: 'jobs.candidate.Rejected',
} as const satisfies Record<string, Key>;
const looks: Readonly<Record<string, string>> = {
  [unread]: 'INFORMATION',
  [contacting]: 'WARNING',
  [hired]: 'SUCCESS',
};

/**
 * The service sends no ID, and several candidates can have the same name. So `index` identifies a
 * row.
 */
interface Row extends JobBoardCandidate {
  index: number;
}
const FullName = ({ row }: { row: Row }) => <MarkedName text={row.fullName ?? '–'} />;
const Status = ({ row: { status } }: { row: Row }) => (
  <QelStatusIndicator
    statusType={looks[status ?? ''] ?? 'WAITING'}
    text={status && (statusTexts[status] ?? status)}
  />
);

export interface JobKey {
  caid: string;
  jobId: string;
}

export class CandidatesController {
  private count = 0;
  readonly list = list<Row>()({
    key: ({ index }) => `${index}`,
    subject: () => this.jobKey(),
    load: (key: JobKey | undefined) => this.load(key!),
    columns: {
      fullName: { text: 'jobs.candidate', sort: 'asc', search: true, draw: FullName },
      status: { text: 'jobs.status', sort: 'asc', draw: Status },
    },
    sortedBy: 'fullName',
    filters: { status: optionsFilter(statusTexts) },
  });

  constructor(
    /** Returns undefined until the job is known. */
    private readonly jobKey: () => JobKey | undefined,
    /** Called once the job is loaded. */
    private readonly onJob: (job: PostedJob) => void = () => undefined,
  ) {}

  connect(place: Place) {
    const reports = {
      sort: jobBoardAnalytics.sortCandidates,
      select: jobBoardAnalytics.chooseCandidateFilter,
      apply: jobBoardAnalytics.applyCandidateFilters,
      search: jobBoardAnalytics.searchCandidates,
      clear: jobBoardAnalytics.clearCandidateSearch,
    };
    return [
      ...this.list.connect(place),
      ...trackListChoices(this.list, () => this.visibleList, reports),
    ];
  }

  private get visibleList() {
    return shownOf(this.list, listNames.candidates, this.count);
  }
  readonly trackFilter = (event: 'open' | 'cancel'): void => {
    if (event === 'open') jobBoardAnalytics.openCandidateFilters(this.visibleList);
    else jobBoardAnalytics.cancelCandidateFilters(this.visibleList);
  };
  trackLeaving(cause: string | undefined): void {
    const seen = inject(SeenJobs).seenIn(this.jobKey()?.caid ?? '');
    if (cause === 'back') jobBoardAnalytics.backToJobs(this.visibleList, seen?.jobs.length ?? 0);
    else if (cause) jobBoardAnalytics.closeCandidates(this.visibleList, cause);
  }

  private async load({ caid, jobId }: JobKey): Promise<readonly Row[]> {
    const seenList = inject(SeenJobs).seenIn(caid);
    const seenJob = seenList?.jobs.find(({ id }) => id === jobId);
    if (seenJob) this.onJob(seenJob);
    const [candidates, jobs] = await Promise.all([
      jobBoardService.candidates(caid, jobId),
      // After a reload, only the job's ID is known.
      seenJob ? [] : jobBoardService.list(caid),
    ]);
    this.count = candidates.length;
    const loadedJob = jobs.find(({ id }) => id === jobId);
    if (loadedJob) this.onJob(loadedJob);
    if (seenJob)
      jobBoardAnalytics.openCandidates(seenList!.visibleList, seenJob, candidates.length);
    return candidates.map((candidate, index) => ({ ...candidate, index }));
  }
}

export const Candidates = observer(function Candidates({
  list: candidates,
  trackFilter,
}: Pick<CandidatesController, 'list' | 'trackFilter'>) {
  if (candidates.state === 'failed' && isJobBoardBlocked(candidates.error))
    return <JobBoardBlockedAlert error={candidates.error} onConnected={candidates.reload} />;
  return (
    <SearchedListContext value={candidates}>
      <QelList
        list={candidates}
        label="jobs.candidates"
        autoId="hr-candidate-jobs"
        ids={{ error: 'hr-candidate-jobs-error' }}
        tools={<QelFilterPills filters={candidates.filters} onUse={trackFilter} />}
        empty={
          <QelEmptyStateMessage
            icon="quon-i-people-people-01"
            title="jobs.candidates.none"
            description="jobs.candidates.none.text"
          />
        }
      />
    </SearchedListContext>
  );
});
