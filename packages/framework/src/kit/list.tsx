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
  /** Shown in place of the rows, for example to explain something. The search and the filters stay. */
  instead?: ReactNode;
  /** The actions for the selected rows. */
  actions?: ReactNode;
  /**
   * Shown in place of the buttons for the filters. If the list has a filter of the kind `given`, which decides what is loaded, these tools
   * stay even without any rows.
   */
  tools?: ReactNode;
  /** Renders a row on narrow screens. By default, the row shows its columns, with the first one at the top. */
  narrowRow?: (row: NoInfer<Row>) => ReactNode;
  /** The minimum width of the table, in pixels. If there is less room, the list shows rows without a table. */
  room?: number;
  ids?: ListIds;
}

/**
 * A list as a table, or on narrow screens as simple rows. It includes the search, filters and pages, and the messages for loading, empty
 * and failed lists. A record that can't be rendered doesn't affect the rest of the screen.
 */
export const QelList = observer(function QelList<Row>(props: QelListProps<Row>) {
  const { list } = props;
  const retry = () => {
    // The search may have caused the error, so it is cleared.
    list.searchFor('');
    return list.again();
  };
  const failure = (
    <div {...outerProps('qel-list', props)}>
      <Failure header="qel.core.error.notLoaded" action={{ text: 'qel.core.label.retry', run: retry }} />
    </div>
  );
  return (
    <FailureBoundary resetKey={list.source} onFailure={Tracker.errors.log} fallback={failure}>
      <Content {...props} />
    </FailureBoundary>
  );
});

const Content = observer(function Content<Row>(props: QelListProps<Row>) {
  const { list, label, onOpen, empty, instead, actions, tools, narrowRow, room, ids = {}, ...outer } = props;
  const translate = useText();
  const own = useOwnText();
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place, room);
  const { rows, total, pages, selected, isNarrowed, state } = list;
  const isNew = list.isNew || list.isOutdated;
  // True even while the user is still typing a search.
  const isAwaited = isNew && state !== 'failed';
  const { failedRows, onRowFailed } = useFailedRows(rows);
  const leftOut = isNew ? 0 : failedRows.length;
  const hasPages = !isNew && (pages > 1 || list.sizes !== undefined);
  const isAskedFor = Boolean(tools) && Object.values<Filter>(list.filters.table).some(({ kind }) => kind === 'given');

  const press = ({ target }: MouseEvent) => {
    const pressed = target as Element;
    const row = rows[Number(pressed.closest<HTMLElement>('[data-index]')?.dataset['index'])];
    const control = pressed.closest(controls);
    const isReading = !control && getSelection()?.isCollapsed === false;
    if (!row || isReading || (control && !control.matches('.qel-list-open'))) return;
    list.openedKey = list.keyOf(row);
    onOpen?.(row);
  };
  const retry = () => {
    // The retry button disappears, so the focus moves to the list.
    if (place.current?.matches(':focus-within')) place.current.focus({ preventScroll: true });
    return list.again();
  };
  const view = {
    list,
    label: label ? translate(label) : own('qel.core.list'),
    ids,
    canOpen: onOpen !== undefined,
    hasActions: Boolean(actions),
    onClick: press,
    failedRows,
    onRowFailed,
  };
  const draw = () => {
    if (isNew) return isAwaited && <QelSkeleton />;
    if (instead) return instead;
    if (rows.length > 0) return isNarrow ? <ListRows {...view} narrowRow={narrowRow} /> : <ListTable {...view} />;
    if (!isNarrowed) return empty ?? <QelEmptyStateMessage title="qel.core.list.empty" />;
    return (
      <QelEmptyStateMessage title="qel.core.list.notFound">
        <QelButton text="qel.core.list.showAll" onClick={list.showAll} />
      </QelEmptyStateMessage>
    );
  };
  return (
    <div {...outerProps('qel-list', outer)} ref={place} tabIndex={-1} aria-busy={state === 'loading'}>
      {(isAwaited || list.isOutdated || (!isNew && (total > 0 || isNarrowed || instead || isAskedFor))) && (
        <ListTools list={list} isNarrow={isNarrow === true} searchId={ids.search}>
          {tools}
        </ListTools>
      )}
      {state === 'failed' && (
        <Failure
          header={isNew ? 'qel.core.error.notLoaded' : 'qel.core.error.notRefreshed'}
          error={list.error}
          autoId={ids.error ?? (outer.autoId && `${outer.autoId}.error`)}
          action={{ text: 'qel.core.label.retry', run: retry }}
        />
      )}
      {isNarrow !== undefined && (!isNew || isAwaited) && (
        <div className="qel-list-card">
          {draw()}
          {(hasPages || leftOut > 0 || (list.canTick && total + selected.length > 0)) && (
            <footer className="qel-list-foot" data-chosen={selected.length > 0 || undefined} {...listIdProps(ids, ids.foot)}>
              {leftOut > 0 && <FailedRowsNotice count={leftOut} onRetry={retry} />}
              {list.canTick && <Chosen list={list}>{actions}</Chosen>}
              {hasPages && <Pages list={list} />}
            </footer>
          )}
        </div>
      )}
      <span className="sr-only" role="status">
        {isNew ? isAwaited && own('qel.core.loading') : isNarrowed && !instead && own('qel.core.selector.found', total)}
      </span>
    </div>
  );
});

const controls = 'a, button, input, label, select, textarea, zrt-button, zrt-popup, zrt-menu';

const Chosen = observer(function Chosen({ list, children }: { list: List<any, any>; children: ReactNode }) {
  const own = useOwnText();
  const { selected, hiddenTickedCount, tickable, rows } = list;
  const isPaged = list.pages > 1 && !list.isOutdated;
  const isWholePage = isPaged && selected.length > 0 && rows.every((row) => list.isTicked(row) || !list.mayTick(row));
  const count = own('qel.core.selector.count', countText(selected.length));
  const more = hiddenTickedCount > 0 ? own('qel.core.list.outOfSight', hiddenTickedCount) : isWholePage && own('qel.core.list.onlyPage');
  return (
    <div className="qel-list-chosen" tabIndex={-1}>
      <span role="status">{more ? `${count} · ${more}` : count}</span>
      {selected.length > 0 && (
        <>
          <QelButton kind="tertiary" size="small" text="qel.core.selector.deselectAll" onClick={() => list.tick(selected, false)} />
          {isPaged && tickable.some((row) => !list.isTicked(row)) && (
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
  return <QelPaginationControls pager={{ page, pages, pageSize, turnTo, resize }} pageSizes={sizes} />;
});
