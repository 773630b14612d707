import { Filters, type FilterTable, optionsFilter } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import type { FilterCriterion } from '@vandrel/payroll/records';
import { isEqual, partition, pick } from 'es-toolkit';
import { reaction } from 'mobx';
import { criteriaIn, criteriaTable, criterionValuesByKey } from '../../arrange/payee-criteria';
import { PayeeFilterService } from '../../arrange/payee-filter-service';
import { criteriaOf, customFilter, isForVendors, isPayTypeCriterion } from '../../model/payee-filter';
import type { PayrollListViewComponent } from './payroll-list-view-component';

/**
 * The filters above the payees. They show the filter that is really applied: if the user chooses to stay with unsaved pay, the old filter
 * is selected again.
 */
export class ListFilters {
  readonly filters: Filters;
  readonly kindCount: number;

  constructor(private readonly layout: PayrollListViewComponent) {
    const { saved, defaultPreference } = inject(PayeeFilterService);
    const { PAY_TYPE: kinds, ...others } = criteriaTable([...saved, defaultPreference].flatMap(criteriaOf));
    const { texts, text } = kinds as { texts: Record<string, string>; text: string };
    const present = new Set<string>(layout.payrollState.payeeList.map((item) => item.workerPayType));
    const shown = Object.keys(texts).filter((kind) => present.has(kind));
    this.kindCount = shown.length;
    this.filters = new Filters<FilterTable>({ PAY_TYPE: optionsFilter(pick(texts, shown), [], text), ...others });
  }

  connect() {
    return [
      reaction(() => this.layout.pages.activeFilter, this.follow, { fireImmediately: true }),
      reaction(() => this.filters.applied, this.choose),
    ];
  }

  private get shown(): readonly FilterCriterion[] {
    return criteriaOf(this.layout.pages.activeFilter);
  }
  private readonly follow = () => {
    this.filters.clear();
    this.filters.edit(criterionValuesByKey(this.shown));
    this.filters.apply();
  };
  private readonly choose = async () => {
    const criteria = this.apart(criteriaIn(this.filters));
    if (!isEqual(criterionValuesByKey(criteria), criterionValuesByKey(this.shown))) {
      const filter = customFilter(criteria);
      this.layout.usageTracker.trackFilterEvent({ name: 'APPLY', data: filter });
      await this.layout.onFilterChange(filter);
    }
    this.follow();
  };
  /**
   * The spreadsheet shows vendors separately. If the user adds vendors to a filter for workers, or the reverse, only the added ones remain.
   */
  private apart(criteria: FilterCriterion[]): FilterCriterion[] {
    const { activeFilter, hasVendorsApart } = this.layout.pages;
    const [vendors, others] = partition(criteria.filter(isPayTypeCriterion), ({ value }) => value === 'VENDOR');
    if (!hasVendorsApart || vendors.length === 0 || others.length === 0) return criteria;
    const left = isForVendors(activeFilter) ? vendors : others;
    return criteria.filter((one) => !left.includes(one));
  }
}
