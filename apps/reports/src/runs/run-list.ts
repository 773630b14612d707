import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { screenFilter } from '@vandrel/framework/filters';
import { type Column, type List, list } from '@vandrel/framework/list';
import type { Place } from '@vandrel/framework/place';
import { observable } from 'mobx';
import type { ReportArtifact, ReportResult } from '../data/records';
import { deleteRuns, loadRuns, nameOf } from '../data/reports-service';
import { isRunning } from '../data/status';
import { CompanyName, companyIn } from '../parts/company-name';
import type { ReportsStage } from '../stage/stage';
import { lastFigureCell, RunName, RunTools } from './cells';
import { figureIn, figureLabelOf, figureNamesIn } from './key-figures';
import { type RunPeriod, runPeriodMatcher } from './period';
import { reloadWhileRunning } from './while-running';

export class RunList {
  readonly list: List<ReportResult, any>;
  readonly deleting = new Action(async (runs: readonly ReportResult[]) => {
    const ids = runs.map(({ id }) => id);
    const isAnyLeft = async () => {
      const left = await loadRuns(this.report, this.stage.caids);
      const leftWithGroups = left.flatMap((run) => [run, ...(run.childReports ?? [])]);
      return leftWithGroups.some(({ id }) => ids.includes(id));
    };
    try {
      await ensureDeleted(deleteRuns(ids), isAnyLeft);
      this.list.applyChange({ remove: ids });
      this.runs = undefined;
    } catch (error) {
      // Some of the runs may be deleted although the request failed, so the list loads again.
      this.runs = undefined;
      void this.list.reload();
      throw error;
    }
  });
  /** All runs of the report. They are filtered here, so another period needs no request. */
  private runs: Promise<readonly ReportResult[]> | undefined = undefined;

  /** The name of the group, once it is loaded. */
  private readonly groupName = observable.box<string>();

  constructor(
    private readonly report: ReportArtifact,
    private readonly stage: Pick<ReportsStage, 'companies' | 'caids' | 'groupId'>,
  ) {
    const { companies, caids, groupId } = stage;
    this.list = list<ReportResult>()({
      key: ({ id }) => id,
      subject: () => [report.id, ...caids],
      load: async (_, { filters }) => {
        const runs = await this.loadShownRuns();
        return runs.filter(runPeriodMatcher(filters.period));
      },
      columns: {
        name: { text: 'reports.run', value: nameOf, draw: RunName, search: true },
        ...(companies.length > 1 && {
          company: {
            text: 'reports.company',
            value: (run: ReportResult) => companyIn(run, companies)?.name,
            draw: CompanyName,
            search: true,
          },
        }),
      },
      extraColumns: (runs) => ({
        ...figureColumns(runs),
        tools: { text: 'reports.actions', draw: RunTools, hasTools: true },
      }),
      filters: { period: screenFilter<RunPeriod>('all') },
      select: 'many',
      canSelect: (run) => !isRunning(run),
      remember: ['reports.runs', report.id, groupId].filter(Boolean).join('.'),
      onChange: (changed) =>
        reloadWhileRunning(this.list, () => {
          this.runs = undefined;
          changed();
        }),
    });
  }

  connect(place: Place) {
    return this.list.connect(place);
  }

  private loadAllRuns() {
    this.runs ??= loadRuns(this.report, this.stage.caids).catch((error) => {
      this.runs = undefined;
      throw error;
    });
    return this.runs;
  }

  /** Loads the runs of the open group, or all runs if none is open. */
  private async loadShownRuns(): Promise<readonly ReportResult[]> {
    const runs = await this.loadAllRuns();
    const { groupId } = this.stage;
    if (groupId === undefined) return runs;
    const group = runs.find(({ id }) => id === groupId);
    this.groupName.set(group && nameOf(group));
    return group?.childReports ?? [];
  }

  get name(): string | undefined {
    return this.groupName.get();
  }
}

function figureColumns(runs: readonly ReportResult[]): Record<string, Column<ReportResult>> {
  const names = figureNamesIn(runs);
  const columns = names.map((name): [string, Column<ReportResult>] => {
    const type = runs.map((run) => figureIn(run, name)?.dataTypeCode).find(Boolean);
    const column: Column<ReportResult> = {
      text: figureLabelOf(name),
      value: (run) => figureIn(run, name)?.value,
      sort: 'desc',
      align: type === 'DATE' ? undefined : 'end',
      money: type === 'CURR' || undefined,
      date: type === 'DATE' ? 'medium' : undefined,
    };
    return [name, name === names.at(-1) ? { ...column, draw: lastFigureCell(name) } : column];
  });
  return Object.fromEntries(columns);
}
