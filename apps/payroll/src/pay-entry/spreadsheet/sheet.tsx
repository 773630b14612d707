// biome-ignore-all lint/a11y/useSemanticElements: as a table, all rows would be laid out anew at each keystroke.
// biome-ignore-all lint/a11y/useFocusableInteractive: one cell at a time is.
import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual';
import { useText } from '@vandrel/framework/locale';
import { announce } from '@vandrel/zarnet/announcer';
import { clamp, union } from 'es-toolkit';
import { when } from 'mobx';
import { observer } from 'mobx-react-lite';
import {
  type FocusEvent,
  type KeyboardEvent,
  type MouseEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { keysId } from '../fields';
import type { Key as EntryKey } from '../texts/en';
import { TypeAheadBuffer } from '../type-ahead-buffer';
import { ListTypeAheadBuffer } from './list-type-ahead-buffer';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import { SheetHead } from './sheet-head';
import { handleSheetKey } from './sheet-keys';
import { SheetRowView } from './sheet-row';
import type { Key } from './texts/en';
import { useAvailableHeight } from './use-available-height';

const ROW_HEIGHT = 44;
const HEAD_HEIGHT = 44;
/** The number of rows that are rendered beyond each edge. */
const DRAWN_AHEAD = 4;

interface SheetProps {
  layout: PayrollPowerGridViewComponent;
  /** Called after Enter in the very last row. */
  onEnd(): void;
}

/** The rows of a page. Only visible rows are rendered, and the one with the focus. */
export const Sheet = observer(function Sheet({ layout, onEnd }: SheetProps) {
  const text = useText<Key | EntryKey>();
  const { sheetRows: rows, columns, cursor, cells, payeeToFocus } = layout;
  const { rowIndex, column, visitCount, hasFocus, isChoosing, isHeld } = cursor;
  const place = useRef<HTMLDivElement>(null);
  /** What the user types while the next page or its checks are loading. */
  const [buffer] = useState(() => new TypeAheadBuffer(layout.checkUtility));
  /** What the user types while the list of a cell opens or searches. */
  const [listBuffer] = useState(() => new ListTypeAheadBuffer());
  const height = useAvailableHeight(place);
  const virtual = useVirtualizer({
    count: rows.length,
    getScrollElement: () => place.current,
    estimateSize: () => ROW_HEIGHT,
    getItemKey: (index) => rows[index]!.key,
    scrollMargin: HEAD_HEIGHT,
    overscan: DRAWN_AHEAD,
    rangeExtractor(range) {
      const visible = defaultRangeExtractor(range);
      const focused = rows[rowIndex] ? [rowIndex] : [];
      return union(visible, focused).sort((one, other) => one - other);
    },
  });

  const findActiveCell = () => {
    const cell = place.current!.querySelector<HTMLElement>('.payroll-sheet-row [data-active]');
    return { cell, field: cell?.querySelector('input') };
  };
  /** The last row, if it has the focus. Space is added below it for its messages. */
  const focusedLastRow = rowIndex === rows.length - 1 ? rows[rowIndex] : undefined;
  const needsSpaceBelow =
    isHeld ||
    focusedLastRow?.check?.needsAttention ||
    (column === 'payee' && focusedLastRow?.payee.worker?.homeOrganization);
  const { page } = layout.pages.paging;
  // Scrolls to the first payee of a new page.
  useLayoutEffect(() => {
    place.current!.scrollTop = 0;
  }, [page]);

  /** Scrolls to the focused row, with space below it for its messages. */
  const bringIntoView = (from: number, shownHeight: number) => {
    const offset = clamp(
      from,
      (rowIndex + 2) * ROW_HEIGHT - shownHeight + HEAD_HEIGHT,
      rowIndex * ROW_HEIGHT,
    );
    if (offset !== from) place.current!.scrollTop = offset;
  };
  // New messages above the sheet have reduced its height.
  useLayoutEffect(() => {
    if (hasFocus) bringIntoView(place.current!.scrollTop, place.current!.clientHeight);
  }, [height]);
  // Focuses the cell's new field before the next key arrives.
  useLayoutEffect(() => {
    if (!hasFocus) return;
    bringIntoView(virtual.scrollOffset ?? 0, virtual.scrollRect?.height ?? 0);
    const { cell, field } = findActiveCell();
    const { payee, check } = rows[rowIndex]!;
    if (!check) {
      // Stores what is typed until the checks are loaded.
      const loaded = when(() => payee.checks !== undefined).then(() => true);
      void loaded.then(() => {
        if (cursor.row?.payee === payee && cursor.hasFocus) cursor.stay();
      });
      if (!buffer.isWaiting) void buffer.wait(place.current!, loaded);
    } else if (buffer.isWaiting && layout.enterTypedAhead(buffer)) return;
    else if (field) buffer.arrive(field);
    else {
      buffer.forget();
      // Keeps the focus in the sheet until the menu is rendered. Otherwise typed keys would go
      // elsewhere.
      const cellOrItsButton = cell?.querySelector<HTMLElement>('zrt-button') ?? cell;
      const target = isChoosing ? place.current : cellOrItsButton;
      target?.focus({ preventScroll: true });
    }
    // Scrolls sideways as well, because focusing doesn't show the whole column. Fixed columns are
    // always visible.
    if (!isChoosing && layout.columnOf(column))
      cell?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    if (layout.hasChosen) listBuffer.goOn(cursor, field);
    else listBuffer.forget();
  }, [visitCount]);

  useLayoutEffect(() => {
    if (!isHeld) return;
    place.current!.focus({ preventScroll: true });
    announce(text('payroll.entry.held'));
  }, [isHeld, visitCount]);

  // Moves to the requested payee once their checks are loaded.
  const focusWantedPayee = useEffectEvent(() => {
    if (!payeeToFocus) return;
    const { payee, isRequested } = payeeToFocus;
    const isStopped = !isRequested && (buffer.isWaiting || isHeld);
    const isTypingElsewhere = !isRequested && !isStopped && hasFocus;
    if (isTypingElsewhere) return layout.stopRevealing();
    if (isStopped) buffer.forget();
    return when(
      () => payee.checks !== undefined,
      () => {
        layout.goToPayee(payee);
        if (isStopped) cursor.hold();
        layout.stopRevealing();
      },
    );
  });
  useEffect(() => focusWantedPayee(), [payeeToFocus]);

  const waitForPage = async (turning: Promise<boolean>) => {
    const end = await buffer.wait(place.current!, turning);
    const { activeElement } = document;
    const isTypingElsewhere =
      activeElement?.matches('input, textarea') && !place.current?.contains(activeElement);
    if (isTypingElsewhere) return;
    if (end === 'stayed') cursor.stay();
    if (end === 'stopped') cursor.hold();
  };
  /** Typing is ignored until the user reacts with an arrow key or Escape. */
  const pressWhileHeld = (event: KeyboardEvent) => {
    const hasReacted = event.key.startsWith('Arrow') || event.key === 'Escape';
    if (hasReacted) cursor.stay();
    const isTabForward = event.key === 'Tab' && !event.shiftKey;
    if (hasReacted || isTabForward) event.preventDefault();
  };
  const press = (event: KeyboardEvent) => {
    const isOnSheetItself = event.target === place.current;
    if (isOnSheetItself && isHeld) return pressWhileHeld(event);
    if (isOnSheetItself && !isChoosing) return buffer.press(event);
    const target = event.target as Element;
    if (isChoosing && target.matches('[role=dialog] input')) return listBuffer.pressInList(event);
    // A list or menu over the cell handles its own keys.
    if (event.defaultPrevented || target.closest('[role=dialog], [role=columnheader]')) return;
    if (isChoosing) return listBuffer.press(event);
    const { field } = findActiveCell();
    if (handleSheetKey(event, layout)) event.preventDefault();
    else if (field && event.key === 'Enter' && !event.shiftKey) onEnd();
    if (cursor.isChoosing) listBuffer.begin(event);
    // The next payee is on another page, which is still loading.
    if (layout.pageTurn && !buffer.isWaiting) void waitForPage(layout.pageTurn);
  };
  const cellOf = ({ target }: { target: EventTarget }) =>
    (target as Element).closest<HTMLElement>('.payroll-sheet-row [data-column]');
  const click = (event: MouseEvent) => {
    const cell = cellOf(event);
    const column = cell?.dataset['column'];
    const target = event.target as Element;
    // The content of the focused cell handles its own clicks.
    if (!cell || isChoosing || target.closest('[data-active] :is(input, zrt-button)')) return;
    event.preventDefault();
    const at = Number(cell.closest<HTMLElement>('[data-at]')!.dataset['at']);
    if (column === 'menu') {
      layout.openMenu(at);
      return;
    }
    const isOnArrow = target.closest('.payroll-sheet-open') !== null;
    if (!isOnArrow) cursor.enter(at, column);
    if (isOnArrow || !layout.isInField()) layout.openChoices();
    if (cursor.isChoosing) listBuffer.begin();
  };
  const focus = ({ target }: FocusEvent) => {
    if (isChoosing && listBuffer.isOpening && target.closest('[role=dialog]'))
      listBuffer.arrive(target);
    if (!cursor.hasFocus && cellOf({ target })?.dataset['active'] !== undefined) cursor.stay();
  };
  const blur = ({ relatedTarget }: FocusEvent) => {
    // Without a `relatedTarget`, the cell was removed or the window lost the focus, so the cursor
    // stays.
    if (relatedTarget && !place.current!.contains(relatedTarget) && !isChoosing) cursor.leave();
  };

  return (
    <div
      ref={place}
      role="grid"
      className="payroll-sheet"
      aria-label={text('payroll.sheet.label')}
      aria-describedby={keysId}
      aria-rowcount={rows.length + 1}
      aria-colcount={cells.length + 1}
      aria-busy={layout.isChanging}
      inert={layout.isChanging}
      tabIndex={-1}
      style={{ ...columns.style, maxHeight: height }}
      onKeyDown={press}
      onMouseDown={click}
      onFocus={focus}
      onBlur={blur}
    >
      <SheetHead layout={layout} />
      <div
        role="rowgroup"
        className="payroll-sheet-rows"
        style={{ height: virtual.getTotalSize() + (needsSpaceBelow ? ROW_HEIGHT : 0) }}
      >
        {virtual.getVirtualItems().map(({ index, start }) => {
          const row = rows[index]!;
          const isCurrent = index === rowIndex;
          return (
            <SheetRowView
              key={row.key}
              layout={layout}
              row={row}
              rowIndex={index}
              top={start - HEAD_HEIGHT}
              columns={columns.shownColumns}
              activeColumn={isCurrent ? column : undefined}
              visit={isCurrent ? visitCount : undefined}
            />
          );
        })}
      </div>
    </div>
  );
});
