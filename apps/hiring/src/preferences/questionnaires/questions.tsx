import './questionnaires.css';
import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { loadOnce } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import { preferencesService } from '../client';

const questionnaireOf = (questionnaireId: string) =>
  loadOnce(async (company) => {
    if (!company) return undefined;
    return preferencesService
      .questionnaire({ caid: company.caid, questionnaireId })
      .catch(logAndSwallow('The name of the questionnaire says enough.'));
  });

/**
 * Lists the questions of a questionnaire. Use the ID as the `key`, because the questions are loaded
 * only once.
 */
export const Questions = observer(function Questions({ id }: { id: string }) {
  const { load } = useController(() => questionnaireOf(id));
  const { questions = [] } = load.value ?? {};
  if (questions.length === 0) return null;
  return (
    <ul className="questionnaire-questions">
      {questions.map((question) => (
        <li key={question.id}>{question.text}</li>
      ))}
    </ul>
  );
});
