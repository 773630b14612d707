import { openDrawer } from '@vandrel/framework/drawers';
import { loadedOptionsFilter } from '@vandrel/framework/filters';
import { list } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { RefreshingLoad, repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { Steps } from '@vandrel/framework/steps';
import { countBy, union } from 'es-toolkit';
import { makeObservable, observableRef, reaction } from 'mobx';
import { createContext, useContext } from 'react';
import { trackListUse } from '../analytics/list-use';
import { nameOf } from '../candidates/application-cells';
import { applicationColumns } from '../candidates/application-columns';
import { CANDIDATES_CHANGED } from '../candidates/client';
import { openCandidate } from '../candidates/open-candidate';
import { hiringService, POSTINGS_CHANGED } from '../client';
import { jobPhases } from '../codes';
import { JobActions } from '../posting/job-actions';
import { isClosed, rowOf } from '../posting/job-record';
import type { JobApplication, JobRow } from '../records';
import type { HiringStageController } from '../stage/hiring-stage-controller';
import { candidateListAnalytics, type PageShown } from './candidate-list-analytics';
import { ApplicationProgress, ResumeButton } from './cells';
import {
  type CandidatesShown,
  type JobTab,
  jobViewAnalytics,
  tabPageNames,
} from './job-view-analytics';
import { PostingBoards } from './posting-boards';

export const tabs = {
  candidates: {
    text: 'hiring.candidates',
    load: () => import('./candidates-tab').then(({ CandidatesTab }) => CandidatesTab),
  },
  details: {
    text: 'hiring.details',
    load: () => import('./details-tab').then(({ DetailsTab }) => DetailsTab),
  },
  promote: {
    text: 'hiring.promote',
    load: () => import('./promote-tab').then(({ PromoteTab }) => PromoteTab),
  },
} as const;

/** How often each is refreshed, in milliseconds. */
const refreshIntervals = { job: 60_000, jobBeingPublished: 2000, candidates: 15_000 };

/** Loads a job and its applicants, and refreshes both while the page is open. */
export class JobController {
  readonly steps = new Steps<JobTab>({
    address: 'job',
    views: tabs,
    way: () => [],
    enter: (tab = 'candidates') => tab,
  });
  readonly refreshingJob = new RefreshingLoad(
    (caid: string) => this.loadJob(caid),
    refreshIntervals.job,
    { follows: POSTINGS_CHANGED },
  );
  readonly questionnaires = new Load(
    async (caid: string) => await hiringService.questionnaires({ caid }),
  );
  readonly boardCounts = new Load(
    (caid: string) => hiringService.boardCounts({ caid, jobPostId: this.id }),
    { follows: POSTINGS_CHANGED },
  );
  readonly actions = new JobActions(
    this.stage,
    () => tabPageNames[this.tab],
    () => (this.tab === 'candidates' ? this.visibleCandidates.rowCount : undefined),
  );
  readonly boards = new PostingBoards(this);
  readonly candidates = list<JobApplication>()({
    key: ({ applicationId }) => applicationId,
    load: async ({ caid }) => {
      const applications = await hiringService.applications({ caid, jobPostId: this.id });
      this.applications = applications;
      return applications;
    },
    columns: {
      name: applicationColumns.name,
      email: { text: 'candidates.email', search: true, hidden: true },
      stage: {
        text: 'hiring.stage',
        value: ({ status }) => status,
        sort: 'asc',
        draw: ApplicationProgress,
      },
      applyDate: applicationColumns.applyDate,
      averageRating: applicationColumns.averageRating,
      resume: { text: 'candidate.resume', draw: ResumeButton },
    },
    sortedBy: 'applyDate',
    filters: {
      stage: loadedOptionsFilter(async () => this.stages.map(({ name }) => ({ id: name, name }))),
    },
    size: 50,
    sizes: [50, 100, 200],
    follows: CANDIDATES_CHANGED,
    onChange: (changed) => repeatWhileVisible(() => void changed(), refreshIntervals.candidates),
  });
  applications: readonly JobApplication[] = [];

  constructor(
    readonly stage: HiringStageController,
    readonly id: string,
  ) {
    makeObservable(this, { applications: observableRef });
  }

  connect(place: Place) {
    const caid = place.company?.caid ?? '';
    return [
      this.questionnaires.start(caid),
      this.boardCounts.start(caid),
      ...this.steps.connect(place),
      this.refreshingJob.start(caid),
      ...this.candidates.connect(place),
      ...this.reportCandidates(),
      repeatWhileVisible(
        () => this.row?.phase === jobPhases.publishing && void this.refreshingJob.renew(),
        refreshIntervals.jobBeingPublished,
      ),
      reaction(
        () => this.isStageGone,
        (isGone) => isGone && this.showAllStages(),
      ),
      reaction(
        () => this.steps.currentStep?.id,
        (tab, tabBefore) => {
          if (tab && tabBefore && this.row)
            jobViewAnalytics.changeTab(tabBefore, tab, this.row, this.visibleCandidates);
        },
      ),
    ];
  }

  get row(): JobRow | undefined {
    return this.refreshingJob.load.value;
  }
  get isPublished(): boolean {
    const { row } = this;
    return row !== undefined && row.phase !== jobPhases.draft && !isClosed(row);
  }
  /** True if people can apply. This takes a moment after the job is published. */
  get isOpen(): boolean {
    return this.isPublished && this.row?.applyUrl !== undefined;
  }
  get tab(): JobTab {
    return this.steps.currentStep?.id ?? 'candidates';
  }
  /** The stages of the job, and the stages of applicants that aren't in the job. */
  get stages(): readonly { name: string; count: number }[] {
    const stagesOfJob = (this.row?.stages ?? []).map(({ name }) => name);
    const stagesOfApplicants = this.applications.map(({ status }) => status).filter(Boolean);
    const countByStage = countBy(this.applications, ({ status }) => status);
    return union(stagesOfJob, stagesOfApplicants).map((name) => ({
      name,
      count: countByStage[name] ?? 0,
    }));
  }
  /** Filters the list by a stage. */
  showStage(name: string): void {
    this.filterByStages([{ id: name, name }]);
  }
  showAllStages(): void {
    this.filterByStages([]);
  }
  private filterByStages(stage: { id: string; name: string }[]) {
    const { filters } = this.candidates;
    filters.edit({ stage });
    filters.apply();
  }
  /** True if the list is filtered by a stage that was renamed or deleted. */
  private get isStageGone(): boolean {
    const [chosenStage] = this.candidates.filters.applied.stage;
    return (
      chosenStage !== undefined &&
      this.row !== undefined &&
      !this.stages.some(({ name }) => name === chosenStage.name)
    );
  }
  get visibleCandidates(): CandidatesShown {
    const { rows, sort, search } = this.candidates;
    return { rowCount: rows.length, total: this.applications.length, sort, search };
  }

  get page(): PageShown {
    const { page, pages, query } = this.candidates;
    return { page, pageCount: pages, size: query.size };
  }

  openCandidate = (application: JobApplication): void => {
    const { applicantId, status, applyDate } = application;
    if (this.row)
      candidateListAnalytics.open(this.row, this.visibleCandidates, this.page, application);
    void openCandidate({
      qelCaid: this.caid,
      applicantId,
      job: { id: this.id },
      source: 'JobView',
      applicantName: nameOf(application),
      applyDate,
      status,
    });
  };
  openResume = (application: JobApplication): void => {
    const { applicantId, applicationId, status, hasCoverLetter = false } = application;
    const { id, title, type, status: jobStatus } = this.row!;
    candidateListAnalytics.viewResume(this.row!, application);
    const subject = {
      caid: this.caid,
      applicantId,
      applicationId,
      jobPostId: id,
      name: nameOf(application),
      job: { id, title, type, status: jobStatus },
      status,
      hasResume: true,
      hasCoverLetter,
      isFromTask: false,
    };
    openDrawer('vandrel.app.candidatemanagement.drawers.candidateDocument', {
      subject,
      kind: 'resume',
    });
  };
  private get caid() {
    return this.stage.company?.caid ?? '';
  }

  private reportCandidates() {
    const analytics = candidateListAnalytics;
    /** Nothing is reported until the job is loaded. */
    const withJob = (report: (job: JobRow) => void) => this.row && report(this.row);
    return trackListUse(this.candidates, {
      sort: () => withJob((job) => analytics.sort(job, this.visibleCandidates)),
      search: () =>
        withJob((job) => analytics.search(job, this.visibleCandidates, this.candidates.total)),
      clearSearch: () => withJob((job) => analytics.clearSearch(job, this.visibleCandidates)),
      changePage: (pageBefore) =>
        withJob((job) => analytics.changePage(job, this.visibleCandidates, this.page, pageBefore)),
      changePageSize: () =>
        withJob((job) => analytics.changePageSize(job, this.visibleCandidates, this.page)),
    });
  }

  private async loadJob(caid: string): Promise<JobRow> {
    const posting = await hiringService.posting({ caid, jobPostId: this.id });
    return rowOf(posting, this.stage.locations);
  }
}

export const JobContext = createContext<JobController | undefined>(undefined);
export const useJob = (): JobController => useContext(JobContext)!;
