import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { usePrinting } from '@vandrel/framework/printing';
import { scrollerOf } from '@vandrel/framework/scroller';
import { toast } from '@vandrel/framework/toasts';
import { range as rangeOf, union } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import {
  type FocusEvent,
  type KeyboardEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import type { PayrollPayee } from '../model/payroll-payee';
import { typedAheadFormId } from '../services/check-utility';
import {
  fieldAfter,
  fieldBeside,
  fieldInAdjacentLine,
  fieldToFill,
  firstField,
  focusAndSelect,
  isField,
  keysId,
  lastField,
  useListMode,
} from './fields';
import { GroupTotals } from './group-totals';
import { PayeeRow } from './payee-row';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import type { Key } from './texts/en';
import { TypeAheadBuffer } from './type-ahead-buffer';

/** The number of rows that are rendered beyond each edge of the screen. */
const DRAWN_AHEAD = 8;
/** The number of rows beyond each edge of the screen whose checks are loaded. */
const LOADED_AHEAD = 25;
/**
 * The number of rows kept on each side of the focused one. A section heading may stand between two
 * payees.
 */
const KEPT_BESIDE = 2;

/** Scrolls to the focused field if it isn't visible. */
function scrollToFocusedField() {
  if (isField(document.activeElement)) document.activeElement.scrollIntoView({ block: 'nearest' });
}

interface PayeeTableProps {
  layout: PayrollEntryViewComponentMixin;
  isChanging?: boolean;
  /** Called after Enter in the very last field. */
  onEnd(): void;
}

/**
 * The sections with their payees. Only visible rows are rendered, and the row with the focus with
 * its neighbors. So Enter still moves to the next payee after the user has scrolled away.
 */
export const PayeeTable = observer(function PayeeTable({
  layout,
  isChanging,
  onEnd,
}: PayeeTableProps) {
  const text = useText<Key>();
  const { rows, checksInSight } = layout;
  const isList = useListMode();
  const place = useRef<HTMLElement>(null);
  /** The payee who has, or last had, the focus. */
  const focusedPayee = useRef<PayrollPayee>(undefined);
  /**
   * The focused payee when the next page couldn't be opened. Typing is ignored until the user
   * reacts.
   */
  const heldPayee = useRef<PayrollPayee>(undefined);
  /**
   * True once the user has typed in the list. Tab then moves from figure to figure, and skips the
   * buttons between them.
   */
  const isTyping = useRef(false);
  /** What the user types while the next page is being opened. */
  const [buffer] = useState(() => new TypeAheadBuffer(layout.checkUtility));
  const [margin, setMargin] = useState(0);
  const isPrinting = usePrinting();
  const virtualizer = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scrollerOf(place.current),
    estimateSize: () => (isList ? 65 : 45),
    getItemKey: (index) => rows[index]!.key,
    scrollMargin: margin,
    overscan: DRAWN_AHEAD,
    rangeExtractor(range) {
      if (isPrinting) return rows.map((_, index) => index);
      const visible = defaultRangeExtractor(range);
      const focused = rows.findIndex(({ payee }) => payee && payee === focusedPayee.current);
      if (focused < 0) return visible;
      const firstKept = Math.max(0, focused - KEPT_BESIDE);
      const lastKept = Math.min(rows.length - 1, focused + KEPT_BESIDE);
      return union(visible, rangeOf(firstKept, lastKept + 1)).sort((one, other) => one - other);
    },
  });
  // Content above the list may have changed its height.
  useLayoutEffect(() => {
    const list = place.current!;
    const scroller = scrollerOf(list);
    setMargin(
      Math.round(
        list.getBoundingClientRect().top -
          scroller.getBoundingClientRect().top +
          scroller.scrollTop,
      ),
    );
  });

  // If the payee with the focus was replaced, the list itself gets the focus until it moves to a
  // field.
  useLayoutEffect(() => {
    if (focusedPayee.current && document.activeElement === document.body)
      place.current!.focus({ preventScroll: true });
  }, [rows]);

  useEffect(() => {
    const isDirty = () => [...checksInSight.typedAhead.values()].some((text) => text !== '');
    // The typed text must reach its check first, so that the question about unsaved pay includes
    // it.
    const saving = () => (isDirty() ? checksInSight.waitForTypedText() : undefined);
    return inject(FormManager).registerGuard(typedAheadFormId, { isDirty, saving });
  }, [checksInSight]);

  const { startIndex = 0, endIndex = 0 } = virtualizer.range ?? {};
  useEffect(() => {
    // Rounds up, so that several rows are loaded with one request while the user moves down.
    const roundUp = (index: number) => Math.ceil(index / LOADED_AHEAD) * LOADED_AHEAD;
    const firstToLoad = Math.max(0, roundUp(startIndex - LOADED_AHEAD));
    const rowsToLoad = rows.slice(firstToLoad, roundUp(endIndex + LOADED_AHEAD));
    layout.onPayeesDrawn(rowsToLoad.flatMap(({ payee }) => payee ?? []));
  }, [layout, rows, startIndex, endIndex]);

  const { payeeToFocus, selectedPayee } = layout;
  const rowOf = (element: Element) => element.closest<HTMLElement>('[data-index]');
  const payeeOf = (element: Element) => rows[Number(rowOf(element)?.dataset['index'])]?.payee;
  const indexOf = (payee: PayrollPayee) => rows.findIndex((row) => row.payee === payee);
  const rowWith = (payee: PayrollPayee) =>
    place.current?.querySelector(`[data-index="${indexOf(payee)}"]`);
  /** In list mode, the next payee must be expanded to have fields. */
  const openNext = (field: HTMLInputElement) => {
    const payees = layout.shownPayees;
    const next = payees[payees.indexOf(payeeOf(field)!) + 1];
    if (!next) return undefined;
    flushSync(() => layout.select(next));
    return firstField(rowWith(next)) ?? undefined;
  };
  const focusWantedPayee = useEffectEvent(() => {
    if (!payeeToFocus) return;
    const { payee, isRequested, expands, isFromBelow } = payeeToFocus;
    const payeeHere = isField(document.activeElement) ? payeeOf(document.activeElement) : undefined;
    const isBusy = buffer.isWaiting || heldPayee.current || payeeHere;
    if (!isRequested && isBusy) {
      // New messages above the list could push the payee out of view.
      if (payeeHere)
        virtualizer.scrollToIndex(indexOf(payeeHere), {
          align: 'auto',
          onSettled: scrollToFocusedField,
        });
      layout.stopRevealing();
      return;
    }
    // In list mode, payees must be expanded to have fields.
    const mustBeOpen = expands || isList;
    if (mustBeOpen && selectedPayee !== payee) {
      layout.select(payee);
      return;
    }
    const findField = () => (isFromBelow ? lastField(rowWith(payee)) : fieldToFill(rowWith(payee)));
    // If the field is already rendered, it gets the focus at once, because the user keeps typing.
    const renderedField = buffer.isWaiting ? undefined : findField();
    focusAndSelect(renderedField);
    const onSettled = () => {
      if (renderedField) {
        scrollToFocusedField();
        return;
      }
      const nextField = isList
        ? openNext
        : (field: HTMLInputElement) => fieldAfter(field, place.current!);
      const lastFilled = buffer.arrive(findField(), nextField);
      // The user has typed more values than this page has payees.
      if (lastFilled) moveOn(lastFilled, 1);
    };
    // Scrolls so that the first field is visible, with the page title above it.
    virtualizer.scrollToIndex(indexOf(payee), { align: mustBeOpen ? 'center' : 'auto', onSettled });
    layout.stopRevealing();
  });
  useEffect(() => focusWantedPayee(), [payeeToFocus, selectedPayee]);

  const rememberFocus = ({ target, relatedTarget }: FocusEvent) => {
    if (target !== place.current) heldPayee.current = undefined;
    if (!place.current!.contains(relatedTarget)) isTyping.current = false;
    const payee = payeeOf(target);
    if (focusedPayee.current !== payee) saveFocusedPayee();
    focusedPayee.current = payee;
  };
  const saveFocusedPayee = () => {
    if (focusedPayee.current) layout.saveLeftPayee(focusedPayee.current);
  };
  /**
   * Stores what the user types until the next page is there. If they stay on this page, they return
   * to their field.
   */
  const waitForPage = async (
    payee: PayrollPayee,
    field: HTMLInputElement,
    turning: Promise<boolean>,
  ) => {
    const end = await buffer.wait(place.current!, turning);
    if (end === 'stopped' && !isList) {
      heldPayee.current = payee;
      void toast('payroll.entry.held');
    } else if (end !== 'turned' && document.activeElement === place.current) focusAndSelect(field);
  };
  /** Moves to the next payee, or with -1 to the previous one. Returns false if there is none. */
  const moveOn = (field: HTMLInputElement, step: 1 | -1): boolean => {
    const payee = payeeOf(field)!;
    const turning = layout.selectNext(payee, step);
    if (!turning) {
      buffer.forget();
      return false;
    }
    // On the same page, the payee is already there.
    const isOnOtherPage = !layout.payeeToFocus;
    if (isOnOtherPage) void waitForPage(payee, field, turning);
    return true;
  };

  /** The list itself has the focus while there is no field to type in. */
  const pressOnList = (event: KeyboardEvent) => {
    if (!heldPayee.current || !event.key.startsWith('Arrow')) {
      buffer.press(event);
      return;
    }
    event.preventDefault();
    void layout.reveal(heldPayee.current, { expands: false });
  };
  /**
   * True for Enter, and for Tab if the user types from payee to payee and this is the last field of
   * one.
   */
  const isKeyToMoveOn = (
    { key, shiftKey }: KeyboardEvent,
    field: HTMLInputElement,
    next: HTMLInputElement | undefined,
  ): boolean => {
    if (key === 'Enter') return true;
    if (key !== 'Tab' || shiftKey || !isTyping.current || isList) return false;
    const row = rowOf(field)!;
    const isExpanded = payeeOf(field) === selectedPayee;
    const hasConflict = row.querySelector('.payroll-overtaken') !== null;
    const isLastInRow = !next || !row.contains(next);
    return isLastInRow && !isExpanded && !hasConflict;
  };
  const pressInField = (event: KeyboardEvent, field: HTMLInputElement) => {
    const payee = payeeOf(field);
    if (!payee || event.defaultPrevented) return;
    const { key, altKey, shiftKey } = event;
    const list = place.current!;
    const step = shiftKey ? -1 : 1;
    const next = step > 0 ? fieldAfter(field, list) : fieldBeside(field, list, step);
    if (isKeyToMoveOn(event, field, next)) {
      // On a phone, an expanded payee shows all fields, but most payees only get hours. So after
      // the first field, the next payee follows.
      const isPayeeDone = isList && step > 0 && field === firstField(rowOf(field));
      if (next && !isPayeeDone) focusAndSelect(next);
      else if (!moveOn(field, step)) {
        // After the last payee, Tab leaves the list as usual.
        if (key === 'Tab') return;
        if (step > 0) onEnd();
      }
    } else if (!altKey && key === 'ArrowDown') focusAndSelect(fieldInAdjacentLine(field, list, 1));
    else if (!altKey && key === 'ArrowUp') focusAndSelect(fieldInAdjacentLine(field, list, -1));
    else if (altKey && key === 'ArrowDown') layout.select(payee);
    else if (key === 'Escape' || (altKey && key === 'ArrowUp')) {
      // The focused field may disappear when the check collapses.
      firstField(rowOf(field))?.focus();
      layout.select(undefined);
    } else return;
    event.preventDefault();
  };
  const press = (event: KeyboardEvent) => {
    if (event.target === place.current) pressOnList(event);
    else if (isField(event.target)) pressInField(event, event.target);
  };

  return (
    <section
      ref={place}
      aria-label={text('payroll.entry.payees')}
      aria-describedby={keysId}
      className="payroll-rows"
      tabIndex={-1}
      style={{ height: isPrinting ? undefined : virtualizer.getTotalSize() }}
      inert={isChanging}
      aria-busy={isChanging}
      onFocus={rememberFocus}
      onBlur={({ relatedTarget }) =>
        relatedTarget && !place.current!.contains(relatedTarget) && saveFocusedPayee()
      }
      onInput={() => {
        isTyping.current = true;
      }}
      onKeyDown={press}
    >
      {virtualizer.getVirtualItems().map(({ index, start }) => {
        const { key, section, payee, payees } = rows[index]!;
        return (
          <div
            key={key}
            ref={virtualizer.measureElement}
            data-index={index}
            className="payroll-row"
            style={{ top: start - margin }}
          >
            {payee && <PayeeRow payee={payee} layout={layout} />}
            {section && payees && <GroupTotals workerPayType={section} payees={payees} />}
          </div>
        );
      })}
    </section>
  );
});
