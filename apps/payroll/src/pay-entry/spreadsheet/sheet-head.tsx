// biome-ignore-all lint/a11y/useSemanticElements: as a table, all rows would be laid out anew at each keystroke.
// biome-ignore-all lint/a11y/useFocusableInteractive: one cell at a time is.
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, type PointerEvent, useLayoutEffect, useRef, useState } from 'react';
import type { Key as EntryKey } from '../texts/en';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import { useColumnName } from './sheet-cell';
import type { Key } from './texts/en';

/** How much an arrow key changes a column's width, in pixels. */
const STEP = 16;
/** How far the pointer must move to start dragging, in pixels. A shorter movement counts as a click. */
const DRAG_FROM = 6;

interface Dragged {
  id: string;
  /** The index to which the column would move. */
  to: number;
}

/** The column headings. The user can move and resize columns with the pointer or the arrow keys. */
export const SheetHead = observer(function SheetHead({ layout }: { layout: PayrollPowerGridViewComponent }) {
  const text = useText<Key | EntryKey>();
  const nameOf = useColumnName();
  const [dragged, setDragged] = useState<Dragged>();
  const place = useRef<HTMLDivElement>(null);
  /** The moved column. Its heading loses the focus when it moves, and gets it back. */
  const moved = useRef<string>(undefined);
  const { columns, isVendorGrid } = layout;
  const { shown } = columns;
  useLayoutEffect(() => {
    if (moved.current) place.current!.querySelector<HTMLElement>(`[data-column="${CSS.escape(moved.current)}"] button`)?.focus();
    moved.current = undefined;
  }, [shown]);

  const follow = (event: PointerEvent, move: (by: number, x: number) => void, end: () => void) => {
    const { clientX: from, pointerId, currentTarget: head } = event;
    head.setPointerCapture(pointerId);
    const go = ({ clientX }: Event & { clientX?: number }) => move(clientX! - from, clientX!);
    const stop = () => {
      head.removeEventListener('pointermove', go);
      end();
    };
    head.addEventListener('pointermove', go);
    head.addEventListener('lostpointercapture', stop, { once: true });
  };
  const widen = (event: PointerEvent, id: string, width: number) => {
    event.stopPropagation();
    follow(
      event,
      (by) => columns.resize(id, width + by),
      () => layout.usageTracker.trackColumnResize(id),
    );
  };
  const drag = (event: PointerEvent<HTMLElement>, id: string) => {
    if (isVendorGrid || event.button !== 0) return;
    const heads = [...event.currentTarget.parentElement!.querySelectorAll<HTMLElement>('[data-column]:not([data-locked])')];
    let to = -1;
    const move = (by: number, x: number) => {
      if (to < 0 && Math.abs(by) < DRAG_FROM) return;
      const found = heads.findIndex((head) => x < head.getBoundingClientRect().right);
      to = found < 0 ? heads.length - 1 : found;
      setDragged({ id, to });
    };
    follow(event, move, () => {
      setDragged(undefined);
      if (to >= 0) layout.moveColumn(id, to);
    });
  };
  const press = (event: KeyboardEvent<HTMLElement>, id: string, at: number, width: number) => {
    const { key, altKey, shiftKey, currentTarget: head } = event;
    const step = { ArrowRight: 1, ArrowLeft: -1 }[key];
    if (step && shiftKey) {
      columns.resize(id, width + step * STEP);
      layout.usageTracker.trackColumnResize(id);
    } else if (step && altKey) {
      moved.current = id;
      layout.moveColumn(id, at + step);
    } else if (step) (step > 0 ? head.nextElementSibling : head.previousElementSibling)?.querySelector<HTMLElement>('button')?.focus();
    else if (key === 'ArrowDown') layout.cursor.enter(0, layout.cells.includes(id) ? id : undefined);
    else return;
    event.preventDefault();
    event.stopPropagation();
  };
  const headOf = (id: string, width: number, names: readonly (string | undefined)[], at = -1) => (
    <div
      key={id}
      role="columnheader"
      data-column={id}
      data-choice={columns.shown[at]?.choice}
      data-locked={at < 0 ? id : undefined}
      data-dragged={dragged?.id === id || undefined}
      data-target={(dragged && dragged.id !== id && dragged.to === at) || undefined}
      onPointerDown={at < 0 ? undefined : (event) => drag(event, id)}
    >
      <button type="button" tabIndex={-1} title={text('payroll.sheet.wider')} onKeyDown={(event) => press(event, id, at, width)}>
        <span>{names[0]}</span> {names[1] && <small>{names[1]}</small>}
      </button>
      <span className="payroll-sheet-edge" onPointerDown={(event) => widen(event, id, width)} />
    </div>
  );
  return (
    <div ref={place} role="row" className="payroll-sheet-head" aria-rowindex={1}>
      <div role="columnheader" data-locked="menu">
        <span className="sr-only">{text('payroll.sheet.menu')}</span>
      </div>
      {headOf('payee', columns.widthOf('payee'), [text('payroll.entry.payee')])}
      {headOf('total', columns.widthOf('total'), [text('payroll.entry.total')])}
      {shown.map((column, at) => headOf(column.id, column.width, nameOf(column), at))}
    </div>
  );
});
