import { DeviceProfile } from '@vandrel/framework/device';
import { EditForm } from '@vandrel/framework/edit-form';
import { DataError, objection } from '@vandrel/framework/errors';
import { onIdleWarning } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { isSame, KnownRecord } from '@vandrel/framework/known-record';
import { translator } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { openOutside } from '@vandrel/framework/open-outside';
import { toast } from '@vandrel/framework/toasts';
import { userInfo } from '@vandrel/framework/user';
import type { AnsweredQuestion, AnsweredSection, AssessmentQuestions, AssignedAssessment } from '../../data/assessments';
import { assessmentStatuses } from '../../data/review-codes';
import type { ScoringMethod } from '../../data/review-records';
import { openOrShowError } from '../../notes/files';
import { explainReviewConflict } from '../../reviews/data/explain-review-conflict';
import { asksForScore, questionsIn, valuesOf } from '../../reviews/model/scoring';
import type { HrStage } from '../../stage/hr-stage';
import { assessmentAnalytics, assessmentTimings } from '../analytics';
import { assessments } from '../assessments-service';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

/** What somebody fills in: one assessment with its questions, and the scores that there are. */
export interface Questionnaire {
  caid: string;
  assigned: AssignedAssessment;
  questions: AssessmentQuestions;
  method: ScoringMethod | undefined;
}

/** Nothing for what is done, or whose time is over. */
export async function loadQuestionnaire(caid: string, id: string | undefined): Promise<Questionnaire | null> {
  const assigned = (await assessments.assignedAssessments(caid)).find(({ assessmentId }) => `${assessmentId}` === id);
  if (!assigned) return null;
  const { assessmentId } = assigned;
  const [questions, method] = await Promise.all([assessments.questions(caid, assessmentId), assessments.scoringMethod(caid, assessmentId)]);
  // Without them a review would be submitted that lacks its scores.
  if (!method && asksForScore(questions)) throw new DataError('The scores are missing.');
  return { caid, assigned, questions, method };
}

/** By their place: questions of the company's own have no id. */
export const answerFieldName = (kind: 'score' | 'text', section: number, question: number) => `${kind}-${section}-${question}`;
type Answers = Record<string, string>;

function answersIn({ sections }: AssessmentQuestions): Answers {
  const answers = sections.flatMap(({ questions }, section) =>
    questions.flatMap(({ score, writtenResponse }, at) => [
      [answerFieldName('score', section, at), `${score?.value ?? ''}`],
      [answerFieldName('text', section, at), writtenResponse ?? ''],
    ]),
  );
  return Object.fromEntries(answers);
}

const prompt = 'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt';
const place = 'Human Resources: Performance: Assigned to Me';

/** Saved as often as somebody likes, and submitted once. */
export class QuestionnaireController {
  readonly edit: EditForm<Answers>;
  readonly highest: number;
  private readonly submission = new IdempotentRequest();
  private readonly submitted = new KnownRecord<Answers>({});
  /** What the next save does instead. */
  private finish: ((answers: Answers) => Promise<void>) | undefined = undefined;

  constructor(
    readonly questionnaire: Questionnaire,
    private readonly stage: HrStage,
  ) {
    const { questions, method, assigned } = questionnaire;
    this.highest = Math.max(0, ...(method?.scoringValues.map(({ value }) => value) ?? []));
    this.edit = new EditForm<Answers>({
      start: answersIn(questions),
      isStored: true,
      // The same person may have gone on in another window, or on a phone.
      now: () => this.read(),
      save: (answers) => (this.finish ? this.finish(answers) : this.store(answers)),
      toast: () => (this.finish ? undefined : 'assessments.saved'),
      about: assigned.reviewTitle,
    });
  }

  /**
   * Whoever puts the phone away, or doesn't touch the page for long, is signed out after a while, and has nobody to press "Save". Until it
   * is submitted, only they read it.
   */
  connect() {
    const keep = () => void (this.edit.isDirty() && !this.edit.known.isInDoubt && this.edit.save());
    const keepIfHidden = () => document.hidden && keep();
    document.addEventListener('visibilitychange', keepIfHidden);
    return [() => document.removeEventListener('visibilitychange', keepIfHidden), onIdleWarning(keep)];
  }

  get scores() {
    return this.questionnaire.method ? valuesOf(this.questionnaire.method) : [];
  }

