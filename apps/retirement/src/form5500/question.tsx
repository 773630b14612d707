import { FieldFrame } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { omit } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type ClipboardEvent, type ComponentType, type ReactNode, useId, useState } from 'react';
import { DigitsInput } from '../shared/digits-input';
import { isRequired } from './faults';
import { form5500TestIds } from './ids';
import { type AskedQuestion, editedSectionIdOf } from './questionnaire';
import { controlTypes } from './records';
import { type AnswerPlace, fieldNameOf } from './sheet';
import { answerTextOf } from './summary';
import { SummaryRow } from './summary-row';
import type { Key } from './texts/en';
import { Tip } from './tip';
import { fieldValue, formatWhileTyping, pastedFigure } from './values';
import { useForm5500 } from './wizard';

export interface QuestionProps {
  question: AskedQuestion;
  place: AnswerPlace;
}

/** Shows a question. It is a field while its section is being edited, and a text otherwise. */
export const Question = observer(function Question({ question, place }: QuestionProps) {
  const form = useForm5500();
  if (form.sheet.isHidden(question, place)) return null;
  if (form.isSectionDisabled(editedSectionIdOf(question), place.row) || question.calcExpression)
    return <Summary question={question} place={place} />;
  const Control = controls[question.type] ?? TextControl;
  return <Control question={question} place={place} />;
});

const Summary = observer(function Summary({ question, place }: QuestionProps) {
  const { answerKey, summaryDisplayName, displayName, tooltip, responseTextMap } = question;
  const label =
    summaryDisplayName ||
    displayName ||
    (question.type === controlTypes.checkbox && responseTextMap?.[0]?.displayText) ||
    undefined;
  return (
    <SummaryRow
      label={label}
      value={answerTextOf(useForm5500(), question, place)}
      tooltip={tooltip}
      testId={testId(form5500TestIds.CONTROL.SUMMARY, answerKey)}
    />
  );
});

/** The message for an answer with a finding from the agency's check. It replaces other errors. */
const findingTexts: Record<string, Key | undefined> = {
  warning: 'retirement.5500.generic.dolWarning.field.message',
  error: 'retirement.5500.generic.dolError.field.message',
  stop: 'retirement.5500.generic.dolError.field.message',
};
/** Returns what the field of a question needs. */
export function useAnswer({ question, place }: QuestionProps) {
  const form = useForm5500();
  const [isLeft, setIsLeft] = useState(false);
  const [fieldFault, setFieldFault] = useState<Key>();
  const id = useId();
  const text = useText();
  const [finding] = form.findingsAbout(question, place);
  const isChecked = isLeft || form.hasTried;
  const answerFault = isChecked ? form.faultOf(question, place) : undefined;
  const isWrong = finding !== undefined || fieldFault !== undefined || answerFault !== undefined;
  const messageKey = fieldFault ?? findingTexts[finding?.severity ?? ''] ?? answerFault;
  const message = messageKey && text(messageKey);
  return {
    id,
    message,
    value: form.sheet.fieldValueOf(question, place),
    isWrong,
    answer: (value: string) => form.answer(question, place, value),
    /**
     * For errors that only the field can detect, such as an incomplete date. The answer doesn't
     * change.
     */
    setFieldFault,
    /** The attributes of the field. */
    control: {
      id,
      name: fieldNameOf(question, place),
      'aria-invalid': isWrong,
      'aria-describedby': message && `${id}-error`,
      onBlur: () => setIsLeft(true),
    },
  };
}

interface FrameProps {
  question: AskedQuestion;
  id: string;
  label?: string;
  message?: string;
  isRequired?: boolean;
  children: ReactNode;
}

/** The frame around a field, with its label and error. */
export function QuestionFrame({
  question,
  id,
  label,
  message,
  isRequired: required = isRequired(question),
  children,
}: FrameProps) {
  const { columns, tooltip } = question;
  return (
    <div data-span={columns > 1 ? columns : undefined}>
      <FieldFrame className="qel-field" id={id} label={label} required={required} message={message}>
        {children}
        <Tip text={tooltip} slot="info" />
      </FieldFrame>
    </div>
  );
}

