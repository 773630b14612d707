import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { DataError, logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { isStaff } from '@vandrel/framework/runtime-config';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper, userInfo } from '@vandrel/framework/user';
import { isEqual } from 'es-toolkit';
import { optionsService } from '../data/options-service';
import type { ReportArtifact, ReportClient, ReportInputs, ReportSubmission } from '../data/records';
import { timed } from '../data/timings';
import { rememberCompleteLists, withCompleteLists } from './complete-lists';
import { gladRenditionId, type OptionForm, optionForms, renditionOf } from './option-forms';
import {
  controlsOf,
  type FilledForm,
  initialClients,
  initialLists,
  initialOptions,
  missingFieldsOf,
  savedYearAsDays,
  submissionOf,
  withEffectiveOptions,
} from './submission';
import type { Key } from './texts/en';
import { loadUnseenOptions } from './unseen';

/** `run` starts the report. `addToSet` only saves the options for a set. */
type OptionsMode = 'run' | 'addToSet';
export interface OptionsOutcome {
  /** The id of the saved options, for a set. */
  presetId?: string;
}
export interface OptionsDialogData {
  report: Pick<ReportArtifact, 'name' | 'renditionIds'>;
  caids: readonly string[];
  mode: OptionsMode;
  /** The saved options, if the report is already in a set. */
  presetId?: string;
}

function availableClients(): ReportClient[] {
  const { selectedInternalClient } = inject(GlobalStateService).getComingState();
  const companies = isStaff()
    ? (selectedInternalClient?.selectedClients ?? [])
    : UserInfoHelper.helper.getAllClients();
  return companies.map(({ caid, displayId, displayName }) => ({
    caid,
    companyId: displayId,
    companyName: displayName,
    displayName,
  }));
}

async function loadInputs({ report, caids, presetId }: OptionsDialogData): Promise<ReportInputs> {
  const renditionId = renditionOf(report)!;
  // The service stores nothing for this report, so there is nothing to load.
  if (renditionId === gladRenditionId) return { renditionId, clients: availableClients() };
  const savedInputs = await optionsService.inputs({ renditionId, caids, presetId });
  const inputs = await withCompleteLists(savedInputs, presetId ?? renditionId);
  if (!inputs.clients) throw new DataError('The service has not said for whom the report can run.');
  return {
    ...inputs,
    renditionId,
    unseen: await loadUnseenOptions(inputs.clients),
    ...(presetId && savedYearAsDays(inputs)),
  };
}
/**
 * Loads the inputs for the form. The form may begin with other companies than the selected ones. If
 * its lists depend on them, they are loaded again.
 */
export async function loadInitialInputs(data: OptionsDialogData): Promise<ReportInputs> {
  const inputs = await loadInputs(data);
  const form = optionForms[inputs.renditionId]!;
  const caids = initialClients(form, inputs, data.caids).map(({ caid }) => caid);
  const areSelected = isEqual(new Set(caids), new Set(data.caids));
  if (!form.dependsOnCompanies || areSelected) return inputs;
  const { clients, unseen } = inputs;
  const initialInputs = await loadInputs({ ...data, caids });
  return { ...initialInputs, clients, unseen: { ...unseen, ...initialInputs.unseen } };
}

export class OptionsController {
  readonly form: OptionForm;
  readonly edit: EditForm<FilledForm>;
  /** Loads the lists again after the user selects other companies. */
  readonly inputsLoad = new Load((clients: readonly ReportClient[]) => this.loadFor(clients));
  /** The selected companies whose lists are still loading. */
  private loadingClients: readonly ReportClient[] | undefined = undefined;
  private lastRequest: { submission: ReportSubmission; requestId: string } | undefined = undefined;

  constructor(
    public inputs: ReportInputs,
    private readonly props: DialogProps<OptionsDialogData, OptionsOutcome>,
  ) {
    this.form = optionForms[inputs.renditionId]!;
    this.edit = new EditForm<FilledForm>({
      start: initialOptions(this.form, inputs, props.data.caids),
      save: (filled) => this.send(filled),
    });
    observed(this);
  }
  connect() {
    return this.inputsLoad.end;
  }

