import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { DeviceProfile } from '@vandrel/framework/device';
import { screenFilter } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { type List, list } from '@vandrel/framework/list';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { runInAction } from 'mobx';
import { isOwnSet, isSet, ReportLibrary } from '../data/library';
import type { LiveReportInSet, ReportArtifact, ReportResult } from '../data/records';
import { loadReports, nameOf } from '../data/reports-service';
import { changeSetsInTurn, SETS_CHANGED, setsService } from '../data/sets-service';
import { runsWithFilesIn } from '../data/status';
import { CompanyName, companyIn } from '../parts/company-name';
import { RunName } from '../runs/cells';
import { reloadWhileRunning } from '../runs/while-running';
import type { ReportsStage } from '../stage/stage';
import { EntryTools } from './cells';
import { loadSetContents, withLastFile } from './contents';

/** The state of the page of a set, or of one folder within it. */
export class SetController {
  readonly list: List<ReportResult, any>;
  set: ReportArtifact;
  /** The name of the folder, once it is loaded. */
  folderName: string | undefined = undefined;
  /** All runs of the set, regardless of the search. */
  runs: readonly ReportResult[] = [];
  /** The live reports of the set. They have no files and are shown separately. */
  templates: readonly LiveReportInSet[] = [];
  readonly deleting = new Action(() =>
    ensureDeleted(setsService.remove({ id: this.set.id }), async () => {
      const reports = await loadReports(this.stage.caids);
      return reports.some(({ id }) => id === this.set.id);
    }),
  );
  /** Removes an entry from the set. */
  readonly removing = new Action((entryId: string) =>
    changeSetsInTurn(() => {
      const removal = setsService.removeEntry({ id: this.set.id, entryId });
      return ensureDeleted(removal, () => this.hasEntry(entryId));
    }),
  );
  /** The reports by their renditions. */
  private reportsByRendition: ReadonlyMap<string, ReportArtifact> = new Map();
  private readonly latestLoad = latestCallGuard();

  constructor(private readonly stage: ReportsStage) {
    const { companies, caids, groupId } = stage;
    this.set = stage.report!;
    this.list = list<ReportResult>()({
      // A set can contain the same report twice with different options.
      key: ({ id, presetId }) => [id, presetId].filter(Boolean).join(' '),
      subject: () => [this.set.id, ...caids],
      load: (_, { filters }) => this.load(filters.companies),
      columns: {
        name: { text: 'reports.name', value: nameOf, draw: RunName, search: true },
        ...(companies.length > 1 && {
          company: {
            text: 'reports.company',
            value: (run: ReportResult) => companyIn(run, companies)?.name,
            draw: CompanyName,
          },
        }),
        tools: { text: 'reports.actions', draw: EntryTools, hasTools: true },
        about: {
          text: 'reports.name',
          value: (run) => [run.reportName, this.reportOf(run)?.keywords].flat().join(' '),
          search: true,
          hidden: true,
        },
      },
      filters: { companies: screenFilter<readonly string[]>([]) },
      // Phones can only save one file at a time, even in a browser.
      select: DeviceProfile.isPhone ? undefined : 'many',
      canSelect: (run) => runsWithFilesIn([run]).length > 0,
      follows: SETS_CHANGED,
      remember: ['reports.set', this.set.id, groupId].filter(Boolean).join('.'),
      onChange: (changed) => reloadWhileRunning(this.list, changed),
    });
    observed(this);
  }

  connect(place: Place) {
    return [this.list.connect(place), this.latestLoad.end].flat();
  }

  get canChange(): boolean {
    const { hasOwnSets, groupId } = this.stage;
    return hasOwnSets && isOwnSet(this.set) && !groupId;
  }

  reportOf({ reportId = '' }: ReportResult): ReportArtifact | undefined {
    return this.reportsByRendition.get(reportId);
  }

  /** Returns the id with which the entry was added to the set. */
  entryIdOf(run: ReportResult): string | undefined {
    return run.presetId ?? this.reportOf(run)?.id;
  }

  private async hasEntry(entryId: string): Promise<boolean> {
    const { runs, templates } = await loadSetContents(this.set, this.stage);
    return (
      templates.some(({ id }) => id === entryId) ||
      runs.some((run) => this.entryIdOf(run) === entryId)
    );
  }

  private async load(chosenCaids: readonly string[]): Promise<readonly ReportResult[]> {
    const { groupId } = this.stage;
    const found = await this.latestLoad.take(this.loadSet(chosenCaids));
    // The list has been loaded again in the meantime, and that newer result is used.
    if (found === OVERTAKEN) return [];
    if (!found) {
      // The set was deleted, so the library opens.
      this.stage.openLibrary();
      return [];
    }
    const { reportsByRendition, set, runs, templates } = found;
    const folder = runs.find(({ id }) => id === groupId);
    runInAction(() => {
      this.reportsByRendition = reportsByRendition;
      this.set = set;
      this.runs = runs;
      this.folderName = folder && nameOf(folder);
      this.templates = groupId ? [] : templates;
    });
    return groupId ? (folder?.childReports ?? []) : runs;
  }

  /** Loads the set with its content. Returns `undefined` if the set no longer exists. */
  private async loadSet(chosenCaids: readonly string[]) {
    const { companies, caids, hasOwnSets } = this.stage;
    const reports = await inject(ReportLibrary).load(caids);
    const set = reports.find(({ id }) => id === this.set.id);
    if (!set) return undefined;
    const reportsByRendition = new Map<string, ReportArtifact>();
    for (const report of reports) {
      // Sets are left out, because they contain the renditions of their reports.
      if (isSet(report)) continue;
      for (const id of report.renditionIds) reportsByRendition.set(id, report);
    }
    const chosenCompanies = companies.filter(({ caid }) => chosenCaids.includes(caid));
    const { runs, templates } = await loadSetContents(set, {
      companies: chosenCaids.length > 0 ? chosenCompanies : companies,
      hasOwnSets,
    });
    const runsWithFiles = await Promise.all(
      runs.map((run) => withLastFile(run, reportsByRendition.get(run.reportId ?? ''), caids)),
    );
    return { reportsByRendition, set, runs: runsWithFiles, templates };
  }
}
