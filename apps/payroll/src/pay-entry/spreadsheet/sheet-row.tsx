// biome-ignore-all lint/a11y/useSemanticElements: as a table, all rows would be laid out anew at each keystroke.
// biome-ignore-all lint/a11y/useFocusableInteractive: one cell at a time is.
import { useController } from '@vandrel/framework/controller';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLocalize } from '@vandrel/framework/kit/localize';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { FieldNoteContext } from '../../figure-field/figure-field';
import type { PayrollCheck } from '../../model/payroll-check';
import { checkName } from '../../services/check-name';
import { noteIdOf, useCheckNote } from '../check-note';
import { checkStatusOf, Status } from '../check-status';
import { ConflictChoice } from '../conflict-choice';
import { PayeeIdentity } from '../payee-identity';
import { PayeeRowController } from '../payee-row-controller';
import type { Key as EntryKey } from '../texts/en';
import { OrganizationPath } from './organization-path';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import { RowMenu } from './row-menu';
import { ActiveCell, cellContentOf } from './sheet-cell';
import type { SheetColumn } from './sheet-columns';
import type { SheetRow } from './sheet-cursor';
import type { Key } from './texts/en';

interface RowProps {
  layout: PayrollPowerGridViewComponent;
  row: SheetRow;
  rowIndex: number;
  /** The vertical position, in pixels. */
  top: number;
  columns: readonly SheetColumn[];
  /** The column of the focused cell. */
  activeColumn?: string;
  /** Changes whenever the cell gets the focus, so that its field is created again. */
  visit?: number;
}

/**
 * One row of a check. All its figures are rendered together, which is faster than separate
 * components.
 */
export const SheetRowView = observer(function SheetRowView({
  layout,
  row,
  rowIndex,
  top,
  columns,
  activeColumn,
  visit,
}: RowProps) {
  const text = useText<Key | EntryKey>();
  const id = useId();
  const { payee, check } = row;
  const payeeRow = useController(() => new PayeeRowController(payee, layout));
  const note = useCheckNote(
    id,
    check && activeColumn !== undefined ? layout.entriesOf(check).messages : [],
  );
  const isLink = row.isFirst && payeeRow.canOpenPartyDrawer;
  return (
    <div
      role="row"
      className="payroll-sheet-row"
      aria-rowindex={rowIndex + 2}
      aria-busy={!check && layout.checksInSight.isLoading}
      data-at={rowIndex}
      data-first={row.isFirst || undefined}
      data-attention={check?.needsAttention || undefined}
      data-current={activeColumn !== undefined || undefined}
      style={{ top }}
    >
      <div
        role="gridcell"
        className="payroll-sheet-menu"
        data-column="menu"
        data-locked="menu"
        data-active={activeColumn === 'menu' || undefined}
        tabIndex={activeColumn === 'menu' && !check ? 0 : undefined}
      >
        {activeColumn === 'menu' ? (
          <RowMenu layout={layout} row={row} payeeRow={payeeRow} />
        ) : (
          <span aria-hidden="true">{check && <QelIcon name="dots-three" />}</span>
        )}
      </div>
      <div
        role="rowheader"
        className="payroll-sheet-payee"
        data-column="payee"
        data-locked="payee"
        data-active={activeColumn === 'payee' || undefined}
        tabIndex={activeColumn === 'payee' && !isLink ? 0 : undefined}
      >
        {row.isFirst && <PayeeIdentity id={id} row={payeeRow} isOpen={activeColumn === 'payee'} />}
        {activeColumn === 'payee' && payee.worker?.homeOrganization && (
          <OrganizationPath of={payee.worker.homeOrganization} />
        )}
        {check && !row.isFirst && (
          <small>
            <span className="sr-only">{payee.getFullNameV2()} </span>
            {row.row > 0 ? text('payroll.sheet.row', row.row + 1) : checkName(check)}
          </small>
        )}
      </div>
      <div role="gridcell" className="payroll-sheet-total" data-locked="total">
        {check && row.row === 0 && <Total check={check} layout={layout} />}
        {check && activeColumn !== undefined && <Messages id={id} check={check} layout={layout} />}
      </div>
      {columns.map((column) => {
        if (column.id === activeColumn)
          return (
            <FieldNoteContext key={`${column.id} ${visit}`} value={note}>
              <ActiveCell layout={layout} row={row} column={column} />
            </FieldNoteContext>
          );
        const { text: shown, isFaulty, isOpen, isNew } = cellContentOf({ layout, row, column });
        return (
          <div
            key={column.id}
            role="gridcell"
            className="payroll-sheet-cell"
            data-column={column.id}
            data-choice={column.choice}
            data-open={isOpen || undefined}
            data-faulty={isFaulty || undefined}
          >
            {shown}
            {isNew && shown && (
              <small>
                {text(
                  column.measure === 'RATE' ? 'payroll.line.newRate' : 'payroll.line.newAmount',
                )}
              </small>
            )}
          </div>
        );
      })}
    </div>
  );
});

interface CheckProps {
  check: PayrollCheck;
  layout: PayrollPowerGridViewComponent;
}

/** The messages of the focused check, or the reason why typing is ignored. */
const Messages = observer(function Messages({ id, check, layout }: CheckProps & { id: string }) {
  const text = useText<EntryKey>();
  const { messages } = layout.entriesOf(check);
  const { isHeld, stay } = layout.cursor;
  if (messages.length === 0 && !isHeld && !check.conflictingRecord) return null;
  return (
    <div className="payroll-sheet-messages">
      {messages.map(({ messageText }, index) => (
        <p key={messageText} id={noteIdOf(id, index)}>
          <QelLocalize text={messageText} />
        </p>
      ))}
      {isHeld && <p>{text('payroll.entry.held')}</p>}
      <ConflictChoice check={check} onChoose={stay} />
    </div>
  );
});

const Total = observer(function Total({ check, layout }: CheckProps) {
  const { payrollState: state } = layout;
  const status = state.isOpenForEntry || check.isUIDirty() ? checkStatusOf(check) : 'none';
  return (
    <>
      {check.isCounted ? <Money amount={check.total} /> : <span aria-hidden="true">—</span>}
      {status !== 'none' && status !== 'ready' && <Status status={status} />}
    </>
  );
});
