import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { type CSSProperties, type KeyboardEvent, type MouseEvent, type ReactNode, useLayoutEffect, useRef } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { isSelectable, type Option, type OptionRow } from '../options/options';
import { useOwnText } from '../texts/texts';
import { QelIcon } from './icon';

export interface SelectorListProps {
  id: string;
  label?: string;
  rows: readonly OptionRow[];
  /** The index of the row that the keys act on, or -1. */
  active: number;
  multiple?: boolean;
  loading?: boolean;
  autoFocus?: boolean;
  autoId?: string;
  isPicked(option: Option): boolean;
  renderItem(option: Option): ReactNode;
  /** Renders buttons at the end of a row. A click on them doesn't select the row. */
  renderTools?(option: Option): ReactNode;
  onPress(row: OptionRow): void;
  onToggle(row: OptionRow): void;
  onKeyDown(event: KeyboardEvent): void;
  children?: ReactNode;
}

const USUAL_HEIGHT = 36;

/** The options of a selector. Only the visible ones are rendered, so that thousands of options are as fast as twenty. */
export function SelectorList(props: SelectorListProps) {
  const { id, rows, active, multiple, loading, autoId, isPicked, renderItem, renderTools, onPress, onToggle } = props;
  const own = useOwnText();
  const scroller = useRef<HTMLDivElement>(null);
  const virtual = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => USUAL_HEIGHT,
    getItemKey: (index) => rows[index]!.key,
    overscan: 6,
    // The active row is always rendered, because screen readers refer to it even if it is scrolled out of view.
    rangeExtractor: (range) => [...new Set([...defaultRangeExtractor(range), ...(active < 0 ? [] : [active])])],
  });
  useLayoutEffect(() => {
    if (active >= 0) virtual.scrollToIndex(active);
  }, [virtual, active]);

  const isTree = rows.some(({ level, isOpen }) => level > 1 || isOpen !== undefined);
  const isTool = (target: EventTarget) => (target as Element).closest('.qel-option-tools') !== null;
  const press = ({ target }: MouseEvent) => {
    if (isTool(target)) return;
    const row = rows[Number((target as Element).closest<HTMLElement>('[data-index]')?.dataset['index'])];
    if (!row) return;
    if (row.isOpen !== undefined && (target as Element).closest('.qel-option-arrow')) onToggle(row);
    else onPress(row);
  };
  const list = {
    id,
    role: isTree ? 'tree' : 'listbox',
    tabIndex: 0,
    'aria-label': props.label,
    'aria-multiselectable': multiple,
    'aria-activedescendant': active < 0 ? undefined : `${id}-${active}`,
    'aria-busy': loading,
    'data-autofocus': props.autoFocus || undefined,
    onClick: press,
    onKeyDown: (event: KeyboardEvent) => isTool(event.target) || props.onKeyDown(event),
    // Keeps the focus in the search field, which handles the keys.
    onMouseDown: (event: MouseEvent) => isTool(event.target) || event.preventDefault(),
  };
  const stateOf = ({ option, level, position, siblingCount, isOpen, isMore }: OptionRow, index: number) => ({
    role: isTree ? 'treeitem' : 'option',
    'aria-labelledby': renderTools && `${id}-${index}-text`,
    'aria-selected': isMore || option.selectable === false ? undefined : isPicked(option),
    'aria-disabled': (!isMore && option.disabled) || undefined,
    'aria-posinset': position,
    'aria-setsize': siblingCount,
    ...(isTree && { 'aria-level': level, 'aria-expanded': isMore ? undefined : isOpen }),
  });
  return (
    // At least two options are visible, even on a very small screen.
    <div ref={scroller} className="qel-selector-scroller" style={{ minHeight: Math.min(rows.length || 2, 2) * USUAL_HEIGHT }}>
      <div {...list} style={{ height: rows.length > 0 ? virtual.getTotalSize() : undefined }}>
        {rows.length === 0 && <ZrtSkeletalLoader />}
        {virtual.getVirtualItems().map(({ index, start }) => {
          const row = rows[index]!;
          const { option, level, isOpen, isMore } = row;
          return (
            <div
              key={row.key}
              ref={virtual.measureElement}
              id={`${id}-${index}`}
              {...stateOf(row, index)}
              className="qel-option"
              data-index={index}
              data-active={index === active || undefined}
              {...autoIdProps(autoId && `${autoId}.item.${index}`)}
              style={{ translate: `0 ${start}px`, '--qel-level': level } as CSSProperties}
            >
              {isTree && (
                <span className="qel-option-arrow" data-open={isOpen}>
                  {isOpen !== undefined && !isMore && <QelIcon name="arrow-line-right" />}
                </span>
              )}
              {multiple && isSelectable(option) && !isMore && <span className="qel-option-box" />}
              {option.icon && !isMore && <QelIcon name={option.icon} />}
              <span id={renderTools && `${id}-${index}-text`} className="qel-option-text">
                {isMore ? own('qel.core.selector.more') : renderItem(option)}
              </span>
              {!multiple && <QelIcon name="check" className="qel-option-check" />}
              {renderTools && !isMore && <span className="qel-option-tools">{renderTools(option)}</span>}
            </div>
          );
        })}
      </div>
      {props.children}
    </div>
  );
}
