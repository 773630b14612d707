import { trackOutcome } from '@vandrel/framework/analytics';
import { EditForm } from '@vandrel/framework/edit-form';
import { isRefusal, logAndSwallow, objection } from '@vandrel/framework/errors';
import { onIdleWarning } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';
import { reaction, runInAction } from 'mobx';
import { createContext, useContext } from 'react';
import { hiringService } from '../client';
import { jobPhases } from '../codes';
import { type PayFault, type PayField, payFault } from '../job-board/job-form';
import { managersIn } from '../posting/job-record';
import type {
  HiringManager,
  JobDraft,
  JobPosting,
  PipelineStage,
  PipelineTemplate,
} from '../records';
import type { HiringStageController } from '../stage/hiring-stage-controller';
import { type BoardAccounts, loadAccounts } from './board-accounts';
import type { LinkedInAccount } from './linked-in-dialog';
import { draftOf, formOf, type PostingForm } from './posting-form';
import { postingSteps, type StepId } from './steps';
import type { Key } from './texts/en';
import { wizardAnalytics } from './wizard-analytics';

/** The options for the process step. */
interface Choices {
  templates: readonly PipelineTemplate[];
  managers: readonly HiringManager[];
  questionnaires: readonly { id: string; title: string }[];
  /** True if people have already applied. The posting then keeps its process. */
  isProcessKept: boolean;
}

/**
 * Controls the wizard for a new or existing posting. Each step is saved before the next one opens.
 */
export class PostingEditor {
  readonly views = postingSteps(this);
  readonly steps = new Steps<StepId>({
    address: 'posting',
    views: this.views,
    prepare: ({ company }) => this.caid !== company!.caid && this.open(company!.caid),
    enter: async (step = this.savedStep) => {
      if (step !== 'details') await this.loadChoices();
      return step;
    },
    isDirty: () => this.isDirty,
  });
  /** The posting as the service returned it. Undefined until a new posting is saved. */
  storedPosting: JobPosting | undefined = undefined;
  edit: EditForm<PostingForm> | undefined = undefined;
  choices: Choices | undefined = undefined;
  accounts: BoardAccounts = {};
  private caid = '';
  /** The step at which the user continues later. It is saved with a draft. */
  private stepToContinue: StepId = 'details';
  /** Adds a new posting only once. */
  private creation: IdempotentSave<JobDraft, JobPosting> | undefined = undefined;
  /** True while a step opens by its link in the last step. */
  private isByLink = false;
  /** True if the response to publishing was lost, and the posting may be public. */
  private mayBePublished = false;

  constructor(readonly stage: HiringStageController) {
    observed(this);
  }

  connect(place: Place) {
    return [
      ...this.steps.connect(place),
      onIdleWarning(this.saveDraft),
      inject(FormManager).registerGuard('posting', {
        isDirty: () => this.isDirty,
        onLeaveQuestion: this.reportQuestion,
      }),
      reaction(
        () => this.steps.currentStep?.id,
        (step, stepBefore) => {
          if (step && stepBefore) this.reportMove(stepBefore, step);
        },
      ),
    ];
  }

  get isDirty(): boolean {
    return this.edit?.isDirty() ?? false;
  }
  /** True if the posting isn't public yet. */
  get isDraft(): boolean {
    return !this.storedPosting || this.storedPosting.phase === jobPhases.draft;
  }
  get isCopy(): boolean {
    return this.stage.copyIds.has(this.storedPosting?.id ?? '');
  }
  /** The step at which the user left the draft. */
  private get savedStep(): StepId {
    const { step = '' } = this.storedPosting ?? {};
    return Object.hasOwn(this.views, step) ? (step as StepId) : 'details';
  }
  get canPublish(): boolean {
    return this.stage.rights.canManage;
  }
  /** True if all required fields of the first step have a value. */
  get isDescribed(): boolean {
    const { title, type, locationId, description } = this.edit!.value;
    const needsLocation = this.stage.locations.length > 0;
    return (
      title.trim() !== '' &&
      type !== '' &&
      (locationId !== '' || !needsLocation) &&
      description.trim() !== ''
    );
  }

  get template(): PipelineTemplate | undefined {
    const chosen = this.edit!.value.hiringPipelineTemplateId;
    return this.choices?.templates.find(({ id, isDefault }) =>
      chosen ? id === chosen : isDefault,
    );
  }
  /**
   * The posting's own copy of the stages, or those of the template if the user has chosen another
   * one.
   */
  get stages(): readonly PipelineStage[] {
    const { hiringPipelineTemplateId: chosen } = this.edit!.value;
    const isTemplateUnchanged = chosen === (this.storedPosting?.hiringPipelineTemplateId ?? '');
    const ownStages = isTemplateUnchanged ? this.storedPosting?.stages : undefined;
    return ownStages ?? this.template?.stages ?? [];
  }

  /** Adds a template that the user has just created from the wizard, and selects it. */
  addTemplate(template: PipelineTemplate): void {
    const { templates } = this.choices!;
    this.choices = {
      ...this.choices!,
      templates: [...templates.filter(({ id }) => id !== template.id), template],
    };
    this.edit!.change({ hiringPipelineTemplateId: template.id });
  }

