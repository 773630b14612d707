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
const unbegun = {
  isNew: true,
  status: 'upcoming',
  areAssessmentsCreated: false,
  isReviewStarted: false,
} as const;

export const newReview = (caId: string): Review => ({
  ...unbegun,
  caId,
  title: '',
  description: '',
  reviewPeriod: {},
  reviewees: { isAllEmployees: false, WEIds: [], positionEntIds: [] },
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
  return { ...kept, ...unbegun, isCopy: true };
}

type Planned = Pick<Review, 'reviewPeriod' | 'schedules' | 'reviewAdditionalReminders'>;

const unplanned = (kind: ScheduleKind): Planned => ({
  reviewPeriod:
    kind === 'newhire'
      ? { startDate: dateOnlyTimeOf(today()), endDate: `${noEndDay}T00:00:00` }
      : {},
  schedules: {
    scheduleType:
      kind === 'custom' ? 'instance' : kind === 'newhire' ? 'newHire' : 'anniversaryYearly',
    isForever: true,
    recurrenceEndDate: null,
  },
  reviewAdditionalReminders: [],
});

/** What a removed reviewer type had, and the kind of schedule that its days belong to. */
interface LeftOut {
  kind: ScheduleKind;
  schedule: ReviewSchedule | undefined;
  definition: ReviewDefinition | undefined;
  reminder: Review['reviewAdditionalReminders'][number] | undefined;
  at: number;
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
  private before: Review;
  /** The review as it was opened, without later changes of colleagues. */
  private known: KnownRecord<Review> | undefined = undefined;
  /**
   * What the user has replaced or removed: schedules, reviewees and reviewer types. It is restored
   * if they switch back.
   */
  private readonly planned = new Map<ScheduleKind, Planned>();
  private chosen: Review['reviewees'] | undefined = undefined;
  private readonly left = new Map<ReviewerType, LeftOut>();

  constructor(
    private readonly opened: Review,
    readonly setupData: ReviewSetupData,
  ) {
    const review = opened;
    const { definitions } = review;
    this.methods = reviewerTypes.reduce(
      (methods, type) => methodsWith(definitions[type]?.scoringMethod, methods),
      setupData.methods,
    );
    this.review = { ...review, definitions: mapValues(definitions, (one) => one && editable(one)) };
    this.editableParts = editablePartsOf(review);
    this.before = cloneDeep(this.review);
    makeObservable<this, 'before'>(this, {
      review: observableDeep,
      methods: observableRef,
      before: observableRef,
      isDirty: computed,
    });
  }

  change(work: (review: Review) => unknown): void {
    runInAction(() => void work(this.review));
  }

  get isDirty(): boolean {
    return !isEqual(toJS(this.review), this.before);
  }
  /** Treats the current state as saved, so that nothing counts as changed. */
  markAsSaved(): void {
    this.before = toJS(this.review);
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
    const { scheduleKind: former, chosenReviewerTypes } = this;
    if (kind === former) return;
    this.change((review) => {
      const { reviewPeriod, reviewees, schedules, reviewAdditionalReminders } = review;
      this.planned.set(former, { reviewPeriod, schedules, reviewAdditionalReminders });
      const planned = this.planned.get(kind) ?? unplanned(kind);
      review.reviewPeriod = planned.reviewPeriod;
      review.schedules = { ...planned.schedules };
      for (const type of reviewerTypes) {
        if (chosenReviewerTypes.includes(type)) review.schedules[type] ??= {};
        else delete review.schedules[type];
      }
      review.reviewAdditionalReminders = planned.reviewAdditionalReminders.filter(
        ({ reviewTypeId }) =>
          chosenReviewerTypes.some((type) => reviewerTypeIds[type] === reviewTypeId),
      );
      // New-hire reviews are always about all employees. The earlier choice is kept for other
      // kinds.
      if (kind === 'newhire') this.chosen = reviewees;
      if (kind === 'newhire')
        review.reviewees = { isAllEmployees: true, WEIds: [], positionEntIds: [] };
      else if (former === 'newhire')
        review.reviewees = this.chosen ?? { isAllEmployees: false, WEIds: [], positionEntIds: [] };
    });
  }

  /**
   * Adds or removes a reviewer type. If it is added again, its questions, days and reminder are
   * restored.
   */
  setReviewer(type: ReviewerType, isIn: boolean): void {
    this.change(({ schedules, definitions, reviewAdditionalReminders: reminders }) => {
      const { scheduleKind } = this;
      if (isIn) {
        const left = this.left.get(type);
        const days = left?.kind === scheduleKind ? left : undefined;
        schedules[type] = days?.schedule ?? {};
        definitions[type] = left?.definition ?? {
          sections: [newSection([])],
          topics: [],
          scoringMethodId: defaultScoringMethodId,
        };
        if (days?.reminder) reminders.splice(days.at, 0, days.reminder);
        return;
      }
      const at = reminders.findIndex(({ reviewTypeId }) => reviewTypeId === reviewerTypeIds[type]);
      this.left.set(type, {
        kind: scheduleKind,
        schedule: schedules[type],
        definition: definitions[type],
        at,
        reminder: reminders[at],
      });
      delete schedules[type];
      delete definitions[type];
      if (at >= 0) reminders.splice(at, 1);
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
      sections.push({ ...newSection(sections), ...(isWeighted({ sections }) && { weight: 0 }) });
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
    const known = topic?.questions.find(({ questionId }) => questionId === question.questionId);
    return { text: known?.text ?? question.text ?? '', topic: topic?.title ?? '' };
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
    return new Set([...WEIds, ...positions.flatMap(({ workerIds }) => workerIds)]).size;
  }
  get daysUntilActive(): number {
    const first = this.chosenReviewerTypes
      .flatMap((type) => dayIn(this.review.schedules[type]?.startDate) ?? [])
      .sort()[0];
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
    const sentFor = (review: Review) => new ReviewDraft(review, this.setupData).recordToSend();
    this.known ??= new KnownRecord(sentFor(this.opened));
    const edited = this.recordToSend();
    const now = await read();
    if (this.breaksAnswers(now, edited)) throw objection('reviews.changed');
    const value = this.known.merged(sentFor(now), edited);
    // If a colleague removed a reviewer type that was edited here, it is added again, with its days
    // and questions.
    const { schedules, definitions } = value;
    for (const type of reviewerTypes.filter((one) => schedules[one] || definitions[one])) {
      schedules[type] ??= edited.schedules[type];
      definitions[type] ??= edited.definitions[type];
      const [joined, own] = [definitions[type], edited.definitions[type]];
      if (joined && own && !areWeightsRight(joined.sections))
        definitions[type] = { ...joined, sections: weighedAs(own.sections, joined.sections) };
    }
    const hasArrived = async () => isEqualWith(sentFor(await read()), value, hasNewId);
    await this.known.send(edited, () =>
      new IdempotentRequest().send(() => write(value), hasArrived),
    );
  }

  /**
   * True if a reviewer has started since the review was opened, and this change would remove
   * questions or reviewees that have answers.
   */
  private breaksAnswers(now: Review, edited: Review): boolean {
    if (!this.editableParts.questions || editablePartsOf(now).questions) return false;
    const before = new ReviewDraft(this.opened, this.setupData).recordToSend();
    const isLeftOut = (['WEIds', 'positionEntIds'] as const).some(
      (whom) => difference(before.reviewees[whom], edited.reviewees[whom]).length > 0,
    );
    return isLeftOut || !isEqual(before.definitions, edited.definitions);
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
 * Gives all sections the weights from `own`, because the total must be 100. Sections that a
 * colleague removed are added again, and sections that they added get 0.
 */
function weighedAs(own: readonly Section[], sections: readonly Section[]): Section[] {
  const weighed = own.filter(({ weight = 0 }) => weight > 0);
  const weights = new Map(weighed.map(({ sectionId, weight }) => [sectionId, weight]));
  const others = weighed.length > 0 ? 0 : undefined;
  const all = unionBy(sections, weighed, ({ sectionId }) => sectionId);
  return all.map((section) => ({ ...section, weight: weights.get(section.sectionId) ?? others }));
}

/**
 * Prepares a definition for the form. Responses have a scoring method where requests need two IDs.
 */
function editable({ scoringMethod, ...definition }: ReviewDefinition): ReviewDefinition {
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
