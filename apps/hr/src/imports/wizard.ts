import type { Day } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { objection, type RemoteOperationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { changedMeanwhileError, KnownRecord } from '@vandrel/framework/known-record';
import { translator } from '@vandrel/framework/locale';
import { agreedTo, agreedToDelete } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { Steps } from '@vandrel/framework/steps';
import { Tracker } from '@vandrel/framework/tracking';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { isEqual, isNotNil } from 'es-toolkit';
import { makeObservable, observable, observableRef, reaction, runInAction } from 'mobx';
import { createContext, useContext } from 'react';
import { importStatuses } from '../data/assessment-codes';
import type { ImportedReview, ImportFile } from '../data/assessments';
import { reviewStates } from '../data/review-codes';
import { explainFileFaults, FileFault } from '../notes/files';
import { explainReviewConflict } from '../reviews/data/explain-review-conflict';
import { reviews } from '../reviews/data/reviews-service';
import { dayIn, endOfDayTimeOf, startOfDayTimeOf } from '../reviews/model/local-time';
import { recordIdsIn } from '../stage/entry';
import type { HrStage } from '../stage/hr-stage';
import { importAnalytics } from './analytics';
import { faultsIn } from './faults';
import { followImport, isRunning, knownStatusOf } from './following';
import { imports } from './imports-service';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export type ImportStepId = 'details' | 'upload' | 'summary';

export interface ImportDetails {
  title: string;
  from: Day | undefined;
  to: Day | undefined;
  /**
   * The highest possible score, as the user typed it. Undefined if the files have no reviews of
   * this type.
   */
  Manager: string | undefined;
  Self: string | undefined;
}

const detailsOf = ({ title, reviewPeriod, reviewTypes }: ImportedReview): ImportDetails => ({
  title,
  from: dayIn(reviewPeriod.startDate),
  to: dayIn(reviewPeriod.endDate),
  Manager: reviewTypes.Manager?.toString(),
  Self: reviewTypes.Self?.toString(),
});
const newImport = (caid: string): ImportedReview => ({
  caid,
  title: '',
  recurrence: 'instance',
  reviewPeriod: {},
  reviewTypes: {},
  imports: [],
  hasManagerAssessments: false,
  hasSelfAssessments: false,
});

/** The key under which the ID of a new import is kept, so that a reload continues with it. */
const ID = 'hr.import';

/**
 * Controls the wizard that imports past reviews. Its address contains "new", or a review's ID as in
 * "7", or "copy-7" for a copy.
 */
export class ImportWizard {
  readonly steps = new Steps<ImportStepId>({
    address: 'import',
    views: {
      details: {
        text: 'vandrel.app.humanresources.views.reviewImport.stepper.step.one',
        load: () => import('./details-step').then(({ DetailsStep }) => DetailsStep),
        faults: () => !this.isStored,
      },
      upload: {
        text: 'vandrel.app.humanresources.views.reviewImport.stepper.step.two',
        load: () => import('./upload-step').then(({ UploadStep }) => UploadStep),
      },
      summary: {
        text: 'vandrel.app.humanresources.views.reviewImport.stepper.step.three',
        load: () => import('./summary-step').then(({ SummaryStep }) => SummaryStep),
      },
    },
    enter: async (wished = 'summary', { company }) => {
      if (this.review?.caid !== company!.caid) await this.load(company!.caid);
      this.followAll();
      return wished;
    },
    isDirty: () => this.isDirty,
  });
  review: ImportedReview | undefined = undefined;
  details: ImportDetails | undefined = undefined;
  file: File | undefined = undefined;
  /** How many files the service has refused. A new value resets the file field. */
  refusedFiles = 0;
  /** Set if the status of a file couldn't be loaded. */
  statusError: unknown = undefined;
  readonly removing = new Action((file: ImportFile) => this.remove(file), 'remove-file-error');
  readonly posting = new Action(() => this.post(), 'post-import-error');
  readonly leaving = new Action(async () => {
    await this.save();
    await this.stage.open('prClosedReviewView');
  }, 'save-and-exit-import-error');
  /** The upload of the chosen file. */
  private uploadRequest = new IdempotentRequest();
  private newImportSave: IdempotentSave<ImportedReview, ImportedReview> | undefined = undefined;
  private savedDetails = new KnownRecord({} as ImportDetails);
  private place: Place | undefined = undefined;

  constructor(private readonly stage: HrStage) {
    makeObservable(this, {
      review: observableRef,
      details: observableRef,
      file: observableRef,
      refusedFiles: observable,
      statusError: observableRef,
    });
  }

  connect(place: Place) {
    this.place = place;
    const arrival = reaction(
      () => this.steps.currentStep?.id,
      (to, from) => {
        // The firm's staff don't return here after a reload. For them, the kept ID would also apply
        // to the next import.
        if (this.isStored && !isStaff()) keepScreenState(ID, place, this.review!.reviewId);
        if (from !== 'upload' || to !== 'details') return;
        importAnalytics.backToDetails(this.review!, this.file ? 1 : 0);
        this.chooseFile(undefined);
      },
    );
    return [arrival, ...this.steps.connect(place)];
  }

  get isStored(): boolean {
    return isNotNil(this.review?.reviewId);
  }
  get isDirty(): boolean {
    const { review, details, file } = this;
    return file !== undefined || (review !== undefined && !isEqual(details, detailsOf(review)));
  }
  /** The latest file that can be posted. Each file is posted separately. */
  get postableFile(): ImportFile | undefined {
    return this.review?.imports?.findLast(
      ({ status, validRecordCount }) =>
        status === importStatuses.pendingApproval && validRecordCount > 0,
    );
  }

  /**
   * Returns the name of a file, or a number in its place, because some services don't keep the
   * name.
   */
  nameOf({ id, name }: ImportFile): string {
    if (name) return name;
    const index = this.review!.imports!.findIndex((file) => file.id === id);
    return textOf('imports.file.unnamed', index + 1);
  }

  change(details: Partial<ImportDetails>): void {
    this.details = { ...this.details!, ...details };
  }
  chooseFile(file: File | undefined): void {
    // Removes the message about the previous or a missing file.
    inject(ServerMessageService).getRegisteredClearMessagesHandler(this.steps.messageArea)?.();
    this.uploadRequest = new IdempotentRequest();
    this.file = file;
  }

  private refuseFile() {
    runInAction(() => {
      this.file = undefined;
      this.refusedFiles += 1;
    });
  }

  async save(): Promise<void> {
    if (this.isStored && this.savedDetails.has(this.details!)) return;
    if (this.isStored) await this.reload();
    const { review, details } = this;
    const { title, from, to, Manager, Self } = details!;
    if (Manager === undefined && Self === undefined) throw objection('imports.reviewers.missing');
    const reviewToSave: ImportedReview = {
      ...review!,
      title: title.trim(),
      reviewPeriod: {
        startDate: from && startOfDayTimeOf(from),
        endDate: to && endOfDayTimeOf(to),
      },
      reviewTypes: {
        ...(Manager && { Manager: Number(Manager) }),
        ...(Self && { Self: Number(Self) }),
      },
    };
    const stored = await this.savedDetails.send(details!, () =>
      this.isStored ? imports.update(reviewToSave) : this.newImportSave!.save(reviewToSave),
    );
    this.review = stored;
    this.savedDetails = new KnownRecord(detailsOf(stored));
    // What the user typed during the save stays in the form, and isn't saved yet.
    if (this.details === details) this.change(detailsOf(stored));
    reviews.tellChange(reviewToSave.caid);
  }

  /** Reads the import again, so that changes of colleagues aren't overwritten. */
  private async reload(): Promise<void> {
    const { caid, reviewId } = this.review!;
    const current = await imports.read(caid, reviewId!);
    const { value, isDisputed } = this.savedDetails.catchUp(detailsOf(current), this.details!);
    this.review = current;
    this.change(value);
    if (isDisputed) throw changedMeanwhileError();
  }

  /** Uploads the chosen file. The service then checks its rows. */
  async upload(): Promise<void> {
    const { caid, reviewId, imports: knownFiles = [] } = this.review!;
    importAnalytics.openSummary(this.review!, this.file ? 1 : 0);
    if (!this.file && knownFiles.length === 0) throw objection('imports.fileMissing');
    if (!this.file) return;
    const chosenFile = this.file;
    let started: ImportFile | undefined;
    const send = async () => {
      started = await explainFileFaults(imports.upload(caid, reviewId!, chosenFile));
    };
    const hasArrived = async () => {
      const { imports: storedFiles = [] } = await imports.read(caid, reviewId!);
      const newFiles = storedFiles.filter(({ id }) => !knownFiles.some((file) => file.id === id));
      // Some services don't keep the name.
      started = newFiles.find(({ name }) => !name || name === chosenFile.name);
      return started !== undefined;
    };
    try {
      await this.uploadRequest.send(send, hasArrived);
    } catch (error) {
      if (!isFileRefused(error)) throw error;
      this.refuseFile();
      throw (error as RemoteOperationError).messageGroup ? error : objection('imports.refused');
    }
    const otherFiles = knownFiles.filter(({ id }) => id !== started!.id);
    this.review = { ...this.review!, imports: [...otherFiles, started!] };
    this.chooseFile(undefined);
  }

  /** Waits for all files that the service is still checking or posting. */
  followAll(): void {
    this.statusError = undefined;
    const runningFiles = (this.review?.imports ?? []).filter(isRunning);
    for (const { id } of runningFiles) void this.follow(id);
  }

  /**
   * Resolves with the finished file. Resolves with undefined if the status can't be loaded, or if
   * the user has left this import.
   */
  private async follow(importId: number): Promise<ImportFile | undefined> {
    const { caid, reviewId } = this.review!;
    const isHere = () => this.steps.company?.caid === caid && this.review?.reviewId === reviewId;
    try {
      const done = await followImport(caid, importId);
      const storedReview = await imports.read(caid, reviewId!);
      if (!isHere()) return undefined;
      this.review = storedReview;
      if (
        done.status === importStatuses.pendingApproval ||
        done.status === importStatuses.errorValidating
      )
        importAnalytics.finish(storedReview, done);
      return storedReview.imports?.find(({ id }) => id === importId) ?? done;
    } catch (error) {
      Tracker.errors.log(error);
      if (isHere()) this.statusError = error;
      return undefined;
    }
  }

  private async post() {
    const { caid } = this.review!;
    const file = this.postableFile!;
    const { id } = file;
    const isConfirmed = await askToPost(this.nameOf(file), file.validRecordCount);
    if (!isConfirmed) return;
    let started: ImportFile | undefined;
    const post = async () => {
      started = await explainReviewConflict(imports.post(caid, id));
    };
    const isPosted = async () => {
      started = await imports.status(caid, id);
      return isRunning(started) || knownStatusOf(started) === importStatuses.completed;
    };
    await new IdempotentRequest({ isShared: true }).send(post, isPosted);
    const files = this.review!.imports!.map((one) => (one.id === id ? started! : one));
    this.review = { ...this.review!, imports: files };
    const done = isRunning(started!) ? await this.follow(id) : started;
    if (!done) return;
    if (knownStatusOf(done) !== importStatuses.completed) throw objection('imports.notPosted');
    reviews.tellChange(caid);
    // The wizard stays open if another file can be posted.
    if (!this.postableFile) await this.stage.open('prClosedReviewView');
  }

  private async remove(file: ImportFile) {
    const { caid } = this.review!;
    const question = {
      header: 'imports.remove.title',
      text: 'imports.remove.text',
      args: this.nameOf(file),
      id: 'removeImportFile',
    };
    const isConfirmed = await agreedToDelete(question);
    if (!isConfirmed) return;
    const errors = faultsIn(this.review!).length;
    const updated = await imports.remove(this.review!, file.id);
    importAnalytics.removeImported(this.review!, errors);
    this.review = updated;
    reviews.tellChange(caid);
  }

  private async load(caid: string) {
    const keptId = this.place && keptScreenState<number>(ID, this.place);
    const { storedId, copiedId } = recordIdsIn(this.stage.steps.place.subjectId);
    const id = keptId ?? storedId;
    const sourceId = id ?? copiedId;
    const isNew = id === undefined;
    const [source, closedReviews] = await Promise.all([
      sourceId === undefined ? newImport(caid) : imports.read(caid, sourceId),
      isNew ? reviews.list(caid, reviewStates.closed) : [],
    ]);
    const review: ImportedReview = isNew
      ? { ...source, reviewId: null, requestId: undefined, imports: [] }
      : source;
    const existingIds = new Set(closedReviews.map(({ reviewId }) => reviewId));
    this.newImportSave = createNewImportSave(caid, existingIds);
    this.savedDetails = new KnownRecord(detailsOf(review));
    runInAction(() =>
      Object.assign(this, {
        review,
        details: detailsOf(review),
        file: undefined,
        statusError: undefined,
      }),
    );
  }
}

/**
 * True if the service will never accept this file. The portal's service puts the original error
 * into a description. A 404 in there isn't caused by the file.
 */
export function isFileRefused(error: unknown): boolean {
  if (error instanceof FileFault) return true;
  const { status = 0, data } = (error as RemoteOperationError).causedBy ?? {};
  const description = `${data?.description ?? ''}`;
  if (description.includes('404 Not Found')) return false;
  return description.includes('400 Bad Request') || status === 400 || status === 403;
}

/** `existingIds` has the reviews that existed before, so none of them is the new one. */
const createNewImportSave = (caid: string, existingIds: ReadonlySet<number>) =>
  new IdempotentSave<ImportedReview, ImportedReview>({
    create: (review, requestId) => imports.create({ ...review, requestId }),
    find: async () => {
      const closedReviews = await reviews.list(caid, reviewStates.closed);
      const addedReviews = closedReviews.filter(
        ({ reviewId, isImported }) => isImported && !existingIds.has(reviewId),
      );
      return Promise.all(addedReviews.map(({ reviewId }) => imports.read(caid, reviewId)));
    },
    isIt: ({ title, reviewPeriod }, sent) =>
      title === sent.title && dayIn(reviewPeriod.startDate) === dayIn(sent.reviewPeriod.startDate),
    change: ({ reviewId }, review) => imports.update({ ...review, reviewId }),
  });

const askToPost = (file: string, count: number) =>
  agreedTo({
    id: 'prSubmitImportConfirmPrompt',
    header: 'imports.submit.title',
    text: 'imports.submit.text',
    args: [file, `${count}`],
    yes: 'imports.submit',
    status: 'INFORMATION',
  });

export const ImportWizardContext = createContext<ImportWizard | undefined>(undefined);
/** The context is always set inside the steps of the wizard. */
export const useImportWizard = (): ImportWizard => useContext(ImportWizardContext)!;
