// biome-ignore-all lint/a11y/useSemanticElements: as a table, all rows would be laid out anew at each keystroke.
// biome-ignore-all lint/a11y/useFocusableInteractive: one cell at a time is.
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, type PointerEvent, useLayoutEffect, useRef, useState } from 'react';
import type { Key as EntryKey } from '../texts/en';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import { useColumnName } from './sheet-cell';
import type { SheetColumn } from './sheet-columns';
import type { Key } from './texts/en';

/** How much an arrow key changes a column's width, in pixels. */
const STEP = 16;
/**
 * How far the pointer must move to start dragging, in pixels. A shorter movement counts as a click.
 */
const DRAG_FROM = 6;

/** The index of fixed columns, which can't be moved. */
const lockedIndex = -1;

interface Heading {
  id: string;
  width: number;
  name: string;
  measure?: string | undefined;
  choice?: SheetColumn['choice'];
  /** The position among the columns that can be moved. */
  index?: number;
}

interface Dragged {
  id: string;
  /** The index to which the column would move. */
  to: number;
}

/** The column headings. The user can move and resize columns with the pointer or the arrow keys. */
export const SheetHead = observer(function SheetHead({
  layout,
}: {
  layout: PayrollPowerGridViewComponent;
}) {
  const text = useText<Key | EntryKey>();
  const nameOf = useColumnName();
  const [dragged, setDragged] = useState<Dragged>();
  const place = useRef<HTMLDivElement>(null);
  /** The moved column. Its heading loses the focus when it moves, and gets it back. */
  const movedColumnId = useRef<string>(undefined);
  const { columns, isVendorGrid } = layout;
  const { shownColumns } = columns;
  useLayoutEffect(() => {
    if (!movedColumnId.current) return;
    const heading = place.current!.querySelector<HTMLElement>(
      `[data-column="${CSS.escape(movedColumnId.current)}"] button`,
    );
    heading?.focus();
    movedColumnId.current = undefined;
  }, [shownColumns]);

  /** Calls `onMove` with the distance and the position of the pointer until it is released. */
  const followPointer = (
    event: PointerEvent,
    onMove: (distance: number, x: number) => void,
    onEnd: () => void,
  ) => {
    const { clientX: start, pointerId, currentTarget: head } = event;
    head.setPointerCapture(pointerId);
    const move = ({ clientX }: Event & { clientX?: number }) => onMove(clientX! - start, clientX!);
    const stop = () => {
      head.removeEventListener('pointermove', move);
      onEnd();
    };
    head.addEventListener('pointermove', move);
    head.addEventListener('lostpointercapture', stop, { once: true });
  };
  const widen = (event: PointerEvent, id: string, width: number) => {
    event.stopPropagation();
    const resize = (distance: number) => columns.resize(id, width + distance);
    followPointer(event, resize, () => layout.usageTracker.trackColumnResize(id));
  };
  const drag = (event: PointerEvent<HTMLElement>, id: string) => {
    if (isVendorGrid || event.button !== 0) return;
    const heads = [
      ...event.currentTarget.parentElement!.querySelectorAll<HTMLElement>(
        '[data-column]:not([data-locked])',
      ),
    ];
    let to = -1;
    const move = (distance: number, x: number) => {
      if (to < 0 && Math.abs(distance) < DRAG_FROM) return;
      const found = heads.findIndex((head) => x < head.getBoundingClientRect().right);
      to = found < 0 ? heads.length - 1 : found;
      setDragged({ id, to });
    };
    followPointer(event, move, () => {
      setDragged(undefined);
      if (to >= 0) layout.moveColumn(id, to);
    });
  };
  const press = (
    event: KeyboardEvent<HTMLElement>,
    { id, index, width }: { id: string; index: number; width: number },
  ) => {
    const { key, altKey, shiftKey, currentTarget: head } = event;
    const step = { ArrowRight: 1, ArrowLeft: -1 }[key];
    if (step && shiftKey) {
      columns.resize(id, width + step * STEP);
      layout.usageTracker.trackColumnResize(id);
    } else if (step && altKey) {
      movedColumnId.current = id;
      layout.moveColumn(id, index + step);
    } else if (step) {
      const nextHead = step > 0 ? head.nextElementSibling : head.previousElementSibling;
      nextHead?.querySelector<HTMLElement>('button')?.focus();
    } else if (key === 'ArrowDown')
      layout.cursor.enter(0, layout.cells.includes(id) ? id : undefined);
    else return;
    event.preventDefault();
    event.stopPropagation();
  };
  const headOf = ({ id, width, name, measure, choice, index = lockedIndex }: Heading) => {
    const isLocked = index === lockedIndex;
    const isTarget = dragged !== undefined && dragged.id !== id && dragged.to === index;
    return (
      <div
        key={id}
        role="columnheader"
        data-column={id}
        data-choice={choice}
        data-locked={isLocked ? id : undefined}
        data-dragged={dragged?.id === id || undefined}
        data-target={isTarget || undefined}
        onPointerDown={isLocked ? undefined : (event) => drag(event, id)}
      >
        <button
          type="button"
          tabIndex={-1}
          title={text('payroll.sheet.wider')}
          onKeyDown={(event) => press(event, { id, index, width })}
        >
          <span>{name}</span> {measure && <small>{measure}</small>}
        </button>
        <span className="payroll-sheet-edge" onPointerDown={(event) => widen(event, id, width)} />
      </div>
    );
  };
  return (
    <div ref={place} role="row" className="payroll-sheet-head" aria-rowindex={1}>
      <div role="columnheader" data-locked="menu">
        <span className="sr-only">{text('payroll.sheet.menu')}</span>
      </div>
      {headOf({ id: 'payee', width: columns.widthOf('payee'), name: text('payroll.entry.payee') })}
      {headOf({ id: 'total', width: columns.widthOf('total'), name: text('payroll.entry.total') })}
      {shownColumns.map((column, index) =>
        headOf({
          ...nameOf(column),
          id: column.id,
          width: column.width,
          choice: column.choice,
          index,
        }),
      )}
    </div>
  );
});
