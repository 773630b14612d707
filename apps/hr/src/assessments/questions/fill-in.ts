import { DeviceProfile } from '@vandrel/framework/device';
import { EditForm } from '@vandrel/framework/edit-form';
import { DataError, objection } from '@vandrel/framework/errors';
import { onLeftAlone } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { isSame, Known } from '@vandrel/framework/known';
import { textBy } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { openOutside } from '@vandrel/framework/open-outside';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { toast } from '@vandrel/framework/toasts';
import { userInfo } from '@vandrel/framework/user';
import type { AnsweredQuestion, AnsweredSection, AssessmentQuestions, AssignedAssessment } from '../../data/assessments';
import { assessmentStatuses } from '../../data/review-codes';
import type { ScoringMethod } from '../../data/review-records';
import { openByPress } from '../../notes/files';
import { sayingChanged } from '../../reviews/data/saying-changed';
import { asksForScore, questionsIn, valuesOf } from '../../reviews/model/scoring';
import type { HrStage } from '../../stage/hr-stage';
import { assessments } from '../assessments-service';
import { assessmentReports, assessmentTimings } from '../reports';
import type { Key } from '../texts/en';

const textOf = textBy<Key>();

/** What somebody fills in: one assessment with its questions, and the scores that there are. */
export interface Sheet {
  caid: string;
  assigned: AssignedAssessment;
  asked: AssessmentQuestions;
  method: ScoringMethod | undefined;
}

/** Nothing for what is done, or whose time is over. */
export async function sheetOf(caid: string, id: string | undefined): Promise<Sheet | null> {
  const assigned = (await assessments.toReview(caid)).find(({ assessmentId }) => `${assessmentId}` === id);
  if (!assigned) return null;
  const { assessmentId } = assigned;
  const [asked, method] = await Promise.all([assessments.questions(caid, assessmentId), assessments.method(caid, assessmentId)]);
  // Without them a review would be submitted that lacks its scores.
  if (!method && asksForScore(asked)) throw new DataError('The scores are missing.');
  return { caid, assigned, asked, method };
}

/** By their place: questions of the company's own have no id. */
export const fieldOf = (kind: 'score' | 'text', section: number, question: number) => `${kind}-${section}-${question}`;
type Answers = Record<string, string>;

function answersIn({ sections }: AssessmentQuestions): Answers {
  const answers = sections.flatMap(({ questions }, section) =>
    questions.flatMap(({ score, writtenResponse }, at) => [
      [fieldOf('score', section, at), `${score?.value ?? ''}`],
      [fieldOf('text', section, at), writtenResponse ?? ''],
    ]),
  );
  return Object.fromEntries(answers);
}

const prompt = 'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt';
const place = 'Human Resources: Performance: Assigned to Me';

/** Saved as often as somebody likes, and submitted once. */
export class FillIn {
  readonly edit: EditForm<Answers>;
  readonly highest: number;
  private readonly submission = new SingleEntry();
  private readonly submitted = new Known<Answers>({});
  /** What the next save does instead. */
  private finish: ((answers: Answers) => Promise<void>) | undefined = undefined;

  constructor(
    readonly sheet: Sheet,
    private readonly stage: HrStage,
  ) {
    const { asked, method, assigned } = sheet;
    this.highest = Math.max(0, ...(method?.scoringValues.map(({ value }) => value) ?? []));
    this.edit = new EditForm<Answers>({
      start: answersIn(asked),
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
    const keep = () => void (this.edit.differs() && !this.edit.known.isInDoubt && this.edit.save());
    const keepIfHidden = () => document.hidden && keep();
    document.addEventListener('visibilitychange', keepIfHidden);
    return [() => document.removeEventListener('visibilitychange', keepIfHidden), onLeftAlone(keep)];
  }

  get scores() {
    return this.sheet.method ? valuesOf(this.sheet.method) : [];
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
    const { caid, assigned } = this.sheet;
    const { reviewId, assessmentId } = assigned;
    const address = this.edit.store().then(() => assessments.printAddress({ caid, reviewId, assessmentId }));
    return openByPress(() => openOutside(address));
  }

  async submit(): Promise<void> {
    const { edit, sheet, sections } = this;
    if (edit.isSending || !inject(FormManager).checkForm(edit.form)) return;
    if (!(await agreed(question()))) return;
    const words = (['title', 'body', 'cancelButton.text', 'submitButton.text'] as const).map((part) => textOf(`${prompt}.${part}`));
    assessmentReports.submit(place, sheet.assigned, words.join(' '), sections);
    assessmentTimings.beginSubmission();
    let isDone = false;
    this.finish = async (answers) => {
      await this.submission.send(
        () => this.submitted.send(answers, () => this.store(answers, true)),
        async () => (await assessments.questions(sheet.caid, sheet.assigned.assessmentId)).status === assessmentStatuses.completed,
      );
      // An earlier try had arrived: what has been written since stays where it can be read.
      const stored = this.submitted.newest;
      if (Object.entries(answers).some(([name, answer]) => !isSame(answer, stored[name]))) throw objection('assessments.asFirstSent');
      isDone = true;
    };
    await edit.save();
    this.finish = undefined;
    const { reviewTitle = '', assessmentId } = sheet.assigned;
    const count = questionsIn({ sections }).length;
    assessmentTimings.endSubmission(place, reviewTitle, count, isDone, userInfo().guid);
    if (!isDone) return;
    void toast('assessments.submitted');
    // Whoever has gone on meanwhile stays there.
    if (this.stage.steps.place.of === `${assessmentId}`) await this.stage.back?.open();
  }

  /** What was submitted there is done: saved again, it would be open once more. */
  private async read(): Promise<Answers> {
    const { caid, assigned } = this.sheet;
    const asked = await sayingChanged(assessments.questions(caid, assigned.assessmentId));
    if (asked.status === assessmentStatuses.completed && !this.submission.isInDoubt) throw objection('reviews.changed');
    return answersIn(asked);
  }

  private store(answers: Answers, isFinal = false) {
    const { caid, assigned } = this.sheet;
    return sayingChanged(assessments.save(caid, assigned.assessmentId, this.answered(answers), isFinal));
  }

  private answered(answers: Answers): AnsweredSection[] {
    const { asked, method } = this.sheet;
    const answerTo = (question: AnsweredQuestion, section: number, at: number): AnsweredQuestion => {
      const chosen = answers[fieldOf('score', section, at)];
      const written = answers[fieldOf('text', section, at)];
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
    return asked.sections.map((section, place) => ({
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
