// biome-ignore-all lint/a11y/useSemanticElements: as a table, all rows would be laid out anew at each keystroke.
// biome-ignore-all lint/a11y/useFocusableInteractive: one cell at a time is.
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { useText } from '@vandrel/framework/locale';
import { camelCase } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { CellSelector } from '../../assignments/cell-selector';
import type { Key as ChargeKey } from '../../assignments/texts/en';
import { EntryField } from '../entry-field';
import type { Key as EntryKey } from '../texts/en';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import {
  assignmentKindIn,
  type EnteredMeasure,
  figureNameByMeasure,
  isEnteredMeasure,
  lineDateColumnId,
  type SheetColumn,
} from './sheet-columns';
import type { SheetRow } from './sheet-cursor';
import type { Key } from './texts/en';

interface CellProps {
  layout: PayrollPowerGridViewComponent;
  row: SheetRow;
  column: SheetColumn;
}

interface ColumnName {
  name: string;
  /** What the column shows of a pay component, for example its hours. */
  measure?: string;
}

/**
 * Returns a function for the full name of a column. Used where the column heading isn't visible or
 * read.
 */
export function useColumnName(): (column: SheetColumn) => ColumnName {
  const text = useText<Key | EntryKey | ChargeKey>();
  return ({ id, component, measure, choice }) => {
    if (id === lineDateColumnId) return { name: text('payroll.sheet.date') };
    const figure = isEnteredMeasure(measure) ? figureNameByMeasure[measure] : 'amount';
    const content = text(choice ? `payroll.charge.${choice}` : `payroll.entry.${figure}`);
    return component ? { name: component.name, measure: content } : { name: content };
  };
}

/** Returns the automation id of a field. It contains the payee, the check and the place in it. */
function autoIdOf({ layout, row: { check, payee, row }, column: { id } }: CellProps): string {
  const autoId = 'vandrel.app.payroll.payrollEntry';
  if (payee.isVendor) return `${autoId}.vendor.${layout.cursor.rowIndex}.amount.editor`;
  return `${autoId}.worker.${payee.getEmploymentId()}.check.${check?.checkSequenceNumber}.row.${row}.${camelCase(id)}.edit`;
}

const hiddenValue = <HiddenValue />;

/**
 * Returns the content of a cell without focus. The row renders all of them, because a component for
 * each of thousands of cells would be slower.
 */
export function cellContentOf({ layout, row: { check, row }, column }: CellProps) {
  if (!check) return { text: '' };
  const entries = layout.entriesOf(check);
  const fault = entries.faultIn(column, row);
  return {
    text: fault?.text ?? entries.textIn(column, row) ?? hiddenValue,
    isFaulty: fault !== undefined,
    isOpen: entries.isOpen(column, row),
    isNew: entries.isNewPay(column, row),
  };
}

/** The cell with the focus. It shows a field, or the text if nothing can be typed. */
export const ActiveCell = observer(function ActiveCell({ layout, row, column }: CellProps) {
  const nameOf = useColumnName();
  const { check, row: rowIndex } = row;
  const { text, isOpen } = cellContentOf({ layout, row, column });
  const { name, measure } = nameOf(column);
  const entries = check && layout.entriesOf(check);
  const about = `${row.payee.getFullNameV2()}, ${name}`;
  const { isChoosing } = layout.cursor;
  const field = !isChoosing && entries?.isField(column, rowIndex) ? entries : undefined;
  const kind = assignmentKindIn(column);
  const figureName = column.component
    ? figureNameByMeasure[column.measure as EnteredMeasure]
    : undefined;
  /** The list of choices shows the text itself. */
  const isTextInList = column.choice && isChoosing;
  if (check && entries && isOpen && column.id === lineDateColumnId)
    return (
      <div
        role="gridcell"
        className="payroll-sheet-cell payroll-sheet-date"
        data-column={column.id}
        data-active
      >
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the picker is its control. */}
        <label>
          <span className="sr-only">{about}</span>
          <QelDatePicker
            value={entries.dateIn(rowIndex)?.getDate() ?? null}
            onChange={(date) => {
              entries.enterDateIn(rowIndex, date && CalendarDate.from(date));
              layout.onCheckEdited(check);
            }}
          />
        </label>
      </div>
    );
  return (
    <div
      role="gridcell"
      className="payroll-sheet-cell"
      data-column={column.id}
      data-choice={column.choice}
      data-active
      data-open={isOpen || undefined}
      aria-readonly={!isOpen}
      tabIndex={field ? undefined : 0}
    >
      {!field && (
        <span className="sr-only">
          {about}
          {measure && `: ${measure}`}{' '}
        </span>
      )}
      {check && kind && isChoosing && (
        <CellSelector
          kind={kind}
          check={check}
          row={rowIndex}
          line={entries?.lineIn(column, rowIndex)}
          onChoose={() => layout.onCellChosen(check)}
          onClose={layout.cursor.stay}
        />
      )}
      {field && kind && (
        <span className="payroll-sheet-open" aria-hidden="true">
          <QelIcon name="arrow-solid-down" />
        </span>
      )}
      {field ? (
        <EntryField
          name={figureName ?? 'amount'}
          about={about}
          value={field.entryIn(column, rowIndex) ?? ''}
          fault={field.faultIn(column, rowIndex)}
          limits={figureName && field.lineIn(column, rowIndex)?.limitsOf(figureName)}
          autoId={autoIdOf({ layout, row, column })}
          onChange={(entry) => layout.enterText(check!, rowIndex, column, entry)}
        />
      ) : (
        !isTextInList && text
      )}
    </div>
  );
});
