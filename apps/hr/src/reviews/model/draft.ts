import { addDays, type Day, daysBetween, today } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { KnownRecord } from '@vandrel/framework/known-record';
import {
  cloneDeep,
  compact,
  difference,
  isEqual,
  isEqualWith,
  mapValues,
  unionBy,
} from 'es-toolkit';
import { computed, makeObservable, observableDeep, observableRef, runInAction, toJS } from 'mobx';
import {
  defaultScoringMethodId,
  noEndDay,
  reviewerTypeIds,
  reviewerTypes,
} from '../../data/review-codes';
import type {
  Question,
  QuestionTopic,
  Review,
  ReviewDefinition,
  ReviewEmployee,
  ReviewerType,
  ReviewPosition,
  ReviewSchedule,
  ScheduleType,
  ScoringMethod,
  Section,
} from '../../data/review-records';
import {
  durationTextOf,
  isRelativeToHireDate,
  relativeDays,
  type ScheduleKind,
  scheduleKindOf,
} from './days';
import { type EditableParts, editablePartsOf } from './editable-parts';
import { dateOnlyTimeOf, dayIn } from './local-time';
import {
  areWeightsRight,
  isFromLibrary,
  isWeighted,
  methodOf,
  methodsWith,
  questionsIn,
  titleOf,
} from './scoring';

export interface ReviewSetupData {
  employees: readonly ReviewEmployee[];
  positions: readonly ReviewPosition[];
  library: readonly QuestionTopic[];
  methods: readonly ScoringMethod[];
}

/** Identifies a section by its reviewer type and its ID. */
export interface SectionPlace {
  type: ReviewerType;
  sectionId: number;
}

/** The status of a review that nobody has started. */
const notStartedStatus = {
  isNew: true,
  status: 'upcoming',
  areAssessmentsCreated: false,
  isReviewStarted: false,
} as const;

const noReviewees = (): Review['reviewees'] => ({
  isAllEmployees: false,
  WEIds: [],
  positionEntIds: [],
});

export const newReview = (caId: string): Review => ({
  ...notStartedStatus,
  caId,
  title: '',
  description: '',
  reviewPeriod: {},
  reviewees: noReviewees(),
  schedules: { scheduleType: 'instance', isForever: true, recurrenceEndDate: null },
  definitions: {},
  reviewAdditionalReminders: [],
});

/**
 * Returns a copy of a review for another period. It has no chosen peers, no last days and no days
 * in the past, so the user must choose them again.
 */
export function copyOf(source: Review, now: Day = today()): Review {
  const { requestId: _sent, ...kept } = cloneDeep(source);
  const { definitions, schedules } = kept;
  delete definitions.peer?.revieweeToReviewers;
  if ((dayIn(schedules.recurrenceEndDate) ?? noEndDay) < now) schedules.recurrenceEndDate = null;
  for (const schedule of compact(reviewerTypes.map((type) => schedules[type]))) {
    if (isRelativeToHireDate(schedules.scheduleType)) continue;
    delete schedule.duration;
    if ((dayIn(schedule.startDate) ?? now) < now) delete schedule.startDate;
  }
  return { ...kept, ...notStartedStatus, isCopy: true };
}

/** The settings that each kind of schedule has for itself. */
type ScheduleSettings = Pick<Review, 'reviewPeriod' | 'schedules' | 'reviewAdditionalReminders'>;

const firstScheduleTypes = {
  custom: 'instance',
  anniversary: 'anniversaryYearly',
  newhire: 'newHire',
} as const satisfies Record<ScheduleKind, ScheduleType>;

const newScheduleSettings = (kind: ScheduleKind): ScheduleSettings => ({
  reviewPeriod:
    kind === 'newhire'
      ? { startDate: dateOnlyTimeOf(today()), endDate: `${noEndDay}T00:00:00` }
      : {},
  schedules: {
    scheduleType: firstScheduleTypes[kind],
    isForever: true,
    recurrenceEndDate: null,
  },
  reviewAdditionalReminders: [],
});

