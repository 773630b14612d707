import { useText } from '@vandrel/framework/locale';
import { formatFieldValue } from '@vandrel/quon/dynamic-forms';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ComponentType, ReactNode } from 'react';
import { DigitsInput } from '../shared/digits-input';
import { CodeListGrouping } from './code-list';
import { Columns } from './columns';
import { HelpText } from './help-text';
import { form5500TestIds } from './ids';
import { Question, QuestionFrame, useAnswer } from './question';
import { type AskedQuestion, parseTypeAndCount } from './questionnaire';
import { changeKeys, type FormGrouping, type FormSection, groupingTypes } from './records';
import type { AnswerPlace } from './sheet';
import { chosenText } from './summary';
import { SummaryRow } from './summary-row';
import type { Key } from './texts/en';
import { useForm5500 } from './wizard';

export interface GroupingProps {
  section: FormSection;
  grouping: FormGrouping;
  /** Set if the section has rows. */
  row?: string;
}

export interface GroupingViewProps extends GroupingProps {
  questions: readonly AskedQuestion[];
  place: AnswerPlace;
  isReadOnly: boolean;
}

export const GroupingView = observer(function GroupingView(props: GroupingProps) {
  const form = useForm5500();
  const { section, grouping, row } = props;
  const questions = form.questionnaire.questionsOf(grouping);
  const place = form.answerPlaceOf(section, row);
  // If all questions are hidden, the title has to disappear, too.
  if (questions.every((question) => form.sheet.isHidden(question, { ...place, row }))) return null;
  const [type] = parseTypeAndCount(grouping.componentType);
  const View = views[type] ?? QuestionGrouping;
  const editedElsewhere = questions.find(({ overrideId }) => overrideId);
  const editedSectionId = editedElsewhere?.overrideId ?? section.sectionId;
  const isReadOnly = form.isSectionDisabled(editedSectionId, row);
  return (
    <div className="form5500-grouping" data-divided={grouping.divider || undefined}>
      <View {...props} questions={questions} place={place} isReadOnly={isReadOnly} />
    </div>
  );
});

const QuestionGrouping = observer(function QuestionGrouping({
  grouping,
  questions,
  place,
  isReadOnly,
}: GroupingViewProps) {
  const text = useText<Key>();
  const { sheet } = useForm5500();
  const { groupingId, displayName, summaryDisplayName, helpText, helpLocation, componentType } =
    grouping;
  const hasChanged =
    isReadOnly &&
    questions.some((question) => isChange(question) && sheet.answerOf(question, place) === 'Y');
  return (
    <Group
      name={(isReadOnly && summaryDisplayName) || displayName}
      help={helpLocation === 'learnMore' ? helpText : undefined}
      testId={testId(form5500TestIds.GROUPING.QUESTIONS, `${groupingId}`)}
    >
      {hasChanged && (
        <strong>{text('retirement.compliance.5500.summary.changesSinceLastFiling')}</strong>
      )}
      <Columns count={isReadOnly ? 1 : parseTypeAndCount(componentType)[1]}>
        {questions.map((question) => (
          <Question key={question.answerKey} question={question} place={place} />
        ))}
      </Columns>
      {helpText && helpLocation === 'bottom' && (
        <ZrtNotification data-variant="info">
          <div slot="description">
            <HelpText>{helpText}</HelpText>
          </div>
        </ZrtNotification>
      )}
    </Group>
  );
});
const isChange = ({ answerKey }: AskedQuestion) => changeKeys.some((key) => key === answerKey);

/** Shows the selected options in one row. */
const ChosenOptions = observer(function ChosenOptions({
  label,
  questions,
  place,
  testId: id,
}: { label?: string; testId: string } & Pick<GroupingViewProps, 'questions' | 'place'>) {
  const { sheet } = useForm5500();
  const chosen = questions.map(
    (question) =>
      !sheet.isHidden(question, place) && chosenText(question, sheet.answerOf(question, place)),
  );
  return <SummaryRow label={label} value={compact(chosen).join(', ')} testId={id} />;
});

const CheckboxGrouping = observer(function CheckboxGrouping({
  grouping,
  questions,
  place,
  isReadOnly,
}: GroupingViewProps) {
  const form = useForm5500();
  const { groupingId, displayName, summaryDisplayName } = grouping;
  const id = testId(form5500TestIds.GROUPING.CHECKBOXES, `${groupingId}`);
  if (isReadOnly)
    return (
      <ChosenOptions
        label={summaryDisplayName || displayName}
        questions={questions}
        place={place}
        testId={id}
      />
    );
  return (
    <Group
      name={displayName}
      testId={id}
      isWrong={questions.some((question) => form.findingsAbout(question, place).length > 0)}
    >
      <Columns count={parseTypeAndCount(grouping.componentType)[1]}>
        {questions.map((question) => (
          <Question key={question.answerKey} question={question} place={place} />
        ))}
      </Columns>
    </Group>
  );
});

