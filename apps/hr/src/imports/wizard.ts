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
import type { HrStage } from '../stage/hr-stage';
import { importAnalytics } from './analytics';
import { faultsIn } from './faults';
import { followImport, isRunning, stateOf } from './following';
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
  refused = 0;
  /** Set if the status of a file couldn't be loaded. */
  statusError: unknown = undefined;
  readonly removing = new Action((file: ImportFile) => this.remove(file), 'remove-file-error');
  readonly posting = new Action(() => this.post(), 'post-import-error');
  readonly leaving = new Action(async () => {
    await this.save();
    await this.stage.open('prClosedReviewView');
  }, 'save-and-exit-import-error');
  /** The upload of the chosen file. */
  private sending = new IdempotentRequest();
  private once: IdempotentSave<ImportedReview, ImportedReview> | undefined = undefined;
  private known = new KnownRecord({} as ImportDetails);
  private place: Place | undefined = undefined;

  constructor(private readonly stage: HrStage) {
    makeObservable(this, {
      review: observableRef,
      details: observableRef,
      file: observableRef,
      refused: observable,
      statusError: observableRef,
    });
  }

  connect(place: Place) {
    this.place = place;
    const arrival = reaction(
      () => this.steps.shown?.id,
      (to, from) => {
        // The firm's staff don't return here after a reload. For them, the kept ID would also apply
        // to the next import.
        if (this.isStored && !isStaff()) keepScreenState(ID, place, this.review!.reviewId);
        if (from !== 'upload' || to !== 'details') return;
        importAnalytics.backToDetails(this.review!, this.file ? 1 : 0);
        this.pick(undefined);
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
  get postable(): ImportFile | undefined {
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
    const at = this.review!.imports!.findIndex((one) => one.id === id);
    return name || textOf('imports.file.unnamed', at + 1);
  }

  change(details: Partial<ImportDetails>): void {
    this.details = { ...this.details!, ...details };
  }
  pick(file: File | undefined): void {
    // Removes the message about the previous or a missing file.
    inject(ServerMessageService).getRegisteredClearMessagesHandler(this.steps.messageArea)?.();
    this.sending = new IdempotentRequest();
    this.file = file;
  }

  private refuseFile() {
    runInAction(() => {
      this.file = undefined;
      this.refused += 1;
    });
  }

  async save(): Promise<void> {
    if (this.isStored && this.known.has(this.details!)) return;
    if (this.isStored) await this.readAnew();
    const { review, details } = this;
    const { title, from, to, Manager, Self } = details!;
    if (Manager === undefined && Self === undefined) throw objection('imports.reviewers.missing');
    const sent: ImportedReview = {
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
    const stored = await this.known.send(details!, () =>
      this.isStored ? imports.update(sent) : this.once!.save(sent),
    );
    this.review = stored;
    this.known = new KnownRecord(detailsOf(stored));
    // What the user typed during the save stays in the form, and isn't saved yet.
    if (this.details === details) this.change(detailsOf(stored));
    reviews.tellChange(sent.caid);
  }

  /** Reads the import again, so that changes of colleagues aren't overwritten. */
  private async readAnew(): Promise<void> {
    const { caid, reviewId } = this.review!;
    const now = await imports.read(caid, reviewId!);
    const { value, isDisputed } = this.known.catchUp(detailsOf(now), this.details!);
    this.review = now;
    this.change(value);
    if (isDisputed) throw changedMeanwhileError();
  }

  /** Uploads the chosen file. The service then checks its rows. */
  async upload(): Promise<void> {
    const { caid, reviewId, imports: known = [] } = this.review!;
    importAnalytics.openSummary(this.review!, this.file ? 1 : 0);
    if (!this.file && known.length === 0) throw objection('imports.fileMissing');
    if (!this.file) return;
    const chosen = this.file;
    let started: ImportFile | undefined;
    const send = async () => {
      started = await explainFileFaults(imports.upload(caid, reviewId!, chosen));
    };
    const isThere = async () => {
      const { imports: all = [] } = await imports.read(caid, reviewId!);
      started = all.find(
        ({ id, name }) => (!name || name === chosen.name) && !known.some((one) => one.id === id),
      );
      return started !== undefined;
    };
    try {
      await this.sending.send(send, isThere);
    } catch (error) {
      if (!isFileRefused(error)) throw error;
      this.refuseFile();
      throw (error as RemoteOperationError).messageGroup ? error : objection('imports.refused');
    }
    this.review = {
      ...this.review!,
      imports: [...known.filter(({ id }) => id !== started!.id), started!],
    };
    this.pick(undefined);
  }

  /** Waits for all files that the service is still checking or posting. */
  followAll(): void {
    this.statusError = undefined;
    for (const file of this.review?.imports ?? []) if (isRunning(file)) void this.follow(file.id);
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
      const stored = await imports.read(caid, reviewId!);
      if (!isHere()) return undefined;
      this.review = stored;
      if (
        done.status === importStatuses.pendingApproval ||
        done.status === importStatuses.errorValidating
      )
        importAnalytics.finish(stored, done);
      return stored.imports?.find(({ id }) => id === importId) ?? done;
    } catch (error) {
      Tracker.errors.log(error);
      if (isHere()) this.statusError = error;
      return undefined;
    }
  }

  private async post() {
    const { caid } = this.review!;
    const { id, validRecordCount } = this.postable!;
    const isConfirmed = await askToPost(this.nameOf(this.postable!), validRecordCount);
    if (!isConfirmed) return;
    let started: ImportFile | undefined;
    const post = async () => {
      started = await explainReviewConflict(imports.post(caid, id));
    };
    const isPosted = async () => {
      started = await imports.status(caid, id);
      return isRunning(started) || stateOf(started) === importStatuses.completed;
    };
    await new IdempotentRequest({ isShared: true }).send(post, isPosted);
    const files = this.review!.imports!.map((one) => (one.id === id ? started! : one));
    this.review = { ...this.review!, imports: files };
    const done = isRunning(started!) ? await this.follow(id) : started;
    if (!done) return;
    if (stateOf(done) !== importStatuses.completed) throw objection('imports.notPosted');
    reviews.tellChange(caid);
    // The wizard stays open if another file can be posted.
    if (!this.postable) await this.stage.open('prClosedReviewView');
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
    const left = await imports.remove(this.review!, file.id);
    importAnalytics.removeImported(this.review!, errors);
    this.review = left;
    reviews.tellChange(caid);
  }

  private async load(caid: string) {
    const known = this.place && keptScreenState<number>(ID, this.place);
    const [, copied, stored] =
      /^(?:copy-(\d+)|(\d+))$/.exec(this.stage.steps.place.subjectId ?? 'new') ?? [];
    const id = known ?? stored;
    const source = id ?? copied;
    const [found, closed] = await Promise.all([
      source === undefined ? newImport(caid) : imports.read(caid, source),
      id === undefined ? reviews.list(caid, reviewStates.closed) : [],
    ]);
    const review: ImportedReview =
      id === undefined ? { ...found, reviewId: null, requestId: undefined, imports: [] } : found;
    this.once = onceIn(caid, new Set(closed.map(({ reviewId }) => reviewId)));
    this.known = new KnownRecord(detailsOf(review));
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

const onceIn = (caid: string, known: ReadonlySet<number>) =>
  new IdempotentSave<ImportedReview, ImportedReview>({
    create: (review, requestId) => imports.create({ ...review, requestId }),
    find: async () => {
      const all = await reviews.list(caid, reviewStates.closed);
      const added = all.filter(({ reviewId, isImported }) => isImported && !known.has(reviewId));
      return Promise.all(added.map(({ reviewId }) => imports.read(caid, reviewId)));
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
