import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { moved } from '@vandrel/framework/kit/reorderable-list';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import { hiringService } from '../../client';
import { HIRING_PREFERENCES_CHANGED, preferencesService } from '../client';
import type { Questionnaire, QuestionnaireDraft } from '../records';
import {
  draftOf,
  formOf,
  newQuestion,
  newQuestionnaire,
  type QuestionEntry,
  type QuestionnaireForm,
} from './questionnaire-form';
import type { Key } from './texts/en';

export type QuestionnaireName = Pick<Questionnaire, 'id' | 'title'>;

export interface QuestionnaireDrawerContext {
  caid: string;
  /** Missing for a new questionnaire. */
  questionnaireId?: string;
  /** Called after a new questionnaire was saved. */
  onAdded?(questionnaire: QuestionnaireName): void;
}

export const loadQuestionnaires = async (caid: string): Promise<QuestionnaireName[]> =>
  await hiringService.questionnaires({ caid });

const load = ({
  caid,
  questionnaireId,
}: QuestionnaireDrawerContext): Promise<QuestionnaireForm> | undefined =>
  questionnaireId === undefined
    ? undefined
    : preferencesService.questionnaire({ caid, questionnaireId }).then(formOf);

export class QuestionnaireEditor {
  readonly edit: EditDrawer<QuestionnaireForm, QuestionnaireDrawerContext> = new EditDrawer({
    open: (context) => load(context) ?? newQuestionnaire(),
    loadCurrent: load,
    save: (form, context) => this.save(draftOf(form), context),
    toast: 'questionnaire.saved',
    message: new DirtyPromptMessage('questionnaire.unsaved' satisfies Key),
  });
  addedQuestionId: string | undefined = undefined;
  private readonly creation = new IdempotentSave<QuestionnaireDraft, QuestionnaireName>({
    create: (draft, requestId) =>
      preferencesService.addQuestionnaire({ caid: this.caid }, { ...draft, requestId }),
    find: () => loadQuestionnaires(this.caid),
    idOf: ({ id }) => id,
    isIt: ({ title }, draft) => title === draft.title,
    change: async ({ id: questionnaireId }, draft) => {
      await preferencesService.saveQuestionnaire({ caid: this.caid, questionnaireId }, draft);
      return { id: questionnaireId, title: draft.title };
    },
  });

  constructor() {
    observed(this);
  }
  readonly connect = this.edit.connect;

  get isEdit(): boolean {
    return this.edit.context?.questionnaireId !== undefined;
  }
  private get caid() {
    return this.edit.context!.caid;
  }
  private get questions() {
    return this.edit.value!.questions;
  }

  add(): void {
    const question = newQuestion();
    this.addedQuestionId = question.id;
    this.change([...this.questions, question]);
  }
  set(id: string, change: Partial<QuestionEntry>): void {
    this.change(
      this.questions.map((question) =>
        question.id === id ? { ...question, ...change } : question,
      ),
    );
  }
  move(from: number, to: number): void {
    this.change(moved(this.questions, from, to));
  }
  remove({ id }: QuestionEntry): void {
    this.change(this.questions.filter((question) => question.id !== id));
  }

  private change(questions: readonly QuestionEntry[]) {
    this.edit.change({ questions });
  }

  private async save(
    draft: QuestionnaireDraft,
    { caid, questionnaireId, onAdded }: QuestionnaireDrawerContext,
  ) {
    if (questionnaireId !== undefined)
      return preferencesService.saveQuestionnaire({ caid, questionnaireId }, draft);
    const wasInDoubt = this.creation.isInDoubt;
    const added = await this.creation.save(draft);
    // The questionnaire was saved by an earlier try, which sent no event.
    if (wasInDoubt) tellChange(HIRING_PREFERENCES_CHANGED);
    onAdded?.(added);
    return added;
  }
}
