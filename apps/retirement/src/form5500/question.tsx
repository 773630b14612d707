import { FieldFrame } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { observer } from 'mobx-react-lite';
import { type ClipboardEvent, type ComponentType, type ReactNode, useId, useState } from 'react';
import { DigitsInput } from '../shared/digits-input';
import { isRequired } from './faults';
import { form5500TestIds } from './ids';
import { type AskedQuestion, editedSectionIdOf } from './questionnaire';
import { controlTypes, type Finding } from './records';
import { type AnswerPlace, fieldNameOf } from './sheet';
import { answerTextOf } from './summary';
import { SummaryRow } from './summary-row';
import type { Key } from './texts/en';
import { Tip } from './tip';
import { fieldValue, formatWhileTyping, pastedFigure } from './values';
import { useForm5500 } from './wizard';

export interface QuestionProps {
  asked: AskedQuestion;
  at: AnswerPlace;
}

/** Shows a question. It is a field while its section is being edited, and a text otherwise. */
export const Question = observer(function Question({ asked, at }: QuestionProps) {
  const form = useForm5500();
  if (form.sheet.isHidden(asked, at)) return null;
  if (form.isSectionDisabled(editedSectionIdOf(asked), at.row) || asked.calcExpression)
    return <Summary asked={asked} at={at} />;
  const Control = controls[asked.type] ?? TextControl;
  return <Control asked={asked} at={at} />;
});