/** What a removed reviewer type had, and the kind of schedule that its days belong to. */
interface RemovedReviewer {
  kind: ScheduleKind;
  schedule: ReviewSchedule | undefined;
  definition: ReviewDefinition | undefined;
  reminder: Review['reviewAdditionalReminders'][number] | undefined;
  reminderIndex: number;
}

/**
 * A review that is being set up. All steps and drawers change this one record with `change`, and it
 * is saved as a whole. Components that read it are updated.
 */
export class ReviewDraft {
  readonly review: Review;
  /** Includes methods that were made for this review. */
  methods: readonly ScoringMethod[];
  readonly editableParts: EditableParts;
  private savedReview: Review;
  /** The review as it was opened, without later changes of colleagues. */
  private knownReview: KnownRecord<Review> | undefined = undefined;
  /**
   * What the user has replaced or removed: schedules, reviewees and reviewer types. It is restored
   * if they switch back.
   */
  private readonly settingsByKind = new Map<ScheduleKind, ScheduleSettings>();
  private replacedReviewees: Review['reviewees'] | undefined = undefined;
  private readonly removedReviewers = new Map<ReviewerType, RemovedReviewer>();

  constructor(
    private readonly openedReview: Review,
    readonly setupData: ReviewSetupData,
  ) {
    const { definitions } = openedReview;
    this.methods = reviewerTypes.reduce(
      (methods, type) => methodsWith(definitions[type]?.scoringMethod, methods),
      setupData.methods,
    );
    this.review = {
      ...openedReview,
      definitions: mapValues(definitions, (one) => one && editableDefinition(one)),
    };
    this.editableParts = editablePartsOf(openedReview);
    this.savedReview = cloneDeep(this.review);
    makeObservable<this, 'savedReview'>(this, {
      review: observableDeep,
      methods: observableRef,
      savedReview: observableRef,
      isDirty: computed,
    });
  }

  change(work: (review: Review) => unknown): void {
    runInAction(() => void work(this.review));
  }

  get isDirty(): boolean {
    return !isEqual(toJS(this.review), this.savedReview);
  }
  /** Treats the current state as saved, so that nothing counts as changed. */
  markAsSaved(): void {
    this.savedReview = toJS(this.review);
  }

  get scheduleKind(): ScheduleKind {
    return scheduleKindOf(this.review.schedules.scheduleType);
  }
  get chosenReviewerTypes(): readonly ReviewerType[] {
    return reviewerTypes.filter((type) => this.review.schedules[type]);
  }

  /**
   * Changes the kind of schedule. Each kind keeps its own days, which are restored if the user
   * switches back.
   */
  setKind(kind: ScheduleKind): void {
    const { scheduleKind: formerKind, chosenReviewerTypes } = this;
    if (kind === formerKind) return;
    this.change((review) => {
      const { reviewPeriod, schedules, reviewAdditionalReminders } = review;
      this.settingsByKind.set(formerKind, { reviewPeriod, schedules, reviewAdditionalReminders });
      const settings = this.settingsByKind.get(kind) ?? newScheduleSettings(kind);
      review.reviewPeriod = settings.reviewPeriod;
      review.schedules = { ...settings.schedules };
      for (const type of reviewerTypes) {
        if (chosenReviewerTypes.includes(type)) review.schedules[type] ??= {};
        else delete review.schedules[type];
      }
      const chosenTypeIds: number[] = chosenReviewerTypes.map((type) => reviewerTypeIds[type]);
      review.reviewAdditionalReminders = settings.reviewAdditionalReminders.filter(
        ({ reviewTypeId }) => chosenTypeIds.includes(reviewTypeId),
      );
      // New-hire reviews are always about all employees. The earlier choice is kept for other
      // kinds.
      if (kind === 'newhire') {
        this.replacedReviewees = review.reviewees;
        review.reviewees = { isAllEmployees: true, WEIds: [], positionEntIds: [] };
      } else if (formerKind === 'newhire') {
        review.reviewees = this.replacedReviewees ?? noReviewees();
      }
    });
  }

