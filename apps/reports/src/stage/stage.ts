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

/** Beside the library, with which everybody begins. */
export type StageView = 'runs' | 'set' | 'live' | 'insights' | 'premium' | 'builder';

/** What other applications open. */
type Opened = Partial<LiveReportAppContext> | AnalyticsAppContext;

function placeOf(opened: Opened): StepsPlace<StageView> {
  if (opened.currentView === 'companyInsights') return { step: 'insights' };
  if (opened.currentView === 'dashboard') return { step: 'premium' };
  if (opened.currentView === 'reportBuilder') return { subjectId: opened.selectedReportPath, step: 'builder' };
  return { subjectId: opened.liveReport?.templateMeta.id, step: opened.liveReport && 'live' };
}

/** The reports of the chosen companies, and what is opened from them in their place. */
export class ReportsStage {
  /** All that are chosen: this application takes several at once. The firm's staff begin without any. */
  readonly companies: readonly ClientSelectionItem[];
  readonly caids: readonly string[];
  /** Users make sets in the page. */
  readonly hasOwnSets = isSwitchedOn(setsSwitch);
  readonly steps: Steps<StageView, Opened>;
  readonly downloads = new Downloads();
  /** Whose runs are shown, or what is in it. */
  report: ReportArtifact | undefined = undefined;
  /** The id of the one group among its runs that is shown, if any, or of a set's folder. */
  group: string | undefined = undefined;
  /** Which set was made or looked at last: another report may belong there, too. */
  lastSetId: string | undefined = undefined;
  setOfLiveReport: ReportArtifact | undefined = undefined;
  /** Whom the analytics begin with, where somebody has named them. */
  analyzedCaids: readonly string[] | undefined = undefined;

  constructor(views: Record<StageView, () => Promise<ComponentType>>) {
    const { selectedInternalClient, clients } = inject(GlobalStateService).getComingState();
    this.companies = isStaff() ? (selectedInternalClient?.selectedClients ?? []) : clients;
    this.caids = this.companies.map(({ caid }) => caid);
    this.steps = new Steps<StageView, Opened>({
      address: 'reports',
      views: mapValues(views, (load) => ({ load })),
      way: () => [],
      launch: placeOf,
      enter: (wished, { subjectId, context }) => this.enter(wished, subjectId, context),
    });
    observed(this);
  }

  connect(place: Place) {
    // An older page may have changed sets.
    return [this.steps.connect(place), quon.bus.on('ManageSetsClosed', () => tellChange(SETS_CHANGED))].flat();
  }

  /** Or what is in a set. */
  openRuns(report: ReportArtifact): void {
    void this.steps.open(report.id, isSet(report) ? 'set' : 'runs');
  }
  keepSet(id: string): void {
    this.lastSetId = id;
  }
  openSet(id: string): void {
    void this.steps.open(id, 'set');
  }
  openGroup({ id }: ReportResult): void {
    void this.steps.open(`${this.report!.id} ${id}`, isSet(this.report!) ? 'set' : 'runs');
  }
  /** A live report, or one of the ways in which it is laid out. Another way stays in the same set. */
  openLive(id: string, set = this.setOfLiveReport): void {
    this.setOfLiveReport = set;
    void this.steps.open(id, 'live');
  }
  /** One of the people analytics. */
  openAnalysis({ reportPath, id }: ReportArtifact): void {
    void this.steps.open(reportPath ?? id, 'builder');
  }
  openLibrary(): void {
    void this.steps.open();
  }

  private async enter(wished: StageView | undefined, of: string | undefined, context: Opened | undefined) {
    if (wished !== 'live') this.setOfLiveReport = undefined;
    if (wished === 'insights' || wished === 'premium' || wished === 'builder') {
      this.analyzedCaids = context?.currentView === 'reportBuilder' ? context.selectedCaids : undefined;
      // Staff choose a client first.
      return this.companies.length > 0 ? wished : undefined;
    }
    if (of === undefined || wished === 'live') return of === undefined ? undefined : wished;
    const reports = await inject(ReportLibrary).load(this.caids);
    // Ids may have spaces, too.
    const report = reports.find(({ id }) => `${of} `.startsWith(`${id} `));
    runInAction(() => {
      this.report = report;
      this.group = (report && of.slice(report.id.length + 1)) || undefined;
      if (report && isSet(report)) this.lastSetId = report.id;
    });
    // Another company may not have it.
    return report && (isSet(report) ? 'set' : 'runs');
  }
}

export const StageContext = createContext<ReportsStage | undefined>(undefined);
export const useStage = (): ReportsStage => useContext(StageContext)!;
