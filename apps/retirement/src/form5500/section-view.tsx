import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { EditButtons, EditFocusArea } from './edit-focus-area';
import { Gradually } from './gradually';
import { GroupingView } from './grouping-view';
import { HelpText } from './help-text';
import { form5500TestIds } from './ids';
import { MultiRowSection } from './multi-row-section';
import { isRepeated } from './questionnaire';
import type { FormSection } from './records';
import { groupingsShown, isLeftOut, isNotApplicable, isSameAsSponsor, mayEdit } from './shown';
import { answerTextOf } from './summary';
import { SummaryRow } from './summary-row';
import type { Key } from './texts/en';
import { useForm5500 } from './wizard';

export interface SectionProps {
  section: FormSection;
}

export const SectionView = observer(function SectionView({ section }: SectionProps) {
  const form = useForm5500();
  if (isLeftOut(form, section)) return null;
  if (section.componentType === 'BOLD_HEADER_SECTION') return <BoldHeader section={section} />;
  return isRepeated(section) ? (
    <MultiRowSection section={section} />
  ) : (
    <GenericSection section={section} />
  );
});

/** Shows one answer as the heading of the following sections. */
const BoldHeader = observer(function BoldHeader({ section }: SectionProps) {
  const form = useForm5500();
  const [grouping] = section.groupings;
  const [question] = grouping ? form.questionnaire.questionsOf(grouping) : [];
  const isHidden = !question || question.hideExpression === 'true';
  const answer = isHidden ? '' : answerTextOf(form, question, form.answerPlaceOf(section));
  const value = question?.displayName && !isHidden ? `${question.displayName} ${answer}` : answer;
  return (
    <SummaryRow
      isBold
      label={section.displayName}
      value={value}
      fallback={!isHidden}
      testId={testId(form5500TestIds.SECTION.BOLD_HEADER, `${section.sectionId}`)}
    />
  );
});

/**
 * A section with more groupings is collapsed until the user opens or edits it. Otherwise, the next
 * sections would be several screens further down.
 */
const maxGroupingsOpened = 20;

const GenericSection = observer(function GenericSection({ section }: SectionProps) {
  const text = useText<Key>();
  const form = useForm5500();
  const { sectionId, displayName, helpText } = section;
  const isInEdit = !form.isSectionDisabled(sectionId);
  const groupings = groupingsShown(form, section, { isInEdit });
  const [isOpen, setIsOpen] = useState(groupings.length <= maxGroupingsOpened);
  const body = () => {
    if (!isInEdit && isNotApplicable(form, section))
      return (
        <ZrtNotification
          data-variant="info"
          data-testid={testId(form5500TestIds.SECTION.NOT_APPLICABLE, `${sectionId}`)}
        >
          <div slot="description">
            <HelpText>
              {text('retirement.compliance.5500.sections.notApplicable.description')}
            </HelpText>
          </div>
        </ZrtNotification>
      );
    if (!isInEdit && isSameAsSponsor(form, section)) return <p>{text('form5500.asSponsor')}</p>;
    if (!isInEdit && !isOpen) return null;
    return (
      <Gradually key={`${isInEdit}`}>
        {groupings.map((grouping) => (
          <GroupingView key={grouping.groupingId} section={section} grouping={grouping} />
        ))}
      </Gradually>
    );
  };
  return (
    <EditFocusArea editId={`${sectionId}`}>
      <QelCard
        collapsible={!isInEdit}
        open={isOpen}
        onToggle={setIsOpen}
        header={displayName}
        headerActions={
          mayEdit(form, section) &&
          !isInEdit && (
            <QelButton
              kind="tertiary"
              text="form5500.edit"
              autoId={testId(form5500TestIds.SECTION.EDIT, `${sectionId}`)}
              onClick={() => form.openSection(`${sectionId}`)}
            >
              <span className="sr-only">{displayName}</span>
            </QelButton>
          )
        }
        actions={isInEdit && <EditButtons sectionId={sectionId} />}
      >
        <div className="form5500-section">
          {helpText && <HelpText>{helpText}</HelpText>}
          {body()}
        </div>
      </QelCard>
    </EditFocusArea>
  );
});
