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
  /** What is listed, for a screen reader: a key or a ready text. */
  label?: string;
  /** Somebody has pressed a row. */
  onOpen?: (row: NoInfer<Row>) => void;
  /** In place of the list when there is nothing. */
  empty?: ReactNode;
  /** In place of the rows, where there is something else to say. Search and filters stay. */
  instead?: ReactNode;
  /** What can be done with the chosen rows. */
  actions?: ReactNode;
  /** In place of its filters' pills. They stay with an empty list where they choose what is asked for, by a filter that is `given`. */
  tools?: ReactNode;
  /** A row where there is no room for a table. Left out, it shows the columns: the first one above the others. */
  narrowRow?: (row: NoInfer<Row>) => ReactNode;
  /** How wide a table of many columns has to be, in pixels. */
  room?: number;
  /** For tests and automation. */
  ids?: ListIds;
}

/**
 * A table, or on a phone rows, with all that people do to find one; loading, empty, nothing found and failed. A record that cannot be
 * drawn takes nothing else of the screen down with it.
 */
export const QelList = observer(function QelList<Row>(props: QelListProps<Row>) {
  const { list } = props;
  const retry = () => {
    // Perhaps only the search could not read the record.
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
  // Also while somebody still types.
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
    // The button that was pressed goes.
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