  /**
   * Takes over the stages after the user has edited the posting's own process. Other fields are
   * loaded again with the next save.
   */
  takeStages(stages: readonly PipelineStage[]): void {
    this.storedPosting = { ...this.storedPosting!, stages: [...stages] };
  }

  addQuestionnaire({ id, title }: Choices['questionnaires'][number]): void {
    const { questionnaires } = this.choices!;
    this.choices = {
      ...this.choices!,
      questionnaires: [...questionnaires.filter((one) => one.id !== id), { id, title }],
    };
    this.edit!.change({ questionnaireId: id });
  }

  /** Saves the posting before the next step opens. */
  async proceed(): Promise<void> {
    const { way, currentStep } = this.steps;
    const nextStep = way[way.indexOf(currentStep!.id) + 1];
    await this.store(nextStep ?? currentStep!.id);
  }

  /**
   * Saves the posting and leaves the wizard. This works in any step, even if fields are still
   * empty.
   */
  async leaveForLater(): Promise<void> {
    const step = this.steps.currentStep!.id;
    const wasPublished = await this.checkPublished();
    const { isDraft } = this;
    if (!isDraft && !inject(FormManager).checkForm(this.edit!.formId)) return;
    this.checkStorable();
    const report = (isDone: boolean) =>
      wizardAnalytics.saveForLater(!isDraft, step, this.isCopy, isDone);
    await this.store(step).catch((error) => {
      report(false);
      throw error;
    });
    report(true);
    const savedText: Key = isDraft ? 'posting.isKept' : 'posting.isSaved';
    void toast(wasPublished ? 'posting.isPublished' : savedText);
    await this.leave();
  }

  /**
   * Returns the error in an amount. An unchanged amount has none, so that users can save other
   * changes without correcting it.
   */
  faultOf(field: PayField): PayFault | undefined {
    const fault = payFault(this.edit!.value, field, 'maximumPay');
    return fault !== 'gt' && this.edit!.isAsStored(field) ? undefined : fault;
  }
  private checkStorable() {
    if (!this.edit!.value.title.trim()) throw objection('posting.title.first');
    if (this.faultOf('minimumPay') || this.faultOf('maximumPay'))
      throw objection('posting.pay.first');
  }

  /** Saves a draft automatically. A public posting is only saved when the user says so. */
  private async saveDraft() {
    if (!this.isDraft || !this.isDirty || this.mayBePublished) return;
    try {
      this.checkStorable();
      await this.store(this.steps.currentStep!.id);
    } catch (error) {
      Tracker.errors.log(error);
    }
  }

  /**
   * Saves the posting in the last step. A draft is also published if the user has the right to do
   * so.
   */
  async finish(): Promise<void> {
    const { isDraft } = this;
    if (isDraft && !this.canPublish) return this.store('review');
    const report = (isDone: boolean) => {
      const posting = {
        ...this.edit!.value,
        id: this.storedPosting!.id,
        template: this.template?.name,
        isCopy: this.isCopy,
      };
      wizardAnalytics.publish(!isDraft, posting, isDone);
    };
    await trackOutcome(isDraft ? this.publish() : this.store('review'), report);
    if (isDraft) void toast('posting.isPublished');
  }

  async leave(): Promise<void> {
    // Does nothing if the user has already left, perhaps for another company.
    if (!this.steps.company) return;
    if (this.isDraft) await this.stage.open('jobs');
    else await this.stage.open('job', this.storedPosting!.id);
  }

  /** Opens a step by its link in the last step. Analytics reports these separately. */
  async goToStep(step: StepId): Promise<void> {
    this.isByLink = true;
    await this.steps.show(step);
    this.isByLink = false;
  }

  async saveLinkedIn(page: LinkedInAccount): Promise<void> {
    const { caid } = this;
    await hiringService.saveLinkedIn({ caid }, page);
    this.accounts = await loadAccounts(caid);
  }

  private async open(caid: string) {
    const { postingId = 'new', locations } = this.stage;
    const [stored, accounts] = await Promise.all([
      postingId === 'new' ? undefined : hiringService.posting({ caid, jobPostId: postingId }),
      loadAccounts(caid),
    ]);
    this.mayBePublished = false;
    const startForm = formOf(stored);
    if (!stored && locations.length === 1) startForm.locationId = locations[0]!.id;
    if (!stored && accounts.indeed?.publishJobs) startForm.boards = ['INDEED'];
    const edit = new EditForm<PostingForm>({
      start: startForm,
      loadCurrent: this.reload,
      save: this.save,
      nextRecord: () => formOf(this.storedPosting),
      about: startForm.title || ('posting' satisfies Key),
    });
    runInAction(() =>
      Object.assign(this, {
        caid,
        storedPosting: stored,
        accounts,
        edit,
        choices: undefined,
        creation: this.newCreation(),
      }),
    );
  }

