import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { openDrawer } from '@vandrel/framework/drawers';
import { list } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { HIRING_PREFERENCES_CHANGED, preferencesService } from '../client';
import { loadQuestionnaires, type QuestionnaireName } from './questionnaire-editor';
import { QuestionnaireMenu } from './questionnaire-menu';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export class Questionnaires {
  readonly messages = 'hiringQuestionnaires';
  readonly list = list<QuestionnaireName>()({
    key: ({ id }) => id,
    load: ({ caid }) => loadQuestionnaires(caid),
    columns: {
      title: { text: 'questionnaire.title', search: true },
      menu: { text: 'questionnaire.options', hasTools: true, draw: QuestionnaireMenu },
    },
    follows: HIRING_PREFERENCES_CHANGED,
  });
  readonly removing = new Action(
    (questionnaire: QuestionnaireName) => this.remove(questionnaire),
    this.messages,
  );
  private caid = '';

  connect(place: Place) {
    this.caid = place.company?.caid ?? '';
    return this.list.connect(place);
  }

  /** Opens a questionnaire, or the form for a new one. */
  open = (questionnaire?: QuestionnaireName): void => {
    openDrawer('vandrel.app.candidatemanagement.drawers.questionnaire', {
      caid: this.caid,
      questionnaireId: questionnaire?.id,
    });
  };

  private async remove({ id: questionnaireId, title }: QuestionnaireName) {
    const isConfirmed = await agreedToDelete({
      header: 'questionnaire.delete',
      text: 'questionnaire.deleteText',
      args: title,
    });
    if (!isConfirmed) return;
    const { caid } = this;
    const isStillThere = async () => {
      const questionnaires = await loadQuestionnaires(caid);
      return questionnaires.some(({ id }) => id === questionnaireId);
    };
    await ensureDeleted(
      preferencesService.removeQuestionnaire({ caid, questionnaireId }),
      isStillThere,
    );
    void toast(textOf('questionnaire.deleted', title));
  }
}
