import './assignments.css';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { Choice } from './choice';
import type { CellSelectorProps } from './kinds';
import { shownIn } from './shown';
import type { Key } from './texts/en';

/** Opens over the cell in which it stands. When it closes, the cell has the keys again. */
export const CellSelector = observer(function CellSelector({ kind, onChosen, onClosed, ...place }: CellSelectorProps) {
  const label = useText<Key>()(`payroll.charge.${kind}`);
  const shown = shownIn(kind, place);
  const launcher = useRef<HTMLButtonElement>(null);
  const close = () => {
    launcher.current?.closest<HTMLElement>('[role="gridcell"]')?.focus();
    onClosed();
  };
  return (
    <Choice kind={kind} {...place} isOpen onChosen={onChosen} onClosed={close}>
      <button ref={launcher} type="button" tabIndex={-1} className="payroll-choice-text" aria-label={`${label}: ${shown}`}>
        {shown}
      </button>
    </Choice>
  );
});