  /** If the reviewer type was removed before, its questions, days and reminder are restored. */
  addReviewer(type: ReviewerType): void {
    const removed = this.removedReviewers.get(type);
    this.change(({ schedules, definitions, reviewAdditionalReminders: reminders }) => {
      definitions[type] = removed?.definition ?? {
        sections: [newSection([])],
        topics: [],
        scoringMethodId: defaultScoringMethodId,
      };
      // The days and the reminder only fit the kind of schedule that they were made for.
      const restored = removed?.kind === this.scheduleKind ? removed : undefined;
      schedules[type] = restored?.schedule ?? {};
      if (restored?.reminder) reminders.splice(restored.reminderIndex, 0, restored.reminder);
    });
  }
  removeReviewer(type: ReviewerType): void {
    this.change(({ schedules, definitions, reviewAdditionalReminders: reminders }) => {
      const reminderIndex = reminders.findIndex(
        ({ reviewTypeId }) => reviewTypeId === reviewerTypeIds[type],
      );
      this.removedReviewers.set(type, {
        kind: this.scheduleKind,
        schedule: schedules[type],
        definition: definitions[type],
        reminderIndex,
        reminder: reminders[reminderIndex],
      });
      delete schedules[type];
      delete definitions[type];
      if (reminderIndex >= 0) reminders.splice(reminderIndex, 1);
    });
  }

  sectionAt({ type, sectionId }: SectionPlace): Section | undefined {
    return this.review.definitions[type]?.sections.find(
      (section) => section.sectionId === sectionId,
    );
  }
  addSection(type: ReviewerType): void {
    this.change(({ definitions }) => {
      const { sections } = definitions[type]!;
      const section = newSection(sections);
      sections.push(isWeighted({ sections }) ? { ...section, weight: 0 } : section);
    });
  }
  removeSection({ type, sectionId }: SectionPlace): void {
    this.change(({ definitions }) => {
      const definition = definitions[type]!;
      definition.sections = definition.sections.filter(
        (section) => section.sectionId !== sectionId,
      );
      // A single section has no weight.
      if (definition.sections.length === 1) delete definition.sections[0]!.weight;
    });
  }

  removeQuestion(place: SectionPlace, question: Question): void {
    this.change(() => {
      const section = this.sectionAt(place)!;
      section.questions = section.questions.filter((one) => one !== question);
    });
  }

  /** Returns another reviewer type whose questions can be copied. */
  questionSourceFor(type: ReviewerType): ReviewerType | undefined {
    return this.chosenReviewerTypes.find(
      (other) => other !== type && questionsIn(this.review.definitions[other]!).length > 0,
    );
  }
  copyQuestions(from: ReviewerType, to: ReviewerType): void {
    this.change(({ definitions }) => {
      const { sections, topics } = toJS(definitions[from]!);
      const copies = sections.map((section, index) => ({ ...section, sectionId: -index - 1 }));
      Object.assign(definitions[to]!, { sections: copies, topics });
    });
  }

  wordsOf(type: ReviewerType, question: Question): { text: string; topic: string } {
    const { library } = this.setupData;
    if (!isFromLibrary(question)) {
      const topic = this.review.definitions[type]?.topics?.find(
        ({ topicId }) => topicId === question.topicId,
      );
      return { text: question.text ?? '', topic: topic?.title ?? '' };
    }
    const topic = library.find(({ questions }) =>
      questions.some(({ questionId }) => questionId === question.questionId),
    );
    const libraryQuestion = topic?.questions.find(
      ({ questionId }) => questionId === question.questionId,
    );
    return { text: libraryQuestion?.text ?? question.text ?? '', topic: topic?.title ?? '' };
  }

