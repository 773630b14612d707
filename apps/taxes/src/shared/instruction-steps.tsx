import './instructions.css';
import { settingsRights } from '@vandrel/company/codes';
import { openSettings } from '@vandrel/company/open-settings';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { useRights } from '@vandrel/framework/rights';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import type { ReactNode } from 'react';
import {
  type InstructionLink,
  type InstructionStep,
  type Piece,
  piecesOf,
  stepGroupsOf,
} from './instructions';

interface InstructionStepsProps {
  steps: readonly InstructionStep[];
  /** The last day for all items, as text. Some instructions contain it. */
  deadline?: string;
}

export const InstructionSteps = ({ steps, deadline }: InstructionStepsProps) =>
  stepGroupsOf(steps).map(({ tag: List, steps }, index) => (
    <List key={index}>
      {steps.map((step) => (
        <Step key={step.text} as={List === 'div' ? 'div' : 'li'} step={step} deadline={deadline} />
      ))}
    </List>
  ));

function Step({
  as: Item,
  step,
  deadline = '',
}: {
  as: 'div' | 'li';
  step: InstructionStep;
  deadline: string | undefined;
}) {
  return (
    <Item data-close={step.disableSpacing}>
      {piecesOf(step, deadline).map((piece, index) => (
        <InstructionPiece key={index} piece={piece} />
      ))}
      {step.steps && <InstructionSteps steps={step.steps} deadline={deadline} />}
    </Item>
  );
}

function InstructionPiece({ piece }: { piece: Piece }): ReactNode {
  if (typeof piece === 'string') return piece;
  if ('bold' in piece) return <strong>{piece.bold}</strong>;
  if ('address' in piece)
    return (
      <a href={piece.address} target="_blank" rel="noopener noreferrer">
        {piece.text}
      </a>
    );
  if ('tip' in piece)
    return (
      <span className="taxes-explained">
        {piece.text} <ZrtTooltip>{piece.tip}</ZrtTooltip>
      </span>
    );
  return <PortalLink link={piece} />;
}

/** Opens a tab of the company settings or an application, if the user may see it. */
function PortalLink({ link }: { link: Exclude<InstructionLink, { address: string }> }) {
  const { taxes } = useRights(settingsRights);
  const canOpen = 'tab' in link ? taxes.visible : isAppAvailable(link.app);
  if (!canOpen) return link.text;
  return (
    <ZrtButton
      role="link"
      data-variant="inline"
      onClick={() => ('tab' in link ? openSettings(link.tab) : openApp(link.app))}
    >
      {link.text}
    </ZrtButton>
  );
}
