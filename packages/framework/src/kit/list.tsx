import './list.css';
import { observer } from 'mobx-react-lite';
import { type MouseEvent, type ReactNode, useRef } from 'react';
import type { Filter } from '../filters/filters';
import type { List } from '../list/list';
import { useText } from '../locale/locale';
import { countText } from '../money/money';
import { useNarrow } from '../narrow/narrow';
import { FailureBoundary } from '../screens/failure-boundary';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import { QelButton } from './button';
import { QelEmptyStateMessage } from './empty-state-message';
import { FailedRowsNotice, useFailedRows } from './failed-rows';
import { Failure } from './failure';
import { type KitProps, outerProps } from './kit-props';
import { type ListIds, listIdProps } from './list-parts';
import { ListRows } from './list-rows';
import { ListTable } from './list-table';
import { ListTools } from './list-tools';
import { QelPaginationControls } from './pagination-controls';
import { QelSkeleton } from './skeleton';

export interface QelListProps<Row> extends Omit<KitProps, 'children'> {
  list: List<Row, any>;
  /** Tells screen readers what the list contains. A text key, or the text itself. */
  label?: string;
  onOpen?: (row: NoInfer<Row>) => void;
  /** Shown in place of the list if it has no rows. */
  empty?: ReactNode;
  /**
   * Shown in place of the rows, for example to explain something. The search and the filters stay.
   */
  instead?: ReactNode;
  /** The actions for the selected rows. */
  actions?: ReactNode;
  /**
   * Shown in place of the buttons for the filters. If the list has a filter of the kind `given`,
   * which decides what is loaded, these tools stay even without any rows.
   */
  tools?: ReactNode;
  /**
   * Renders a row on narrow screens. By default, the row shows its columns, with the first one at
   * the top.
   */
  narrowRow?: (row: NoInfer<Row>) => ReactNode;
  /**
   * The minimum width of the table, in pixels. If there is less room, the list shows rows without a
   * table.
   */
  room?: number;
  ids?: ListIds;
}

/**
 * A list as a table, or on narrow screens as simple rows. It includes the search, filters and
 * pages, and the messages for loading, empty and failed lists. A record that can't be rendered
 * doesn't affect the rest of the screen.
 */
export const QelList = observer(function QelList<Row>(props: QelListProps<Row>) {
  const { list } = props;
  const retry = () => {
    // The search may have caused the error, so it is cleared.
    list.searchFor('');
    return list.reload();
  };
  const failure = (
    <div {...outerProps('qel-list', props)}>
      <Failure
        header="qel.core.error.notLoaded"
        action={{ text: 'qel.core.label.retry', run: retry }}
      />
    </div>
  );
  return (
    <FailureBoundary resetKey={list.source} onFailure={Tracker.errors.log} fallback={failure}>
      <Content {...props} />
    </FailureBoundary>
  );
});