  /** The fields that are missing or invalid. */
  get missing(): Key[] {
    return this.isLoadingInputs ? [] : missingFieldsOf(this.form, this.edit.value, this.inputs);
  }
  get isLoadingInputs(): boolean {
    return this.loadingClients !== undefined;
  }
  /** The selected companies, including those whose lists are still loading. */
  get clients(): readonly ReportClient[] {
    return this.loadingClients ?? this.edit.value.clients;
  }

  async chooseClients(clients: readonly ReportClient[]): Promise<void> {
    if (this.form.dependsOnCompanies && clients.length > 0) {
      this.loadingClients = clients;
      await this.inputsLoad.clearAndLoad(clients);
      return;
    }
    this.loadingClients = undefined;
    this.inputsLoad.end();
    this.edit.change(withEffectiveOptions(this.form, { ...this.edit.value, clients }, this.inputs));
  }

  private async loadFor(clients: readonly ReportClient[]): Promise<readonly ReportClient[]> {
    const caids = clients.map(({ caid }) => caid);
    const inputs = await loadInputs({ ...this.props.data, caids });
    if (this.loadingClients === clients) this.applyInputs(clients, inputs);
    return clients;
  }
  private applyInputs(clients: readonly ReportClient[], inputs: ReportInputs) {
    const lists = controlsOf(this.form).flatMap(([, control]) =>
      control.kind === 'list' ? [[control.of, inputs[control.of]]] : [],
    );
    this.inputs = {
      ...this.inputs,
      ...Object.fromEntries(lists),
      unseen: { ...this.inputs.unseen, ...inputs.unseen },
    };
    this.loadingClients = undefined;
    const filled = { ...this.edit.value, clients, ...initialLists(this.form) };
    this.edit.change(withEffectiveOptions(this.form, filled, this.inputs));
  }

  private async send(filled: FilledForm): Promise<void> {
    const { report, mode, presetId: runPresetId } = this.props.data;
    const submission = submissionOf(this.form, this.inputs, filled);
    if (mode === 'addToSet')
      submission.reportName ||= this.inputs.reportNameValue?.trim() || report.name;
    // The same options are sent with the same id, so that a retry doesn't start a second run.
    if (!isEqual(this.lastRequest?.submission, submission))
      this.lastRequest = { submission, requestId: Tracker.generateUUID() };
    const { requestId } = this.lastRequest!;
    const remember = (savedOptionsId: string) =>
      rememberCompleteLists(savedOptionsId, filled, submission).catch(
        logAndSwallow('The next run contains the present entries only.'),
      );
    if (mode === 'addToSet') {
      const presetId = await optionsService.savePreset({ requestId }, submission);
      void remember(presetId);
      this.props.hide({ presetId });
      return;
    }
    await timed('CREATE_CUSTOM_REPORT', () =>
      this.inputs.renditionId === gladRenditionId
        ? this.sendGlad(submission, requestId)
        : optionsService.submit({ requestId, presetId: runPresetId }, submission),
    );
    void remember(runPresetId ?? submission.renditionId);
    this.props.hide({});
    void toast('reports.options.running');
  }

  private sendGlad(
    { reportName, clients, ...options }: ReportSubmission,
    requestId: string,
  ): Promise<unknown> {
    // The company in which the user works, even if the report doesn't include it.
    const openCompany =
      this.inputs.clients.find(({ caid }) => caid === this.props.data.caids[0]) ?? clients[0]!;
    return optionsService.submitGlad(
      { requestId },
      {
        companyId: openCompany.companyId,
        companyIds: clients.map(({ companyId }) => companyId),
        userGuid: userInfo().guid,
        reportName,
        subtitle: `${options['subtitle'] ?? ''}`,
      },
    );
  }
}
