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
export interface SetChoices {
  /** The sets that users have created. */
  sets: readonly ReportArtifact[];
  views: readonly LiveReportView[];
}

export async function loadSetChoices({
  stage: { caids },
  report,
}: SetDialogData): Promise<SetChoices> {
  if (!report) return { sets: [], views: [] };
  const [reports, views] = await Promise.all([
    inject(ReportLibrary).load(caids),
    report.liveReport ? liveReports().views(caids, report.reportTypeID) : [],
  ]);
  return { sets: reports.filter(isOwnSet), views };
}

type NewEntries = Omit<NewSet, 'name'>;
/** Entries that are added to an existing set. */
interface Addition {
  setId: string;
  entries: NewEntries;
}
interface SetForm {
  /** The id of the set, or an empty text for a new one. */
  set: string;
  name: string;
  views: readonly string[];
}

/** Returns true if a set already contains the new entries. `report` is the one that is added. */
function hasEntries(
  { reportResults = [], liveReportTemplates = [] }: SetContents,
  { reportIds, presetIds = [], templateIds = [] }: NewEntries,
  report: ReportArtifact | undefined,
): boolean {
  const runs = reportResults.flatMap((run) => ('date' in run ? [] : run));
  const hasTemplate = (id: string) => liveReportTemplates.some((template) => template.id === id);
  const hasPreset = (id: string) => runs.some(({ presetId }) => presetId === id);
  const hasReport = runs.some(
    ({ reportId = '', presetId }) => !presetId && report?.renditionIds.includes(reportId),
  );
  return (
    templateIds.every(hasTemplate) &&
    presetIds.every(hasPreset) &&
    (reportIds.length === 0 || hasReport)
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
  private readonly creation: IdempotentSave<NewSet, ReportArtifact>;
  private readonly addition: IdempotentSave<Addition, SetContents | undefined>;

  constructor(
    private readonly choices: SetChoices,
    private readonly props: DialogProps<SetDialogData>,
  ) {
    const { stage, report } = props.data;
    const { caids } = stage;
    const { sets, views } = choices;
    const suggestedSet = sets.find(({ id }) => id === stage.lastSetId) ?? sets[0];
    this.edit = new EditForm<SetForm, string | undefined>({
      start: {
        set: suggestedSet?.id ?? '',
        name: '',
        views: views.map(({ id }) => id),
      },
      save: (form) => this.save(form),
      toast: (message) => message,
      about: report?.name,
    });
    this.creation = new IdempotentSave<NewSet, ReportArtifact>({
      create: (set, requestId) => setsService.create({ requestId }, set),
      find: async () => {
        const reports = await loadReports(caids);
        return reports.filter(isOwnSet);
      },
      isIt: (set, { name }) => set.name === name,
      idOf: ({ id }) => id,
      remove: ({ id }) => setsService.remove({ id }),
    });
    this.addition = new IdempotentSave<Addition, SetContents | undefined>({
      async create({ setId, entries }, requestId) {
        await setsService.addEntries({ id: setId, requestId }, entries);
        return undefined;
      },
      find: async ({ setId }) => {
        const contents = await setsService.contents({ id: setId, caids });
        return [contents];
      },
      isIt: (contents, { entries }) => hasEntries(contents, entries, report),
    });
  }

  connect() {
    return () => {
      this.isLeft = true;
    };
  }

  private entriesOf({ views }: SetForm): NewEntries {
    const { report, presetId } = this.props.data;
    if (presetId) return { reportIds: [], presetIds: [presetId] };
    if (views.length > 0) return { reportIds: [], templateIds: [...views] };
    return { reportIds: report ? [report.id] : [] };
  }

  private async save(form: SetForm): Promise<string | undefined> {
    const { stage, report } = this.props.data;
    const entries = this.entriesOf(form);
    const newName = form.name.trim();
    const existingSet = this.choices.sets.find(({ id }) => id === form.set);
    if (existingSet) {
      const addition = { setId: existingSet.id, entries };
      await changeSetsInTurn(() => this.addition.save(addition));
    }
    const { id } = existingSet ?? (await this.creation.save({ ...entries, name: newName }));
    stage.rememberSet(id);
    // Hiding the dialog also counts as leaving it.
    const { isLeft } = this;
    this.props.hide();
    if (this.opensSetAfterwards && !isLeft) {
      stage.openSet(id);
      return undefined;
    }
    const { text } = inject(LocaleService);
    const setName = existingSet?.name ?? newName;
    return report
      ? text('reports.sets.added', [report.name, setName])
      : text('reports.sets.created', [setName]);
  }
}
