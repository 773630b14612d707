import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ChangeEvent, ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { opposite } from '../list/columns';
import type { List, Sort } from '../list/list';
import { useText } from '../locale/locale';
import { useOwnText } from '../texts/texts';
import { QelFilterPills } from './filter-pills';
import { shownColumnsOf } from './list-parts';

/** With up to this many rows, a list on a narrow screen has no choice of the order. */
const MAX_ROWS_WITHOUT_ORDER = 8;

interface ListToolsProps {
  list: List<any, any>;
  isNarrow: boolean;
  searchId?: string | undefined;
  /** Shown in place of the buttons for the filters. */
  children: ReactNode;
}

/**
 * The search, the filters and the order of a list. The order is only shown without a table, where
 * users can't click a column header.
 */
export const ListTools = observer(function ListTools({
  list,
  isNarrow,
  searchId,
  children,
}: ListToolsProps) {
  const translate = useText();
  const own = useOwnText();
  const { sort, isSearchable } = list;
  const hasFilterPills = list.filters.pills.length > 0;
  const orders = isNarrow && list.total > MAX_ROWS_WITHOUT_ORDER ? ordersOf(list) : [];
  const selectOrder = ({ target }: ChangeEvent<HTMLSelectElement>) => {
    const { by, direction } = orders[Number(target.value)]!;
    list.sortBy(by, direction);
  };
  if (!isSearchable && orders.length === 0 && !hasFilterPills && !children) return null;
  return (
    <div className="qel-list-tools" data-narrow={isNarrow || undefined}>
      {isSearchable && (
        <ZrtInputContainer className="qel-list-search">
          <input
            type="search"
            aria-label={own('qel.core.selector.search')}
            placeholder={own('qel.core.selector.search')}
            value={list.search}
            {...autoIdProps(searchId)}
            onChange={({ target }) => list.searchFor(target.value)}
          />
        </ZrtInputContainer>
      )}
      {children}
      {!children && hasFilterPills && <QelFilterPills filters={list.filters} />}
      {orders.length > 0 && (
        <ZrtInputContainer className="qel-list-order">
          <select
            aria-label={own('qel.core.list.order')}
            value={sort ? orders.findIndex((order) => isEqual(order, sort)) : ''}
            onChange={selectOrder}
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

/** Returns both directions of each column that can be sorted. The usual direction comes first. */
function ordersOf(list: List<any, any>): Sort[] {
  return shownColumnsOf(list).flatMap(({ name, column }) => {
    if (!column.sort) return [];
    return [
      { by: name, direction: column.sort },
      { by: name, direction: opposite(column.sort) },
    ];
  });
}
