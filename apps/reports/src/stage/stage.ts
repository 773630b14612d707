import { tellChange } from '@vandrel/framework/eventing';
import { type ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Steps, type StepsPlace } from '@vandrel/framework/steps';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { quon } from '@vandrel/quon/quon';
import type { AnalyticsAppContext, LiveReportAppContext } from '@vandrel/reporting/open-report';
import { mapValues } from 'es-toolkit';
import { runInAction } from 'mobx';
import { type ComponentType, createContext, useContext } from 'react';
import { Downloads } from '../data/downloads';
import { isSet, ReportLibrary } from '../data/library';
import { type ReportArtifact, type ReportResult, setsSwitch } from '../data/records';
import { SETS_CHANGED } from '../data/sets-service';

/** The pages besides the library, which is shown first. */
export type StageView = 'runs' | 'set' | 'live' | 'insights' | 'premium' | 'builder';

/** The context with which other applications open a page of the reports. */
type OpeningContext = Partial<LiveReportAppContext> | AnalyticsAppContext;

function placeOf(context: OpeningContext): StepsPlace<StageView> {
  if (context.currentView === 'companyInsights') return { step: 'insights' };
  if (context.currentView === 'dashboard') return { step: 'premium' };
  if (context.currentView === 'reportBuilder')
    return { subjectId: context.selectedReportPath, step: 'builder' };
  return { subjectId: context.liveReport?.templateMeta.id, step: context.liveReport && 'live' };
}

const viewOf = (report: ReportArtifact) => (isSet(report) ? 'set' : 'runs');

/** The state of the reports application: the selected companies and the open page. */
export class ReportsStage {
  /**
   * All selected companies, because this application shows several at once. Staff begin without a
   * company.
   */
  readonly companies: readonly ClientSelectionItem[];
  readonly caids: readonly string[];
  /** True if users can create sets in this page. */
  readonly hasOwnSets = isSwitchedOn(setsSwitch);
  readonly steps: Steps<StageView, OpeningContext>;
  readonly downloads = new Downloads();
  /** The report whose runs are shown, or the set that is open. */
  report: ReportArtifact | undefined = undefined;
  /** The id of the open group of runs, or of the open folder of a set. */
  groupId: string | undefined = undefined;
  /**
   * The set that the user created or opened last. It is suggested when the user adds another
   * report.
   */
  lastSetId: string | undefined = undefined;
  setOfLiveReport: ReportArtifact | undefined = undefined;
  /** The companies that the analytics show first, if another application has chosen them. */
  analyzedCaids: readonly string[] | undefined = undefined;

  constructor(views: Record<StageView, () => Promise<ComponentType>>) {
    const { selectedInternalClient, clients } = inject(GlobalStateService).getComingState();
    this.companies = isStaff() ? (selectedInternalClient?.selectedClients ?? []) : clients;
    this.caids = this.companies.map(({ caid }) => caid);
    this.steps = new Steps<StageView, OpeningContext>({
      address: 'reports',
      views: mapValues(views, (load) => ({ load })),
      way: () => [],
      launch: placeOf,
      enter: (view, { subjectId, context }) => this.enter(view, subjectId, context),
    });
    observed(this);
  }

  connect(place: Place) {
    // The user may have changed sets in the older page.
    return [
      this.steps.connect(place),
      quon.bus.on('ManageSetsClosed', () => tellChange(SETS_CHANGED)),
    ].flat();
  }

  /** Opens the runs of a report, or the content of a set. */
  openRuns(report: ReportArtifact): void {
    void this.steps.open(report.id, viewOf(report));
  }
  rememberSet(id: string): void {
    this.lastSetId = id;
  }
  openSet(id: string): void {
    void this.steps.open(id, 'set');
  }
  openGroup({ id }: ReportResult): void {
    const report = this.report!;
    void this.steps.open(`${report.id} ${id}`, viewOf(report));
  }
  /** Opens a live report, or one of its views. Another view keeps the link back to the same set. */
  openLive(id: string, set = this.setOfLiveReport): void {
    this.setOfLiveReport = set;
    void this.steps.open(id, 'live');
  }
  openAnalysis({ reportPath, id }: ReportArtifact): void {
    void this.steps.open(reportPath ?? id, 'builder');
  }
  openLibrary(): void {
    void this.steps.open();
  }

  /** Prepares the requested view. Returns the view that really opens, or nothing for the library. */
  private async enter(
    view: StageView | undefined,
    subjectId: string | undefined,
    context: OpeningContext | undefined,
  ): Promise<StageView | undefined> {
    if (view !== 'live') this.setOfLiveReport = undefined;
    if (view === 'insights' || view === 'premium' || view === 'builder') {
      this.analyzedCaids =
        context?.currentView === 'reportBuilder' ? context.selectedCaids : undefined;
      // Staff without a client see the library, where they can choose one.
      return this.companies.length > 0 ? view : undefined;
    }
    if (subjectId === undefined) return undefined;
    if (view === 'live') return view;
    const reports = await inject(ReportLibrary).load(this.caids);
    // The address contains the report's id, a space and the group's id. Ids can contain spaces
    // themselves.
    const report = reports.find(({ id }) => `${subjectId} `.startsWith(`${id} `));
    runInAction(() => {
      this.report = report;
      this.groupId = (report && subjectId.slice(report.id.length + 1)) || undefined;
      if (report && isSet(report)) this.lastSetId = report.id;
    });
    // After another company is selected, the report may not exist. The library then opens.
    return report && viewOf(report);
  }
}

export const StageContext = createContext<ReportsStage | undefined>(undefined);
export const useStage = (): ReportsStage => useContext(StageContext)!;
