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
  assessment: AssignedAssessment;
  questions: AssessmentQuestions;
  method: ScoringMethod | undefined;
}

/** Returns null if the assessment was already submitted or its last day has passed. */
export async function loadQuestionnaire(
  caid: string,
  id: string | undefined,
): Promise<Questionnaire | null> {
  const assignedAssessments = await assessments.assignedAssessments(caid);
  const assessment = assignedAssessments.find(({ assessmentId }) => `${assessmentId}` === id);
  if (!assessment) return null;
  const { assessmentId } = assessment;
  const [questions, method] = await Promise.all([
    assessments.questions(caid, assessmentId),
    assessments.scoringMethod(caid, assessmentId),
  ]);
  // Without the scores, the user could submit a review that lacks them.
  if (!method && asksForScore(questions)) throw new DataError('The scores are missing.');
  return { caid, assessment, questions, method };
}

/**
 * The name of an answer's field. It contains positions, because the company's own questions have no
 * ID.
 */
export const answerFieldName = (kind: 'score' | 'text', section: number, question: number) =>
  `${kind}-${section}-${question}`;
type Answers = Record<string, string>;

function answersIn({ sections }: AssessmentQuestions): Answers {
  const answers = sections.flatMap(({ questions }, sectionIndex) =>
    questions.flatMap(({ score, writtenResponse }, index) => [
      [answerFieldName('score', sectionIndex, index), `${score?.value ?? ''}`],
      [answerFieldName('text', sectionIndex, index), writtenResponse ?? ''],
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
  /** True while the user submits the assessment. A normal save keeps it open. */
  private isSubmitting = false;
  /** True once the service has the answers that the user submitted. */
  private isSubmitted = false;

  constructor(
    readonly questionnaire: Questionnaire,
    private readonly stage: HrStage,
  ) {
    const { questions, method, assessment } = questionnaire;
    this.highest = Math.max(0, ...(method?.scoringValues.map(({ value }) => value) ?? []));
    this.edit = new EditForm<Answers>({
      start: answersIn(questions),
      isStored: true,
      // The user may have changed the answers in another window or on a phone.
      loadCurrent: () => this.read(),
      save: (answers) => (this.isSubmitting ? this.storeFinal(answers) : this.store(answers)),
      toast: () => (this.isSubmitting ? undefined : 'assessments.saved'),
      about: assessment.reviewTitle,
    });
  }

  /**
   * Saves changes when the page is hidden or the user is idle, because they are signed out after a
   * while. Until the assessment is submitted, only the reviewer can read it.
   */
  connect() {
    const saveChanges = () => {
      if (this.edit.isDirty() && !this.edit.knownRecord.isInDoubt) void this.edit.save();
    };
    const saveIfHidden = () => {
      if (document.hidden) saveChanges();
    };
    document.addEventListener('visibilitychange', saveIfHidden);
    return [
      () => document.removeEventListener('visibilitychange', saveIfHidden),
      onIdleWarning(saveChanges),
    ];
  }

  get scores() {
    return this.questionnaire.method ? valuesOf(this.questionnaire.method) : [];
  }

  /** The questions with the current answers. */
  get sections(): AnsweredSection[] {
    return this.sectionsWith(this.edit.value);
  }

  /** False in the phone app, which can't open a window for the page to print. */
  get mayPrint(): boolean {
    return !DeviceProfile.isNative;
  }

  /** Saves first, because the service prints the saved answers. */
  print(): Promise<void> {
    const { caid, assessment } = this.questionnaire;
    const { reviewId, assessmentId } = assessment;
    const address = this.edit
      .store()
      .then(() => assessments.printAddress({ caid, reviewId, assessmentId }));
    return openOrShowError(() => openOutside(address));
  }

  async submit(): Promise<void> {
    const { edit, questionnaire, sections } = this;
    if (edit.isSending || !inject(FormManager).checkForm(edit.formId)) return;
    const isConfirmed = await agreed(submitQuestion());
    if (!isConfirmed) return;
    assessmentAnalytics.submit(place, questionnaire.assessment, promptText(), sections);
    assessmentTimings.beginSubmission();
    this.isSubmitting = true;
    this.isSubmitted = false;
    await edit.save();
    this.isSubmitting = false;
    const { reviewTitle = '', assessmentId } = questionnaire.assessment;
    const count = questionsIn({ sections }).length;
    assessmentTimings.endSubmission(place, reviewTitle, count, this.isSubmitted, userInfo().guid);
    if (!this.isSubmitted) return;
    void toast('assessments.submitted');
    // Goes back only if the user is still on this page.
    if (this.stage.steps.place.subjectId === `${assessmentId}`) await this.stage.back?.open();
  }

  /** Throws if the assessment was submitted elsewhere, because saving it would reopen it. */
  private async read(): Promise<Answers> {
    const { caid, assessment } = this.questionnaire;
    const current = await explainReviewConflict(
      assessments.questions(caid, assessment.assessmentId),
    );
    const isCompleted = current.status === assessmentStatuses.completed;
    if (isCompleted && !this.submission.isInDoubt) throw objection('reviews.changed');
    return answersIn(current);
  }

  private store(answers: Answers, { isFinal } = { isFinal: false }): Promise<void> {
    const { caid, assessment } = this.questionnaire;
    const sections = this.sectionsWith(answers);
    return explainReviewConflict(
      assessments.save(caid, assessment.assessmentId, sections, { isFinal }),
    );
  }

  /** Submits the assessment. If the response is lost, checks whether it was submitted. */
  private async storeFinal(answers: Answers): Promise<void> {
    const { caid, assessment } = this.questionnaire;
    const send = () => this.submitted.send(answers, () => this.store(answers, { isFinal: true }));
    const hasArrived = async () => {
      const current = await assessments.questions(caid, assessment.assessmentId);
      return current.status === assessmentStatuses.completed;
    };
    await this.submission.send(send, hasArrived);
    // An earlier try was saved. Answers that were changed since then stay in the form, so that the
    // user can still read them.
    const stored = this.submitted.newest;
    const isChanged = Object.entries(answers).some(
      ([name, answer]) => !isSame(answer, stored[name]),
    );
    if (isChanged) throw objection('assessments.asFirstSent');
    this.isSubmitted = true;
  }

  private sectionsWith(answers: Answers): AnsweredSection[] {
    const { questions, method } = this.questionnaire;
    return questions.sections.map((section, sectionIndex) => ({
      ...section,
      questions: section.questions.map((question, index) => {
        const chosenScore = answers[answerFieldName('score', sectionIndex, index)] ?? '';
        const written = answers[answerFieldName('text', sectionIndex, index)] ?? '';
        const unchangedText = question.isWrittenResponseRequired ? '' : question.writtenResponse;
        return {
          ...question,
          score: scoreOf(question, chosenScore, method),
          writtenResponse: written || unchangedText,
        };
      }),
    }));
  }
}

/** Returns the chosen score as the service needs it. Null if none is chosen. */
function scoreOf(
  question: AnsweredQuestion,
  chosenScore: string,
  method: ScoringMethod | undefined,
): AnsweredQuestion['score'] {
  if (!chosenScore) return null;
  const value = Number(chosenScore);
  const known = method?.scoringValues.find((one) => one.value === value);
  // A score that no longer exists keeps its title but not its ID, until the user chooses another.
  const stored = question.score?.value === value ? question.score : undefined;
  const title = (known ?? stored)?.title;
  const description = title ? `${value}, ${title}` : (stored?.description ?? `${value}`);
  return { id: known?.id, value, description };
}

/** The texts of the question before the submission, for analytics. */
const promptText = () =>
  (['title', 'body', 'cancelButton.text', 'submitButton.text'] as const)
    .map((part) => textOf(`${prompt}.${part}`))
    .join(' ');

const submitQuestion = () =>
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
