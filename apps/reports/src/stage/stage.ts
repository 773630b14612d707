import { type ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { Steps } from '@vandrel/framework/steps';
import type { LiveReportAppContext } from '@vandrel/reporting/open-report';
import { mapValues } from 'es-toolkit';
import { runInAction } from 'mobx';
import { type ComponentType, createContext, useContext } from 'react';
import { Downloads } from '../data/downloads';
import { ReportLibrary } from '../data/library';
import type { ReportArtifact, ReportResult } from '../data/records';

/** Beside the library, with which everybody begins. */
export type StageView = 'runs' | 'live';

/** The reports of the chosen companies, and what is opened from them in their place. */
export class ReportsStage {
  /** All that are chosen: this application takes several at once. The firm's staff begin without any. */
  readonly companies: readonly ClientSelectionItem[];
  readonly caids: readonly string[];
  readonly isStaff = inject(RuntimeConfigService).isInternalUser();
  readonly steps: Steps<StageView, Partial<LiveReportAppContext>>;
  readonly downloads = new Downloads();
  /** Whose runs are shown. */
  report: ReportArtifact | undefined = undefined;
  /** The id of the one group among its runs that is shown, if any. */
  group: string | undefined = undefined;

  constructor(views: Record<StageView, () => Promise<ComponentType>>) {
    const { selectedInternalClient, clients } = inject(GlobalStateService).getComingState();
    this.companies = this.isStaff ? (selectedInternalClient?.selectedClients ?? []) : clients;
    this.caids = this.companies.map(({ caid }) => caid);
    this.steps = new Steps<StageView, Partial<LiveReportAppContext>>({
      address: 'reports',
      views: mapValues(views, (load) => ({ load })),
      way: () => [],
      launch: ({ liveReport }) => ({ of: liveReport?.templateMeta.id, step: liveReport && 'live' }),
      enter: (wished, { of }) => (of === undefined ? undefined : this.enter(wished, of)),
    });
    observed(this);
  }

  connect(place: Place) {
    return this.steps.connect(place);
  }

  openRuns(report: ReportArtifact): void {
    void this.steps.open(report.id, 'runs');
  }
  openGroup({ id }: ReportResult): void {
    void this.steps.open(`${this.report!.id} ${id}`, 'runs');
  }
  /** A live report, or one of the ways in which it is laid out. */
  openLive(id: string): void {
    void this.steps.open(id, 'live');
  }
  openLibrary(): void {
    void this.steps.open();
  }

  private async enter(wished: StageView | undefined, of: string): Promise<StageView | undefined> {
    if (wished === 'live') return wished;
    const reports = await inject(ReportLibrary).load(this.caids);
    // Ids may have spaces, too.
    const report = reports.find(({ id }) => `${of} `.startsWith(`${id} `));
    runInAction(() => {
      this.report = report;
      this.group = (report && of.slice(report.id.length + 1)) || undefined;
    });
    // Another company may not have it.
    return report && 'runs';
  }
}

export const StageContext = createContext<ReportsStage | undefined>(undefined);
export const useStage = (): ReportsStage => useContext(StageContext)!;
