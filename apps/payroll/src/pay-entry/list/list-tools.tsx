import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import type { Key as SharedKey } from '../../texts/en';
import type { Key } from '../texts/en';
import { ListFilters } from './list-filters';
import { ListSearch } from './list-search';
import type { PayrollListViewComponent } from './payroll-list-view-component';

const autoId = 'vandrel.app.payroll.payrollEntry';

export const ListTools = observer(function ListTools({
  layout,
}: {
  layout: PayrollListViewComponent;
}) {
  const { filters, kindCount } = useController(() => new ListFilters(layout));
  const { activeFilter } = layout.pages;
  // True if the filter for groups of payees fits next to the search. It is used most.
  const hasRoom = !useMedia(`max-width: ${1120 + 105 * kindCount}px`);
  const { trackFilterEvent } = layout.usageTracker;
  return (
    <>
      <ListSearch layout={layout} />
      <QelFilterDialog
        autoId={`${autoId}.groupFilter`}
        filters={filters}
        names={filters.pills}
        quick={hasRoom ? 'PAY_TYPE' : undefined}
        onUse={(step) =>
          step !== 'apply' && trackFilterEvent({ name: step === 'open' ? 'OPENED' : 'CANCELED' })
        }
      />
      {activeFilter.displayName && (
        <QelCapsule text={activeFilter.displayName} onDismiss={() => void layout.showAll()} />
      )}
    </>
  );
});

export function SavedFiltersMenuRow({
  layout: { drawers, pages, usageTracker },
}: {
  layout: PayrollListViewComponent;
}) {
  const open = () =>
    void drawers.openFiltersDrawer({
      filter: pages.activeFilter,
      onEvent: usageTracker.trackFilterEvent,
    });
  return (
    <QelFlyoutRow
      autoId={`${autoId}.savedFilters`}
      text="payroll.list.savedFilters"
      onClick={open}
    />
  );
}

/** Opens the choice of an earnings layout: as a button or, if there is no room, as a menu item. */
export const EarningsChoice = observer(function EarningsChoice({
  layout,
  isLine,
}: {
  layout: PayrollListViewComponent;
  isLine?: boolean;
}) {
  const text = useText<Key | SharedKey>();
  if (!layout.payrollState.isOpenForEntry) return null;
  const { listLayout } = layout;
  const name = listLayout?.name ?? text('payroll.usualEarnings');
  const open = () => void layout.openEarningsLayouts();
  const id = `${autoId}.activeFilter.layoutName`;
  if (isLine)
    return <QelFlyoutRow autoId={id} text={text('payroll.list.earnings', name)} onClick={open} />;
  return (
    <ZrtButton
      className="payroll-list-earnings"
      data-vndlautoid={id}
      aria-label={text('payroll.list.earnings', name)}
      onClick={open}
    >
      {name}
      <QelIcon name="arrow-solid-down" />
    </ZrtButton>
  );
});
