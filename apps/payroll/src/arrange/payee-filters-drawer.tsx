import './arrange.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { FilterCriterion, FilterKey } from '@vandrel/payroll/records';
import { groupBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { criteriaOf, everybodyFilter, type PayeeFilter } from '../model/payee-filter';
import type { Key as SharedKey } from '../texts/en';
import type {
  PayeeFilterContext,
  PayeeFilterListAnswer,
  PayeeFilterListContext,
} from './drawer-contexts';
import { PayeeFilterService } from './payee-filter-service';
import { SavedItemsDrawer } from './saved-items-drawer';
import { SavedRow } from './saved-row';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.payeeFilters';

class SavedFilters extends SavedItemsDrawer<PayeeFilterListContext, PayeeFilterListAnswer> {
  readonly messageArea = autoId;
  readonly filters = inject(PayeeFilterService);

  get shownFilter(): PayeeFilter {
    return this.context?.filter ?? everybodyFilter;
  }
  isDefault({ id }: PayeeFilter): boolean {
    return id === this.state.payrollPreferences.default_filter;
  }

  protected override onOpened() {
    this.context?.onEvent?.({ name: 'OPENED' });
  }
  protected override onLeftWithoutChoice() {
    this.context?.onEvent?.({ name: 'CANCELED' });
  }
  show(filter: PayeeFilter): void {
    this.context?.onEvent?.({ name: filter === everybodyFilter ? 'RESET' : 'APPLY', data: filter });
    void this.choose({ filter });
  }
  open(context: PayeeFilterContext): void {
    void this.drawer.open('vandrel.app.payroll.drawer.payeeFilter', {
      ...context,
      onEvent: this.context?.onEvent,
    });
  }
  toggleDefault(filter: PayeeFilter): Promise<void> {
    return this.setPreferences({ default_filter: this.isDefault(filter) ? undefined : filter.id });
  }
  change(filter: PayeeFilter): void {
    const group = this.state.clientPayrollData?.filterGroups.find(
      ({ id }) => id.entityKey === filter.id,
    );
    if (group) this.open({ group });
  }
  delete({ id = '', displayName = '' }: PayeeFilter): Promise<void> {
    return this.confirmAndDelete(displayName, 'payroll.arrange.deleteSharedText', () =>
      this.filters.delete(id),
    );
  }
}

/**
 * Describes a filter, such as "Shift: Day, Night · Paid: Not yet". Names that the portal knows are
 * in the user's language, not in that of the user who saved the filter.
 */
function descriptionOf(
  { criteria = [] }: PayeeFilter,
  text: (key: Key | SharedKey) => string,
): string {
  const nameOf = ({ key, value, displayName }: FilterCriterion) => {
    if (key === 'CHECK') return text(`payroll.arrange.filter.${value as 'PAID'}`);
    return key === 'PAY_TYPE' ? text(`payroll.section.${value as 'HOURLY'}`) : displayName;
  };
  const criteriaByKey = groupBy(criteria, ({ key }) => key);
  const texts = Object.entries(criteriaByKey).map(([key, group]) => {
    const label = text(`payroll.arrange.filter.${key as FilterKey}`);
    return `${label}: ${group.map(nameOf).join(', ')}`;
  });
  return texts.join(' · ');
}

/** Lists the filters. The user shows all payees, applies a saved filter, or creates a new one. */
export const PayeeFiltersDrawer = observer(function PayeeFiltersDrawer() {
  const text = useText<Key | SharedKey>();
  const list = useController(() => new SavedFilters());
  const { filters, shownFilter } = list;
  // A new filter starts with the criteria that are applied without a name.
  const openNewFilter = () =>
    list.open({ criteria: shownFilter.internalType === 'SAVED' ? [] : criteriaOf(shownFilter) });
  return (
    <DrawerFrame
      title="payroll.arrange.filters"
      subtitle="payroll.arrange.filters.text"
      actions={
        <QelButton
          kind="primary"
          text="payroll.arrange.filters.new"
          autoId={`${autoId}.new`}
          onClick={openNewFilter}
        />
      }
    >
      <QelMessages id={list.messageArea} />
      <QelCardList className="payroll-saved">
        <SavedRow
          autoId={`${autoId}.everybody`}
          name={text('payroll.arrange.filters.everybody')}
          isShown={shownFilter.type === everybodyFilter.type}
          onShow={() => list.show(everybodyFilter)}
        />
        {filters.savedFilters.map((filter) => {
          const id = `${autoId}.${filter.id}`;
          return (
            <SavedRow
              key={filter.id}
              autoId={id}
              name={filter.displayName!}
              description={descriptionOf(filter, text)}
              isShown={filter.id === shownFilter.id}
              isDefault={list.isDefault(filter)}
              onShow={() => list.show(filter)}
            >
              <QelFlyoutRow
                text={
                  list.isDefault(filter)
                    ? 'payroll.arrange.noDefault'
                    : 'payroll.arrange.filters.makeDefault'
                }
                autoId={`${id}.default`}
                onClick={() => void list.toggleDefault(filter)}
              />
              <QelFlyoutRow
                text="payroll.arrange.change"
                autoId={`${id}.change`}
                onClick={() => list.change(filter)}
              />
              <QelFlyoutRow
                text="qel.core.label.delete"
                autoId={`${id}.delete`}
                onClick={() => void list.delete(filter)}
              />
            </SavedRow>
          );
        })}
      </QelCardList>
    </DrawerFrame>
  );
});