const Summary = observer(function Summary({ asked, at }: QuestionProps) {
  const { answerKey, summaryDisplayName, displayName, tooltip, responseTextMap } = asked;
  const label =
    summaryDisplayName ||
    displayName ||
    (asked.type === controlTypes.checkbox && responseTextMap?.[0]?.displayText) ||
    undefined;
  return (
    <SummaryRow
      label={label}
      value={answerTextOf(useForm5500(), asked, at)}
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
const markOf = (findings: readonly Finding[]): { isMarked: boolean; words?: Key } => ({
  isMarked: findings.length > 0,
  words: findingTexts[findings[0]?.severity ?? ''],
});

/** Returns what the field of a question needs. */
export function useAnswer({ asked, at }: QuestionProps) {
  const form = useForm5500();
  const [isLeft, setIsLeft] = useState(false);
  const [ownFault, setOwnFault] = useState<Key>();
  const id = useId();
  const { isMarked, words } = markOf(form.findingsAbout(asked, at));
  const fault = ownFault ?? (isLeft || form.hasTried ? form.faultOf(asked, at) : undefined);
  const text = useText();
  const found = ownFault ?? words ?? fault;
  const message = found && text(found);
  return {
    id,
    message,
    value: form.sheet.fieldValueOf(asked, at),
    isWrong: isMarked || fault !== undefined,
    answer: (value: string) => form.answer(asked, at, value),
    /**
     * For errors that only the field can detect, such as an incomplete date. The answer doesn't
     * change.
     */
    setOwnFault,
    /** The attributes of the field. */
    control: {
      id,
      name: fieldNameOf(asked, at),
      'aria-invalid': isMarked || fault !== undefined,
      'aria-describedby': message && `${id}-error`,
      onBlur: () => setIsLeft(true),
    },
  };
}

interface FrameProps {
  asked: AskedQuestion;
  id: string;
  label?: string;
  message?: string;
  isRequired?: boolean;
  children: ReactNode;
}

/** The frame around a field, with its label and error. */
export function QuestionFrame({
  asked,
  id,
  label,
  message,
  isRequired: mustBe = isRequired(asked),
  children,
}: FrameProps) {
  const { columns, tooltip } = asked;
  return (
    <div data-span={columns > 1 ? columns : undefined}>
      <FieldFrame className="qel-field" id={id} label={label} required={mustBe} message={message}>
        {children}
        <Tip text={tooltip} slot="info" />
      </FieldFrame>
    </div>
  );
}

/** Returns the name for screen readers if the field has no visible label. */
function useUnnamed({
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
function useTyped(question: QuestionProps) {
  const { id, message, control, ...answer } = useAnswer(question);
  const { asked } = question;
  const unnamed = useUnnamed(asked);
  return {
    ...answer,
    frame: { asked, id, label: asked.displayName, message },
    control: { ...control, 'aria-label': unnamed },
  };
}

const TextControl = observer(function TextControl({ asked, at }: QuestionProps) {
  const { frame, value, control, answer } = useTyped({ asked, at });
  return (
    <QuestionFrame {...frame}>
      <input
        {...control}
        autoComplete="off"
        data-testid={testId(form5500TestIds.CONTROL.TEXT, asked.answerKey)}
        placeholder={asked.placeholder}
        maxLength={asked.maxLength}
        value={value}
        onChange={({ target }) => answer(target.value)}
      />
    </QuestionFrame>
  );
});

/** Adds thousands separators while the user types. */
const NumericControl = observer(function NumericControl({ asked, at }: QuestionProps) {
  const { sheet } = useForm5500();
  const { frame, value, control, answer, setOwnFault } = useTyped({ asked, at });
  /**
   * Pasted text is checked as a whole. If it were read like typed text, "(12.00)" would lose its
   * brackets, and "7,5" its comma.
   */
  const paste = (event: ClipboardEvent<HTMLInputElement>) => {
    event.preventDefault();
    const { currentTarget: field } = event;
    const figure = pastedFigure(asked.type, event.clipboardData.getData('text'));
    if (figure === undefined) return setOwnFault('form5500.figureWrong');
    field.setRangeText(figure, field.selectionStart!, field.selectionEnd!, 'end');
    field.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }));
  };
  return (
    <QuestionFrame {...frame}>
      <input
        {...control}
        autoComplete="off"
        inputMode="decimal"
        data-testid={testId(form5500TestIds.CONTROL.NUMERIC, asked.answerKey)}
        placeholder={asked.placeholder ?? (asked.type === controlTypes.currency ? '$0.00' : '0')}
        value={value}
        onPaste={paste}
        onChange={({ target }) => {
          setOwnFault(undefined);
          const [text, caret] = formatWhileTyping(
            asked.type,
            target.value,
            target.selectionStart ?? target.value.length,
          );
          target.value = text;
          target.setSelectionRange(caret, caret);
          answer(text);
        }}
        onBlur={() => {
          control.onBlur();
          const whole = fieldValue(asked.type, value);
          if (whole !== value && !sheet.isAsSaved([asked], at)) answer(whole);
        }}
      />
    </QuestionFrame>
  );
});

/**
 * While a date is incomplete, the browser reports an empty value. So the field shows an error, as
 * the date would otherwise look deleted.
 */
const DateControl = observer(function DateControl({ asked, at }: QuestionProps) {
  const { frame, value, control, answer, setOwnFault } = useTyped({ asked, at });
  return (
    <QuestionFrame {...frame}>
      <input
        {...control}
        type="date"
        // Without this limit, a year with two digits would be saved as a year in the first century.
        min="1000-01-01"
        data-testid={testId(form5500TestIds.CONTROL.DATE, asked.answerKey)}
        value={value}
        onChange={({ target }) => answer(target.value)}
        onInvalid={() => setOwnFault('form5500.dateWrong')}
        onBlur={({ target }) => {
          control.onBlur();
          const isHalf = target.validity.badInput || target.validity.rangeUnderflow;
          setOwnFault(isHalf ? 'form5500.dateWrong' : undefined);
        }}
      />
    </QuestionFrame>
  );
});

const AreaControl = observer(function AreaControl({ asked, at }: QuestionProps) {
  const { frame, value, control, answer } = useTyped({ asked, at });
  const { maxLength } = asked;
  return (
    <QuestionFrame {...frame}>
      <textarea
        {...control}
        rows={3}
        data-testid={testId(form5500TestIds.CONTROL.AREA, asked.answerKey)}
        placeholder={asked.placeholder}
        maxLength={maxLength}
        value={value}
        onChange={({ target }) => answer(target.value)}
      />
      {maxLength && <ZrtCharcount slot="end" max={maxLength} />}
    </QuestionFrame>
  );
});

/** One field for two answers: the ZIP code and its extension. */
const ZipCodeControl = observer(function ZipCodeControl({ asked, at }: QuestionProps) {
  const form = useForm5500();
  const extension = form.questionnaire.find(asked.zipExtName ?? '');
  const { frame, value, control, answer } = useTyped({ asked, at });
  const more = extension ? form.sheet.fieldValueOf(extension, at) : '';
  return (
    <QuestionFrame {...frame}>
      <DigitsInput
        {...control}
        data-testid={testId(form5500TestIds.CONTROL.ZIP, asked.answerKey)}
        pattern={undefined}
        shape={extension ? '#####-####' : '#####'}
        value={value + more}
        onChange={(typed) => {
          const digits = typed.replace(/\D/g, '');
          answer(digits.slice(0, 5));
          if (extension) form.answer(extension, at, digits.slice(5));
        }}
      />
    </QuestionFrame>
  );
});

const CheckboxControl = observer(function CheckboxControl({ asked, at }: QuestionProps) {
  const { id, message, value, control, answer } = useAnswer({ asked, at });
  const { responseTextMap: [option, ...others] = [], answerKey } = asked;
  if (!option || others.length > 0) throw new Error('Unparsable Checkbox field configuration.');
  return (
    <div data-span={asked.columns > 1 ? asked.columns : undefined}>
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

const RadioGroupControl = observer(function RadioGroupControl({ asked, at }: QuestionProps) {
  const { id, message, value, control, answer, isWrong } = useAnswer({ asked, at });
  const unnamed = useUnnamed(asked);
  const { answerKey, displayName, tooltip, columns, responseTextMap = [] } = asked;
  const { id: _, 'aria-invalid': __, ...radio } = control;
  return (
    <div data-span={columns > 1 ? columns : undefined}>
      <fieldset
        className="qel-radios form5500-radios"
        aria-label={unnamed}
        data-wrong={isWrong || undefined}
      >
        {displayName && (
          <legend className={isRequired(asked) ? 'form5500-required' : undefined}>
            {displayName}
            <Tip text={tooltip} />
          </legend>
        )}
        {responseTextMap.map((option) => (
          <label key={option.value} className="qel-check">
            <input
              {...radio}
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
