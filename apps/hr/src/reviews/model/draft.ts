import { addDays, type Day, daysBetween, today } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { KnownRecord } from '@vandrel/framework/known-record';
import { cloneDeep, compact, difference, isEqual, isEqualWith, mapValues, unionBy } from 'es-toolkit';
import { computed, makeObservable, observableDeep, observableRef, runInAction, toJS } from 'mobx';
import { defaultScoringMethodId, noEndDay, reviewerTypeIds, reviewerTypes } from '../../data/review-codes';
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
import { durationTextOf, isRelativeToHireDate, relativeDays, type ScheduleKind, scheduleKindOf } from './days';
import { type EditableParts, editablePartsOf } from './editable-parts';
import { dateOnlyTimeOf, dayIn } from './local-time';
import { areWeightsRight, isFromLibrary, isWeighted, methodOf, methodsWith, questionsIn, titleOf } from './scoring';

/** What a review is put together from. */
export interface ReviewSetupData {
  employees: readonly ReviewEmployee[];
  positions: readonly ReviewPosition[];
  library: readonly QuestionTopic[];
  methods: readonly ScoringMethod[];
}

/** Whose questions a section belongs to, and which it is. */
export interface SectionPlace {
  type: ReviewerType;
  sectionId: number;
}

/** Nobody has taken part in it yet. */
const unbegun = { isNew: true, status: 'upcoming', areAssessmentsCreated: false, isReviewStarted: false } as const;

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

/** The same for another time, except for what is dropped here: who reviews whose peers is chosen anew, and so is what has an end. */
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
  reviewPeriod: kind === 'newhire' ? { startDate: dateOnlyTimeOf(today()), endDate: `${noEndDay}T00:00:00` } : {},
  schedules: {
    scheduleType: kind === 'custom' ? 'instance' : kind === 'newhire' ? 'newHire' : 'anniversaryYearly',
    isForever: true,
    recurrenceEndDate: null,
  },
  reviewAdditionalReminders: [],
});

/** Reviewers who were taken out, and the kind of days that theirs belong to. */
interface LeftOut {
  kind: ScheduleKind;
  schedule: ReviewSchedule | undefined;
  definition: ReviewDefinition | undefined;
  reminder: Review['reviewAdditionalReminders'][number] | undefined;
  at: number;
}

/**
 * A review that somebody sets up: one record, which all steps and drawers change in place and which is sent as a whole. What they read of
 * it they follow; they change it with `change`.
 */
export class ReviewDraft {
  readonly review: Review;
  /** Also those that somebody has made for this review. */
  methods: readonly ScoringMethod[];
  readonly editableParts: EditableParts;
  private before: Review;
  /** As it was opened: what others have changed since doesn’t show here. */
  private known: KnownRecord<Review> | undefined = undefined;
  /** What somebody has turned away from, as they left it: kinds of days, people and reviewers. */
  private readonly planned = new Map<ScheduleKind, Planned>();
  private chosen: Review['reviewees'] | undefined = undefined;
  private readonly left = new Map<ReviewerType, LeftOut>();

