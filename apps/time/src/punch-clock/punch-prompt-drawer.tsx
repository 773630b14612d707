import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import { answerTypes } from '@vandrel/time/codes';
import type { PromptAnswer, PunchPrompt } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import type { Key } from './texts/en';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** Returns a list of `PromptAnswer`. */
    'vandrel.app.time.employee.drawers.PunchPromptDrawer': PromptContext;
  }
}

interface PromptContext {
  prompts: readonly PunchPrompt[];
  /** The text of the button, which names the punch. */
  action: Key;
}

/** The answers by the position of the question. */
interface Answers {
  [index: string]: string;
}

const questions = () =>
  new EditDrawer<Answers, PromptContext>({
    skipsLeaveQuestion: true,
    open: () => ({}),
    save: (answers, { prompts }) =>
      prompts.flatMap(
        ({ QuestionText = '', AnswerFieldType = answerTypes.TEXT }, index): PromptAnswer[] => {
          const AnswerData = answers[index]?.trim();
          return AnswerData ? [{ QuestionText, AnswerData, AnswerFieldType }] : [];
        },
      ),
    returnsResult: true,
  });

/** Asks the company's questions at a punch. */
export const PunchPromptDrawer = observer(function PunchPromptDrawer() {
  const text = useText<Key>();
  const edit = useController(questions);
  const draw = (
    { QuestionText = '', IsRequired, HasDefinedValues, DefinedValues }: PunchPrompt,
    index: number,
  ) => {
    const field = edit.field(`${index}`);
    const common = {
      ...field,
      label: QuestionText,
      required: IsRequired,
      error: text('app.time.punch.answerMissing'),
    };
    return (
      <QelField key={index} {...common} rows={3} autoId={`punchPrompt.${index}`}>
        {HasDefinedValues && DefinedValues?.length
          ? ({ required }) => (
              <QelVisualPickerGroup
                {...field}
                required={required}
                label={QuestionText}
                columns={2}
                options={DefinedValues.map((value) => ({ value, header: value }))}
              />
            )
          : undefined}
      </QelField>
    );
  };
  return (
    <EditDrawerFrame edit={edit} title="app.time.punch.questions" save={edit.context?.action}>
      {() => edit.context!.prompts.map(draw)}
    </EditDrawerFrame>
  );
});