  /** Returns a text like "1 - 5, Level of performance". */
  scoringTitle(type: ReviewerType): string {
    const method = methodOf(this.review.definitions[type]!, this.methods);
    return method ? titleOf(method) : '';
  }

  /** The number of reviewees, without those who were chosen by position. */
  get employeeCount(): number {
    const { isAllEmployees, WEIds } = this.review.reviewees;
    return isAllEmployees ? this.setupData.employees.filter(isActive).length : WEIds.length;
  }
  /** The number of reviewees who were chosen by name or by position. Each counts once. */
  get reviewedCount(): number {
    const { positionEntIds, WEIds } = this.review.reviewees;
    const positions = this.setupData.positions.filter(({ positionEntId }) =>
      positionEntIds.includes(positionEntId),
    );
    const chosenByPosition = positions.flatMap(({ workerIds }) => workerIds);
    return new Set([...WEIds, ...chosenByPosition]).size;
  }
  get daysUntilActive(): number {
    const { schedules } = this.review;
    const firstDays = compact(
      this.chosenReviewerTypes.map((type) => dayIn(schedules[type]?.startDate)),
    );
    const first = firstDays.sort()[0];
    return first ? daysBetween(today(), first) : 0;
  }

  /** After how many days at work new employees are reviewed. */
  get evaluationDays(): number {
    return Math.min(
      ...this.chosenReviewerTypes.map((type) => this.review.schedules[type]?.startModifier ?? 0),
    );
  }

  recordToSend(): Review {
    const review = toJS(this.review);
    review.title = review.title.trim();
    review.definitions = mapValues(review.definitions, (one) => one && this.withScores(one));
    const { scheduleKind } = this;
    if (scheduleKind === 'custom') return review;
    const { schedules, reviewPeriod } = review;
    const last = dayIn(reviewPeriod.endDate) ?? noEndDay;
    for (const type of this.chosenReviewerTypes) {
      const schedule = schedules[type]!;
      const { relativeStart, relativeEnd } = relativeDays(schedule, scheduleKind);
      const from = dayIn(reviewPeriod.startDate)!;
      const to = last === noEndDay ? noEndDay : addDays(last, relativeEnd);
      const duration =
        scheduleKind === 'anniversary' ? 365 + relativeEnd : durationTextOf({ from, to });
      Object.assign(schedule, {
        relativeStart,
        relativeEnd,
        startDate: reviewPeriod.startDate,
        duration,
      });
    }
    if (scheduleKind === 'newhire') schedules.evaluationPeriod = `${this.evaluationDays}`;
    return review;
  }

  /**
   * Saves the review without overwriting changes of colleagues. `read` returns the current version.
   * If both sides changed the same part, the user is told once.
   */
  async update(
    read: () => Promise<Review>,
    write: (review: Review) => Promise<unknown>,
  ): Promise<void> {
    const recordToSendOf = (review: Review) =>
      new ReviewDraft(review, this.setupData).recordToSend();
    this.knownReview ??= new KnownRecord(recordToSendOf(this.openedReview));
    const edited = this.recordToSend();
    const current = await read();
    if (this.breaksAnswers(current, edited)) throw objection('reviews.changed');
    const merged = this.knownReview.merged(recordToSendOf(current), edited);
    // If a colleague removed a reviewer type that was edited here, it is added again, with its days
    // and questions.
    const { schedules, definitions } = merged;
    for (const type of reviewerTypes.filter((one) => schedules[one] || definitions[one])) {
      schedules[type] ??= edited.schedules[type];
      definitions[type] ??= edited.definitions[type];
      const mergedDefinition = definitions[type];
      const editedDefinition = edited.definitions[type];
      if (!mergedDefinition || !editedDefinition) continue;
      const { sections } = mergedDefinition;
      if (areWeightsRight(sections)) continue;
      definitions[type] = {
        ...mergedDefinition,
        sections: weighedAs(editedDefinition.sections, sections),
      };
    }
    const hasArrived = async () => {
      const stored = await read();
      return isEqualWith(recordToSendOf(stored), merged, hasNewId);
    };
    await this.knownReview.send(edited, () =>
      new IdempotentRequest().send(() => write(merged), hasArrived),
    );
  }