/** Returns the name for screen readers if the field has no visible label. */
function useHiddenLabel({
  displayName,
  answerKey,
  summaryDisplayName,
}: AskedQuestion): string | undefined {
  const text = useText<Key>();
  if (displayName?.trim()) return undefined;
  return answerKey === 'PLAN_NAME_2'
    ? text('form5500.planEin')
    : summaryDisplayName?.trim() || text('form5500.unnamed');
}

/** Returns the attributes of a text field and of its frame. */
function useTextField({ question, place }: QuestionProps) {
  const { id, message, control, ...answer } = useAnswer({ question, place });
  const hiddenLabel = useHiddenLabel(question);
  return {
    ...answer,
    frame: { question, id, label: question.displayName, message },
    control: { ...control, 'aria-label': hiddenLabel },
  };
}

const TextControl = observer(function TextControl({ question, place }: QuestionProps) {
  const { frame, value, control, answer } = useTextField({ question, place });
  return (
    <QuestionFrame {...frame}>
      <input
        {...control}
        autoComplete="off"
        data-testid={testId(form5500TestIds.CONTROL.TEXT, question.answerKey)}
        placeholder={question.placeholder}
        maxLength={question.maxLength}
        value={value}
        onChange={({ target }) => answer(target.value)}
      />
    </QuestionFrame>
  );
});

/** Adds thousands separators while the user types. */
const NumericControl = observer(function NumericControl({ question, place }: QuestionProps) {
  const { sheet } = useForm5500();
  const { frame, value, control, answer, setFieldFault } = useTextField({ question, place });
  /**
   * Pasted text is checked as a whole. If it were read like typed text, "(12.00)" would lose its
   * brackets, and "7,5" its comma.
   */
  const paste = (event: ClipboardEvent<HTMLInputElement>) => {
    event.preventDefault();
    const { currentTarget: field } = event;
    const figure = pastedFigure(question.type, event.clipboardData.getData('text'));
    if (figure === undefined) return setFieldFault('form5500.figureWrong');
    field.setRangeText(figure, field.selectionStart!, field.selectionEnd!, 'end');
    field.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }));
  };
  return (
    <QuestionFrame {...frame}>
      <input
        {...control}
        autoComplete="off"
        inputMode="decimal"
        data-testid={testId(form5500TestIds.CONTROL.NUMERIC, question.answerKey)}
        placeholder={
          question.placeholder ?? (question.type === controlTypes.currency ? '$0.00' : '0')
        }
        value={value}
        onPaste={paste}
        onChange={({ target }) => {
          setFieldFault(undefined);
          const { text, caret } = formatWhileTyping(
            question.type,
            target.value,
            target.selectionStart ?? target.value.length,
          );
          target.value = text;
          target.setSelectionRange(caret, caret);
          answer(text);
        }}
        onBlur={() => {
          control.onBlur();
          const formatted = fieldValue(question.type, value);
          if (formatted !== value && !sheet.isAsSaved([question], place)) answer(formatted);
        }}
      />
    </QuestionFrame>
  );
});

/**
 * While a date is incomplete, the browser reports an empty value. So the field shows an error, as
 * the date would otherwise look deleted.
 */
const DateControl = observer(function DateControl({ question, place }: QuestionProps) {
  const { frame, value, control, answer, setFieldFault } = useTextField({ question, place });
  return (
    <QuestionFrame {...frame}>
      <input
        {...control}
        type="date"
        // Without this limit, a year with two digits would be saved as a year in the first century.
        min="1000-01-01"
        data-testid={testId(form5500TestIds.CONTROL.DATE, question.answerKey)}
        value={value}
        onChange={({ target }) => answer(target.value)}
        onInvalid={() => setFieldFault('form5500.dateWrong')}
        onBlur={({ target }) => {
          control.onBlur();
          const isIncomplete = target.validity.badInput || target.validity.rangeUnderflow;
          setFieldFault(isIncomplete ? 'form5500.dateWrong' : undefined);
        }}
      />
    </QuestionFrame>
  );
});

