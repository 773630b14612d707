import { observer } from 'mobx-react-lite';
import { createContext, type MouseEvent, useContext } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { BigDecimal } from '../big-decimal/big-decimal';
import { type Column, comparableValueIn, isMissing, valueIn } from '../list/columns';
import type { List } from '../list/list';
import { qelBigDecimalToCurrency } from '../money/money';
import { useOwnText } from '../texts/texts';
import { type AnyDay, dates } from './dates';

export interface ListIds {
  head?(column: string): string;
  /**
   * Returns the automation id of a part of a column header: its button, or the arrow of the column
   * by which the rows are sorted.
   */
  headPart?(column: string, part: 'Title' | 'Arrow'): string;
  row?(index: number): string;
  cell?(index: number, column: string): string;
  foot?: string;
  search?: string;
  error?: string;
  /** Sets only this attribute. By default, both automation attributes are set. */
  onlyAttribute?: 'data-testid';
}

export const listIdProps = ({ onlyAttribute }: ListIds, id: string | undefined) =>
  onlyAttribute ? { [onlyAttribute]: id } : autoIdProps(id);

/** The props of `ListTable` and `ListRows`, the two views of a list. */
export interface ListViewProps {
  list: List<any, any>;
  label: string;
  ids: ListIds;
  canOpen: boolean;
  hasActions: boolean;
  onClick(event: MouseEvent): void;
  failedRows: readonly unknown[];
  onRowFailed(row: unknown): void;
}

export interface NamedColumn {
  name: string;
  column: Column<any>;
}

export const shownColumnsOf = (list: List<any, any>): NamedColumn[] =>
  Object.entries(list.columns)
    .map(([name, column]) => ({ name, column }))
    .filter(({ column }) => !column.hidden);

interface CellProps extends NamedColumn {
  row: any;
}

/** The content of a cell. It also renders again when the data of the row changes. */
export const ListCell = observer(function ListCell({ row, name, column }: CellProps) {
  const Draw = column.draw;
  return Draw ? <Draw row={row} /> : cellText(row, name, column) || '—';
});

export function cellText(row: any, name: string, column: Column<any>): string {
  const value = valueIn(row, name, column);
  if (isMissing(value)) return '';
  if (column.money) return qelBigDecimalToCurrency(new BigDecimal(value as string));
  return column.date
    ? dates.day(value as AnyDay, column.date)
    : String(comparableValueIn(row, name, column));
}

/** The id of the selected row, in lists where a click selects a row. */
export const ChosenRowIdContext = createContext<string | undefined>(undefined);

/** The name of the row, as a button that opens it. A click elsewhere on the row opens it, too. */
export function RowName({ row, name, column, canOpen }: CellProps & { canOpen: boolean }) {
  const chosenId = useContext(ChosenRowIdContext);
  const cell = <ListCell row={row} name={name} column={column} />;
  const content = column.draw ? cell : <span className="qel-list-name">{cell}</span>;
  if (!canOpen) return content;
  const isChosen = chosenId !== undefined && row.id === chosenId;
  return (
    <button type="button" className="qel-list-open" aria-current={isChosen || undefined}>
      {content}
    </button>
  );
}

/**
 * A checkbox that selects all rows of the page. `hasText` shows its label, for lists without a
 * table header.
 */
export const TickAll = observer(function TickAll({
  list,
  failedRows,
  hasText,
}: Pick<ListViewProps, 'list' | 'failedRows'> & { hasText?: boolean }) {
  const own = useOwnText();
  // Rows that could not be rendered are left out, because users should not act on rows that they
  // can't see.
  const rows = list.rows.filter((row) => !failedRows.includes(row) && list.mayTick(row));
  const tickedCount = rows.filter((row) => list.isTicked(row)).length;
  const isAllTicked = rows.length > 0 && tickedCount === rows.length;
  const isPartlyTicked = tickedCount > 0 && !isAllTicked;
  const text = own(list.pages > 1 ? 'qel.core.list.selectPage' : 'qel.core.selector.selectAll');
  return (
    <label className={hasText ? 'qel-list-tick-all' : 'qel-list-tick'}>
      <input
        ref={(box) => {
          if (box) box.indeterminate = isPartlyTicked;
        }}
        type="checkbox"
        aria-label={text}
        checked={isAllTicked}
        disabled={rows.length === 0 || list.isTurning}
        onChange={() => list.tick(rows, !isAllTicked)}
      />
      {hasText && text}
    </label>
  );
});

/**
 * A checkbox that selects a row. For keyboard users, a button after it jumps to the actions for the
 * selected rows, however long the list is.
 */
export function Tick({
  list,
  row,
  hasActions,
}: Pick<ListViewProps, 'list' | 'hasActions'> & { row: any }) {
  const own = useOwnText();
  const { name, column } = shownColumnsOf(list)[0]!;
  const rowName = cellText(row, name, column);
  const isTicked = list.isTicked(row);
  const goToActions = ({ currentTarget }: MouseEvent) =>
    currentTarget.closest('.qel-list')?.querySelector<HTMLElement>('.qel-list-chosen')?.focus();
  return (
    <>
      <label className="qel-list-tick">
        <input
          type="checkbox"
          aria-label={own('qel.core.list.select', rowName)}
          checked={isTicked}
          disabled={!isTicked && !list.mayTick(row)}
          onChange={() => list.tick([row], !isTicked)}
        />
      </label>
      {isTicked && hasActions && (
        <button type="button" className="qel-list-to-actions" onClick={goToActions}>
          {own('qel.core.list.toActions')}
        </button>
      )}
    </>
  );
}
