import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { Columns } from './columns';
import type { GroupingViewProps } from './grouping-view';
import { QuestionFrame, useAnswer } from './question';
import type { AskedQuestion } from './questionnaire';
import { disableAddNewRow, isFixed, mapRows } from './rows';
import { type AnswerPlace, fieldNameOf } from './sheet';
import { SummaryRow } from './summary-row';
import type { Key } from './texts/en';
import { form5500FormId, useForm5500 } from './wizard';

/** A list of codes. Each code can be selected only once. */
export const CodeListGrouping = observer(function CodeListGrouping({
  grouping,
  questions: [question],
  place,
  isReadOnly,
}: GroupingViewProps) {
  const text = useText<Key>();
  const form = useForm5500();
  const { sheet } = form;
  const repeat = question?.repeat;
  if (!question || !repeat) return null;
  const rows = mapRows(form, repeat, place);
  const chosenCodes = compact(
    rows.map((row) => sheet.answerOf(question, { ...place, row })),
  ).sort();
  const name = testId('form5500', `${grouping.groupingId}`);
  if (isReadOnly)
    return (
      <SummaryRow
        label={grouping.summaryDisplayName || grouping.displayName}
        value={chosenCodes.join(' ')}
        testId={`${name}.codeSummary`}
      />
    );
  // Adding and removing rows doesn't change a field, so the form has to be told.
  const markFormChanged = () => inject(FormManager).setChanged(form5500FormId);
  const remove = (row: string) => {
    form.clearFindings(question, { ...place, row });
    sheet.removeRows(repeat, place, [row]);
    markFormChanged();
  };
  const add = () => {
    const row = sheet.addRow(repeat, place);
    markFormChanged();
    const fieldName = fieldNameOf(question, { ...place, row });
    // The new field can only get the focus after it is drawn.
    setTimeout(() => document.getElementsByName(fieldName)[0]?.focus());
  };
  return (
    <fieldset className="form5500-group">
      {grouping.displayName && <legend>{grouping.displayName}</legend>}
      {rows.length === 0 && <p>{text('form5500.noCodes')}</p>}
      <Columns count={question.columns > 1 ? question.columns : 2}>
        {rows.map((row, index) => {
          const code = sheet.answerOf(question, { ...place, row });
          return (
            <div key={row} className="form5500-code">
              <CodeControl
                question={question}
                place={{ ...place, row }}
                position={index + 1}
                chosenCodes={chosenCodes}
              />
              {!isFixed(form, question, { ...place, row }) && (
                <RowTool
                  icon="cross-close"
                  label={text('form5500.removeCode', code || index + 1)}
                  data-testid={`${name}.${row}.removeButton`}
                  onClick={() => remove(row)}
                />
              )}
            </div>
          );
        })}
      </Columns>
      <div>
        <QelButton
          kind="tertiary"
          icon="cross-plus"
          text={rows.length > 0 ? 'form5500.moreCodes' : 'form5500.selectCode'}
          autoId={`${name}.addButton`}
          disabled={disableAddNewRow(form, repeat, place)}
          onClick={add}
        />
      </div>
    </fieldset>
  );
});

interface CodeProps {
  question: AskedQuestion;
  place: AnswerPlace;
  position: number;
  /** The codes of all rows. */
  chosenCodes: readonly string[];
}

const CodeControl = observer(function CodeControl({
  question,
  place,
  position,
  chosenCodes,
}: CodeProps) {
  const text = useText<Key>();
  const form = useForm5500();
  const { id, value, message, control, answer } = useAnswer({ question, place });
  const options = (question.responseTextMap ?? []).filter(
    (option) => option.value === value || !chosenCodes.includes(option.value),
  );
  // A code from another system may not be among the options.
  const isOffered = options.some((option) => option.value === value);
  return (
    <QuestionFrame
      question={{ ...question, columns: 1 }}
      id={id}
      label={text('form5500.code', position)}
      message={message}
    >
      <select
        {...control}
        value={value}
        disabled={isFixed(form, question, place)}
        onChange={({ target }) => answer(target.value)}
      >
        <option value="">{text('form5500.choose')}</option>
        {value && !isOffered && <option value={value}>{value}</option>}
        {options.map((option) => (
          <option key={option.value} value={option.value}>
            {option.displayText}
          </option>
        ))}
      </select>
    </QuestionFrame>
  );
});
