import { settings } from '@vandrel/company/codes';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { createContext, type ReactNode, useContext, useState } from 'react';
import { toSettings } from '../shared/to-settings';
import { isOffered, openPage } from '../shared/ways';
import type { InstructionLink, InstructionSection, InstructionStep } from './content/content';
import { ids } from './ids';
import { type Piece, piecesOf, runsOf } from './instructions';
import type { Key } from './texts/en';

const id = ids.CHECKLIST_ITEM_REVIEW_STEP.INSTRUCTIONS_CARD;
/** By when it all has to be done, in words. */
const Deadline = createContext('');

interface ChecklistInstructionsCardProps {
  instructions: readonly InstructionSection[];
  deadline: string;
  /** Nobody has to read them any more. */
  isDone: boolean;
}

/** How to complete an item. */
export function ChecklistInstructionsCard({ instructions, deadline, isDone }: ChecklistInstructionsCardProps) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(!isDone);
  return (
    <QelCard autoId={id} header={text('taxes.checklist.howTo')} collapsible open={isOpen} onToggle={setIsOpen}>
      <Deadline value={deadline}>
        <div className="taxes-instructions quon-layout-macro-col-one">
          {instructions.map((section) => (
            <Section key={section.headerText} section={section} />
          ))}
        </div>
      </Deadline>
    </QelCard>
  );
}

function Section({ section }: { section: InstructionSection }) {
  const { headerText, isCollapsible, openByDefault, steps, notification } = section;
  if (isCollapsible)
    return (
      <details open={openByDefault} data-vndlautoid={`${id}.${headerText}`}>
        <summary>{headerText}</summary>
        <Steps steps={steps} />
      </details>
    );
  return (
    <section data-vndlautoid={`${id}.${headerText}`}>
      <h3>{headerText}</h3>
      <Steps steps={steps} />
      {notification && <QelAlert status="INFORMATION" header={notification.caption} text={notification.description} />}
    </section>
  );
}

const Steps = ({ steps }: { steps: readonly InstructionStep[] }) =>
  runsOf(steps).map(({ tag: List, steps }, at) => (
    <List key={at}>
      {steps.map((step) => (
        <Step key={step.text} as={List === 'div' ? 'div' : 'li'} step={step} />
      ))}
    </List>
  ));

function Step({ as: Item, step }: { as: 'div' | 'li'; step: InstructionStep }) {
  const deadline = useContext(Deadline);
  return (
    <Item data-close={step.disableSpacing}>
      {piecesOf(step, deadline).map((piece, at) => (
        <Words key={at} piece={piece} />
      ))}
      {step.steps && <Steps steps={step.steps} />}
    </Item>
  );
}

function Words({ piece }: { piece: Piece }): ReactNode {
  if (typeof piece === 'string') return piece;
  if ('bold' in piece) return <strong>{piece.bold}</strong>;
  if (!('tip' in piece)) return <Way link={piece} />;
  return (
    <span className="taxes-explained">
      {piece.text} <ZrtTooltip>{piece.tip}</ZrtTooltip>
    </span>
  );
}

function Way({ link }: { link: InstructionLink }) {
  const { taxes } = useRights(settings);
  const leadsOn = 'tab' in link ? taxes.visible : isOffered(link.app);
  if (!leadsOn) return link.text;
  return (
    <ZrtButton role="link" data-variant="inline" onClick={() => ('tab' in link ? toSettings(link.tab) : openPage(link.app))}>
      {link.text}
    </ZrtButton>
  );
}
