import { Action } from '@vandrel/framework/action';
import { orGone } from '@vandrel/framework/answers';
import { given } from '@vandrel/framework/filters';
import { type Column, type List, list } from '@vandrel/framework/list';
import type { Place } from '@vandrel/framework/place';
import { observable } from 'mobx';
import type { ReportArtifact, ReportResult } from '../data/records';
import { deleteRuns, nameOf, runsOf } from '../data/reports-service';
import { isRunning } from '../data/status';
import { Company, companyIn } from '../parts/company';
import type { ReportsStage } from '../stage/stage';
import { answerIn, figuresOf, textOfAnswer } from './answers';
import { LastFigure, RunName, RunTools } from './cells';
import { type Period, ranIn } from './period';
import { whileRunning } from './while-running';

/** The runs of one report, the latest first. */
export class RunList {
  readonly list: List<ReportResult, any>;
  readonly deleting = new Action(async (runs: readonly ReportResult[]) => {
    const ids = runs.map(({ id }) => id);
    const isAnyLeft = async () => {
      const all = await runsOf(this.report, this.stage.caids);
      return all.flatMap((run) => [run, ...(run.childReports ?? [])]).some(({ id }) => ids.includes(id));
    };
    try {
      await orGone(deleteRuns(ids), isAnyLeft);
      this.list.take({ remove: ids });
      this.runs = undefined;
    } catch (error) {
      // Some of them may be gone.
      this.runs = undefined;
      void this.list.again();
      throw error;
    }
  });
  /** All that there are: another period needs no request. */
  private runs: Promise<readonly ReportResult[]> | undefined = undefined;

  /** What a group is called, once it is known. */
  private readonly heading = observable.box<string>();

  constructor(
    private readonly report: ReportArtifact,
    private readonly stage: Pick<ReportsStage, 'companies' | 'caids' | 'group'>,
  ) {
    const { companies, caids, group } = stage;
    const all = () => {
      this.runs ??= runsOf(report, caids).catch((error) => {
        this.runs = undefined;
        throw error;
      });
      return this.runs;
    };
    const shown = async () => {
      const runs = await all();
      if (group === undefined) return runs;
      const opened = runs.find(({ id }) => id === group);
      this.heading.set(opened && nameOf(opened));
      return opened?.childReports ?? [];
    };
    this.list = list<ReportResult>()({
      key: ({ id }) => id,
      of: () => [report.id, ...caids],
      load: async (_, { filters }) => (await shown()).filter(ranIn(filters.period)),
      columns: {
        name: { text: 'reports.run', value: nameOf, draw: RunName, search: true },
        ...(companies.length > 1 && {
          company: { text: 'reports.company', value: (run: ReportResult) => companyIn(run, companies)?.name, draw: Company, search: true },
        }),
      },
      layout: (runs) => ({ ...figureColumns(runs), tools: { text: 'reports.actions', draw: RunTools, hasTools: true } }),
      filters: { period: given<Period>('all') },
      select: 'many',
      canSelect: (run) => !isRunning(run),
      remember: ['reports.runs', report.id, group].filter(Boolean).join('.'),
      onChange: (changed) =>
        whileRunning(this.list, () => {
          this.runs = undefined;
          changed();
        }),
    });
  }

  connect(place: Place) {
    return this.list.connect(place);
  }

  get name(): string | undefined {
    return this.heading.get();
  }
}

function figureColumns(runs: readonly ReportResult[]): Record<string, Column<ReportResult>> {
  const names = figuresOf(runs);
  const columns = names.map((name): [string, Column<ReportResult>] => {
    const type = runs.map((run) => answerIn(run, name)?.dataTypeCode).find(Boolean);
    const column: Column<ReportResult> = {
      text: textOfAnswer(name),
      value: (run) => answerIn(run, name)?.value,
      sort: 'desc',
      align: type === 'DATE' ? undefined : 'end',
      money: type === 'CURR' || undefined,
      date: type === 'DATE' ? 'medium' : undefined,
    };
    return [name, name === names.at(-1) ? { ...column, draw: LastFigure(name) } : column];
  });
  return Object.fromEntries(columns);
}
