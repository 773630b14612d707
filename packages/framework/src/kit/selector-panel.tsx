import { isRTL } from '@vandrel/zarnet/locale-utils';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, type ReactNode, useEffect, useId, useRef, useState } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { useController } from '../controller/controller';
import { countText } from '../money/money';
import { isSelectable, type Option, withDescendants } from '../options/options';
import { useOwnText } from '../texts/texts';
import { QelButton } from './button';
import { QelEmptyStateMessage } from './empty-state-message';
import { QelReusableError } from './reusable-error';
import { SelectorController, type SelectorSettings } from './selector-controller';
import { SelectorList } from './selector-list';
import { SearchController, type SelectorSearch } from './selector-search';

export interface SelectorPanelProps extends SelectorSettings {
  label?: string;
  loading?: boolean;
  search?: SelectorSearch;
  all?: boolean;
  empty?: ReactNode;
  errorDisplayId?: string;
  autoId?: string;
  renderItem?(option: Option): ReactNode;
  onLoadMore?(): void;
  onWrite?(text: string): void;
  onRetry?(): void;
  onCancel(): void;
}

/** With up to this many options, there is no search field, unless a service does the search. */
const MAX_OPTIONS_WITHOUT_SEARCH = 8;

export const SelectorPanel = observer(function SelectorPanel(props: SelectorPanelProps) {
  const { options, multiple, loading, hasMore, search, all, errorDisplayId, autoId, textOf } =
    props;
  const own = useOwnText();
  const listId = useId();
  const body = useRef<HTMLDivElement>(null);
  const input = useRef<HTMLInputElement>(null);
  const [height, setHeight] = useState<number>();
  const selector = useController(() => new SelectorController(props));
  selector.settings = props;
  const { text, chosenOptions } = selector;
  const { rows, active } = selector.computeRows();
  const [isSearchable] = useState(() => {
    if (search) return true;
    if (!props.isComplete) return false;
    return loading || withDescendants(options).length > MAX_OPTIONS_WITHOUT_SEARCH;
  });
  const searching = useController(() => new SearchController(search));
  searching.page = search;
  const { isDue } = searching;
  useEffect(() => {
    if (!isDue) return;
    // The user has pressed Enter before the search was finished. Its first match is now selected.
    searching.take();
    selector.pressKey('Enter', true);
  }, [isDue, searching, selector]);

  const writeSearch = (newText: string) => {
    // Keeps the height of the panel, so that the search field doesn't move when there are few
    // matches.
    setHeight(Math.max(height ?? 0, body.current!.offsetHeight));
    searching.write(newText);
    selector.write(newText);
    props.onWrite?.(newText);
  };
  const pressKey = (event: KeyboardEvent) => {
    const isTyping = event.target === input.current;
    if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey) return;
    // The user may still hold down the Enter key that has opened the list.
    if (event.repeat && event.key === 'Enter') return event.preventDefault();
    // A letter typed in the list moves the focus to the search field, and is entered there.
    if (!isTyping && input.current && /^\S$/u.test(event.key)) return input.current.focus();
    if (isTyping && searching.pressKey(event.key, selector.hasMoved)) return event.preventDefault();
    const expandKey = isRTL(event.currentTarget) ? 'ArrowLeft' : 'ArrowRight';
    if (selector.pressKey(event.key, isTyping, expandKey)) event.preventDefault();
  };
  const loadMore = () => {
    // After the last page, the button disappears, and the focus with it.
    document.getElementById(listId)?.focus({ preventScroll: true });
    selector.makeActive(rows.at(-1));
    props.onLoadMore?.();
  };

  const isEmpty = rows.length === 0 && !loading && !search?.searching;
  const list = isEmpty ? (
    (props.empty ?? (
      <QelEmptyStateMessage
        title={text ? 'qel.core.selector.notFound' : 'qel.core.selector.empty'}
      />
    ))
  ) : (
    <SelectorList
      id={listId}
      label={props.label}
      rows={rows}
      active={active}
      multiple={multiple}
      loading={loading || search?.searching}
      autoFocus={!isSearchable}
      autoId={autoId}
      isPicked={({ id }) => chosenOptions.has(id)}
      renderItem={
        props.renderItem ??
        ((option) => <OptionText text={textOf(option)} secondaryText={option.secondaryText} />)
      }
      onPress={(row) => selector.press(row)}
      onToggle={(row) => selector.toggle(row)}
      onKeyDown={pressKey}
    >
      {hasMore && rows.length > 0 && (
        <QelButton
          kind="tertiary"
          text="qel.core.selector.more"
          loading={loading}
          onClick={loadMore}
          className="qel-selector-more"
        />
      )}
    </SelectorList>
  );
  const selectableOptions = rows
    .filter(({ option, isMore }) => !isMore && isSelectable(option))
    .map(({ option }) => option);
  const canSelectAll = multiple && all && selectableOptions.length > 0;
  const isAllSelected = selectableOptions.every(({ id }) => chosenOptions.has(id));
  // Only options with loaded children can be expanded all at once.
  const branches = rows.filter(({ option }) => option.children?.length);
  const isAnyExpanded = branches.some(({ isOpen }) => isOpen);
  const retry = () => (text ? searching.reload() : props.onRetry?.());
  return (
    <div ref={body} className="qel-selector-body" style={{ minHeight: height }}>
      {isSearchable && (
        <ZrtInputContainer className="qel-selector-search">
          <input
            ref={input}
            type="search"
            role="combobox"
            aria-label={own('qel.core.selector.search')}
            aria-expanded={!isEmpty}
            aria-controls={isEmpty ? undefined : listId}
            aria-autocomplete="list"
            aria-activedescendant={active < 0 ? undefined : `${listId}-${active}`}
            autoComplete="off"
            data-autofocus
            {...autoIdProps(autoId && `${autoId}.search`)}
            value={text}
            onChange={({ target }) => writeSearch(target.value)}
            onKeyDown={pressKey}
          />
          <ZrtBusyIndicator slot="end" busy={Boolean(search?.searching)} />
        </ZrtInputContainer>
      )}
      {(canSelectAll || branches.length > 0) && (
        <div className="qel-selector-tools">
          {canSelectAll && (
            <QelButton
              kind="tertiary"
              size="small"
              text={isAllSelected ? 'qel.core.selector.deselectAll' : 'qel.core.selector.selectAll'}
              autoId={autoId && `${autoId}.selectAll`}
              onClick={() => selector.pick(selectableOptions, !isAllSelected)}
            />
          )}
          {branches.length > 0 && (
            <QelButton
              kind="tertiary"
              size="small"
              text={isAnyExpanded ? 'qel.core.selector.collapse' : 'qel.core.selector.expand'}
              onClick={() => selector.toggleAll(!isAnyExpanded)}
            />
          )}
        </div>
      )}
      {errorDisplayId ? (
        <QelReusableError id={errorDisplayId} className="qel-selector-list" onRetry={retry}>
          {list}
        </QelReusableError>
      ) : (
        list
      )}
      <span className="sr-only" role="status">
        {text && !isEmpty && own('qel.core.selector.found', rows.length)}
      </span>
      {multiple && (
        <footer className="qel-panel-actions">
          <span>{own('qel.core.selector.count', countText(chosenOptions.size))}</span>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={props.onCancel} />
          <QelButton
            kind="primary"
            text="qel.core.label.apply"
            onClick={() => props.onApply([...chosenOptions.values()])}
          />
        </footer>
      )}
    </div>
  );
});

function OptionText({ text, secondaryText }: { text: string; secondaryText?: string }) {
  return (
    <>
      {text}
      {secondaryText && <small>{secondaryText}</small>}
    </>
  );
}