  constructor(
    private readonly opened: Review,
    readonly setupData: ReviewSetupData,
  ) {
    const review = opened;
    const { definitions } = review;
    this.methods = reviewerTypes.reduce((methods, type) => methodsWith(definitions[type]?.scoringMethod, methods), setupData.methods);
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
  /** As it is now, there is nothing to lose. */
  markAsSaved(): void {
    this.before = toJS(this.review);
  }

  get scheduleKind(): ScheduleKind {
    return scheduleKindOf(this.review.schedules.scheduleType);
  }
  get chosenReviewerTypes(): readonly ReviewerType[] {
    return reviewerTypes.filter((type) => this.review.schedules[type]);
  }

  /** What was planned for another kind of days says nothing about these. Whoever turns back to it finds it again. */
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
      review.reviewAdditionalReminders = planned.reviewAdditionalReminders.filter(({ reviewTypeId }) =>
        chosenReviewerTypes.some((type) => reviewerTypeIds[type] === reviewTypeId),
      );
      // Only of new people is everybody meant, without anybody having said so.
      if (kind === 'newhire') this.chosen = reviewees;
      if (kind === 'newhire') review.reviewees = { isAllEmployees: true, WEIds: [], positionEntIds: [] };
      else if (former === 'newhire') review.reviewees = this.chosen ?? { isAllEmployees: false, WEIds: [], positionEntIds: [] };
    });
  }

  /** Whoever has taken reviewers out by mistake finds their questions, days and reminder as they were. */
  setReviewer(type: ReviewerType, isIn: boolean): void {
    this.change(({ schedules, definitions, reviewAdditionalReminders: reminders }) => {
      const { scheduleKind } = this;
      if (isIn) {
        const left = this.left.get(type);
        const days = left?.kind === scheduleKind ? left : undefined;
        schedules[type] = days?.schedule ?? {};
        definitions[type] = left?.definition ?? { sections: [newSection([])], topics: [], scoringMethodId: defaultScoringMethodId };
        if (days?.reminder) reminders.splice(days.at, 0, days.reminder);
        return;
      }
      const at = reminders.findIndex(({ reviewTypeId }) => reviewTypeId === reviewerTypeIds[type]);
      this.left.set(type, { kind: scheduleKind, schedule: schedules[type], definition: definitions[type], at, reminder: reminders[at] });
      delete schedules[type];
      delete definitions[type];
      if (at >= 0) reminders.splice(at, 1);
    });
  }

  sectionAt({ type, sectionId }: SectionPlace): Section | undefined {
    return this.review.definitions[type]?.sections.find((section) => section.sectionId === sectionId);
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
      definition.sections = definition.sections.filter((section) => section.sectionId !== sectionId);
      // One alone has no weight.
      if (definition.sections.length === 1) delete definition.sections[0]!.weight;
    });
  }

  removeQuestion(place: SectionPlace, question: Question): void {
    this.change(() => {
      const section = this.sectionAt(place)!;
      section.questions = section.questions.filter((one) => one !== question);
    });
  }

  /** Whose questions others could begin with. */
  questionSourceFor(type: ReviewerType): ReviewerType | undefined {
    return this.chosenReviewerTypes.find((other) => other !== type && questionsIn(this.review.definitions[other]!).length > 0);
  }
  copyQuestions(from: ReviewerType, to: ReviewerType): void {
    this.change(({ definitions }) => {
      const { sections, topics } = toJS(definitions[from]!);
      const copies = sections.map((section, at) => ({ ...section, sectionId: -at - 1 }));
      Object.assign(definitions[to]!, { sections: copies, topics });
    });
  }

  /** What a question asks, and under which heading. */
  wordsOf(type: ReviewerType, question: Question): { text: string; topic: string } {
    const { library } = this.setupData;
    if (!isFromLibrary(question)) {
      const topic = this.review.definitions[type]?.topics?.find(({ topicId }) => topicId === question.topicId);
      return { text: question.text ?? '', topic: topic?.title ?? '' };
    }
    const topic = library.find(({ questions }) => questions.some(({ questionId }) => questionId === question.questionId));
    const known = topic?.questions.find(({ questionId }) => questionId === question.questionId);
    return { text: known?.text ?? question.text ?? '', topic: topic?.title ?? '' };
  }

  /** "1 - 5, Level of performance". */
  scoringTitle(type: ReviewerType): string {
    const method = methodOf(this.review.definitions[type]!, this.methods);
    return method ? titleOf(method) : '';
  }

  /** How many are reviewed; those of chosen positions are not counted. */
  get employeeCount(): number {
    const { isAllEmployees, WEIds } = this.review.reviewees;
    return isAllEmployees ? this.setupData.employees.filter(isActive).length : WEIds.length;
  }
  /** With those of chosen positions, each once. */
  get reviewedCount(): number {
    const { positionEntIds, WEIds } = this.review.reviewees;
    const positions = this.setupData.positions.filter(({ positionEntId }) => positionEntIds.includes(positionEntId));
    return new Set([...WEIds, ...positions.flatMap(({ workerIds }) => workerIds)]).size;
  }
  get daysUntilActive(): number {
    const first = this.chosenReviewerTypes.flatMap((type) => dayIn(this.review.schedules[type]?.startDate) ?? []).sort()[0];
    return first ? daysBetween(today(), first) : 0;
  }

  /** After how many days at work people who have just begun are reviewed. */
  get evaluationDays(): number {
    return Math.min(...this.chosenReviewerTypes.map((type) => this.review.schedules[type]?.startModifier ?? 0));
  }

  /** The whole record as the service wants it. */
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
      const duration = scheduleKind === 'anniversary' ? 365 + relativeEnd : durationTextOf({ from, to });
      Object.assign(schedule, { relativeStart, relativeEnd, startDate: reviewPeriod.startDate, duration });
    }
    if (scheduleKind === 'newhire') schedules.evaluationPeriod = `${this.evaluationDays}`;
    return review;
  }

  /**
   * With what others have changed since it was opened: `read` resolves with how it is by now. Where that was edited here, too, the user
   * is told once.
   */
  async update(read: () => Promise<Review>, write: (review: Review) => Promise<unknown>): Promise<void> {
    const sentFor = (review: Review) => new ReviewDraft(review, this.setupData).recordToSend();
    this.known ??= new KnownRecord(sentFor(this.opened));
    const edited = this.recordToSend();
    const now = await read();
    if (this.breaksAnswers(now, edited)) throw objection('reviews.changed');
    const value = this.known.merged(sentFor(now), edited);
    // Whom a colleague has taken out, and somebody goes on with here, answer again: with their days and their questions.
    const { schedules, definitions } = value;
    for (const type of reviewerTypes.filter((one) => schedules[one] || definitions[one])) {
      schedules[type] ??= edited.schedules[type];
      definitions[type] ??= edited.definitions[type];
      const [joined, own] = [definitions[type], edited.definitions[type]];
      if (joined && own && !areWeightsRight(joined.sections))
        definitions[type] = { ...joined, sections: weighedAs(own.sections, joined.sections) };
    }
    const hasArrived = async () => isEqualWith(sentFor(await read()), value, hasNewId);
    await this.known.send(edited, () => new IdempotentRequest().send(() => write(value), hasArrived));
  }

  /** Somebody has begun to answer since it was opened: answers belong to their questions and people. */
  private breaksAnswers(now: Review, edited: Review): boolean {
    if (!this.editableParts.questions || editablePartsOf(now).questions) return false;
    const before = new ReviewDraft(this.opened, this.setupData).recordToSend();
    const isLeftOut = (['WEIds', 'positionEntIds'] as const).some(
      (whom) => difference(before.reviewees[whom], edited.reviewees[whom]).length > 0,
    );
    return isLeftOut || !isEqual(before.definitions, edited.definitions);
  }

  /** Scores that somebody has made for this review go along as they are now: several kinds of reviewers may share them. */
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

