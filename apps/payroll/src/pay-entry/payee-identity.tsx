import { QelAvatar } from '@vandrel/framework/kit/avatar';
import type { PersonView } from '@vandrel/people/drawers';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { PayeeRowController } from './payee-row-controller';

interface IdentityProps {
  /** The id of the element with the payee's name, which labels the row. */
  id: string;
  row: PayeeRowController;
  isOpen: boolean;
}

/**
 * Identifies a payee with a photo or initials, the chosen details, and notes. Its buttons are
 * skipped by the Tab key until the payee's checks are expanded.
 */
export const PayeeIdentity = observer(function PayeeIdentity({ id, row, isOpen }: IdentityProps) {
  const [name, ...others] = row.lines;
  const notes = row.getWorkerNotesText();
  const showsNotes = notes && (notes.displayNote || isOpen);
  /** Returns the text as a link to the payee's record, if the user may open it. */
  const linked = (text: ReactNode, view?: PersonView) => {
    if (!row.canOpenPartyDrawer) return text;
    return (
      <ZrtButton
        role="link"
        tabIndex={isOpen ? 0 : -1}
        onClick={() => void row.openPartyDrawer(view)}
      >
        {text}
      </ZrtButton>
    );
  };
  return (
    <div className="payroll-identity">
      <QelAvatar {...row.avatar} size="small" />
      <div>
        <strong id={id}>{linked(name)}</strong>
        <small>
          {others.join(' · ')}
          {showsNotes && others.length > 0 && ' · '}
          {showsNotes && linked(notes.noteCount, 'notes')}
        </small>
      </div>
    </div>
  );
});
