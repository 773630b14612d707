import './questionnaires.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { questionTypes } from '../codes';
import { useFocusWhenAdded } from '../focus-when-added';
import { QuestionnaireEditor } from './questionnaire-editor';
import { choicesIn, type QuestionEntry } from './questionnaire-form';
import type { Key } from './texts/en';

export const QuestionnaireDrawer = observer(function QuestionnaireDrawer() {
  const text = useText<Key>();
  const editor = useController(() => new QuestionnaireEditor());
  const { edit } = editor;
  return (
    <EditDrawerFrame edit={edit} title={editor.isEdit ? 'questionnaire.edit' : 'questionnaire.add'}>
      {({ questions }) => {
        const nameOf = (question: QuestionEntry) =>
          text('questionnaire.question', questions.indexOf(question) + 1);
        return (
          <div className="questionnaire">
            <QelField
              {...edit.field('title')}
              label="questionnaire.title"
              required
              error="questionnaire.titleMissing"
            >
              {(control) => <input {...control} maxLength={200} />}
            </QelField>
            <p>{text('questionnaire.titleText')}</p>
            <h3>{text('questionnaire.questions')}</h3>
            <QelReorderableList
              label={text('questionnaire.questions')}
              items={questions}
              idOf={({ id }) => id}
              nameOf={nameOf}
              isFixed={questions.length === 1}
              hasButtons
              onMove={editor.move}
              remove={
                questions.length > 1
                  ? {
                      label: (name) => text('questionnaire.question.remove', name),
                      take: editor.remove,
                    }
                  : undefined
              }
            >
              {(question) => (
                <Question question={question} label={nameOf(question)} editor={editor} />
              )}
            </QelReorderableList>
            <div>
              <QelButton icon="cross-plus" text="questionnaire.question.add" onClick={editor.add} />
            </div>
          </div>
        );
      }}
    </EditDrawerFrame>
  );
});

interface QuestionProps {
  question: QuestionEntry;
  label: string;
  editor: QuestionnaireEditor;
}

function Question({
  question: { id, text: questionText, type, choices, isRequired },
  label,
  editor,
}: QuestionProps) {
  const field = useFocusWhenAdded<HTMLTextAreaElement>(id === editor.addedQuestionId);
  return (
    <div className="questionnaire-question">
      <QelField
        name={`text.${id}`}
        label={label}
        required
        error="questionnaire.questionMissing"
        value={questionText}
        onChange={(value) => editor.set(id, { text: value })}
      >
        {(control) => <textarea {...control} ref={field} rows={2} maxLength={1000} />}
      </QelField>
      <QelField
        name={`type.${id}`}
        label="questionnaire.type"
        value={type}
        options={Object.values(questionTypes).map((code) => [
          code,
          `questionnaire.type.${code}` satisfies Key,
        ])}
        onChange={(value) => editor.set(id, { type: value })}
      />
      {type === questionTypes.choice && (
        <QelField
          name={`choices.${id}`}
          label="questionnaire.choices"
          required
          error="questionnaire.choicesMissing"
          isWrong={choicesIn(choices).length < 2}
          value={choices}
          onChange={(value) => editor.set(id, { choices: value })}
          rows={4}
        />
      )}
      <QelCheck
        name={`isRequired.${id}`}
        label="questionnaire.required"
        value={isRequired}
        onChange={(value) => editor.set(id, { isRequired: value })}
      />
    </div>
  );
}
