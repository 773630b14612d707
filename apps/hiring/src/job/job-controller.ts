import { openDrawer } from '@vandrel/framework/drawers';
import { loadedOptionsFilter } from '@vandrel/framework/filters';
import { list } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { RefreshingLoad, repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { Steps } from '@vandrel/framework/steps';
import { makeObservable, observableRef, reaction } from 'mobx';
import { createContext, useContext } from 'react';
import { trackListUse } from '../analytics/list-use';
import { nameOf } from '../candidates/application-cells';
import { applicationColumns } from '../candidates/application-columns';
import { CANDIDATES } from '../candidates/client';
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

/** How often the page checks whether the boards show the job yet, in milliseconds. */
const boardsTake = 2000;
/** How long the list of applicants counts as current, in milliseconds. */
const stayFresh = 15_000;

/** Loads a job and its applicants, and refreshes both while the page is open. */
export class JobController {
  readonly steps = new Steps<JobTab>({
    address: 'job',
    views: tabs,
    way: () => [],
    enter: (wished = 'candidates') => wished,
  });
  readonly load = new RefreshingLoad((caid: string) => this.read(caid), 4 * stayFresh, {
    follows: POSTINGS_CHANGED,
  });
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
    () => (this.tab === 'candidates' ? this.shown.rowCount : undefined),
  );
  readonly boards = new PostingBoards(this);
  readonly candidates = list<JobApplication>()({
    key: ({ applicationId }) => applicationId,
    load: async ({ caid }) => {
      const all = await hiringService.applications({ caid, jobPostId: this.id });
      this.applications = all;
      return all;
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
    follows: CANDIDATES,
    onChange: (changed) => repeatWhileVisible(() => void changed(), stayFresh),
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
      this.load.start(caid),
      ...this.candidates.connect(place),
      ...this.reportCandidates(),
      repeatWhileVisible(
        () => this.row?.phase === jobPhases.publishing && void this.load.renew(),
        boardsTake,
      ),
      reaction(
        () => this.isStageGone,
        (isGone) => isGone && this.showStage(),
      ),
      reaction(
        () => this.steps.shown?.id,
        (to, from) =>
          to && from && this.row && jobViewAnalytics.changeTab(from, to, this.row, this.shown),
      ),
    ];
  }

  get row(): JobRow | undefined {
    return this.load.load.value;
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
    return this.steps.shown?.id ?? 'candidates';
  }
  /** The stages of the job, and the stages of applicants that aren't in the job. */
  get stages(): readonly { name: string; count: number }[] {
    const names = new Set([
      ...(this.row?.stages ?? []).map(({ name }) => name),
      ...this.applications.flatMap(({ status }) => status || []),
    ]);
    return [...names].map((name) => ({
      name,
      count: this.applications.filter(({ status }) => status === name).length,
    }));
  }
  /** Filters the list by a stage. Without a name, shows all applicants. */
  showStage(name?: string): void {
    const { filters } = this.candidates;
    filters.edit({ stage: name === undefined ? [] : [{ id: name, name }] });
    filters.apply();
  }
  /** True if the list is filtered by a stage that was renamed or deleted. */
  private get isStageGone(): boolean {
    const [shown] = this.candidates.filters.applied.stage;
    return (
      shown !== undefined &&
      this.row !== undefined &&
      !this.stages.some(({ name }) => name === shown.name)
    );
  }
  get shown(): CandidatesShown {
    const { rows, sort, search } = this.candidates;
    return { rowCount: rows.length, total: this.applications.length, sort, search };
  }

  get page(): PageShown {
    const { page, pages, query } = this.candidates;
    return { page, pageCount: pages, size: query.size };
  }

  openCandidate = (application: JobApplication): void => {
    const { applicantId, status, applyDate } = application;
    if (this.row) candidateListAnalytics.open(this.row, this.shown, this.page, application);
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
    const told = (tell: (row: JobRow) => void) => this.row && tell(this.row);
    return trackListUse(this.candidates, {
      sort: () => told((row) => candidateListAnalytics.sort(row, this.shown)),
      search: () =>
        told((row) => candidateListAnalytics.search(row, this.shown, this.candidates.total)),
      clearSearch: () => told((row) => candidateListAnalytics.clearSearch(row, this.shown)),
      turn: (from) => told((row) => candidateListAnalytics.turn(row, this.shown, this.page, from)),
      resize: () => told((row) => candidateListAnalytics.resize(row, this.shown, this.page)),
    });
  }

  private async read(caid: string): Promise<JobRow> {
    return rowOf(await hiringService.posting({ caid, jobPostId: this.id }), this.stage.locations);
  }
}

export const JobContext = createContext<JobController | undefined>(undefined);
export const useJob = (): JobController => useContext(JobContext)!;