  /** The questions with what is entered now. */
  get sections(): AnsweredSection[] {
    return this.answered(this.edit.value);
  }

  /** The phone app has no windows for pages to print. */
  get mayPrint(): boolean {
    return !DeviceProfile.isNative;
  }

  /** What is printed is what is stored. */
  print(): Promise<void> {
    const { caid, assigned } = this.questionnaire;
    const { reviewId, assessmentId } = assigned;
    const address = this.edit.store().then(() => assessments.printAddress({ caid, reviewId, assessmentId }));
    return openOrShowError(() => openOutside(address));
  }

  async submit(): Promise<void> {
    const { edit, questionnaire, sections } = this;
    if (edit.isSending || !inject(FormManager).checkForm(edit.formId)) return;
    if (!(await agreed(question()))) return;
    const words = (['title', 'body', 'cancelButton.text', 'submitButton.text'] as const).map((part) => textOf(`${prompt}.${part}`));
    assessmentAnalytics.submit(place, questionnaire.assigned, words.join(' '), sections);
    assessmentTimings.beginSubmission();
    let isDone = false;
    this.finish = async (answers) => {
      await this.submission.send(
        () => this.submitted.send(answers, () => this.store(answers, true)),
        async () =>
          (await assessments.questions(questionnaire.caid, questionnaire.assigned.assessmentId)).status === assessmentStatuses.completed,
      );
      // An earlier try had arrived: what has been written since stays where it can be read.
      const stored = this.submitted.newest;
      if (Object.entries(answers).some(([name, answer]) => !isSame(answer, stored[name]))) throw objection('assessments.asFirstSent');
      isDone = true;
    };
    await edit.save();
    this.finish = undefined;
    const { reviewTitle = '', assessmentId } = questionnaire.assigned;
    const count = questionsIn({ sections }).length;
    assessmentTimings.endSubmission(place, reviewTitle, count, isDone, userInfo().guid);
    if (!isDone) return;
    void toast('assessments.submitted');
    // Whoever has gone on meanwhile stays there.
    if (this.stage.steps.place.subjectId === `${assessmentId}`) await this.stage.back?.open();
  }

  /** What was submitted there is done: saved again, it would be open once more. */
  private async read(): Promise<Answers> {
    const { caid, assigned } = this.questionnaire;
    const asked = await explainReviewConflict(assessments.questions(caid, assigned.assessmentId));
    if (asked.status === assessmentStatuses.completed && !this.submission.isInDoubt) throw objection('reviews.changed');
    return answersIn(asked);
  }

  private store(answers: Answers, isFinal = false) {
    const { caid, assigned } = this.questionnaire;
    return explainReviewConflict(assessments.save(caid, assigned.assessmentId, this.answered(answers), isFinal));
  }

  private answered(answers: Answers): AnsweredSection[] {
    const { questions, method } = this.questionnaire;
    const answerTo = (question: AnsweredQuestion, section: number, at: number): AnsweredQuestion => {
      const chosen = answers[answerFieldName('score', section, at)];
      const written = answers[answerFieldName('text', section, at)];
      const value = Number(chosen);
      const meant = method?.scoringValues.find((one) => one.value === value);
      // One that there is no more keeps its words, but not its id, for as long as nobody chooses another.
      const stored = question.score?.value === value ? question.score : undefined;
      const title = (meant ?? stored)?.title;
      const description = title ? `${value}, ${title}` : (stored?.description ?? `${value}`);
      return {
        ...question,
        score: chosen ? { id: meant?.id, value, description } : null,
        writtenResponse: written || (question.isWrittenResponseRequired ? '' : question.writtenResponse),
      };
    };
    return questions.sections.map((section, place) => ({
      ...section,
      questions: section.questions.map((question, at) => answerTo(question, place, at)),
    }));
  }
}

const question = () =>
  new VandrelMessage(
    'vandrel.app.humanresources.dialogs.assessmentSubmitConfirmPrompt',
    `${prompt}.body`,
    'INFORMATION',
    [
      { actionId: 'cancelButton', actionName: `${prompt}.cancelButton.text`, isDefault: false },
      { actionId: 'submitButton', actionName: `${prompt}.submitButton.text`, isDefault: true },
    ],
    `${prompt}.title`,
  );
