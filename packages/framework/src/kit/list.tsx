import './list.css';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type ChangeEvent, type ComponentType, type MouseEvent, type ReactNode, useRef } from 'react';
import { opposite } from '../list/columns';
import type { List } from '../list/list';
import { useText } from '../locale/locale';
import { useNarrow } from '../narrow/narrow';
import { useOwnText } from '../texts/texts';
import { QelButton } from './button';
import { QelEmptyStateMessage } from './empty-state-message';
import { Failure } from './failure';
import { type FilterStep, QelFilterPills } from './filter-pills';
import { type KitProps, outerProps } from './kit-props';
import { type ListIds, marked } from './list-parts';
import { ListRows } from './list-rows';
import { ListTable } from './list-table';
import { QelPaginationControls } from './pagination-controls';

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
  /** In place of its filters' pills. */
  tools?: ReactNode;
  /** A row where there is no room for a table. Left out, it shows the columns: the first one above the others. */
  card?: ComponentType<{ row: NoInfer<Row> }>;
  /** For those who want to know what people do with its filters. */
  onFilter?: (step: FilterStep) => void;
  /** For tests and automation. */
  ids?: ListIds;
}

/** Up to this many need no order of one's own. */
const FEW = 8;

/** A table, or on a phone rows, with all that people do to find one; loading, empty, nothing found and failed. */
export const QelList = observer(function QelList<Row>(props: QelListProps<Row>) {
  const { list, label, onOpen, empty, instead, actions, tools, card, onFilter, ids = {}, ...outer } = props;
  const translate = useText();
  const own = useOwnText();
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place);
  const { rows, total, pages, selected, isNew, isNarrowed, state } = list;

  const press = ({ target }: MouseEvent) => {
    const pressed = target as Element;
    const row = rows[Number(pressed.closest<HTMLElement>('[data-index]')?.dataset['index'])];
    const control = pressed.closest(controls);
    const isReading = !control && getSelection()?.isCollapsed === false;
    if (row && !isReading && (!control || control.matches('.qel-list-open'))) onOpen?.(row);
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
    onClick: press,
  };
  const draw = () => {
    if (isNew) return state === 'loading' && <ListSkeleton />;
    if (instead) return instead;
    if (rows.length > 0) return isNarrow ? <ListRows {...view} card={card} /> : <ListTable {...view} />;
    if (!isNarrowed) return empty ?? <QelEmptyStateMessage title="qel.core.list.empty" />;
    return (
      <QelEmptyStateMessage title="qel.core.selector.notFound">
        <QelButton text="qel.core.list.showAll" onClick={list.showAll} />
      </QelEmptyStateMessage>
    );
  };
  return (
    <div {...outerProps('qel-list', outer)} ref={place} tabIndex={-1} aria-busy={state === 'loading'}>
      {(isNew ? state === 'loading' : total > 0 || isNarrowed || instead) && (
        <ListTools list={list} isNarrow={isNarrow === true} onFilter={onFilter}>
          {tools}
        </ListTools>
      )}
      {state === 'failed' && <Failure error={list.error} action={{ text: 'qel.core.label.retry', run: retry }} />}
      {isNarrow !== undefined && (!isNew || state === 'loading') && (
        <div className="qel-list-card">
          {draw()}
          {(pages > 1 || list.sizes || (list.canTick && total + selected.length > 0)) && (
            <footer className="qel-list-foot" data-chosen={selected.length > 0 || undefined} {...marked(ids, ids.foot)}>
              {list.canTick && <Chosen list={list}>{actions}</Chosen>}
              {(pages > 1 || list.sizes) && <Pages list={list} />}
            </footer>
          )}
        </div>
      )}
      <span className="sr-only" role="status">
        {isNew ? state === 'loading' && own('qel.core.loading') : isNarrowed && own('qel.core.selector.found', total)}
      </span>
    </div>
  );
});

const controls = 'a, button, input, label, select, textarea, zrt-button, zrt-popup, zrt-menu';

interface ListToolsProps extends Pick<QelListProps<any>, 'onFilter'> {
  list: List<any, any>;
  isNarrow: boolean;
  children: ReactNode;
}

const ListTools = observer(function ListTools({ list, isNarrow, onFilter, children }: ListToolsProps) {
  const translate = useText();
  const own = useOwnText();
  const columns = Object.entries(list.columns);
  const { sort } = list;
  const orders =
    isNarrow && list.total > FEW
      ? columns.flatMap(([by, { sort: first }]) => (first ? [first, opposite(first)].map((direction) => ({ by, direction })) : []))
      : [];
  const order = ({ target }: ChangeEvent<HTMLSelectElement>) => {
    const { by, direction } = orders[Number(target.value)]!;
    list.sortBy(by, direction);
  };
  const isSearchable = columns.some(([, { search }]) => search);
  if (!isSearchable && orders.length === 0 && list.filters.pills.length === 0 && !children) return null;
  return (
    <div className="qel-list-tools">
      {isSearchable && (
        <ZrtInputContainer className="qel-list-search">
          <input
            type="search"
            aria-label={own('qel.core.selector.search')}
            placeholder={own('qel.core.selector.search')}
            value={list.search}
            onChange={({ target }) => list.searchFor(target.value)}
          />
        </ZrtInputContainer>
      )}
      {children}
      {!children && list.filters.pills.length > 0 && (
        <QelFilterPills
          filters={list.filters}
          onUse={onFilter}
          texts={Object.fromEntries(columns.map(([name, { text }]) => [name, text]))}
        />
      )}
      {orders.length > 0 && (
        <ZrtInputContainer className="qel-list-order">
          <select
            aria-label={own('qel.core.list.order')}
            value={sort ? orders.findIndex((order) => isEqual(order, sort)) : ''}
            onChange={order}
          >
            {!sort && <option value="">{own('qel.core.list.order')}</option>}
            {orders.map(({ by, direction }, index) => (
              <option key={`${by} ${direction}`} value={index}>
                {translate(list.columns[by]!.text)} {direction === 'asc' ? '↑' : '↓'}
              </option>
            ))}
          </select>
        </ZrtInputContainer>
      )}
    </div>
  );
});

const Chosen = observer(function Chosen({ list, children }: { list: List<any, any>; children: ReactNode }) {
  const own = useOwnText();
  const { selected, outOfSight } = list;
  const count = own('qel.core.selector.count', selected.length);
  return (
    <div className="qel-list-chosen">
      <span role="status">{outOfSight > 0 ? `${count} · ${own('qel.core.list.outOfSight', outOfSight)}` : count}</span>
      {selected.length > 0 && (
        <>
          <QelButton kind="tertiary" size="small" text="qel.core.selector.deselectAll" onClick={() => list.tick(selected, false)} />
          {children}
        </>
      )}
    </div>
  );
});

const Pages = observer(function Pages({ list }: { list: List<any, any> }) {
  const { page, pages, size, sizes, turnTo } = list;
  const pager = {
    page,
    pages,
    pageSize: size,
    nextPageFunc: () => turnTo(page + 1),
    prevPageFunc: () => turnTo(page - 1),
    gotoPageFunc: turnTo,
    onSelectItemsPerPageFunc: list.resize,
  };
  return <QelPaginationControls pager={pager} pageSizes={sizes} />;
});

/** Rows as they will stand there. */
function ListSkeleton() {
  return (
    <div className="qel-list-skeleton">
      {Array.from({ length: 6 }, (_, index) => (
        <div key={index}>
          <ZrtSkeletalBone data-size="s" />
          <ZrtSkeletalBone data-size="s" data-variant="light" />
        </div>
      ))}
    </div>
  );
}