const Content = observer(function Content<Row>(props: QelListProps<Row>) {
  const {
    list,
    label,
    onOpen,
    empty,
    instead,
    actions,
    tools,
    narrowRow,
    room,
    ids = {},
    ...outer
  } = props;
  const translate = useText();
  const own = useOwnText();
  const element = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(element, room);
  const { rows, total, pages, selected, isFiltered, state } = list;
  const { failedRows, onRowFailed } = useFailedRows(rows);
  const hasCurrentRows = !list.isNew && !list.isOutdated;
  // True even while the user is still typing a search.
  const isAwaited = !hasCurrentRows && state !== 'failed';
  const hasGivenFilter = Object.values<Filter>(list.filters.table).some(
    ({ kind }) => kind === 'given',
  );
  const keepsToolsWhenEmpty = isFiltered || Boolean(instead) || (Boolean(tools) && hasGivenFilter);
  const hasTools = hasCurrentRows ? total > 0 || keepsToolsWhenEmpty : isAwaited || list.isOutdated;

  const failedCount = hasCurrentRows ? failedRows.length : 0;
  const hasPages = hasCurrentRows && (pages > 1 || list.sizes !== undefined);
  const showsSelection = list.canTick && (total > 0 || selected.length > 0);

  const openClickedRow = (event: MouseEvent) => {
    const target = event.target as Element;
    const rowElement = target.closest<HTMLElement>('[data-index]');
    const row = rows[Number(rowElement?.dataset['index'])];
    if (!row) return;
    const control = target.closest(CONTROLS);
    if (control && !control.matches('.qel-list-open')) return;
    const isSelectingText = !control && getSelection()?.isCollapsed === false;
    if (isSelectingText) return;
    list.openedKey = list.keyOf(row);
    onOpen?.(row);
  };
  const retry = () => {
    // The retry button disappears, so the focus moves to the list.
    if (element.current?.matches(':focus-within')) element.current.focus({ preventScroll: true });
    return list.reload();
  };
  const view = {
    list,
    label: label ? translate(label) : own('qel.core.list'),
    ids,
    canOpen: onOpen !== undefined,
    hasActions: Boolean(actions),
    onClick: openClickedRow,
    failedRows,
    onRowFailed,
  };
  const renderRows = () => {
    if (!hasCurrentRows) return <QelSkeleton />;
    if (instead) return instead;
    if (rows.length > 0)
      return isNarrow ? <ListRows {...view} narrowRow={narrowRow} /> : <ListTable {...view} />;
    if (!isFiltered) return empty ?? <QelEmptyStateMessage title="qel.core.list.empty" />;
    return (
      <QelEmptyStateMessage title="qel.core.list.notFound">
        <QelButton text="qel.core.list.showAll" onClick={list.showAll} />
      </QelEmptyStateMessage>
    );
  };
  const statusText = () => {
    if (isAwaited) return own('qel.core.loading');
    return hasCurrentRows && isFiltered && !instead && own('qel.core.selector.found', total);
  };
  return (
    <div
      {...outerProps('qel-list', outer)}
      ref={element}
      tabIndex={-1}
      aria-busy={state === 'loading'}
    >
      {hasTools && (
        <ListTools list={list} isNarrow={isNarrow === true} searchId={ids.search}>
          {tools}
        </ListTools>
      )}
      {state === 'failed' && (
        <Failure
          header={hasCurrentRows ? 'qel.core.error.notRefreshed' : 'qel.core.error.notLoaded'}
          error={list.error}
          autoId={ids.error ?? (outer.autoId && `${outer.autoId}.error`)}
          action={{ text: 'qel.core.label.retry', run: retry }}
        />
      )}
      {isNarrow !== undefined && (hasCurrentRows || isAwaited) && (
        <div className="qel-list-card">
          {renderRows()}
          {(hasPages || failedCount > 0 || showsSelection) && (
            <footer
              className="qel-list-foot"
              data-chosen={selected.length > 0 || undefined}
              {...listIdProps(ids, ids.foot)}
            >
              {failedCount > 0 && <FailedRowsNotice count={failedCount} onRetry={retry} />}
              {list.canTick && <Chosen list={list}>{actions}</Chosen>}
              {hasPages && <Pages list={list} />}
            </footer>
          )}
        </div>
      )}
      <span className="sr-only" role="status">
        {statusText()}
      </span>
    </div>
  );
});

const CONTROLS = 'a, button, input, label, select, textarea, zrt-button, zrt-popup, zrt-menu';

const Chosen = observer(function Chosen({
  list,
  children,
}: {
  list: List<any, any>;
  children: ReactNode;
}) {
  const own = useOwnText();
  const { selected, hiddenTickedCount, tickable, rows } = list;
  const isPaged = list.pages > 1 && !list.isOutdated;
  const isWholePageSelected =
    isPaged && selected.length > 0 && rows.every((row) => list.isTicked(row) || !list.mayTick(row));
  const canSelectMore = isPaged && tickable.some((row) => !list.isTicked(row));
  const count = own('qel.core.selector.count', countText(selected.length));
  const explanation = () => {
    if (hiddenTickedCount > 0) return own('qel.core.list.outOfSight', hiddenTickedCount);
    return isWholePageSelected && own('qel.core.list.onlyPage');
  };
  return (
    <div className="qel-list-chosen" tabIndex={-1}>
      <span role="status">{[count, explanation()].filter(Boolean).join(' · ')}</span>
      {selected.length > 0 && (
        <>
          <QelButton
            kind="tertiary"
            size="small"
            text="qel.core.selector.deselectAll"
            onClick={() => list.tick(selected, false)}
          />
          {canSelectMore && (
            <QelButton
              kind="tertiary"
              size="small"
              text={own('qel.core.list.selectFound', tickable.length)}
              onClick={() => list.tick(tickable)}
            />
          )}
          {children}
        </>
      )}
    </div>
  );
});

const Pages = observer(function Pages({ list }: { list: List<any, any> }) {
  const { page, pages, size: pageSize, sizes, turnTo, resize } = list;
  return (
    <QelPaginationControls pager={{ page, pages, pageSize, turnTo, resize }} pageSizes={sizes} />
  );
});
