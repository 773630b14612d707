import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { union } from 'es-toolkit';
import {
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useLayoutEffect,
  useRef,
} from 'react';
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

/**
 * The options of a selector. Only the visible ones are rendered, so that thousands of options are
 * as fast as twenty.
 */
export function SelectorList(props: SelectorListProps) {
  const { id, label, rows, active, multiple, loading, autoFocus, autoId, children } = props;
  const { isPicked, renderItem, renderTools, onPress, onToggle, onKeyDown } = props;
  const own = useOwnText();
  const scroller = useRef<HTMLDivElement>(null);
  const virtual = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => USUAL_HEIGHT,
    getItemKey: (index) => rows[index]!.key,
    overscan: 6,
    // The active row is always rendered, because screen readers refer to it even if it is scrolled
    // out of view.
    rangeExtractor: (range) => {
      const visible = defaultRangeExtractor(range);
      return active < 0 ? visible : union(visible, [active]);
    },
  });
  useLayoutEffect(() => {
    if (active >= 0) virtual.scrollToIndex(active);
  }, [virtual, active]);

  const isTree = rows.some(({ level, isOpen }) => level > 1 || isOpen !== undefined);
  const isTool = (target: EventTarget) => (target as Element).closest('.qel-option-tools') !== null;
  const pressRow = (event: MouseEvent) => {
    if (isTool(event.target)) return;
    const target = event.target as Element;
    const rowElement = target.closest<HTMLElement>('[data-index]');
    const row = rows[Number(rowElement?.dataset['index'])];
    if (!row) return;
    const isOnArrow = target.closest('.qel-option-arrow') !== null;
    if (isOnArrow && row.isOpen !== undefined) onToggle(row);
    else onPress(row);
  };
  const pressKey = (event: KeyboardEvent) => {
    if (!isTool(event.target)) onKeyDown(event);
  };
  const keepFocusInSearch = (event: MouseEvent) => {
    if (!isTool(event.target)) event.preventDefault();
  };
  const listProps = {
    id,
    role: isTree ? 'tree' : 'listbox',
    tabIndex: 0,
    'aria-label': label,
    'aria-multiselectable': multiple,
    'aria-activedescendant': active < 0 ? undefined : `${id}-${active}`,
    'aria-busy': loading,
    onClick: pressRow,
    onKeyDown: pressKey,
    onMouseDown: keepFocusInSearch,
  };
  // At least two options are visible, even on a very small screen.
  const minHeight = (rows.length === 1 ? 1 : 2) * USUAL_HEIGHT;
  return (
    <div ref={scroller} className="qel-selector-scroller" style={{ minHeight }}>
      <div
        {...listProps}
        data-autofocus={autoFocus || undefined}
        style={{ height: rows.length > 0 ? virtual.getTotalSize() : undefined }}
      >
        {rows.length === 0 && <ZrtSkeletalLoader />}
        {virtual.getVirtualItems().map(({ index, start }) => {
          const row = rows[index]!;
          const { option, level, isOpen, isMore } = row;
          const textId = renderTools && `${id}-${index}-text`;
          const canBePicked = !isMore && option.selectable !== false;
          const optionProps = {
            role: isTree ? 'treeitem' : 'option',
            'aria-labelledby': textId,
            'aria-selected': canBePicked ? isPicked(option) : undefined,
            'aria-disabled': (!isMore && option.disabled) || undefined,
            'aria-posinset': row.position,
            'aria-setsize': row.siblingCount,
            'aria-level': isTree ? level : undefined,
            'aria-expanded': isTree && !isMore ? isOpen : undefined,
          };
          return (
            <div
              key={row.key}
              ref={virtual.measureElement}
              id={`${id}-${index}`}
              {...optionProps}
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
              <span id={textId} className="qel-option-text">
                {isMore ? own('qel.core.selector.more') : renderItem(option)}
              </span>
              {!multiple && <QelIcon name="check" className="qel-option-check" />}
              {renderTools && !isMore && (
                <span className="qel-option-tools">{renderTools(option)}</span>
              )}
            </div>
          );
        })}
      </div>
      {children}
    </div>
  );
}
