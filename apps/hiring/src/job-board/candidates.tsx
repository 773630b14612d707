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

const { new: fresh, reviewed, contacting, hired, rejected } = candidateStatuses;
const statusTexts = {
  [fresh]: 'jobs.candidate.New',
  [reviewed]: 'jobs.candidate.Reviewed',
  [contacting]: 'jobs.candidate.Contacting',
  [hired]: 'jobs.candidate.Hired',
  [rejected]: 'jobs.candidate.Rejected',
} as const satisfies Record<string, Key>;
const looks: Readonly<Record<string, string>> = {
  [fresh]: 'INFORMATION',
  [contacting]: 'WARNING',
  [hired]: 'SUCCESS',
};

/**
 * The service sends no ID, and several candidates can have the same name. So `place` identifies a
 * row.
 */
interface Row extends JobBoardCandidate {
  place: number;
}
const FullName = ({ row }: { row: Row }) => <MarkedName text={row.fullName ?? '–'} />;
const Status = ({ row: { status } }: { row: Row }) => (
  <QelStatusIndicator
    statusType={looks[status ?? ''] ?? 'WAITING'}
    text={status && (statusTexts[status] ?? status)}
  />
);

export interface CandidatesOf {
  caid: string;
  jobId: string;
}

export class CandidatesController {
  private count = 0;
  readonly list = list<Row>()({
    key: ({ place }) => `${place}`,
    subject: () => this.of(),
    load: (of: CandidatesOf | undefined) => this.load(of!),
    columns: {
      fullName: { text: 'jobs.candidate', sort: 'asc', search: true, draw: FullName },
      status: { text: 'jobs.status', sort: 'asc', draw: Status },
    },
    sortedBy: 'fullName',
    filters: { status: optionsFilter(statusTexts) },
  });

  constructor(
    /** Returns undefined until the job is known. */
    private readonly of: () => CandidatesOf | undefined,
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
    return [...this.list.connect(place), ...trackListChoices(this.list, () => this.shown, reports)];
  }

  private get shown() {
    return shownOf(this.list, listNames.candidates, this.count);
  }
  readonly trackFilter = (step: 'open' | 'cancel'): void =>
    (step === 'open'
      ? jobBoardAnalytics.openCandidateFilters
      : jobBoardAnalytics.cancelCandidateFilters)(this.shown);
  trackLeaving(cause: string | undefined): void {
    const jobs = inject(SeenJobs).seenIn(this.of()?.caid ?? '')?.jobs.length ?? 0;
    if (cause === 'back') jobBoardAnalytics.backToJobs(this.shown, jobs);
    else if (cause) jobBoardAnalytics.closeCandidates(this.shown, cause);
  }

  private async load({ caid, jobId: id }: CandidatesOf): Promise<readonly Row[]> {
    const seen = inject(SeenJobs).seenIn(caid);
    const known = seen?.jobs.find((job) => job.id === id);
    if (known) this.onJob(known);
    // After a reload, only the job's ID is known.
    const finding = known
      ? undefined
      : jobBoardService.list(caid).then((all) => all.find((job) => job.id === id));
    const [found, job] = await Promise.all([jobBoardService.candidates(caid, id), finding]);
    this.count = found.length;
    if (job) this.onJob(job);
    if (known) jobBoardAnalytics.openCandidates(seen!.shown, known, found.length);
    return found.map((candidate, place) => ({ ...candidate, place }));
  }
}

export const Candidates = observer(function Candidates({
  list: all,
  trackFilter,
}: Pick<CandidatesController, 'list' | 'trackFilter'>) {
  if (all.state === 'failed' && isJobBoardBlocked(all.error))
    return <JobBoardBlockedAlert error={all.error} onConnected={all.again} />;
  return (
    <SearchedListContext value={all}>
      <QelList
        list={all}
        label="jobs.candidates"
        autoId="hr-candidate-jobs"
        ids={{ error: 'hr-candidate-jobs-error' }}
        tools={<QelFilterPills filters={all.filters} onUse={trackFilter} />}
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