const RequirementsGrouping = observer(function RequirementsGrouping({
  grouping,
  questions,
  place,
  isReadOnly,
}: GroupingViewProps) {
  const [first] = questions;
  const id = testId(form5500TestIds.GROUPING.REQUIREMENTS, `${grouping.groupingId}`);
  const name = first?.displayName || grouping.displayName;
  if (isReadOnly)
    return (
      <ChosenOptions
        label={first?.summaryDisplayName || name}
        questions={questions}
        place={place}
        testId={id}
      />
    );
  return (
    <Group name={name} testId={id}>
      <Columns count={1}>
        {questions.map((question) => {
          // The text of the first question is already shown as the name of the group.
          const shown =
            question === first
              ? { ...question, displayName: undefined, summaryDisplayName: name }
              : question;
          return <Question key={question.answerKey} question={shown} place={place} />;
        })}
      </Columns>
    </Group>
  );
});

/** A phone number that is stored as three answers: area code, exchange and the other digits. */
const TelGrouping = observer(function TelGrouping(props: GroupingViewProps) {
  const { sheet } = useForm5500();
  const { section, grouping, questions, place, isReadOnly } = props;
  const parts = ['AREA', 'EXCH', 'EXT'].map((name) =>
    questions.find(({ answerKey }) => answerKey.includes(name)),
  );
  const [area, exchange, rest] = parts;
  if (!area || !exchange || !rest) return null;
  const digits = compact(parts)
    .map((question) => sheet.answerOf(question, place))
    .join('');
  if (isReadOnly)
    return (
      <SummaryRow
        label={grouping.summaryDisplayName || grouping.displayName}
        value={formatFieldValue(groupingTypes.phone, digits)}
        testId={testId(form5500TestIds.CONTROL.PHONE, `${area.overrideId ?? section.sectionId}`)}
      />
    );
  return (
    <Columns count={2}>
      <PhoneInput {...props} parts={[area, exchange, rest]} />
    </Columns>
  );
});

const PhoneInput = observer(function PhoneInput({
  grouping,
  place,
  parts,
}: GroupingViewProps & { parts: [AskedQuestion, AskedQuestion, AskedQuestion] }) {
  const form = useForm5500();
  const text = useText<Key>();
  const [area, exchange, rest] = parts;
  const { id, message, control } = useAnswer({ question: area, place });
  return (
    <QuestionFrame
      question={{ ...area, columns: 1 }}
      id={id}
      label={grouping.displayName}
      message={message}
      isRequired={!place.row}
    >
      <DigitsInput
        {...control}
        type="tel"
        aria-label={grouping.displayName ? undefined : text('form5500.unnamed')}
        data-testid={parts.map(({ answerKey }) => answerKey).join('.')}
        pattern={undefined}
        shape="(###) ###-####"
        value={parts.map((question) => form.sheet.fieldValueOf(question, place)).join('')}
        onChange={(typed) => {
          const digits = typed.replace(/\D/g, '');
          form.answer(area, place, digits.slice(0, 3));
          form.answer(exchange, place, digits.slice(3, 6));
          form.answer(rest, place, digits.slice(6));
        }}
      />
    </QuestionFrame>
  );
});

interface GroupProps {
  name?: string;
  help?: string;
  testId: string;
  isWrong?: boolean;
  children: ReactNode;
}

function Group({ name, help, testId, isWrong, children }: GroupProps) {
  return (
    <fieldset className="form5500-group" data-testid={testId} data-wrong={isWrong || undefined}>
      {name && (
        <legend>
          {name}
          {help && (
            <ZrtTooltip>
              <HelpText>{help}</HelpText>
            </ZrtTooltip>
          )}
        </legend>
      )}
      {children}
    </fieldset>
  );
}

const views: Record<string, ComponentType<GroupingViewProps> | undefined> = {
  [groupingTypes.checkboxes]: CheckboxGrouping,
  [groupingTypes.phone]: TelGrouping,
  [groupingTypes.requirements]: RequirementsGrouping,
  [groupingTypes.codes]: CodeListGrouping,
};