  private async loadChoices() {
    if (this.choices) return;
    const { caid, storedPosting, isDraft } = this;
    const [templates, managers, questionnaires, counts] = await Promise.all([
      hiringService.templates({ caid }),
      hiringService.managers({ caid, jobPostId: storedPosting?.id ?? 'new' }),
      hiringService.questionnaires({ caid }),
      isDraft
        ? undefined
        : hiringService
            .counts({ caid })
            .catch(logAndSwallow('The service refuses what can’t be exchanged.')),
    ]);
    const candidateCount = counts?.[storedPosting?.id ?? '']?.total ?? 0;
    this.choices = {
      templates,
      managers: managersIn(managers),
      questionnaires,
      isProcessKept: candidateCount > 0,
    };
  }

  /** Saves the form if something has changed. `step` is the one at which the user continues. */
  private async store(step: StepId) {
    const isStepChanged = this.isDraft && this.storedPosting?.step !== step;
    const isSaved = this.storedPosting !== undefined && !this.edit!.isUnsaved && !isStepChanged;
    if (isSaved) return;
    this.stepToContinue = step;
    await this.edit!.store();
  }

  private async save(form: PostingForm): Promise<void> {
    const draft = { ...draftOf(form), step: this.stepToContinue };
    const stored = this.storedPosting
      ? await hiringService.save({ caid: this.caid, jobPostId: this.storedPosting.id }, draft)
      : await this.add(draft);
    this.setStored(stored);
  }

  /**
   * Saves a new posting. If the response was lost, the posting comes from the list, which has no
   * descriptions, so it is loaded again.
   */
  private async add(draft: JobDraft): Promise<JobPosting> {
    const stored = await this.creation!.save(draft);
    return stored.details?.description === undefined
      ? hiringService.posting({ caid: this.caid, jobPostId: stored.id })
      : stored;
  }

  /** Loads the posting again, so that changes of colleagues aren't overwritten. */
  private async reload(): Promise<PostingForm | undefined> {
    if (!this.storedPosting) return undefined;
    const stored = await hiringService.posting({
      caid: this.caid,
      jobPostId: this.storedPosting.id,
    });
    this.storedPosting = stored;
    return formOf(stored);
  }

  private async publish(): Promise<void> {
    // Saves even without changes, because this also loads the changes of colleagues.
    this.stepToContinue = 'review';
    const { value: reviewed } = this.edit!;
    await this.edit!.store();
    // Users must see the changes of colleagues before they publish them.
    if (!isEqual(this.edit!.value, reviewed)) throw objection('posting.changed');
    const key = { caid: this.caid, jobPostId: this.storedPosting!.id };
    const boards = [...this.edit!.value.boards];
    try {
      const published = await hiringService.publish(key, { boards });
      this.setStored(published);
    } catch (error) {
      if (isRefusal(error)) throw error;
      const current = await hiringService.posting(key).catch(() => undefined);
      if (!current) this.mayBePublished = true;
      if (!current || current.phase === jobPhases.draft) throw error;
      this.setStored(current);
    }
  }
  /**
   * Checks whether the posting was published, after the response was lost. Changes of colleagues
   * are merged with the next save.
   */
  private async checkPublished(): Promise<boolean> {
    if (!this.mayBePublished) return false;
    const { phase } = await hiringService.posting({
      caid: this.caid,
      jobPostId: this.storedPosting!.id,
    });
    this.mayBePublished = false;
    this.storedPosting = { ...this.storedPosting!, phase };
    return !this.isDraft;
  }

  private setStored(stored: JobPosting) {
    this.storedPosting = stored;
    if (this.steps.company && this.stage.postingId === 'new')
      this.stage.steps.changeSubjectId(stored.id);
  }

  private newCreation() {
    return new IdempotentSave<JobDraft, JobPosting>({
      create: (draft, requestId) => hiringService.add({ caid: this.caid }, { ...draft, requestId }),
      find: async () => await hiringService.postings({ caid: this.caid }),
      idOf: ({ id }) => id,
      isIt: ({ phase, details }, draft) =>
        phase === jobPhases.draft && details.title === draft.details.title,
      change: ({ id }, draft) => hiringService.save({ caid: this.caid, jobPostId: id }, draft),
    });
  }

  private reportMove(from: StepId, to: StepId) {
    const { managers, boards } = this.edit!.value;
    wizardAnalytics.move(!this.isDraft, from, to, {
      managerCount: managers.length,
      boards,
      isByLink: this.isByLink,
    });
  }
  private reportQuestion(answer: Promise<void>) {
    const { currentStep } = this.steps;
    if (!currentStep) return;
    wizardAnalytics.ask(!this.isDraft, currentStep.id);
    const report = (stays: boolean) => wizardAnalytics.answer(!this.isDraft, currentStep.id, stays);
    answer.then(
      () => report(false),
      () => report(true),
    );
  }
}

export const PostingEditorContext = createContext<PostingEditor | undefined>(undefined);
export const usePostingEditor = (): PostingEditor => useContext(PostingEditorContext)!;