/** Left out, nothing speaks against it. */
export const isActive = ({ employmentStatus = 'ACTIVE' }: Pick<ReviewEmployee, 'employmentStatus'>): boolean =>
  ['ACTV', 'ACTIVE'].includes(employmentStatus);

/** The service tells sections apart by ids: those that it has not given are below 0. */
const nextId = (ids: readonly (number | undefined)[]) => Math.min(0, ...ids.map((id = 0) => id)) - 1;
/** Once it has arrived, it has one. */
const hasNewId = (stored: unknown, sent: unknown, name?: PropertyKey) =>
  (/Id$/.test(`${String(name)}`) && Number(sent) < 0 && Number(stored) > 0) || undefined;
const newSection = (others: readonly Section[]): Section => ({
  sectionId: nextId(others.map(({ sectionId }) => sectionId)),
  name: '',
  questions: [],
});
/** The same goes for a company's own questions. */
export const newQuestionId = (definition: ReviewDefinition): number => nextId(questionsIn(definition).map(({ questionId }) => questionId));

/** Weights make 100 together: all are as in `own`, also those of sections that a colleague has taken out or added. */
function weighedAs(own: readonly Section[], sections: readonly Section[]): Section[] {
  const weighed = own.filter(({ weight = 0 }) => weight > 0);
  const weights = new Map(weighed.map(({ sectionId, weight }) => [sectionId, weight]));
  const others = weighed.length > 0 ? 0 : undefined;
  const all = unionBy(sections, weighed, ({ sectionId }) => sectionId);
  return all.map((section) => ({ ...section, weight: weights.get(section.sectionId) ?? others }));
}

/** The service answers a scoring method where it wants to be told two ids. */
function editable({ scoringMethod, ...definition }: ReviewDefinition): ReviewDefinition {
  const sections: Section[] = [];
  for (const section of cloneDeep(definition.sections))
    sections.push({ ...section, sectionId: section.sectionId ?? newSection(sections).sectionId });
  const copy: ReviewDefinition = { topics: [], ...definition, sections };
  // Stored ones of the company's own may all have 0.
  for (const question of questionsIn(copy)) question.questionId ||= newQuestionId(copy);
  if (scoringMethod) {
    copy.scoringMethodId = scoringMethod.id;
    copy.reviewScoringMethodId = scoringMethod.reviewScoringMethodId;
  }
  return copy;
}
