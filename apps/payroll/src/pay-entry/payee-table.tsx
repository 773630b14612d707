import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { usePrinting } from '@vandrel/framework/printing';
import { scrollerOf } from '@vandrel/framework/scroller';
import { toast } from '@vandrel/framework/toasts';
import { range as rangeOf, union } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type FocusEvent, type KeyboardEvent, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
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
const LOADED_AHEAD = 25;
const keepInSight = () => isField(document.activeElement) && document.activeElement.scrollIntoView({ block: 'nearest' });

/** The number of rows kept on each side of the focused one. A section heading may stand between two payees. */
const KEPT_BESIDE = 2;

/**
 * The sections with their payees. Only visible rows are rendered, and the row with the focus with its neighbors. So Enter still moves to
 * the next payee after the user has scrolled away.
 */
export const PayeeTable = observer(function PayeeTable({
  layout,
  isChanging,
  onEnd,
}: {
  layout: PayrollEntryViewComponentMixin;
  isChanging?: boolean;
  /** Called after Enter in the very last field. */
  onEnd(): void;
}) {
  const text = useText<Key>();
  const { rows, checksInSight } = layout;
  const isList = useListMode();
  const place = useRef<HTMLElement>(null);
  /** The payee who has, or last had, the focus. */
  const used = useRef<PayrollPayee>(undefined);
  /** The focused payee when the next page couldn't be opened. Typing is ignored until the user reacts. */
  const held = useRef<PayrollPayee>(undefined);
  /** True once the user has typed in the list. Tab then moves from figure to figure, and skips the buttons between them. */
  const isTyping = useRef(false);
  const [ahead] = useState(() => new TypeAheadBuffer(layout.checkUtility));
  const [margin, setMargin] = useState(0);
  const isPrinting = usePrinting();
  const virtual = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scrollerOf(place.current),
    estimateSize: () => (isList ? 65 : 45),
    getItemKey: (index) => rows[index]!.key,
    scrollMargin: margin,
    overscan: DRAWN_AHEAD,
    rangeExtractor(range) {
      if (isPrinting) return rows.map((_, index) => index);
      const at = rows.findIndex(({ payee }) => payee && payee === used.current);
      const shown = defaultRangeExtractor(range);
      if (at < 0) return shown;
      const kept = rangeOf(Math.max(0, at - KEPT_BESIDE), Math.min(rows.length, at + KEPT_BESIDE + 1));
      return union(shown, kept).sort((one, other) => one - other);
    },
  });
  // Content above the list may have changed its height.
  useLayoutEffect(() => {
    const list = place.current!;
    const scroller = scrollerOf(list);
    setMargin(Math.round(list.getBoundingClientRect().top - scroller.getBoundingClientRect().top + scroller.scrollTop));
  });

  // If the payee with the focus was replaced, the list itself gets the focus until it moves to a field.
  useLayoutEffect(() => {
    if (used.current && document.activeElement === document.body) place.current!.focus({ preventScroll: true });
  }, [rows]);

  useEffect(() => {
    const isDirty = () => [...checksInSight.typedAhead.values()].some((text) => text !== '');
    // The typed text must reach its check first, so that the question about unsaved pay includes it.
    const saving = () => (isDirty() ? checksInSight.settleTyped() : undefined);
    return inject(FormManager).registerGuard(typedAheadFormId, { isDirty, saving });
  }, [checksInSight]);

  const { startIndex = 0, endIndex = 0 } = virtual.range ?? {};
  useEffect(() => {
    // Rounds up, so that several rows are loaded with one request while the user moves down.
    const toLoad = (index: number) => Math.ceil(index / LOADED_AHEAD) * LOADED_AHEAD;
    const near = rows.slice(Math.max(0, toLoad(startIndex - LOADED_AHEAD)), toLoad(endIndex + LOADED_AHEAD));
    layout.onPayeesDrawn(near.flatMap(({ payee }) => payee ?? []));
  }, [layout, rows, startIndex, endIndex]);

  const { payeeToFocus, selectedPayee } = layout;
  const rowOf = (element: Element) => element.closest<HTMLElement>('[data-index]');
  const itemOf = (element: Element) => rows[Number(rowOf(element)?.dataset['index'])]?.payee;
  const indexOf = (item: PayrollPayee) => rows.findIndex((row) => row.payee === item);
  const rowWith = (item: PayrollPayee) => place.current?.querySelector(`[data-index="${indexOf(item)}"]`);
  /** In list mode, the next payee must be expanded to have fields. */
  const openNext = (field: HTMLInputElement) => {
    const payees = layout.shownPayees;
    const next = payees[payees.indexOf(itemOf(field)!) + 1];
    if (!next) return undefined;
    flushSync(() => layout.select(next));
    return firstField(rowWith(next)) ?? undefined;
  };
  const lead = useEffectEvent(() => {
    if (!payeeToFocus) return;
    const here = isField(document.activeElement) ? itemOf(document.activeElement) : undefined;
    if (!payeeToFocus.isAsked && (ahead.isWaiting || held.current || here)) {
      // New messages above the list could push the payee out of view.
      if (here) virtual.scrollToIndex(indexOf(here), { align: 'auto', onSettled: keepInSight });
      return void layout.reveal(undefined);
    }
    // In list mode, payees must be expanded to have fields.
    if ((payeeToFocus.isToOpen || isList) && selectedPayee !== payeeToFocus.payee) return layout.select(payeeToFocus.payee);
    const find = () => (payeeToFocus.isFromBelow ? lastField : fieldToFill)(rowWith(payeeToFocus.payee));
    // If the field is already rendered, it gets the focus at once, because the user keeps typing.
    const drawn = ahead.isWaiting ? undefined : find();
    focusAndSelect(drawn);
    const onSettled = () => {
      if (!drawn) {
        const last = ahead.arrive(find(), isList ? openNext : (field) => fieldAfter(field, place.current!));
        // The user has typed more values than this page has payees.
        if (last) goOn(last, 1);
      } else keepInSight();
    };
    // Scrolls so that the first field is visible, with the page title above it.
    const align = payeeToFocus.isToOpen || isList ? 'center' : 'auto';
    virtual.scrollToIndex(indexOf(payeeToFocus.payee), { align, onSettled });
    void layout.reveal(undefined);
  });
  useEffect(() => lead(), [payeeToFocus, selectedPayee]);

  const remember = ({ target, relatedTarget }: FocusEvent) => {
    if (target !== place.current) held.current = undefined;
    if (!place.current!.contains(relatedTarget)) isTyping.current = false;
    const item = itemOf(target);
    if (used.current !== item) leave();
    used.current = item;
  };
  const leave = () => {
    if (used.current) layout.saveLeftPayee(used.current);
  };
  const turn = async (item: PayrollPayee, field: HTMLInputElement, turning: Promise<boolean>) => {
    const end = await ahead.wait(place.current!, turning);
    if (end === 'stopped' && !isList) {
      held.current = item;
      void toast('payroll.entry.held');
    } else if (end !== 'turned' && document.activeElement === place.current) focusAndSelect(field);
  };
  /** Moves to the next payee, or with -1 to the previous one. If they are on another page, typed text waits until it is loaded. */
  const goOn = (field: HTMLInputElement, step: 1 | -1): boolean => {
    const item = itemOf(field)!;
    const turned = layout.selectNext(item, step);
    // On the same page, the payee is already there.
    if (turned && !layout.payeeToFocus) void turn(item, field, turned);
    if (!turned) ahead.forget();
    return turned !== undefined;
  };
  const press = (event: KeyboardEvent) => {
    const { target, key, altKey, shiftKey } = event;
    if (target === place.current && held.current && key.startsWith('Arrow')) {
      event.preventDefault();
      return void layout.reveal(held.current, { isToOpen: false });
    }
    if (target === place.current) return ahead.press(event);
    const item = isField(target) && itemOf(target);
    if (!item || event.defaultPrevented) return;
    const step = shiftKey ? -1 : 1;
    // On a phone, an expanded payee shows all fields, but most payees only get hours. So after the first field, the next payee follows.
    const isEnough = isList && step > 0 && target === firstField(rowOf(target));
    const isAsked = !!rowOf(target)?.querySelector('.payroll-overtaken');
    const isTabOn = key === 'Tab' && !shiftKey && isTyping.current && !isList && item !== selectedPayee && !isAsked;
    const beside = step > 0 ? fieldAfter(target, place.current!) : fieldBeside(target, place.current!, step);
    const isOn = key === 'Enter' || (isTabOn && !rowOf(target)!.contains(beside ?? null));
    const next = isOn && !isEnough && beside;
    if (next) focusAndSelect(next);
    else if (isOn) {
      const isEnd = !goOn(target, step);
      if (isEnd && key === 'Tab') return;
      if (isEnd && step > 0) onEnd();
    } else if (!altKey && (key === 'ArrowDown' || key === 'ArrowUp'))
      focusAndSelect(fieldInAdjacentLine(target, place.current!, key === 'ArrowDown' ? 1 : -1));
    else if (altKey && key === 'ArrowDown') layout.select(item);
    else if (key === 'Escape' || (altKey && key === 'ArrowUp')) {
      // The focused field may disappear when the check collapses.
      rowOf(target)?.querySelector<HTMLInputElement>('input[data-entry]')?.focus();
      layout.select(undefined);
    } else return;
    event.preventDefault();
  };

  return (
    <section
      ref={place}
      aria-label={text('payroll.entry.payees')}
      aria-describedby={keysId}
      className="payroll-rows"
      tabIndex={-1}
      style={{ height: isPrinting ? undefined : virtual.getTotalSize() }}
      inert={isChanging}
      aria-busy={isChanging}
      onFocus={remember}
      onBlur={({ relatedTarget }) => relatedTarget && !place.current!.contains(relatedTarget) && leave()}
      onInput={() => {
        isTyping.current = true;
      }}
      onKeyDown={press}
    >
      {virtual.getVirtualItems().map(({ index, start }) => {
        const { key, section, payee, payees } = rows[index]!;
        return (
          <div key={key} ref={virtual.measureElement} data-index={index} className="payroll-row" style={{ top: start - margin }}>
            {payee && <PayeeRow item={payee} layout={layout} />}
            {section && payees && <GroupTotals workerPayType={section} payees={payees} />}
          </div>
        );
      })}
    </section>
  );
});
