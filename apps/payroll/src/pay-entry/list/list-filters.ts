import { Filters, type FilterTable, optionsFilter } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import type { FilterCriterion } from '@vandrel/payroll/records';
import { isEqual, partition, pick } from 'es-toolkit';
import { reaction } from 'mobx';
import { criteriaIn, criteriaTable, criterionValuesByKey } from '../../arrange/payee-criteria';
import { PayeeFilterService } from '../../arrange/payee-filter-service';
import {
  criteriaOf,
  customFilter,
  isForVendors,
  isPayTypeCriterion,
} from '../../model/payee-filter';
import type { PayrollListViewComponent } from './payroll-list-view-component';

/**
 * The filters above the payees. They show the filter that is really applied: if the user chooses to
 * stay with unsaved pay, the old filter is selected again.
 */
export class ListFilters {
  readonly filters: Filters;
  readonly kindCount: number;

  constructor(private readonly layout: PayrollListViewComponent) {
    const { savedFilters, defaultPreference } = inject(PayeeFilterService);
    const knownCriteria = [...savedFilters, defaultPreference].flatMap(criteriaOf);
    const { PAY_TYPE: payTypes, ...others } = criteriaTable(knownCriteria);
    const { texts, text } = payTypes as { texts: Record<string, string>; text: string };
    // Only groups that have payees can be chosen.
    const presentPayTypes = new Set<string>(
      layout.payrollState.payeeList.map((payee) => payee.workerPayType),
    );
    const offeredPayTypes = Object.keys(texts).filter((payType) => presentPayTypes.has(payType));
    this.kindCount = offeredPayTypes.length;
    this.filters = new Filters<FilterTable>({
      PAY_TYPE: optionsFilter(pick(texts, offeredPayTypes), [], text),
      ...others,
    });
  }

  connect() {
    return [
      reaction(() => this.layout.pages.activeFilter, this.selectActiveFilter, {
        fireImmediately: true,
      }),
      reaction(() => this.filters.applied, this.applyChosenFilters),
    ];
  }

  private get appliedCriteria(): readonly FilterCriterion[] {
    return criteriaOf(this.layout.pages.activeFilter);
  }
  private readonly selectActiveFilter = () => {
    this.filters.clear();
    this.filters.edit(criterionValuesByKey(this.appliedCriteria));
    this.filters.apply();
  };
  private readonly applyChosenFilters = async () => {
    const criteria = this.withVendorsApart(criteriaIn(this.filters));
    const isChanged = !isEqual(
      criterionValuesByKey(criteria),
      criterionValuesByKey(this.appliedCriteria),
    );
    if (isChanged) {
      const filter = customFilter(criteria);
      this.layout.usageTracker.trackFilterEvent({ name: 'APPLY', data: filter });
      await this.layout.onFilterChange(filter);
    }
    this.selectActiveFilter();
  };
  /**
   * The spreadsheet shows vendors separately. If the user adds vendors to a filter for workers, or
   * the reverse, only the added ones remain.
   */
  private withVendorsApart(criteria: FilterCriterion[]): FilterCriterion[] {
    const { activeFilter, hasVendorsApart } = this.layout.pages;
    const [vendors, workers] = partition(
      criteria.filter(isPayTypeCriterion),
      ({ value }) => value === 'VENDOR',
    );
    if (!hasVendorsApart || vendors.length === 0 || workers.length === 0) return criteria;
    const former = isForVendors(activeFilter) ? vendors : workers;
    return criteria.filter((criterion) => !former.includes(criterion));
  }
}
