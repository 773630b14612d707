import { QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import type { PayeeFilter } from '../../arrange/payee-filter';
import { PayrollApplicationConstants } from '../../constants';
import { useListMode } from '../fields';
import type { Key } from '../texts/en';
import { ListSearch } from './list-search';
import type { PayrollListViewComponent } from './payroll-list-view-component';

const autoId = 'vandrel.app.payroll.payrollEntry';

/** Whom the list shows, and in which earnings. */
export const ListTools = observer(function ListTools({ layout }: { layout: PayrollListViewComponent }) {
  const text = useText<Key>();
  const { drawers, pages } = layout;
  const isNarrow = useListMode();
  return (
    <>
      <ListSearch layout={layout} />
      {(!isNarrow || pages.activeFilter.type !== PayrollApplicationConstants.ALL_EMPLOYEES) && <FilterChoice layout={layout} />}
      <IconButton
        icon="filter-slider"
        label={text('payroll.list.filters')}
        data-vndlautoid={`${autoId}.groupFilter.launcherButton.filterIcon`}
        onClick={() => void drawers.openFiltersDrawer({ filter: pages.activeFilter, onEvent: layout.reports.filterEvent })}
      />
    </>
  );
});

/** In which earnings the list is entered: a button or, where there is no room for one, a line of the menu. */
export const EarningsChoice = observer(function EarningsChoice({ layout, isLine }: { layout: PayrollListViewComponent; isLine?: boolean }) {
  const text = useText<Key>();
  if (!layout.payrollState.isOpenForEntry) return null;
  const { listLayout } = layout;
  const name = listLayout?.name ?? text('payroll.list.usualEarnings');
  const open = () => void layout.openEarningsLayouts();
  const id = `${autoId}.activeFilter.layoutName`;
  if (isLine) return <QelFlyoutRow autoId={id} text={text('payroll.list.earnings', name)} onClick={open} />;
  return (
    <ZrtButton className="payroll-list-earnings" data-vndlautoid={id} aria-label={text('payroll.list.earnings', name)} onClick={open}>
      {name}
      <QelIcon name="arrow-solid-down" />
    </ZrtButton>
  );
});

const keyOf = ({ id, type }: PayeeFilter) => id ?? type;

/** The groups that somebody is in, and what the company has saved. It shows what applies, also while somebody is asked about another. */
const FilterChoice = observer(function FilterChoice({ layout }: { layout: PayrollListViewComponent }) {
  const text = useText<Key>();
  const { groups, savedFilters, pages } = layout;
  const { activeFilter } = pages;
  const all = [...groups.map(({ filter }) => filter), ...savedFilters];
  const choose = (key: string) => {
    const filter = all.find((one) => keyOf(one) === key);
    if (filter) void layout.onFilterChange(filter);
  };
  return (
    <ZrtInputContainer className="payroll-list-filter" data-vndlautoid={`${autoId}.activeFilter.workerPayType`}>
      <select
        data-vndlautoid={`${autoId}.groupFilter`}
        aria-label={text('payroll.list.show')}
        value={keyOf(activeFilter)}
        onChange={({ target }) => choose(target.value)}
      >
        {groups.map(({ filter, count }) => (
          <option key={filter.type} value={filter.type}>
            {text(`payroll.list.group.${filter.type as 'HOURLY'}`, countText(count))}
          </option>
        ))}
        {!all.some((one) => keyOf(one) === keyOf(activeFilter)) && (
          <option value={keyOf(activeFilter)}>{activeFilter.displayName ?? text('payroll.list.custom', activeFilter.filterCount)}</option>
        )}
        {savedFilters.length > 0 && (
          <optgroup label={text('payroll.list.saved')}>
            {savedFilters.map((filter) => (
              <option key={filter.id} value={filter.id}>
                {filter.displayName}
              </option>
            ))}
          </optgroup>
        )}
      </select>
    </ZrtInputContainer>
  );
});
