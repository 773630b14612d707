import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import type { QuestionnaireName } from './questionnaire-editor';
import type { Questionnaires } from './questionnaires';
import type { Key } from './texts/en';

export const QuestionnairesContext = createContext<Questionnaires | undefined>(undefined);

export const QuestionnaireMenu = observer(function QuestionnaireMenu({
  row,
}: {
  row: QuestionnaireName;
}) {
  const text = useText<Key>();
  const { open, removing } = useContext(QuestionnairesContext)!;
  const options = () => [
    { text: 'questionnaire.edit', onClick: () => open(row) },
    {
      text: 'qel.core.label.delete',
      disabled: removing.isRunning,
      onClick: () => removing.run(row),
    },
  ];
  return <QelRowMenu label={text('questionnaire.optionsFor', row.title)} options={options} />;
});
