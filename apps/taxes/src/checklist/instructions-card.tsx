import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelCard } from '@vandrel/framework/kit/card';
import { InstructionSteps } from '../shared/instruction-steps';
import type { InstructionSection } from './content/content';
import { ids } from './ids';

const id = ids.CHECKLIST_ITEM_REVIEW_STEP.INSTRUCTIONS_CARD;

interface ChecklistInstructionsCardProps {
  instructions: readonly InstructionSection[];
  /** The last day for all items, as text. */
  deadline: string;
  /** True if the item is done. The card is then collapsed at first. */
  isDone: boolean;
}

export function ChecklistInstructionsCard({
  instructions,
  deadline,
  isDone,
}: ChecklistInstructionsCardProps) {
  return (
    <QelCard autoId={id} header="taxes.checklist.howTo" collapsible defaultOpen={!isDone}>
      <div className="taxes-instructions quon-layout-macro-col-one" data-testid={`${id}.content`}>
        {instructions.map((section) => (
          <Section key={section.headerText} section={section} deadline={deadline} />
        ))}
      </div>
    </QelCard>
  );
}

function Section({ section, deadline }: { section: InstructionSection; deadline: string }) {
  const { headerText, isCollapsible, openByDefault, steps, notification } = section;
  const sectionId = `${id}.${headerText}`;
  if (isCollapsible)
    return (
      <details open={openByDefault} data-testid={sectionId}>
        <summary data-testid={`${sectionId}.expandCollapseButton`}>{headerText}</summary>
        <div data-testid={`${sectionId}.collapsibleSection`}>
          <InstructionSteps steps={steps} deadline={deadline} />
        </div>
      </details>
    );
  return (
    <section data-testid={sectionId}>
      <h3>{headerText}</h3>
      <InstructionSteps steps={steps} deadline={deadline} />
      {notification && (
        <QelAlert
          autoId={`${sectionId}.inlineNotification`}
          status="INFORMATION"
          header={notification.caption}
          text={notification.description}
        />
      )}
    </section>
  );
}