  /**
   * True if a reviewer has started since the review was opened, and this change would remove
   * questions or reviewees that have answers.
   */
  private breaksAnswers(current: Review, edited: Review): boolean {
    if (!this.editableParts.questions || editablePartsOf(current).questions) return false;
    const openedRecord = new ReviewDraft(this.openedReview, this.setupData).recordToSend();
    const removedReviewees = [
      ...difference(openedRecord.reviewees.WEIds, edited.reviewees.WEIds),
      ...difference(openedRecord.reviewees.positionEntIds, edited.reviewees.positionEntIds),
    ];
    return removedReviewees.length > 0 || !isEqual(openedRecord.definitions, edited.definitions);
  }

  /**
   * Adds the current scores of a method that was made for this review, because several reviewer
   * types can share it.
   */
  private withScores(definition: ReviewDefinition): ReviewDefinition {
    const method = methodOf(definition, this.methods);
    if (!method) return definition;
    return {
      ...definition,
      scoringMethodId: method.id,
      scoringMethodTitle: titleOf(method),
      ...(method.id < 0 && { customScoringMethodDefinition: method }),
    };
  }
}

/** Employees without a status count as active. */
export const isActive = ({
  employmentStatus = 'ACTIVE',
}: Pick<ReviewEmployee, 'employmentStatus'>): boolean =>
  ['ACTV', 'ACTIVE'].includes(employmentStatus);

/** The next ID for a new section. IDs below 0 mean that the service hasn't assigned one yet. */
const nextId = (ids: readonly (number | undefined)[]) =>
  Math.min(0, ...ids.map((id = 0) => id)) - 1;
/** True if the service has replaced a temporary ID with its own. */
const hasNewId = (stored: unknown, sent: unknown, name?: PropertyKey) =>
  (/Id$/.test(`${String(name)}`) && Number(sent) < 0 && Number(stored) > 0) || undefined;
const newSection = (others: readonly Section[]): Section => ({
  sectionId: nextId(others.map(({ sectionId }) => sectionId)),
  name: '',
  questions: [],
});
/** New questions of the company also get temporary IDs below 0. */
export const newQuestionId = (definition: ReviewDefinition): number =>
  nextId(questionsIn(definition).map(({ questionId }) => questionId));

/**
 * Gives all sections the weights from `edited`, because the total must be 100. Sections that a
 * colleague removed are added again, and sections that they added get 0.
 */
function weighedAs(edited: readonly Section[], sections: readonly Section[]): Section[] {
  const weighted = edited.filter(({ weight = 0 }) => weight > 0);
  const weightById = new Map(weighted.map(({ sectionId, weight }) => [sectionId, weight]));
  const weightOfOthers = weighted.length > 0 ? 0 : undefined;
  const allSections = unionBy(sections, weighted, ({ sectionId }) => sectionId);
  return allSections.map((section) => ({
    ...section,
    weight: weightById.get(section.sectionId) ?? weightOfOthers,
  }));
}

/**
 * Prepares a definition for the form. Responses have a scoring method where requests need two IDs.
 */
function editableDefinition({ scoringMethod, ...definition }: ReviewDefinition): ReviewDefinition {
  const sections: Section[] = [];
  for (const section of cloneDeep(definition.sections))
    sections.push({ ...section, sectionId: section.sectionId ?? newSection(sections).sectionId });
  const copy: ReviewDefinition = { topics: [], ...definition, sections };
  // Saved questions of the company can all have the ID 0.
  for (const question of questionsIn(copy)) question.questionId ||= newQuestionId(copy);
  if (scoringMethod) {
    copy.scoringMethodId = scoringMethod.id;
    copy.reviewScoringMethodId = scoringMethod.reviewScoringMethodId;
  }
  return copy;
}