const AreaControl = observer(function AreaControl({ question, place }: QuestionProps) {
  const { frame, value, control, answer } = useTextField({ question, place });
  const { maxLength } = question;
  return (
    <QuestionFrame {...frame}>
      <textarea
        {...control}
        rows={3}
        data-testid={testId(form5500TestIds.CONTROL.AREA, question.answerKey)}
        placeholder={question.placeholder}
        maxLength={maxLength}
        value={value}
        onChange={({ target }) => answer(target.value)}
      />
      {maxLength && <ZrtCharcount slot="end" max={maxLength} />}
    </QuestionFrame>
  );
});

/** One field for two answers: the ZIP code and its extension. */
const ZipCodeControl = observer(function ZipCodeControl({ question, place }: QuestionProps) {
  const form = useForm5500();
  const extension = form.questionnaire.find(question.zipExtName ?? '');
  const { frame, value, control, answer } = useTextField({ question, place });
  const extensionValue = extension ? form.sheet.fieldValueOf(extension, place) : '';
  return (
    <QuestionFrame {...frame}>
      <DigitsInput
        {...control}
        data-testid={testId(form5500TestIds.CONTROL.ZIP, question.answerKey)}
        pattern={undefined}
        shape={extension ? '#####-####' : '#####'}
        value={value + extensionValue}
        onChange={(typed) => {
          const digits = typed.replace(/\D/g, '');
          answer(digits.slice(0, 5));
          if (extension) form.answer(extension, place, digits.slice(5));
        }}
      />
    </QuestionFrame>
  );
});

const CheckboxControl = observer(function CheckboxControl({ question, place }: QuestionProps) {
  const { id, message, value, control, answer } = useAnswer({ question, place });
  const { responseTextMap: [option, ...others] = [], answerKey } = question;
  if (!option || others.length > 0) throw new Error('Unparsable Checkbox field configuration.');
  return (
    <div data-span={question.columns > 1 ? question.columns : undefined}>
      <label className="qel-check">
        <input
          {...control}
          type="checkbox"
          data-testid={testId(form5500TestIds.CONTROL.CHECKBOX, answerKey)}
          checked={value === option.value}
          onChange={({ target }) =>
            answer(target.checked ? option.value : (option.falseValue ?? ''))
          }
        />
        {option.displayText}
      </label>
      <ErrorLine id={id} message={message} />
    </div>
  );
});

const RadioGroupControl = observer(function RadioGroupControl({ question, place }: QuestionProps) {
  const { id, message, value, control, answer, isWrong } = useAnswer({ question, place });
  const hiddenLabel = useHiddenLabel(question);
  const { answerKey, displayName, tooltip, columns, responseTextMap = [] } = question;
  // The group has the error, not each radio button.
  const radioControl = omit(control, ['id', 'aria-invalid']);
  return (
    <div data-span={columns > 1 ? columns : undefined}>
      <fieldset
        className="qel-radios form5500-radios"
        aria-label={hiddenLabel}
        data-wrong={isWrong || undefined}
      >
        {displayName && (
          <legend className={isRequired(question) ? 'form5500-required' : undefined}>
            {displayName}
            <Tip text={tooltip} />
          </legend>
        )}
        {responseTextMap.map((option) => (
          <label key={option.value} className="qel-check">
            <input
              {...radioControl}
              type="radio"
              data-testid={testId(form5500TestIds.CONTROL.RADIO, answerKey, option.value)}
              value={option.value}
              checked={value === option.value}
              onChange={() => answer(option.value)}
            />
            {option.displayText}
          </label>
        ))}
        <ErrorLine id={id} message={message} />
      </fieldset>
    </div>
  );
});

const ErrorLine = ({ id, message }: { id: string; message?: string }) =>
  message && <ZrtFormError id={`${id}-error`}>{message}</ZrtFormError>;

const controls: Record<string, ComponentType<QuestionProps> | undefined> = {
  [controlTypes.area]: AreaControl,
  [controlTypes.date]: DateControl,
  [controlTypes.currency]: NumericControl,
  [controlTypes.integer]: NumericControl,
  [controlTypes.checkbox]: CheckboxControl,
  [controlTypes.radio]: RadioGroupControl,
  [controlTypes.zip]: ZipCodeControl,
  // Shown in the field of the ZIP code.
  [controlTypes.zipExtension]: () => null,
};
