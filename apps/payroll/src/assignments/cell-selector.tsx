import './assignments.css';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { AssignmentSelector } from './assignment-selector';
import { assignmentText } from './assignment-text';
import type { CellSelectorProps } from './kinds';
import type { Key } from './texts/en';

/**
 * The list of choices for a spreadsheet cell. It opens over the cell, and returns the keyboard
 * focus to it when it closes.
 */
export const CellSelector = observer(function CellSelector({
  kind,
  onChoose,
  onClose,
  ...target
}: CellSelectorProps) {
  const label = useText<Key>()(`payroll.charge.${kind}`);
  const chosenText = assignmentText(kind, target);
  const launcher = useRef<HTMLButtonElement>(null);
  const close = () => {
    launcher.current?.closest<HTMLElement>('[role="gridcell"]')?.focus();
    onClose();
  };
  return (
    <AssignmentSelector kind={kind} {...target} isOpen onChoose={onChoose} onClose={close}>
      <button
        ref={launcher}
        type="button"
        tabIndex={-1}
        className="payroll-choice-text"
        aria-label={`${label}: ${chosenText}`}
      >
        {chosenText}
      </button>
    </AssignmentSelector>
  );
});
