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
import type {
  AnsweredQuestion,
  AnsweredSection,
  AssessmentQuestions,
  AssignedAssessment,
} from '../../data/assessments';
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

export interface Questionnaire {
  caid: string;
  assigned: AssignedAssessment;
  questions: AssessmentQuestions;
  method: ScoringMethod | undefined;
}

/** Returns null if the assessment was already submitted or its last day has passed. */
export async function loadQuestionnaire(
  caid: string,
  id: string | undefined,
): Promise<Questionnaire | null> {
  const assignedAssessments = await assessments.assignedAssessments(caid);
  const assigned = assignedAssessments.find(({ assessmentId }) => `${assessmentId}` === id);
  if (!assigned) return null;
  const { assessmentId } = assigned;
  const [questions, method] = await Promise.all([
    assessments.questions(caid, assessmentId),
    assessments.scoringMethod(caid, assessmentId),
  ]);
  // Without the scores, the user could submit a review that lacks them.
  if (!method && asksForScore(questions)) throw new DataError('The scores are missing.');
  return { caid, assigned, questions, method };
}

/**
 * The name of an answer's field. It contains positions, because the company's own questions have no
 * ID.
 */
export const answerFieldName = (kind: 'score' | 'text', section: number, question: number) =>
  `${kind}-${section}-${question}`;
type Answers = Record<string, string>;

function answersIn({ sections }: AssessmentQuestions): Answers {
  const answers = sections.flatMap(({ questions }, section) =>
    questions.flatMap(({ score, writtenResponse }, index) => [
      [answerFieldName('score', section, index), `${score?.value ?? ''}`],
      [answerFieldName('text', section, index), writtenResponse ?? ''],
    ]),
  );
  return Object.fromEntries(answers);
}

const prompt =
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt';
const place = 'Human Resources: Performance: Assigned to Me';

/**
 * Controls the form in which a reviewer answers the questions. It can be saved many times, but
 * submitted only once.
 */
export class QuestionnaireController {
  readonly edit: EditForm<Answers>;
  readonly highest: number;
  private readonly submission = new IdempotentRequest();
  private readonly submitted = new KnownRecord<Answers>({});
  /** Runs instead of the normal save while the user submits the assessment. */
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
      // The user may have changed the answers in another window or on a phone.
      now: () => this.read(),
      save: (answers) => (this.finish ? this.finish(answers) : this.store(answers)),
      toast: () => (this.finish ? undefined : 'assessments.saved'),
      about: assigned.reviewTitle,
    });
  }

  /**
   * Saves changes when the page is hidden or the user is idle, because they are signed out after a
   * while. Until the assessment is submitted, only the reviewer can read it.
   */
  connect() {
    const keep = () => void (this.edit.isDirty() && !this.edit.known.isInDoubt && this.edit.save());
    const keepIfHidden = () => document.hidden && keep();
    document.addEventListener('visibilitychange', keepIfHidden);
    return [
      () => document.removeEventListener('visibilitychange', keepIfHidden),
      onIdleWarning(keep),
    ];
  }

  get scores() {
    return this.questionnaire.method ? valuesOf(this.questionnaire.method) : [];
  }

  /** The questions with the current answers. */
  get sections(): AnsweredSection[] {
    return this.answered(this.edit.value);
  }

  /** False in the phone app, which can't open a window for the page to print. */
  get mayPrint(): boolean {
    return !DeviceProfile.isNative;
  }

  /** Saves first, because the service prints the saved answers. */
  print(): Promise<void> {
    const { caid, assigned } = this.questionnaire;
    const { reviewId, assessmentId } = assigned;
    const address = this.edit
      .store()
      .then(() => assessments.printAddress({ caid, reviewId, assessmentId }));
    return openOrShowError(() => openOutside(address));
  }

  async submit(): Promise<void> {
    const { edit, questionnaire, sections } = this;
    if (edit.isSending || !inject(FormManager).checkForm(edit.formId)) return;
    const isConfirmed = await agreed(question());
    if (!isConfirmed) return;
    const words = (['title', 'body', 'cancelButton.text', 'submitButton.text'] as const).map(
      (part) => textOf(`${prompt}.${part}`),
    );
    assessmentAnalytics.submit(place, questionnaire.assigned, words.join(' '), sections);
    assessmentTimings.beginSubmission();
    let isDone = false;
    this.finish = async (answers) => {
      await this.submission.send(
        () => this.submitted.send(answers, () => this.store(answers, true)),
        async () =>
          (await assessments.questions(questionnaire.caid, questionnaire.assigned.assessmentId))
            .status === assessmentStatuses.completed,
      );
      // An earlier try was saved. Answers that were changed since then stay in the form, so that
      // the user can still read them.
      const stored = this.submitted.newest;
      if (Object.entries(answers).some(([name, answer]) => !isSame(answer, stored[name])))
        throw objection('assessments.asFirstSent');
      isDone = true;
    };
    await edit.save();
    this.finish = undefined;
    const { reviewTitle = '', assessmentId } = questionnaire.assigned;
    const count = questionsIn({ sections }).length;
    assessmentTimings.endSubmission(place, reviewTitle, count, isDone, userInfo().guid);
    if (!isDone) return;
    void toast('assessments.submitted');
    // Goes back only if the user is still on this page.
    if (this.stage.steps.place.subjectId === `${assessmentId}`) await this.stage.back?.open();
  }

  /** Throws if the assessment was submitted elsewhere, because saving it would reopen it. */
  private async read(): Promise<Answers> {
    const { caid, assigned } = this.questionnaire;
    const asked = await explainReviewConflict(assessments.questions(caid, assigned.assessmentId));
    if (asked.status === assessmentStatuses.completed && !this.submission.isInDoubt)
      throw objection('reviews.changed');
    return answersIn(asked);
  }

  private store(answers: Answers, isFinal = false) {
    const { caid, assigned } = this.questionnaire;
    return explainReviewConflict(
      assessments.save(caid, assigned.assessmentId, this.answered(answers), isFinal),
    );
  }

  private answered(answers: Answers): AnsweredSection[] {
    const { questions, method } = this.questionnaire;
    const answerTo = (
      question: AnsweredQuestion,
      section: number,
      at: number,
    ): AnsweredQuestion => {
      const chosen = answers[answerFieldName('score', section, at)];
      const written = answers[answerFieldName('text', section, at)];
      const value = Number(chosen);
      const meant = method?.scoringValues.find((one) => one.value === value);
      // A score that no longer exists keeps its title but not its ID, until the user chooses
      // another.
      const stored = question.score?.value === value ? question.score : undefined;
      const title = (meant ?? stored)?.title;
      const description = title ? `${value}, ${title}` : (stored?.description ?? `${value}`);
      return {
        ...question,
        score: chosen ? { id: meant?.id, value, description } : null,
        writtenResponse:
          written || (question.isWrittenResponseRequired ? '' : question.writtenResponse),
      };
    };
    return questions.sections.map((section, place) => ({
      ...section,
      questions: section.questions.map((question, index) => answerTo(question, place, index)),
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
