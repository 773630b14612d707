import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import type { PromptAnswer, PunchPrompt } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import type { Key } from './texts/en';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** Hands back a list of `PromptAnswer`. */
    'vandrel.app.time.employee.drawers.PunchPromptDrawer': PromptContext;
  }
}

interface PromptContext {
  prompts: readonly PunchPrompt[];
  /** The punch that waits for the answers. */
  action: Key;
}

/** By the ids of the questions. */
interface Answers {
  [id: string]: string;
}

const questions = () =>
  new EditDrawer<Answers, PromptContext>({
    isQuick: true,
    open: () => ({}),
    save: (answers, { prompts }) =>
      prompts.flatMap(({ PunchPromptQuestionID, QuestionText, AnswerFieldType }): PromptAnswer[] => {
        const AnswerData = answers[PunchPromptQuestionID]?.trim();
        return AnswerData ? [{ QuestionText, AnswerData, AnswerFieldType }] : [];
      }),
  });

/** What the company asks its people when they punch. */
export const PunchPromptDrawer = observer(function PunchPromptDrawer() {
  const text = useText<Key>();
  const edit = useController(questions);
  const draw = (prompt: PunchPrompt) => {
    const { PunchPromptQuestionID, QuestionText, IsRequired, HasDefinedValues, DefinedValues } = prompt;
    const field = edit.field(`${PunchPromptQuestionID}`);
    const common = { ...field, label: QuestionText, required: IsRequired, error: text('app.time.punch.answerMissing') };
    const options = DefinedValues.map((value) => ({ value, header: value }));
    return (
      <QelField key={PunchPromptQuestionID} {...common} rows={3} autoId={`punchPrompt.${PunchPromptQuestionID}`}>
        {HasDefinedValues
          ? ({ name, required }) => (
              <QelVisualPickerGroup
                name={name}
                required={required}
                label={QuestionText}
                columns={2}
                value={field.value}
                options={options}
                onSelect={field.onChange}
              />
            )
          : undefined}
      </QelField>
    );
  };
  return (
    <EditFrame edit={edit} title={text('app.time.punch.questions')} save={edit.context?.action}>
      {() => edit.context!.prompts.map(draw)}
    </EditFrame>
  );
});
