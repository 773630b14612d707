import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import type { PayeeRowController } from './payee-row-controller';

interface IdentityProps {
  /** The id of the element with the payee's name, which labels the row. */
  id: string;
  row: PayeeRowController;
  isOpen: boolean;
}

/**
 * Identifies a payee with a photo or initials, the chosen details, and notes. Its buttons are skipped by the Tab key until the payee's
 * checks are expanded.
 */
export const PayeeIdentity = observer(function PayeeIdentity({ id, row, isOpen }: IdentityProps) {
  const [name, ...others] = row.lines;
  const notes = row.getWorkerNotesText();
  const isLink = row.canOpenPartyDrawer;
  return (
    <div className="payroll-identity">
      <QelAvatar {...row.avatar} size="small" />
      <div>
        <strong id={id}>
          {isLink ? (
            <ZrtButton role="link" tabIndex={isOpen ? 0 : -1} onClick={() => void row.openPartyDrawer()}>
              {name}
            </ZrtButton>
          ) : (
            name
          )}
        </strong>
        <small>
          {others.join(' · ')}
          {notes && (notes.displayNote || isOpen) && (
            <>
              {others.length > 0 && ' · '}
              {isLink ? (
                <ZrtButton role="link" tabIndex={isOpen ? 0 : -1} onClick={() => void row.openPartyDrawer('notes')}>
                  {notes.noteCount}
                </ZrtButton>
              ) : (
                notes.noteCount
              )}
            </>
          )}
        </small>
      </div>
    </div>
  );
});
