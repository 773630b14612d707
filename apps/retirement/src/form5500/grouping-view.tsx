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

export interface GroupingParts extends GroupingProps {
  asked: readonly AskedQuestion[];
  at: AnswerPlace;
  isReadOnly: boolean;
}

export const GroupingView = observer(function GroupingView(props: GroupingProps) {
  const form = useForm5500();
  const { section, grouping, row } = props;
  const asked = form.questionnaire.askedIn(grouping);
  const at = form.answerPlaceOf(section, row);
  // If all questions are hidden, the title has to disappear, too.
  if (asked.every((one) => form.sheet.isHidden(one, { ...at, row }))) return null;
  const [type] = parseTypeAndCount(grouping.componentType);
  const View = views[type] ?? QuestionGrouping;
  const isReadOnly = form.isSectionDisabled(
    asked.find(({ overrideId }) => overrideId)?.overrideId ?? section.sectionId,
    row,
  );
  return (
    <div className="form5500-grouping" data-divided={grouping.divider || undefined}>
      <View {...props} asked={asked} at={at} isReadOnly={isReadOnly} />
    </div>
  );
});

const QuestionGrouping = observer(function QuestionGrouping({
  grouping,
  asked,
  at,
  isReadOnly,
}: GroupingParts) {
  const text = useText<Key>();
  const { sheet } = useForm5500();
  const { groupingId, displayName, summaryDisplayName, helpText, helpLocation, componentType } =
    grouping;
  const hasChanged =
    isReadOnly && asked.some((one) => isChange(one) && sheet.answerOf(one, at) === 'Y');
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
        {asked.map((one) => (
          <Question key={one.answerKey} asked={one} at={at} />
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
const Chosen = observer(function Chosen({
  label,
  asked,
  at,
  testId: id,
}: { label?: string; testId: string } & Pick<GroupingParts, 'asked' | 'at'>) {
  const { sheet } = useForm5500();
  const chosen = asked.map(
    (one) => !sheet.isHidden(one, at) && chosenText(one, sheet.answerOf(one, at)),
  );
  return <SummaryRow label={label} value={compact(chosen).join(', ')} testId={id} />;
});

const CheckboxGrouping = observer(function CheckboxGrouping({
  grouping,
  asked,
  at,
  isReadOnly,
}: GroupingParts) {
  const form = useForm5500();
  const { groupingId, displayName, summaryDisplayName } = grouping;
  const id = testId(form5500TestIds.GROUPING.CHECKBOXES, `${groupingId}`);
  if (isReadOnly)
    return <Chosen label={summaryDisplayName || displayName} asked={asked} at={at} testId={id} />;
  return (
    <Group
      name={displayName}
      testId={id}
      isWrong={asked.some((one) => form.findingsAbout(one, at).length > 0)}
    >
      <Columns count={parseTypeAndCount(grouping.componentType)[1]}>
        {asked.map((one) => (
          <Question key={one.answerKey} asked={one} at={at} />
        ))}
      </Columns>
    </Group>
  );
});

const RequirementsGrouping = observer(function RequirementsGrouping({
  grouping,
  asked,
  at,
  isReadOnly,
}: GroupingParts) {
  const [first] = asked;
  const id = testId(form5500TestIds.GROUPING.REQUIREMENTS, `${grouping.groupingId}`);
  const name = first?.displayName || grouping.displayName;
  if (isReadOnly)
    return <Chosen label={first?.summaryDisplayName || name} asked={asked} at={at} testId={id} />;
  return (
    <Group name={name} testId={id}>
      <Columns count={1}>
        {asked.map((one) => (
          <Question
            key={one.answerKey}
            asked={
              one === first ? { ...one, displayName: undefined, summaryDisplayName: name } : one
            }
            at={at}
          />
        ))}
      </Columns>
    </Group>
  );
});

/** A phone number that is stored as three answers: area code, exchange and the other digits. */
const TelGrouping = observer(function TelGrouping(props: GroupingParts) {
  const { sheet } = useForm5500();
  const { section, grouping, asked, at, isReadOnly } = props;
  const parts = ['AREA', 'EXCH', 'EXT'].map((name) =>
    asked.find(({ answerKey }) => answerKey.includes(name)),
  );
  const [area, exchange, rest] = parts;
  if (!area || !exchange || !rest) return null;
  const digits = compact(parts)
    .map((one) => sheet.answerOf(one, at))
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
  at,
  parts,
}: GroupingParts & { parts: [AskedQuestion, AskedQuestion, AskedQuestion] }) {
  const form = useForm5500();
  const text = useText<Key>();
  const [area, exchange, rest] = parts;
  const { id, message, control } = useAnswer({ asked: area, at });
  return (
    <QuestionFrame
      asked={{ ...area, columns: 1 }}
      id={id}
      label={grouping.displayName}
      message={message}
      isRequired={!at.row}
    >
      <DigitsInput
        {...control}
        type="tel"
        aria-label={grouping.displayName ? undefined : text('form5500.unnamed')}
        data-testid={parts.map(({ answerKey }) => answerKey).join('.')}
        pattern={undefined}
        shape="(###) ###-####"
        value={parts.map((one) => form.sheet.fieldValueOf(one, at)).join('')}
        onChange={(typed) => {
          const digits = typed.replace(/\D/g, '');
          form.answer(area, at, digits.slice(0, 3));
          form.answer(exchange, at, digits.slice(3, 6));
          form.answer(rest, at, digits.slice(6));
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

const views: Record<string, ComponentType<GroupingParts> | undefined> = {
  [groupingTypes.checkboxes]: CheckboxGrouping,
  [groupingTypes.phone]: TelGrouping,
  [groupingTypes.requirements]: RequirementsGrouping,
  [groupingTypes.codes]: CodeListGrouping,
};
