import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { liveReports } from '@vandrel/reporting/client';
import type { LiveReportView } from '@vandrel/reporting/records';
import { isOwnSet, ReportLibrary } from '../data/library';
import type { NewSet, ReportArtifact, SetContents } from '../data/records';
import { loadReports } from '../data/reports-service';
import { changeSetsInTurn, setsService } from '../data/sets-service';
import type { ReportsStage } from '../stage/stage';

/** The data of the dialog. `report` is missing if the user creates an empty set. */
export interface SetDialogData {
  stage: ReportsStage;
  report?: ReportArtifact;
  /** The options with which the report runs in the set. */
  presetId?: string;
}
export interface Choices {
  /** The sets that users have created. */
  sets: readonly ReportArtifact[];
  views: readonly LiveReportView[];
}

export async function loadSetChoices({
  stage: { caids },
  report,
}: SetDialogData): Promise<Choices> {
  if (!report) return { sets: [], views: [] };
  const [reports, views] = await Promise.all([
    inject(ReportLibrary).load(caids),
    report.liveReport ? liveReports().views(caids, report.reportTypeID) : [],
  ]);
  return { sets: reports.filter(isOwnSet), views };
}

type Entry = Omit<NewSet, 'name'>;
interface SetForm {
  /** The id of the set, or an empty text for a new one. */
  set: string;
  name: string;
  views: readonly string[];
}

function isIn(
  { reportResults = [], liveReportTemplates = [] }: SetContents,
  entry: Entry,
  report: ReportArtifact | undefined,
): boolean {
  const { reportIds, presetIds = [], templateIds = [] } = entry;
  const runs = reportResults.flatMap((run) => ('date' in run ? [] : run));
  return (
    templateIds.every((id) => liveReportTemplates.some((template) => template.id === id)) &&
    presetIds.every((id) => runs.some(({ presetId }) => presetId === id)) &&
    (reportIds.length === 0 ||
      runs.some(
        ({ reportId = '', presetId }) => !presetId && report?.renditionIds.includes(reportId),
      ))
  );
}

/**
 * The state of the dialog that adds a report to a set or creates one. A retry after a lost response
 * doesn't do it twice.
 */
export class AddToSetController {
  readonly edit: EditForm<SetForm, string | undefined>;
  opensSetAfterwards = false;
  private isLeft = false;
  private readonly creating: IdempotentSave<NewSet, ReportArtifact>;
  private readonly adding: IdempotentSave<{ id: string; entry: Entry }, SetContents | undefined>;

  constructor(
    private readonly choices: Choices,
    private readonly props: DialogProps<SetDialogData>,
  ) {
    const { stage, report } = props.data;
    const { caids } = stage;
    const { sets, views } = choices;
    this.edit = new EditForm<SetForm, string | undefined>({
      start: {
        set: (sets.find(({ id }) => id === stage.lastSetId) ?? sets[0])?.id ?? '',
        name: '',
        views: views.map(({ id }) => id),
      },
      save: (form) => this.save(form),
      toast: (said) => said,
      about: report?.name,
    });
    this.creating = new IdempotentSave<NewSet, ReportArtifact>({
      create: (set, requestId) => setsService.create({ requestId }, set),
      find: async () => {
        const reports = await loadReports(caids);
        return reports.filter(isOwnSet);
      },
      isIt: (set, { name }) => set.name === name,
      idOf: ({ id }) => id,
      remove: ({ id }) => setsService.remove({ id }),
    });
    this.adding = new IdempotentSave<{ id: string; entry: Entry }, SetContents | undefined>({
      async create({ id, entry }, requestId) {
        await setsService.add({ id, requestId }, entry);
        return undefined;
      },
      find: async ({ id }) => [await setsService.contents({ id, caids })],
      isIt: (contents, { entry }) => isIn(contents, entry, report),
    });
  }

  connect() {
    return () => {
      this.isLeft = true;
    };
  }

  private entryOf({ views }: SetForm): Entry {
    const { report, presetId } = this.props.data;
    if (presetId) return { reportIds: [], presetIds: [presetId] };
    if (views.length > 0) return { reportIds: [], templateIds: [...views] };
    return { reportIds: report ? [report.id] : [] };
  }

  private async save(form: SetForm): Promise<string | undefined> {
    const { stage, report } = this.props.data;
    const entry = this.entryOf(form);
    const name = form.name.trim();
    const chosen = this.choices.sets.find(({ id }) => id === form.set);
    if (chosen) await changeSetsInTurn(() => this.adding.save({ id: chosen.id, entry }));
    const { id } = chosen ?? (await this.creating.save({ ...entry, name }));
    stage.keepSet(id);
    const { isLeft } = this;
    this.props.hide();
    if (this.opensSetAfterwards && !isLeft) {
      stage.openSet(id);
      return undefined;
    }
    const { text } = inject(LocaleService);
    const set = chosen?.name ?? name;
    return report
      ? text('reports.sets.added', [report.name, set])
      : text('reports.sets.created', [set]);
  }
}
